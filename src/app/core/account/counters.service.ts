import { Service, inject } from '@angular/core';
import {
  BehaviorSubject,
  Observable,
  Subject,
  defer,
  distinctUntilChanged,
  filter,
  forkJoin,
  map,
  of,
  switchMap,
  tap,
} from 'rxjs';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { CachedRowWriterService } from '../common/cached-row-writer.service';
import { formatMoment, parseMoment } from '../common/dates';
import { formatInKyiv } from '../common/kyiv-time';
import { sameNumber } from '../common/phone-number';
import { fillHtml } from '../common/placeholders';
import { readPrice } from '../common/readers';
import { SharedLoad } from '../common/shared-load';
import { SECOND_MS } from '../common/times';
import { CallNumberService } from '../middleware/call-number.service';
import { ContentTechScreenService } from '../middleware/content-tech-screen.service';
import { SessionService } from '../session/session.service';
import { WordingService } from '../settings/wording.service';
import { rowOf } from '../tables/cached-rows';
import { AllowanceBucket, Allowances, Shaping } from '../tables/counters';
import { EOK_CATEGORY_INTERNET, EOkAction, EOkCategory, EOkIssue } from '../tables/e-ok';
import { LinkKey } from '../tables/link-key';
import { MwProfile } from '../tables/mw-profile';
import { BalanceService } from './balance.service';
import { toAllowances } from './counters-mapper';
import { EOkService } from './e-ok.service';
import { FiguresService } from './figures.service';
import { PaidMoneyService } from './paid-money.service';

/** What decides until when the counter of an add-on really lasts. */
export interface CounterAddon {
  readonly productCharacteristics?: { readonly serviceCounter?: string; readonly dateTo?: string };
}

/** The id of the issue about a limited speed. There is only one at a time. */
const SPEED_LIMIT = 'speed-limit';
const END_OF_DAY = '23:59:59';
const START_OF_DAY = '00:00:00';

/** The last second of an allowance. One that ends at 23:59:59 can be used only until the day before. */
export function lastSecond(end: string): Date {
  return new Date(parseMoment(end.replace(END_OF_DAY, START_OF_DAY)).getTime() - SECOND_MS);
}

