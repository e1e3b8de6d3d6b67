/*
 * Asks for the code of the confirmation SMS and passes what is typed, or the wish for another SMS,
 * to the transfer service. That service's busy signal makes the field inert meanwhile, and its
 * boolean answer tells whether to stay here and clear the field; moving on to the result page is
 * its business, not this page's. codeSentAt has to be set before the page is created, because the
 * waiting time is worked out once: 30 seconds after the SMS, 90 000 of the 120 000 milliseconds
 * are left.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { timeSince } from '../../../core/common/dates';
import { fillHtml } from '../../../core/common/placeholders';
import { SessionService } from '../../../core/session/session.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { MoneyTransferEvent } from '../../../device/analytics/tables/payments-event';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { EnteredCode, PasswordFieldComponent } from '../../../shell/code-entry/password-field.component';
import { injectSmsCode } from '../../../shell/code-entry/sms-code';
import { MoneyTransferAnalyticsService } from '../../services/money-transfer-analytics.service';
import { MoneyTransferDataService } from '../../services/money-transfer-data.service';
import { MoneyTransferService } from '../../services/money-transfer.service';
import { MoneyTransferAction } from '../../tables/money-transfer';

/** Milliseconds until another code can be asked for. */
const RESEND_TIME = 120_000;

/** Takes the code of the SMS that confirms the transfer. */
@Component({
  selector: 'app-money-transfer-otp',
  imports: [PasswordFieldComponent, RkSpinnerComponent, TranslatePipe],
  template: `
    <h2 [innerHTML]="title | translate"></h2>
    <app-password-field
      isInputFocused
      [class.waiting]="isBusy()"
      [inert]="isBusy()"
      [smsTime]="resendTime"
      [retrievedSms]="sms.digits()"
      [clearValue]="isFailed()"
      (submitForm)="onSubmit($event)"
      (resendOtp)="onResend()"
    >
      <p [innerHTML]="description"></p>
    </app-password-field>
    @if (isBusy()) {
      <rk-spinner />
    }
  `,
  styleUrl: './money-transfer-otp.component.scss',
})
export class MoneyTransferOtpComponent {
  private readonly analytics = inject(MoneyTransferAnalyticsService);
  private readonly transfer = inject(MoneyTransferService);

  protected readonly isBusy = this.transfer.isBusy;
  /** Counts from the time of the SMS, also when somebody comes back to this page. */
  protected readonly resendTime = Math.max(
    0,
    RESEND_TIME - timeSince(inject(MoneyTransferDataService).codeSentAt),
  );
  protected readonly sms = injectSmsCode();
  /** The code was refused and has to be typed again. */
  protected readonly isFailed = signal(false);
  protected readonly title: string;
  protected readonly description: string;

  constructor() {
    const { name, link } = inject(WordingService).getWording(LinkKey.MONEY_TRANSFER_OTP);
    this.title = name;
    const phone = inject(FormatPhonePipe).inText(inject(SessionService).getParentSession());
    this.description = fillHtml(link, { phone });
    this.analytics.logEvent(MoneyTransferEvent.OTP_OPEN);
  }

  protected onSubmit({ value }: EnteredCode): void {
    // Goes back to false first: a second failure in a row would otherwise set true over true, and
    // a signal does not notify for an equal value.
    this.isFailed.set(false);
    // A code that the operator refuses with status 400 answers true, since the result page then
    // takes over. No value comes at all if another request is still running, and the flag stays
    // false.
    this.transfer.sendRequest(value).subscribe((isAnswered) => this.isFailed.set(!isAnswered));
  }

  protected onResend(): void {
    this.analytics.logEvent(MoneyTransferEvent.OTP_RESEND);
    // Listens for an SMS again once the operator has accepted the request; after a failure, which
    // the service has explained by then, no new SMS is expected.
    this.transfer.sendRequest(MoneyTransferAction.RESEND).subscribe((isSent) => isSent && this.sms.listen());
  }
}
