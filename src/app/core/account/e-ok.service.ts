import { Service, inject, signal } from '@angular/core';
import { BehaviorSubject, Observable, map, tap, timer } from 'rxjs';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { WordingService } from '../settings/wording.service';
import {
  EMPTY_DASHBOARD_CARD,
  EOK_CATEGORY_BONUSES,
  EOK_CATEGORY_INTERNET,
  EOK_CATEGORY_PHONE,
  EOK_CATEGORY_SERVICES,
  EOK_CATEGORY_TARIFF,
  EOkCategory,
  EOkCheck,
  EOkDashboardCard,
  EOkDelay,
  EOkIssue,
  EOkState,
  EOkStateValue,
  EOkStatus,
  EOkTitleKey,
  EOkTitleRequest,
} from '../tables/e-ok';
import { LinkKey } from '../tables/link-key';
import { EOkMemoryService } from './e-ok-memory.service';

/** Milliseconds after a visit to the diagnostics page, for which no result replaces the subscriber's name. */
const TITLE_REST = 10_000;
const CHECKS = [
  EOkCategory.PPM,
  EOkCategory.INTERNET,
  EOkCategory.SERVICES,
  EOkCategory.BONUSES,
  EOkCategory.BLOCKING,
] as const;

/**
 * The checks of the active number. It queries nothing itself: whoever finds an issue puts it here, and here it is
 * decided whether the number is fine, what the home page says about it and what its card offers.
 */
@Service()
export class EOkService {
  private readonly analytics = inject(AnalyticsService);
  private readonly memory = inject(EOkMemoryService);
  private readonly wording = inject(WordingService);

  private readonly data$ = new BehaviorSubject<readonly EOkCheck[]>([]);
  private readonly state$ = new BehaviorSubject<EOkStateValue>({
    state: EOkState.PENDING,
    isIssueState: true,
  });
  private readonly title$ = new BehaviorSubject<EOkTitleRequest>({ text: '', delay: 0 });
  private readonly card$ = new BehaviorSubject<EOkDashboardCard | null>(null);
  private readonly isPackageChecked = signal(false);
  /** It is known how the monthly package stands, or that nobody can say. */
  readonly isPackageKnown = this.isPackageChecked.asReadonly();
  private readonly isUnderWay = signal(true);
  /** The checks are still running, even if an earlier result still shows. */
  readonly isChecking = this.isUnderWay.asReadonly();

  /** The home page shows this title now; an empty one is the subscriber's name. */
  shownTitle: string | null = null;
  /** The result was reported for this number. */
  isIssueStateStatisticSent = false;

  private isDelayOver = false;
  /** The checks that are still running. */
  private running = new Set<EOkCategory>(CHECKS);
  private isTitleChangesAvailable = true;
  private packageTitle = '';

  readonly eOkListOfChecks: readonly EOkCheck[] = [
    EOK_CATEGORY_TARIFF,
    EOK_CATEGORY_INTERNET,
    EOK_CATEGORY_SERVICES,
    EOK_CATEGORY_BONUSES,
    EOK_CATEGORY_PHONE,
  ].map((check) => ({ ...check, status: null }));

  get eOkDataValue(): readonly EOkCheck[] {
    return this.data$.value;
  }

  /** The number is still checked. */
  get isPending(): boolean {
    return this.state$.value.state === EOkState.PENDING;
  }

  getEOkData(): Observable<readonly EOkCheck[]> {
    return this.data$.pipe(map((checks) => [...checks].sort((one, other) => one.priority - other.priority)));
  }

  setEOkData(checks: readonly EOkCheck[]): void {
    this.data$.next(checks);
  }

  getEOkState(): Observable<EOkStateValue> {
    return this.state$.asObservable();
  }

  setEOkState(state: EOkState): void {
    this.state$.next({ state, isIssueState: state !== EOkState.OK });
    this.isUnderWay.set(state === EOkState.PENDING);
  }

