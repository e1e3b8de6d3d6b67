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
import { amountToLift, newestBarring, toBarringIssue } from './barring-issue';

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
  private readonly counters = inject(CountersService);
  private readonly diagnostics = inject(EOkService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /** Waits for the balance: what lifts a barring depends on it. */
  report(blockers: Blockers): Observable<unknown> {
    return defer(() => {
      const found = newestBarring(blockers, this.codes);
      const code = found?.barring.serviceCode;
      this.diagnostics.keepOnly(EOkCategory.BLOCKING, ({ serviceCode }) => !!code && serviceCode === code);
      if (!found) return of(null);
      const number = this.callNumber.of();
      return this.counters.getBalance().pipe(
        take(1),
        catchError(() => of(0)),
        map((balance) => toBarringIssue(found, balance)),
        tap((issue) => this.callNumber.of() === number && this.put(issue, found.key)),
      );
    }).pipe(tap(() => this.diagnostics.endCheck(EOkCategory.BLOCKING)));
  }

  private put(issue: EOkIssue, key: string): void {
    const isMoneyShort = key === BarringKey.LOW_BALANCE || key === BarringKey.NOT_PAID_BILL;
    if (isMoneyShort && issue.action) this.showCard(issue);
    const isNews = this.diagnostics.putCategory({ ...EOK_CATEGORY_PHONE, items: [issue] });
    const [event, params] = EVENTS[key] ?? [];
    if (isNews && event) this.analytics.logEvent(event, params);
  }

  private showCard({ issueID, barringKey }: EOkIssue): void {
    // what the package needs lifts the barring as well, whichever is known first
    if (this.diagnostics.dashboardCard?.isPPM) return;
    const { name, link } = this.wording.getWording(LinkKey.EOK_BARRINGS_LOW_BALANCE);
    const cost = amountToLift(this.counters.balance$.value);
    this.diagnostics.setEOkPPMTitle(name);
    this.diagnostics.setEokDashboard({
      issueID,
      buttonText: this.translate.instant('buttons.top-up'),
      content: fillHtml(link, { cost: writeAmount(cost) }),
      cost,
      isButtonDisabled: false,
      isPPM: false,
      barringKey,
    });
  }

  private get codes(): Readonly<Record<string, string>> {
    const setting = this.catalog.settings()[SettingKey.E_OK_BARRINGS];
    return readJson<Record<string, string>>(String(setting ?? '')) ?? BarringCode;
  }
}
