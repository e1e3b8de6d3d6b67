/*
 * Asks the middleware for charges and payments of two calendar months and has reports and bills
 * sent by e-mail. Both histories go through load(), which uses a cache and adds to each item the
 * day, duration and paid status that the screens need. Both e-mails go through send(), which turns
 * failures into values. So a caller has to catch errors of the histories, but has to look at the
 * answer of an e-mail to learn that it failed.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, defer, map, of, take } from 'rxjs';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { formatMoment, parseDay, parseMoment } from '../../core/common/dates';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { FreshnessService } from '../../core/common/freshness.service';
import { kyivClock } from '../../core/common/kyiv-time';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { MwRequest } from '../../core/middleware/mw-request';
import { noneIfEmpty } from '../../core/middleware/none-if-empty';
import { TransporterService } from '../../core/middleware/transporter.service';
import { RefusalService, RefusedError } from '../../core/orders/refusal.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { HISTORY_ROWS, rowsOf } from '../../core/tables/cached-rows';
import { BalanceHistoryType, ExpenseItem, HistoryEvent } from '../../core/tables/history';
import { HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { MwProfile } from '../../core/tables/mw-profile';
import { RefreshKey } from '../../core/tables/storage-key';
import {
  BillRequest,
  EmailReportRequest,
  EmailSendError,
  ExpenseHistory,
  SendBillError,
} from '../tables/expenses';
import { getDuration, isPaid } from './expense-items';

const INTERACTION = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
const SENDER = 'ZUZUDUDURI-APP';

interface HistoryAnswer {
  interactionItem?: HistoryEvent[];
}

/** Loads the expenses of this month and the last, and sends them by e-mail. */
@Service()
export class ExpensesService {
  private readonly freshness = inject(FreshnessService);
  private readonly refusals = inject(RefusalService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);
  private readonly transporter = inject(TransporterService);
  private readonly wording = inject(WordingService);

  /** The charges, the latest first. */
  getBalanceHistoryDetail(): Observable<ExpenseHistory> {
    // The dates are worked out at each subscription, not when the method is called, so an
    // observable that is subscribed to again after midnight asks for the right months.
    return defer(() => {
      const [start, end] = shownPeriod();
      return this.load(BalanceHistoryType.BALANCE_HISTORY, {
        url: `${Environment.rkUrl}${INTERACTION}?startPeriodDate=${start}&endPeriodDate=${end}`,
        headers: { profile: 'BALANCE-HISTORY-DETAILS', Accept: 'application/json' },
      });
    }).pipe(
      map((history) => ({
        ...history,
        interactionItem: history.interactionItem && latestFirst(history.interactionItem),
      })),
    );
  }

  /**
   * Unlike the charges, the payments keep the order in which the middleware sent them.
   */
  getPayment(): Observable<ExpenseHistory> {
    return defer(() => {
      const [start, end] = shownPeriod();
      const number = phoneWithCountryCode(this.session.getSession());
      // the middleware really expects "self?" twice
      const query = `self?interaction.id=${number}&startDateTime=${start}T00:00:00Z&endDateTime=${end}T23:59:59Z`;
      return this.load(BalanceHistoryType.PAYMENT_HISTORY, {
        url: `${Environment.rkUrl}${INTERACTION}/self?${query}`,
        headers: { profile: MwProfile.PAYMENT_HISTORY },
      });
    });
  }

  /** The balance has changed, so the stored history is old: the next load asks the middleware. */
  outdate(): void {
    // This covers the rows of the number in the session, so it has to run while that number is
    // still signed in.
    this.rows.distrust(...rowsOf(this.session.getSession(), HISTORY_ROWS));
  }

  /** Sends the report of a month. Answers what the middleware says, or why no e-mail will come. */
  sendDetailedExpensesToEmail({ period, docType, email }: EmailReportRequest): Observable<unknown> {
    const [start, end] = monthFrom(period);
    return this.send({
      url:
        `${Environment.rkUrl}/communication/api/communicationManagement/v2/communicationMessage/send` +
        `?startPeriodDate=${start}&endPeriodDate=${end}`,
      headers: { profile: MwProfile.SEND_BALANCE_HISTORY, 'X-Document-Type': `application/${docType}` },
      body: {
        type: MwProfile.SEND_BALANCE_HISTORY,
        content: 'content',
        sender: { email: Environment.noReplyEmail, id: SENDER },
        receiver: [{ email, id: SENDER }],
      },
    });
  }

  /** Sends the bill of a month. Answers what the middleware says, or why no e-mail will come. */
  sendBill({ accountNumber, date, email }: BillRequest): Observable<unknown> {
    const [start, end] = monthFrom(date);
    return this.send({
      url: `${Environment.rkUrl}/customer/api/customerManagement/v3/customer`,
      headers: { profile: MwProfile.SEND_BILL },
      xDevMode: true,
      body: {
        name: phoneWithCountryCode(this.session.getSession()),
        accountNumber,
        email,
        startDate: `${start}T00:00:00Z`,
        endDate: `${end}T23:59:59Z`,
      },
    });
  }