  /** Adds what was found to its check; an issue with the same id is replaced. Answers whether it is news. */
  putCategory(found: EOkCheck): boolean {
    const [issue] = found.items;
    const isSolved = this.memory.isSolved(issue);
    // several services look for the same issue, and it is counted once
    const isNews = !isSolved && !this.find((item) => isSameIssue(item, issue));
    if (isNews && found.categoryID !== EOkCategory.BONUSES) {
      this.analytics.logEvent(EokEvent.E_OK_ERROR + found.categoryID);
    }
    if (!isSolved) this.setEOkData(merge(this.eOkDataValue, found));
    this.checkPresenceOfErrors();
    return isNews;
  }

  /** Removes an issue that the subscriber has dealt with, even if it was moved since it was shown. */
  solveIssue(issue: EOkIssue): void {
    const known = this.find((item) => isSameIssue(item, issue));
    if (!known) return;
    this.memory.remember(known);
    this.setEOkData(withoutIssue(this.eOkDataValue, known));
    this.checkPresenceOfErrors(false);
    if (known.isScheduled && known.issueID) this.memory.removeScheduledIssueById(known.issueID);
  }

  /** Removes an issue that was solved in another way. The result of the checks stays as it is. */
  findAndCacheIssue(issueID: string | undefined, isRemembered = true): void {
    const known = issueID && this.find((item) => item.issueID === issueID);
    if (!known) return;
    this.setEOkData(withoutIssue(this.eOkDataValue, known));
    if (isRemembered) this.memory.remember(known);
  }

  /**
   * Called with a fresh answer for a check. Issues that are not in it any more are removed, also from the
   * title and the card of the home page.
   */
  keepOnly(category: EOkCategory, isKept: (issue: EOkIssue) => boolean = () => false): void {
    const found = this.eOkDataValue.find(({ categoryID }) => categoryID === category)?.items ?? [];
    const gone = found.filter((issue) => !isKept(issue));
    if (!gone.length) return;
    this.setEOkData(gone.reduce(withoutIssue, this.eOkDataValue));
    const { issueID } = this.dashboardCard ?? {};
    if (issueID && gone.some((issue) => issue.issueID === issueID)) {
      this.packageTitle = '';
      this.setEokDashboard(EMPTY_DASHBOARD_CARD);
    }
    this.checkPresenceOfErrors();
  }

  /** Forgets everything that was found. With a result to come, the checks begin anew. */
  resetEOkData(hasResult = true, isCardReset = true): void {
    const { state } = this.state$.value;
    this.setEOkData([]);
    this.setEOkState(hasResult && state !== EOkState.ERROR ? EOkState.OK : EOkState.PENDING);
    this.isUnderWay.set(true);
    this.setEOkTitleOnHomePage(EOkTitleKey.CHECK_IN_PROGRESS, EOkDelay.WITHOUT_DELAY);
    this.isDelayOver = false;
    this.running = new Set(CHECKS);
    if (hasResult) this.countDefaultDelay().subscribe();
    this.isPackageChecked.set(false);
    this.packageTitle = '';
    if (isCardReset) this.setEokDashboard(EMPTY_DASHBOARD_CARD);
  }

  /** Gives the services their time to find issues. Emits once, at its end. */
  countDefaultDelay(): Observable<unknown> {
    return timer(EOkDelay.DEFAULT_DELAY_BEFORE_CHANGE_STATE).pipe(tap(() => this.endDelay()));
  }

  /**
   * Called when a check has ended, with or without an issue. After the last one, the result shows at once.
   */
  endCheck(category: EOkCategory): void {
    if (this.running.delete(category) && !this.running.size) this.endDelay();
  }

  /** The home page knows the monthly package and the add-ons, which most issues come from. */
  afterPPMAndUltraResponse(): void {
    this.isPackageChecked.set(true);
    this.endCheck(EOkCategory.PPM);
    this.checkPresenceOfErrors();
  }

  /** Decides what the checks have come to, once everybody had the time to find something. */
  checkPresenceOfErrors(isRetitled = true): void {
    if (!this.isDelayOver || !this.isPackageChecked()) return;
    const isWrong = this.isEOkValueIncludeErrors() || this.card$.value?.additionalPPMAction !== undefined;
    this.setEOkState(isWrong ? EOkState.ERROR : EOkState.OK);
    // a title that says that the number is checked must not stay
    const isResultDue = this.isTitleChangesAvailable || this.shownTitle === EOkTitleKey.CHECK_IN_PROGRESS;
    if (isRetitled && isResultDue) this.setTitleOnHomePageAfterCheck();
  }

