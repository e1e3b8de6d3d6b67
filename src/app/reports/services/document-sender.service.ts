/*
 * Guards and performs the sending of reports and bills by e-mail. Both public methods describe
 * their document as a Sending, and the shared send() runs it in a fixed order: look for a block,
 * ask for a refusal, place the order, then remember the attempt. The outcome is either a refusal
 * text to show beside the address or a result with icon, title and description. Attempts and
 * blocks are kept per document, so limits reached for one month don't stop another.
 */
import { Service, inject } from '@angular/core';
import { Observable, map, of, switchMap } from 'rxjs';
import { fillHtml } from '../../core/common/placeholders';
import { readPrice } from '../../core/common/readers';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { ExpensesService } from '../../products/services/expenses.service';
import { SpendingService } from '../../products/services/spending.service';
import { EmailBlockKey, SendingRefusal, SendingResult } from '../../products/tables/email-report';
import { BillRequest, EmailReportRequest, EmailSendError } from '../../products/tables/expenses';
import { SendEmailService } from './send-email.service';
import { RESEND_DELAY, SendingLimits, refuseBill, refuseReport } from './sending-limits';

/**
 * Used one by one wherever the settings give no usable number.
 */
const DEFAULT_LIMITS: SendingLimits = { count: 5, minutes: 10 };

interface Sending {
  readonly blockKey: string;
  /** Why the document must not be sent. If an earlier block is over, the attempts are counted from zero. */
  readonly refuse: (isBlockOver: boolean) => LinkKey | null;
  /**
   * A function, so that nothing is requested before the block and the limits have been checked.
   */
  readonly order: () => Observable<unknown>;
  readonly remember: () => void;
}

/** Sends documents by e-mail, though not to ever more addresses, and remembers what has left. */
@Service()
export class DocumentSenderService {
  private readonly blocks = inject(SendEmailService);
  private readonly callNumber = inject(CallNumberService);
  private readonly catalog = inject(CatalogService);
  private readonly expenses = inject(ExpensesService);
  private readonly session = inject(SessionService);
  private readonly spending = inject(SpendingService);
  private readonly wording = inject(WordingService);

  /** Sends the expenses of a month, for the number that the page shows. */
  sendReport(request: EmailReportRequest): Observable<SendingRefusal | SendingResult> {
    const { email, period, docType } = request;
    const phoneNumber = this.callNumber.of() ?? '';
    const key = `${phoneNumber}.${period}`;
    // Read when the method is called and shared by the two closures below: refuse may empty it,
    // and remember appends to what is left.
    let sent = this.spending.getEmailAttemptList(key) ?? [];
    return this.send(email, {
      blockKey: `${EmailBlockKey.EMAIL_BLOCK_TIME_PERIOD}.${key}`,
      refuse: (isBlockOver) => {
        // After a block has run out, the old attempts would lead to a refusal again. As the list
        // is emptied here, remember also overwrites the stored one with just the new attempt.
        if (isBlockOver) sent = [];
        return refuseReport(sent, email, this.limits);
      },
      order: () => this.expenses.sendDetailedExpensesToEmail(request),
      remember: () => {
        const attempt = { email, period, phoneNumber, docType, expired: Date.now() + RESEND_DELAY };
        this.spending.setEmailAttemptList(key, [...sent, attempt]);
      },
    });
  }

  /** Sends the bill of an account for a month. */
  sendBill(request: BillRequest): Observable<SendingRefusal | SendingResult> {
    const { accountNumber, date, email } = request;
    const key = `${EmailBlockKey.EMAIL_BLOCK_TIME_INVOICE}.${accountNumber}.${date}`;
    // Drops attempts whose time is over. Storing this list plus the new attempt also clears the
    // outdated ones from the store, so the bill needs no reset after a block.
    const recent = this.spending.getEmailInvoiceList(key).filter(({ expired }) => expired > Date.now());
    return this.send(email, {
      blockKey: key,
      refuse: () => refuseBill(recent, email, this.limits),
      order: () => this.expenses.sendBill(request),
      remember: () => {
        const attempt = { accountNumber, date, email, expired: Date.now() + RESEND_DELAY };
        this.spending.setEmailInvoiceList(key, [...recent, attempt]);
      },
    });
  }

  private send(
    email: string,
    { blockKey, refuse, order, remember }: Sending,
  ): Observable<SendingRefusal | SendingResult> {
    // Taken before anything asynchronous starts, to be compared with the session that is there
    // when the answer arrives.
    const owner = this.session.getParentSession();
    return this.blocks.getBlockEmail(blockKey).pipe(
      switchMap((isBlocked) => {
        if (isBlocked) return of(this.toRefusal(LinkKey.EXPENSES_EMAIL_SENDED));
        // Only a strict false means that an earlier block has ended. Another falsy answer leaves
        // the remembered attempts counting.
        const refusal = refuse(isBlocked === false);
        // Of the refusals only this one starts a block; it lasts for the configured minutes, and
        // further tries are turned away before refuse is asked. Other refusals just show their
        // text.
        if (refusal === LinkKey.EXPENSES_EMAIL_SENDED) {
          this.blocks.setBlockEmail(blockKey, this.limits.minutes);
        }
        if (refusal) return of(this.toRefusal(refusal));
        return order().pipe(
          map((answer) => {
            // A refused order can arrive as an ordinary answer. It becomes a warning result and is
            // not remembered, so it doesn't use up an attempt. If the request itself errors, this
            // mapping is skipped and the error reaches the subscriber.
            if (isSendError(answer)) {
              return { icon: 'warning_hi_dark', title: answer.title, description: answer.message };
            }
            // after a sign-out the address must not stay on the phone
            if (owner === this.session.getParentSession()) {
              remember();
              this.spending.setLastInvoiceEmail(email);
            }
            const { name: title, link: description } = this.wording.getWording(LinkKey.EXPENSES_EMAIL_SEND);
            return { icon: 'check_hi_light', title, description };
          }),
        );
      }),
    );
  }

  private toRefusal(key: LinkKey): SendingRefusal {
    const { link } = this.wording.getWording(key);
    return { refusal: fillHtml(link, { phoneNumber: this.session.getSession() }) };
  }

  /**
   * Read anew at each use, so changed settings apply to the next check. A value that reads as 0 or
   * not as a number falls back through ||: a count of 0 becomes 5, and 0 minutes become 10.
   */
  private get limits(): SendingLimits {
    const settings = this.catalog.settings();
    return {
      count: readPrice(settings[SettingKey.EMAIL_ATTEMPT]) || DEFAULT_LIMITS.count,
      minutes: readPrice(settings[SettingKey.EMAIL_ATTEMPT_BLOCK_TIME]) || DEFAULT_LIMITS.minutes,
    };
  }
}

/**
 * Tells an error by the mere presence of a 'type' key, whatever its value. Null, strings and
 * objects without that key count as success.
 */
function isSendError(answer: unknown): answer is EmailSendError {
  return typeof answer === 'object' && answer !== null && 'type' in answer;
}