/** The money of the active number, and what is left of its package. */
@Service()
export class CountersService {
  private readonly analytics = inject(AnalyticsService);
  private readonly balance = inject(BalanceService);
  private readonly callNumber = inject(CallNumberService);
  private readonly diagnostics = inject(EOkService);
  private readonly figures = inject(FiguresService);
  private readonly paidMoney = inject(PaidMoneyService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly techScreen = inject(ContentTechScreenService);
  private readonly wording = inject(WordingService);

  private readonly loads = new SharedLoad<Allowances | null>();
  private lastNumber: string | null = null;
  private lastCounters: readonly AllowanceBucket[] = [];
  /** The number whose balance is known. */
  private knownNumber: string | null = null;

  /** The main money; 0 until it is known. */
  readonly balance$ = new BehaviorSubject(0);
  /** Emits every answer, whoever has asked for it, so that all open pages can show the new figures. */
  readonly loaded$ = new Subject<{ readonly number: string | null; readonly allowances: Allowances }>();
  /** The counters of the active number, as last answered. */
  get counters(): readonly AllowanceBucket[] {
    return this.lastNumber === this.callNumber.of() ? this.lastCounters : [];
  }

  /** Delivers the figures of the active number once; null when nothing could be asked. */
  getAllowances(): Observable<Allowances | null> {
    return this.loads.getForCurrent(
      () => this.callNumber.of(),
      (number) => this.load(number),
    );
  }

  /**
   * Loads the figures again after a change. Null if the number is not in use, or a page acts for another one.
   */
  renew(number: string): Observable<Allowances | null> {
    return defer(() => {
      const current = [this.session.getSession(), this.callNumber.of()];
      return current.every((one) => sameNumber(one, number)) ? this.getAllowances() : of(null);
    });
  }

  /** The figures of the active number as they were answered last; null where there are none. */
  getStoredAllowances(): Observable<Allowances | null> {
    return forkJoin([
      this.figures.readStored(MwProfile.COUNTERS_DPI),
      this.figures.readStored(MwProfile.COUNTERS_MIN_AND_SMS),
    ]).pipe(map(([data, talk]) => data && talk && toAllowances(data, talk)));
  }

  /** The main money of the active number as it changes; it is asked for only when nobody has done so yet. */
  getBalance(): Observable<number> {
    return defer(() => (this.isBalanceKnown ? of(null) : this.getAllowances())).pipe(
      switchMap(() => {
        if (!this.isBalanceKnown) throw new Error('The balance is not known');
        // the 0 of an unknown balance would make the app ask for money that nobody owes
        return this.balance$.pipe(
          filter(() => this.isBalanceKnown),
          distinctUntilChanged(),
        );
      }),
    );
  }

  /** The main money of the active number as this run has seen it last. */
  get knownBalance(): number | undefined {
    return this.isBalanceKnown ? this.balance$.value : undefined;
  }

  private get isBalanceKnown(): boolean {
    return this.knownNumber !== null && this.knownNumber === this.callNumber.of();
  }

  /** A copy with the ends that subscribers know: the last second that counts, or the end of the add-on. */
  setActualEndDateTime(
    addons: readonly CounterAddon[],
    counters: readonly AllowanceBucket[],
  ): AllowanceBucket[] {
    return counters.map((counter) => {
      const end = counter.validFor?.endDateTime;
      if (!end) return counter;
      const addon = addons.find(
        ({ productCharacteristics: { serviceCounter, dateTo } = {} }) =>
          dateTo && serviceCounter === counter.bucketType,
      );
      const endDateTime = addon?.productCharacteristics?.dateTo ?? formatMoment(lastSecond(end));
      return { ...counter, validFor: { ...counter.validFor, endDateTime } };
    });
  }

  /** How fast the internet is now, and until when, in words. */
  toIssue({ remainingValue, validFor }: Shaping): EOkIssue {
    const { name, link } = this.wording.getWording(LinkKey.E_OK_SHAPING);
    const end = validFor?.endDateTime ?? '';
    return {
      issueID: SPEED_LIMIT,
      icon: 'error',
      title: fillHtml(name, { amount: `${remainingValue?.amount}${remainingValue?.units}` }),
      description: fillHtml(link, { date: formatInKyiv(end) }),
      action: EOkAction.OK,
      actionButtonText: 'buttons.understand',
      validFor: end,
    };
  }

  private load(number: string): Observable<Allowances | null> {
    if (number !== this.lastNumber) {
      this.knownNumber = null;
      this.publish(0, []);
    }
    this.lastNumber = number;
    return forkJoin([
      this.figures.read(MwProfile.COUNTERS_DPI),
      this.figures.read(MwProfile.COUNTERS_MIN_AND_SMS),
    ]).pipe(
      map(([data, talk]) => data && talk && this.withPaidMoney(toAllowances(data, talk), number)),
      tap({
        next: (allowances) => allowances && this.callNumber.of() === number && this.tell(allowances),
        error: () => this.callNumber.of() === number && this.techScreen.areFiguresMissing.set(true),
      }),
    );
  }

  /** Adds what was paid a moment ago, as the operator may not show it yet. */
  private withPaidMoney(allowances: Allowances, number: string): Allowances {
    const { mainBalance } = allowances;
    const answer = readPrice(mainBalance?.remainingValue.amount);
    if (!mainBalance || answer === undefined) return allowances;
    const amount = this.paidMoney.countIn(number, 'counters', answer);
    const remainingValue = { ...mainBalance.remainingValue, amount };
    return { ...allowances, mainBalance: { ...mainBalance, remainingValue } };
  }

  private tell(allowances: Allowances): void {
    const { mainBalance, shaping, counters } = allowances;
    this.techScreen.areFiguresMissing.set(false);
    const money = readPrice(mainBalance?.remainingValue.amount);
    this.knownNumber = money === undefined ? null : this.lastNumber;
    // listeners to the figures read the stored balance, too
    if (money !== undefined) this.balance.balanceChanged(money);
    // an answer without a balance must not stay in the cache, or another try would find it there
    else this.rows.distrust(rowOf(this.lastNumber, MwProfile.COUNTERS_MIN_AND_SMS));
    this.publish(money ?? 0, counters);
    this.loaded$.next({ number: this.lastNumber, allowances });
    if (shaping.isShapingActive) this.report(shaping);
    else this.diagnostics.keepOnly(EOkCategory.INTERNET);
    this.diagnostics.endCheck(EOkCategory.INTERNET);
  }

  private publish(money: number, counters: readonly AllowanceBucket[]): void {
    this.lastCounters = counters;
    this.balance$.next(money);
  }

  /** Adds an issue that explains why the internet is slow. */
  private report(shaping: Shaping): void {
    const issue = this.toIssue(shaping);
    const found = { ...EOK_CATEGORY_INTERNET, items: [issue] };
    if (this.diagnostics.putCategory(found)) this.analytics.logEvent(EokEvent.SHAPING);
    // a new limit replaces the issue of the last one, even if the subscriber has read that
    this.diagnostics.keepOnly(EOkCategory.INTERNET, ({ title }) => title === issue.title);
  }
}
