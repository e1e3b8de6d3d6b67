import { Component, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { PinApiService } from '../../../core/account/pin-api.service';
import { PinPresentationService } from '../../../core/account/pin-presentation.service';
import { SpinnerService } from '../../../core/bus/spinner.service';
import { afterDone } from '../../../core/common/after-done';
import { SessionService } from '../../../core/session/session.service';
import { PinOperation } from '../../../core/tables/pin';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import {
  EnteredCode,
  PasswordFieldComponent,
  RESEND_TIME,
} from '../../../shell/code-entry/password-field.component';
import { injectSmsCode } from '../../../shell/code-entry/sms-code';
import { AuthService } from '../../services/auth.service';
import { PinFlowService } from '../../services/pin-flow.service';

/** Takes the SMS code that allows to set a PIN, or to remove a forgotten one. */
@Component({
  selector: 'app-pin-otp',
  imports: [PasswordFieldComponent, RkButtonComponent, TranslatePipe],
  providers: [PinFlowService],
  template: `
    <main class="code-page">
      <h1 class="auth-title">{{ 'otp.title' | translate }}</h1>
      <app-password-field
        type="otp"
        isOtpPage
        isInputFocused
        [retrievedSms]="sms.digits()"
        [smsTime]="resendTime"
        (resendOtp)="resend()"
        (submitForm)="handleOtpSending($event)"
      >
        <p class="auth-hint-section" role="status" [class.unsent]="!isSent()">{{ message }}</p>
        <div class="auth-actions">
          <rk-button rk-quaternary size="small" (triggerClick)="handleNavigateToPin()">{{
            'pin.go-to-pin' | translate
          }}</rk-button>
          @if (flow.canSkip) {
            <rk-button rk-quaternary size="small" (triggerClick)="flow.skip()">{{
              'buttons.skip' | translate
            }}</rk-button>
          }
        </div>
      </app-password-field>
    </main>
  `,
  styleUrls: ['../code-page.scss', './pin-otp.component.scss'],
})
export class PinOtpComponent {
  private readonly api = inject(PinApiService);
  private readonly auth = inject(AuthService);
  private readonly navigation = inject(NavController);
  private readonly owner = inject(SessionService).getParentSession() ?? '';
  private readonly pin = inject(PinPresentationService);
  private readonly spinner = inject(SpinnerService);
  private readonly translate = inject(TranslateService);

  protected readonly flow = inject(PinFlowService);
  protected readonly sms = injectSmsCode();
  protected readonly resendTime = RESEND_TIME;
  protected readonly message: string = this.translate.instant('pin.toaster-send-otp', {
    // keeps the number on one line
    phone: new FormatPhonePipe().inText(this.owner),
  });
  protected readonly isSent = signal(false);
  private isSending = false;

  constructor() {
    this.requestCode();
  }

  /** Sends another code, and says so, as the page looks the same as before. */
  protected resend(): void {
    this.sms.listen();
    this.requestCode(() => this.flow.tell(this.message));
  }

  protected handleOtpSending({ value }: EnteredCode): void {
    if (this.isSending) return;
    this.isSending = true;
    this.spinner.spinner = true;
    this.flow.clearMessage();
    this.pin
      .handlePinOperation(value)
      .pipe(
        afterDone(() => this.auth.handleKillAll()),
        finalize(() => {
          this.isSending = false;
          this.spinner.spinner = false;
        }),
      )
      .subscribe({
        next: (answer) => {
          if (answer.characteristic?.[0]?.value) this.goOnWithPin();
          else this.goOnWithoutPin();
        },
        // the toaster has already said what went wrong; another code can be typed
        error: () => undefined,
      });
  }

  protected handleNavigateToPin(): void {
    this.flow.clearMessage();
    void this.navigation.pop();
  }

  private requestCode(sent?: () => void): void {
    this.api.getOTP().subscribe({
      next: (record) => {
        if (!record?.id) return;
        this.isSent.set(true);
        sent?.();
      },
      error: () => undefined,
    });
  }

  private goOnWithPin(): void {
    this.pin.isPinEnter = true;
    if (this.pin.isSettingInitializer) this.flow.tellSuccess();
    this.flow.finish();
  }

  /** The forgotten PIN was removed. Before the home page a new one is set at once, without another code. */
  private goOnWithoutPin(): void {
    this.flow.tellSuccess();
    if (this.pin.isSettingInitializer) {
      this.pin.isForgotCode = false;
      return this.flow.goOn();
    }
    this.pin.clearStoredPin();
    this.pin.pinOperation = PinOperation.ADD;
    void this.navigation.pop();
  }
}
