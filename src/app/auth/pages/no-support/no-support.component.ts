import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { Environment } from '../../../core/common/environment';
import { WordingService } from '../../../core/settings/wording.service';
import { BrowserService } from '../../../device/browser.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkIconButtonComponent } from '../../../kit/button/rk-icon-button.component';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { CloseIcon } from '../../../kit/icons/kit-icons';
import { SystemMessageComponent } from '../../components/system-message/system-message.component';

const OLD_SYSTEM = 'OSVersionMessage';

/** Says that this phone, or its system, is too old for the app, and leads to the web site instead. */
@Component({
  selector: 'app-no-support',
  imports: [RkButtonComponent, RkIconButtonComponent, SystemMessageComponent, TranslatePipe],
  template: `
    <app-system-message #message icon="upgrade_hi_light" [title]="wording.name" [description]="wording.link">
      <rk-icon-button
        corner
        rk-basic
        iconName="close"
        [aria-label]="'buttons.close' | translate"
        (triggerClick)="message.exitApp()"
      />
      <rk-button rk-primary (triggerClick)="openUrl()">{{ 'buttons.web' | translate }}</rk-button>
    </app-system-message>
  `,
  styles: `
    rk-icon-button {
      align-self: end;
      width: 40px;
      height: 40px;
      margin: -8px;
    }
  `,
})
export class NoSupportComponent {
  private readonly browser = inject(BrowserService);
  private readonly wordings = inject(WordingService);

  protected readonly wording = this.findWording(inject(ActivatedRoute).snapshot.queryParams['type']);

  constructor() {
    inject(IconRegistry).registerIcon([CloseIcon]);
  }

  protected openUrl(): void {
    this.browser.openBrowser(`https://${Environment.tarnelloDomain}`).subscribe();
  }

  private findWording(type: string | undefined) {
    return this.wordings.getWording(type && this.wordings.findText(type) ? type : OLD_SYSTEM);
  }
}
