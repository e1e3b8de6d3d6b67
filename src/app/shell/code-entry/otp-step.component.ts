import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { KeyboardService } from '../../device/keyboard.service';
import { RkImageComponent } from '../../kit/image/rk-image.component';
import { RkMotionDirective } from '../../kit/motion/rk-motion.directive';
import { EntranceAnimations } from '../motion/entrance-animations';
import { PasswordFieldComponent, RESEND_TIME } from './password-field.component';
import { injectSmsCode } from './sms-code';

/** A step of a longer flow that asks for a code from an SMS or an e-mail; the flow sends and checks the code. */
@Component({
  selector: 'app-otp-step',
  imports: [PasswordFieldComponent, RkImageComponent, RkMotionDirective],
  template: `
    <div class="step" [rkMotion]="rise" [rkMotionParams]="{ from: 10, delay: 50 }">
      <rk-image [name]="icon()" />
      <h2 [innerHTML]="title()"></h2>
      <app-password-field
        [isInputFocused]="!isChecking()"
        [clearValue]="isWrong()"
        [resendText]="isEmail() ? 'otp.receive-email' : 'otp.receive-sms'"
        [smsTime]="resendTime"
        [retrievedSms]="sms.digits()"
        (submitForm)="submit($event.value)"
        (resendOtp)="resend()"
      >
        <p [class.email]="isEmail()" [innerHTML]="subtitle()"></p>
      </app-password-field>
    </div>
  `,
  styles: `
    :host,
    .step {
      display: flex;
      flex: 1;
      flex-direction: column;
      align-items: center;
      width: 100%;
    }

    h2 {
      margin-top: var(--space-16);
      font: var(--type-title);
      text-align: center;
    }

    p {
      margin: var(--space-24) 0;
      color: var(--color-text-muted);
      text-align: center;
    }

    .email {
      overflow-wrap: anywhere;
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class OtpStepComponent {
  readonly icon = input.required<string>();
  /** Text with markup; so is the subtitle. */
  readonly title = input.required<string>();
  readonly subtitle = input('');
  readonly isEmail = input(false, { transform: booleanAttribute });
  /** The code is being checked. If it is wrong, another one can be typed. */
  readonly isChecking = input(false, { transform: booleanAttribute });
  readonly isWrong = input(false, { transform: booleanAttribute });

  /** The four digits that were typed. */
  readonly triggerSubmitForm = output<string>();
  readonly triggerResendOtp = output();

  private readonly keyboard = inject(KeyboardService);

  protected readonly sms = injectSmsCode();
  protected readonly resendTime = RESEND_TIME;
  protected readonly rise = EntranceAnimations.fadeInUp;

  protected submit(code: string): void {
    this.keyboard.close().subscribe();
    this.triggerSubmitForm.emit(code);
  }

  protected resend(): void {
    this.sms.listen();
    this.triggerResendOtp.emit();
  }
}
