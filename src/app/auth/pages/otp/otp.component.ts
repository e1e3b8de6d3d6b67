import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { SessionService } from '../../../core/session/session.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { LoginEvent } from '../../../device/analytics/tables/auth-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { PasswordFieldComponent, RESEND_TIME } from '../../../shell/code-entry/password-field.component';
import { injectSmsCode } from '../../../shell/code-entry/sms-code';
import { PageComponent } from '../../../shell/page/page.component';
import { AuthService } from '../../services/auth.service';
import { CodeLoginService } from '../../services/code-login.service';
import { SpamDefender } from '../../services/spam-defender';

/** Takes the code that was sent by SMS. */
@Component({
  selector: 'app-otp',
  imports: [FormatPhonePipe, PageComponent, PasswordFieldComponent, RkButtonComponent, TranslatePipe],
  templateUrl: './otp.component.html',
  styleUrl: '../code-page.scss',
})
export class OtpComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly auth = inject(AuthService);
  private readonly constants = inject(CatalogConstants);
  private readonly destroyRef = inject(DestroyRef);
  private readonly formatPhone = inject(FormatPhonePipe);
  private readonly limiter = inject(SpamDefender);
  private readonly translate = inject(TranslateService);

  protected readonly login = inject(CodeLoginService);
  protected readonly number = inject(SessionService).getParentSession() ?? '';
  protected readonly resendTime = RESEND_TIME;
  protected readonly sms = injectSmsCode();

  protected resend(): void {
    const message: string = this.translate.instant('otp.message', {
      number: this.formatPhone.inText(this.number),
    });
    const request = this.auth
      .getOTP(this.number)
      .pipe(tap(() => this.analytics.logEvent(LoginEvent.RESEND_OTP)));
    this.sms
      .send(request, message)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (isSent) => isSent && this.limiter.setBlockState(this.constants.loginBlockTime()).subscribe(),
        error: (failure: unknown) => this.login.explain(failure, 'sign-in.not-sent'),
      });
  }
}
