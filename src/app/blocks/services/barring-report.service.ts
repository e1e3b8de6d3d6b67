/*
 * Turns the operator's list of barrings into one issue for the diagnostics, and for a lack of
 * money into a dashboard card as well. `report` picks the newest known barring, waits for one
 * balance, lets `BarringMemoryService` decide whether it was paid for, and hands the issue over
 * before it ends the check. `isPaid` answers the same question without showing anything. Both
 * update what is stored for the number, so neither is a mere read.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, defer, map, of, take, tap } from 'rxjs';
import { CountersService } from '../../core/account/counters.service';
import { EOkService } from '../../core/account/e-ok.service';
import { writeAmount } from '../../core/common/numbers';
import { fillHtml } from '../../core/common/placeholders';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { readJson } from '../../core/storage/read-json';
import { BarringKey, EOK_CATEGORY_PHONE, EOkCategory, EOkIssue } from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { BarringCode, Blockers } from '../tables/blockers';
import { FoundBarring, amountToLift, newestBarring, toBarringIssue } from './barring-issue';
import { BarringMemoryService } from './barring-memory.service';

/**
 * Has to stand above `EVENTS`, which calls it while the module loads. Three keys share the event
 * and differ in `block_code`.
 */
const LOW_BALANCE_EVENT = (key: string): [EokEvent, EventParams] => [
  EokEvent.BLOCKED_LOW_BALANCE,
  { block_code: key },
];

/** Which event tells of a barring that was found, by its key; the others are not counted. */
const EVENTS: Readonly<Record<string, [EokEvent, EventParams]>> = {
  [BarringKey.GRACE_CODE]: [EokEvent.BLOCKED_GRACE, {}],
  [BarringKey.POST_GRACE_CODE]: [EokEvent.BLOCKED_POST_GRACE, {}],
  [BarringKey.FULL_BLOCK]: LOW_BALANCE_EVENT(BarringKey.FULL_BLOCK),
  [BarringKey.LOW_BALANCE]: LOW_BALANCE_EVENT(BarringKey.LOW_BALANCE),
  [BarringKey.NOT_PAID_BILL]: LOW_BALANCE_EVENT(BarringKey.NOT_PAID_BILL),
};

/** Tells the diagnostics of the active number what blocks it, and what lifts the block. */
@Service()
export class BarringReportService {
  private readonly analytics = inject(AnalyticsService);
  private readonly callNumber = inject(CallNumberService);
  private readonly catalog = inject(CatalogService);
  /**
   * Used in two ways: `report` waits for `getBalance`, while `showCard` takes the current value of
   * `balance$`.
   */
  private readonly counters = inject(CountersService);
  private readonly diagnostics = inject(EOkService);
  private readonly memory = inject(BarringMemoryService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /** Waits for the balance: what lifts a barring depends on it. */
  report(blockers: Blockers): Observable<unknown> {
    // Deferred so that number and settings are read on subscription, not when the observable is
    // made.
    return defer(() => {
      const found = newestBarring(blockers, this.codes);
      const code = found?.barring.serviceCode;
      // Only an issue with the code found now matches, so it can stay while the balance loads.
      // Without the test of `code`, undefined would equal the missing code of other issues when
      // nothing is found.
      this.diagnostics.keepOnly(EOkCategory.BLOCKING, ({ serviceCode }) => !!code && serviceCode === code);
      // Kept for the comparison after the balance has arrived: if the user has switched numbers by
      // then, the issue is dropped, but the check still ends.
      const number = this.callNumber.of();
      // Also the case for a barring whose code is not in `codes`.
      if (!found) {
        this.memory.forget(number);
        return of(null);
      }
      // If the balance fails, the issue is made with 0, which asks for the least top-up of 5 and
      // does not consult the memory. The fallback comes before the `tap`, so it is shown too.
      return this.counters.getBalance().pipe(
        take(1),
        map((balance) => toBarringIssue(this.withPayment(found, number, balance), balance)),
        catchError(() => of(toBarringIssue(found, 0))),
        tap((issue) => this.callNumber.of() === number && this.put(issue, found.key)),
      );
    }).pipe(tap(() => this.diagnostics.endCheck(EOkCategory.BLOCKING)));
  }

  /** Whether the barring that prevents orders was paid for, so that it will end by itself. */
  isPaid(blockers: Blockers, balance: number): boolean {
    const found = newestBarring(blockers, this.codes);
    return !!found && this.memory.isPaid(this.callNumber.of(), found, balance);
  }

  /**
   * For a paid barring the text is replaced in a copy, and `isActionDone` makes `toBarringIssue`
   * leave out the action.
   */
  private withPayment(found: FoundBarring, number: string | null, balance: number): FoundBarring {
    if (!this.memory.isPaid(number, found, balance)) return found;
    const description = this.wording.getWording(LinkKey.E_OK_BARRING_AFTER_TOP_UP).link;
    return { ...found, barring: { ...found.barring, description, isActionDone: true } };
  }

  private put(issue: EOkIssue, key: string): void {
    const isMoneyShort = key === BarringKey.LOW_BALANCE || key === BarringKey.NOT_PAID_BILL;
    if (isMoneyShort) this.showCard(issue);
    const isNews = this.diagnostics.putCategory({ ...EOK_CATEGORY_PHONE, items: [issue] });
    // A key that the operator has added has no entry; the empty list then leaves `event` undefined
    // and nothing is logged.
    const [event, params] = EVENTS[key] ?? [];
    if (isNews && event) this.analytics.logEvent(event, params);
  }

  /**
   * Whether `action` is set decides the card. It is missing once the barring was paid for, and the
   * card then offers a refresh with the issue's own text instead of a top-up with a price.
   */
  private showCard({ issueID, barringKey, action, description }: EOkIssue): void {
    // money for the package lifts the barring as well, so the card of the package stays
    if (this.diagnostics.dashboardCard?.isPPM) return;
    const { name, link } = this.wording.getWording(LinkKey.EOK_BARRINGS_LOW_BALANCE);
    // A balance of -12.4 gives 13, and the same number goes into the text and into `cost`.
    const cost = amountToLift(this.counters.balance$.value);
    const card = { issueID, isButtonDisabled: false, isPPM: false, barringKey };
    this.diagnostics.setEOkPPMTitle(name);
    this.diagnostics.setEokDashboard(
      action
        ? {
            ...card,
            buttonText: this.translate.instant('buttons.top-up'),
            content: fillHtml(link, { cost: writeAmount(cost) }),
            cost,
          }
        : {
            ...card,
            buttonText: this.translate.instant('buttons.refresh'),
            content: description,
            isRefresh: true,
          },
    );
  }

  /**
   * Maps barring keys to service codes. A setting that can be read replaces the default table as a
   * whole, so a key missing from it is no longer recognised.
   */
  private get codes(): Readonly<Record<string, string>> {
    const setting = this.catalog.settings()[SettingKey.E_OK_BARRINGS];
    return readJson<Record<string, string>>(String(setting ?? '')) ?? BarringCode;
  }
}
