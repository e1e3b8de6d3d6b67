import { Component, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { OtpStepComponent } from '../../src/app/shell/code-entry/otp-step.component';
import { EnteredCode, PasswordFieldComponent } from '../../src/app/shell/code-entry/password-field.component';
import { injectSmsCode } from '../../src/app/shell/code-entry/sms-code';

/** An SMS comes in by `dispatchEvent(new CustomEvent('sms', { detail: 'Code 1234' }))`. */
@Component({
  selector: 'gallery-code-entry',
  imports: [OtpStepComponent, PasswordFieldComponent, RkButtonComponent],
  template: `
    <app-password-field
      showAnimation
      isInputFocused
      [smsTime]="30000"
      [retrievedSms]="sms.digits()"
      (submitForm)="entered.set($event)"
      (resendOtp)="sms.listen()"
    >
      <p>SMS відправлено на номер: 067 123 45 67</p>
      <rk-button rk-quaternary>Увійти з PUK</rk-button>
    </app-password-field>
    <app-password-field type="puk" isFloatingIgnored (submitForm)="entered.set($event)">
      <p>Це 8 цифр на тримачі вашої SIM-картки</p>
    </app-password-field>
    <app-otp-step
      isEmail
      icon="mail_hi_light"
      title="Перевірте пошту"
      subtitle="Код надіслано на olena.kovalenko@tarnello.example"
      (triggerSubmitForm)="entered.set({ type: 'otp', value: $event })"
    />
    <output>{{ entered()?.type }} {{ entered()?.value }}</output>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-24);
    }
    app-password-field {
      height: 300px;
    }
    p {
      padding: var(--space-16);
      text-align: center;
    }
  `,
})
export class CodeEntryPage {
  protected readonly sms = injectSmsCode();
  protected readonly entered = signal<EnteredCode | undefined>(undefined);
}