  isEOkValueIncludeErrors(): boolean {
    return this.eOkDataValue.some(({ status }) => status === EOkStatus.ERROR);
  }

  /** All five checks, each with what was found. */
  mapCategoriesAfterAllChecks(): EOkCheck[] {
    return this.eOkListOfChecks.map((check) => {
      const found = this.eOkDataValue.find(({ categoryID }) => categoryID === check.categoryID);
      return found ? { ...check, ...found, isIncludeIssue: found.status === EOkStatus.ERROR } : check;
    });
  }

  /** An empty text shows the subscriber's name. */
  setEOkTitleOnHomePage(text: string, delay: number): void {
    this.title$.next({ text, delay });
  }

  getEOkTitleOnHomePage(): Observable<EOkTitleRequest> {
    return this.title$.asObservable();
  }

  /** Sets a title that says what is wrong with the package. It holds until the checks begin again. */
  setEOkPPMTitle(title: string): void {
    this.packageTitle = title;
  }

  /** Called when the diagnostics page is left: home then shows the subscriber's name again. */
  setUserNameToHomePageTitle(): void {
    this.isTitleChangesAvailable = false;
    setTimeout(() => (this.isTitleChangesAvailable = true), TITLE_REST);
    if (!this.isEOkValueIncludeErrors()) this.setEOkTitleOnHomePage('', EOkDelay.WITHOUT_DELAY);
  }

  getEokDashboard(): Observable<EOkDashboardCard | null> {
    return this.card$.asObservable();
  }

  get dashboardCard(): EOkDashboardCard | null {
    return this.card$.value;
  }

  setEokDashboard(card: EOkDashboardCard): void {
    this.card$.next(card);
  }

  private endDelay(): void {
    this.isDelayOver = true;
    this.checkPresenceOfErrors();
  }

  private setTitleOnHomePageAfterCheck(): void {
    const { state } = this.state$.value;
    const found = this.wording.getWording(LinkKey.E_OK_FOUND_AN_ISSUE).link;
    const isName =
      this.shownTitle !== null && ![...Object.values<string>(EOkTitleKey), found].includes(this.shownTitle);
    // a subscriber who already sees his name need not hear that all is well
    if (state === EOkState.OK && isName) return;
    const isFine = state === EOkState.OK;
    if (!this.isIssueStateStatisticSent) {
      this.isIssueStateStatisticSent = true;
      this.analytics.logEvent(isFine ? EokEvent.ALL_GOOD : EokEvent.ALL_BAD);
    }
    const result = isFine ? EOkTitleKey.ACCOUNT_IS_FINE : found;
    this.setEOkTitleOnHomePage(this.packageTitle || result, EOkDelay.WITHOUT_DELAY);
  }

  private find(isMeant: (issue: EOkIssue) => boolean): EOkIssue | undefined {
    return this.eOkDataValue.flatMap(({ items }) => items).find(isMeant);
  }
}

function merge(checks: readonly EOkCheck[], found: EOkCheck): readonly EOkCheck[] {
  const [issue] = found.items;
  const replaced = checks.flatMap(({ items }) => items).find((item) => isSameIssue(item, issue));
  const others = replaced ? withoutIssue(checks, replaced) : checks;
  const known = others.find(({ categoryID }) => categoryID === found.categoryID);
  if (!known) return [...others, found];
  const merged = { ...known, status: found.status, items: [...known.items, ...found.items] };
  return others.map((check) => (check === known ? merged : check));
}

function withoutIssue(checks: readonly EOkCheck[], issue: EOkIssue): readonly EOkCheck[] {
  return checks.map((check) => {
    if (!check.items.includes(issue)) return check;
    const items = check.items.filter((item) => item !== issue);
    return {
      ...check,
      items,
      status: items.length ? check.status : EOkStatus.OK,
      isIncludeIssue: items.length > 0,
    };
  });
}

function isSameIssue(one: EOkIssue, other: EOkIssue): boolean {
  return other.issueID ? one.issueID === other.issueID : JSON.stringify(one) === JSON.stringify(other);
}