  /**
   * Gives one history and completes, which a caller that joins both histories relies on. A missing
   * list of items stays undefined rather than becoming an empty one.
   */
  private load(key: BalanceHistoryType, request: MwRequest): Observable<ExpenseHistory> {
    const cache = { key, expired: this.freshness.minutes(RefreshKey.CACHE_EXPENSES) };
    return this.transporter.of<HistoryAnswer>(HttpMethod.GET, request, cache).pipe(
      noneIfEmpty({}),
      take(1),
      map((answer) => {
        // null means that nothing was sent, not that there are no expenses
        if (!answer) throw new Error('The history could not be asked for');
        return { ...answer, interactionItem: answer.interactionItem && this.toItems(answer.interactionItem) };
      }),
    );
  }

  /**
   * The labels are translated once for the whole list, in the language of that moment; items that
   * are already made don't follow a later change of language.
   */
  private toItems(events: readonly HistoryEvent[]): ExpenseItem[] {
    const [hours, minutes, paid, free] = ['hours_short', 'minute', 'buttons.paid', 'buttons.free'].map(
      (key): string => this.translate.instant(key),
    );
    return events.map((event) => ({
      ...event,
      duration: getDuration(event.duration, { hours, minutes }),
      day: dayInKyiv(event.itemDate ?? event.period ?? ''),
      paidStatus: isPaid(event) ? paid : free,
    }));
  }

  /**
   * Errors don't reach the subscriber: an unsent request and a failed one both come out as an
   * EmailSendError, recognisable by its type "error". The catch comes last, so it also covers what
   * the steps above it throw.
   */
  private send(request: MwRequest): Observable<unknown> {
    return this.transporter.of(HttpMethod.POST, request).pipe(
      take(1),
      // null means that the request was not sent
      map((answer) => answer ?? this.toError(new RefusedError())),
      catchError((failure: unknown) => of(this.toError(failure))),
    );
  }

  /**
   * Chooses the text by how much is known. With neither an error key nor a refusal, the e-mail may
   * have been sent or not, and the text says so. Otherwise it was turned down, and the wording is
   * the one for a wrong period or the default one.
   */
  private toError(failure: unknown): EmailSendError {
    const { errorKey } = readFailure(failure);
    if (!errorKey && !this.refusals.isRefusal(failure)) {
      const [title, message] = ['email.not-known.title', 'email.not-known.text'].map((key) =>
        this.translate.instant(key),
      );
      return { type: 'error', title, message };
    }
    const isWrongPeriod = errorKey === SendBillError.BILLING;
    const { name, link } = this.wording.getWording(
      isWrongPeriod
        ? LinkKey.ERROR_MESSAGE_FROM_EMAIL_WRONG_DATE_RANGE
        : LinkKey.ERROR_MESSAGE_FROM_EMAIL_DEFAULT,
    );
    return { type: 'error', title: name, message: link };
  }
}

/** The first day of the last month and the last day of this one, as "yyyy-MM-dd". */
function shownPeriod(): [start: string, end: string] {
  const now = kyivClock(new Date());
  const [year, month] = [now.getFullYear(), now.getMonth()];
  // Date carries months over the year, and day 0 is the last day of the month before. On 10
  // January 2025 the month is 0, so month -1 gives 2024-12-01, and day 0 of month 1 gives
  // 2025-01-31.
  return [toText(new Date(year, month - 1, 1)), toText(new Date(year, month + 1, 0))];
}

/** The given day and the last day of its month. */
function monthFrom(day: string): [start: string, end: string] {
  const start = parseDay(day);
  // The start is the given day itself and is not moved to the first: 15.02.2024 gives 2024-02-15
  // and 2024-02-29.
  return [toText(start), toText(new Date(start.getFullYear(), start.getMonth() + 1, 0))];
}

/**
 * The day on the Kyiv clock can differ from the one written in the text: 2024-12-31T23:00:00Z
 * gives 2025-01-01. An empty or unreadable date gives an empty day, which matches no month when
 * items are picked by the start of their day.
 */
function dayInKyiv(date: string): string {
  const clock = kyivClock(date);
  return Number.isNaN(clock.getTime()) ? '' : toText(clock);
}

/**
 * The first ten characters of the formatted moment are its "yyyy-MM-dd".
 */
function toText(date: Date): string {
  return formatMoment(date).slice(0, 10);
}

function latestFirst(items: readonly ExpenseItem[]): ExpenseItem[] {
  // An item without itemDate counts as time 0, so it goes behind those with a present-day date,
  // even if its day was taken from the period.
  const timeOf = ({ itemDate }: ExpenseItem) => (itemDate ? parseMoment(itemDate).getTime() : 0);
  // Sorting works in place, so a copy is sorted and the given list stays as it was.
  return [...items].sort((one, other) => timeOf(other) - timeOf(one));
}
