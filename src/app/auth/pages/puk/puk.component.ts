/*
 * Offers a field for the PUK and passes what is submitted straight to CodeLoginService. The two
 * buttons below the field lead to the same service, one to change the number and one to log in by
 * SMS instead. The page keeps no login state of its own.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { PasswordFieldComponent } from '../../../shell/code-entry/password-field.component';
import { PageComponent } from '../../../shell/page/page.component';
import { CodeLoginService } from '../../services/code-login.service';

/** Takes the PUK of the SIM card, where no SMS arrives. */
@Component({
  selector: 'app-puk',
  imports: [PageComponent, PasswordFieldComponent, RkButtonComponent, TranslatePipe],
  template: `
    <app-page [hasToolbar]="false">
      <div page class="code-page">
        <h1 class="auth-title">{{ 'puk.title' | translate }}</h1>
        <app-password-field type="puk" isInputFocused (submitForm)="login.handleVerification($event)">
          <p class="auth-hint-section" [innerHTML]="hint() | translate"></p>
          <div class="auth-actions">
            <rk-button rk-quaternary size="small" (triggerClick)="login.changeNumber()">{{
              'otp.change-account' | translate
            }}</rk-button>
            <rk-button rk-quaternary size="small" (triggerClick)="login.useSms()">{{
              'puk.login-with-otp' | translate
            }}</rk-button>
          </div>
        </app-password-field>
      </div>
    </app-page>
  `,
  styleUrl: '../code-page.scss',
})
export class PukComponent {
  private readonly constants = inject(CatalogConstants);

  protected readonly login = inject(CodeLoginService);
  /**
   * An empty text in the catalogue falls back to the built-in translation key. Both go through the
   * translate pipe, which returns a text it has no translation for unchanged. The result is bound
   * as HTML, so markup in it takes effect.
   */
  protected readonly hint = computed(() => this.constants.logInByPUK() || 'puk.puk-info');
}
