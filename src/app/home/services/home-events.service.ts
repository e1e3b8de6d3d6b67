import { Service, inject } from '@angular/core';
import { NavigationEnd, NavigationError, Router } from '@angular/router';
import {
  EMPTY,
  Observable,
  Subject,
  catchError,
  concat,
  defer,
  distinctUntilChanged,
  filter,
  ignoreElements,
  map,
  merge,
  of,
  skip,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { FirstActivityService } from '../../core/account/first-activity.service';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { MessengerService } from '../../core/bus/messenger.service';
import { SharedService } from '../../core/bus/shared.service';
import { injectOnView, whileOnView } from '../../core/common/on-view';
import { sameNumber } from '../../core/common/phone-number';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { SessionAccount } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { ProcessStatus } from '../../core/tables/process';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { CountersEvent } from '../../device/analytics/tables/home-event';
import { NavigatorService } from '../../device/links/navigator.service';
import { PushActionCode } from '../../device/notifications/tables/push-action-code';
import { NetworkService } from '../../device/network.service';
import { STATUS_BAR } from '../../device/plugins/status-bar';
import { NetworkStatus } from '../../device/tables/network';
import { HomeBlocks, LOADING_FIGURES } from './home-blocks';
import { HomeLoadsService } from './home-loads.service';
import { HomePresentationService } from './home-presentation.service';

/** A pull shows its spinner for this long, and then the page loads. */
export const REFRESH_DURATION = 4000;
const RESET_DURATION = 500;
/** Who returns to the page this soon finds it as it was. */
const FIRST_LOAD_WINDOW = 10_000;

interface Reload {
  /** Shows placeholders until the new figures are there. */
  readonly isReset?: boolean;
  readonly delay?: number;
  readonly isNewNumber?: boolean;
}

/** Knows what makes the dashboard load again. It lives as long as the page. */
@Service({ autoProvided: false })
export class HomeEventsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly diagnostics = inject(EOkService);
  private readonly firstActivity = inject(FirstActivityService);
  private readonly loads = inject(HomeLoadsService);
  private readonly messenger = inject(MessengerService);
  private readonly navigator = inject(NavigatorService);
  private readonly network = inject(NetworkService);
  private readonly presentation = inject(HomePresentationService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly statusBar = inject(STATUS_BAR);
  private readonly techScreen = inject(ContentTechScreenService);

  private readonly isOnView = injectOnView();
  private readonly pulled$ = new Subject<void>();
  private readonly retried$ = this.techScreen.getHandleRefresh().pipe(whileOnView(), filter(Boolean));
  private windowEnd = Infinity;

  /** Everything new on the dashboard, from the first load on. */
  getBlocks(): Observable<Partial<HomeBlocks>> {
    this.returnToOriginal();
    return merge(
      this.getReloads().pipe(switchMap((reload) => this.load(reload))),
      this.relatedParty.getRelatedPartyUpdate().pipe(
        filter(Boolean),
        switchMap(() => this.loads.getPhones()),
      ),
    );
  }

  /** What pushes ask the page to do. A number that they name is switched to here. */
  getPushActions(): Observable<PushActionCode> {
    return this.navigator.homeAction$.pipe(
      filter((action) => action !== null),
      tap(({ type, number }) => {
        this.navigator.homeAction$.next(null);
        if (type === PushActionCode.TO_CHILD) this.switchTo(number);
      }),
      map(({ type }) => type),
    );
  }

  handleRefresh(): void {
    this.pulled$.next();
  }

  /** Makes a number of the account the active one; without one, the active number is loaded anew. */
  handleSessionChanging(account: SessionAccount | null): void {
    this.session.changeSessionTrigger$.next(account);
  }

  private getReloads(): Observable<Reload> {
    return merge(
      of({}),
      this.getReturns(),
      this.getAwakenings(),
      this.retried$.pipe(map(() => ({}))),
      this.pulled$.pipe(map(() => ({ isReset: true, delay: REFRESH_DURATION }))),
      this.getNumberChanges(),
      this.getPlanChanges(),
    );
  }

  private load({ isReset, delay, isNewNumber }: Reload): Observable<Partial<HomeBlocks>> {
    if (isReset) this.forget();
    return concat(
      isReset ? of(LOADING_FIGURES) : EMPTY,
      delay ? timer(delay).pipe(ignoreElements()) : EMPTY,
      defer(() => {
        if (this.windowEnd === Infinity) this.windowEnd = Date.now() + FIRST_LOAD_WINDOW;
        return merge(this.loads.load(), isNewNumber ? this.reportActivity() : EMPTY);
      }),
    ).pipe(tap((blocks) => this.reportFirstZone(blocks)));
  }

  /** Back on the page, it loads again: figures that are still fresh come from the cache. */
  private getReturns(): Observable<Reload> {
    return this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd || event instanceof NavigationError),
      map(() => this.isOnView()),
      // also when the page with the details of another number did not open
      tap((isShown) => isShown && this.returnToOriginal()),
      startWith(true),
      distinctUntilChanged(),
      skip(1),
      tap((isShown) => !isShown && this.leave()),
      filter((isShown) => isShown && this.isWindowOver),
      map(() => ({})),
    );
  }

  /** The figures may be old by the time the phone is online again, or the subscriber back from another app. */
  private getAwakenings(): Observable<Reload> {
    return merge(
      this.network.getDisconnectionState().pipe(filter((state) => state === NetworkStatus.CONNECTED)),
      this.shared.getAppState().pipe(filter(({ isActive }) => isActive && this.isWindowOver)),
    ).pipe(
      filter(() => this.isOnView()),
      map(() => ({})),
    );
  }

  /** However the active number came to change; a look at the details of another one does not count. */
  private getNumberChanges(): Observable<Reload> {
    const orders$ = this.session.changeSessionTrigger$.pipe(
      tap((account) => {
        if (!account) return;
        this.presentation.sessionChangingNotification(account);
        this.shared.isSilentSwitchingAccounts$.next(false);
        this.session.setSession(account);
      }),
      filter((account) => !account),
      map(() => ({ isReset: true })),
    );
    const changes$ = merge(this.session.selectedAccount$, this.shared.isSilentSwitchingAccounts$).pipe(
      filter(() => !this.shared.isSilentSwitchingAccounts$.value),
      map(() => this.session.getSession()),
      distinctUntilChanged(),
      skip(1),
      map(() => ({ isReset: true, isNewNumber: true })),
    );
    // what came during such a look was not for this number
    const looks$ = this.shared.isSilentSwitchingAccounts$.pipe(
      distinctUntilChanged(),
      skip(1),
      filter((isSilent) => !isSilent),
      map(() => ({})),
    );
    return merge(looks$, changes$, orders$);
  }

  private getPlanChanges(): Observable<Reload> {
    return this.shared.getChangePlanStatus().pipe(
      filter((status) => status === ProcessStatus.FINISHED),
      switchMap(() => this.presentation.clearDbData().pipe(catchError(() => of(null)))),
      map(() => ({ isReset: true, delay: RESET_DURATION })),
    );
  }

  /** Whoever looked at the details of another number finds the own one here, by whatever road they come. */
  private returnToOriginal(): void {
    const { originalAccount } = this.session;
    if (originalAccount) this.session.setSession(originalAccount);
    this.shared.isSilentSwitchingAccounts$.next(false);
  }

  private leave(): void {
    this.messenger.setMessageView('');
    this.statusBar.show().catch(() => undefined);
  }

  /** Neither an error nor an issue of another number, or of an earlier moment, says anything about this one. */
  private forget(): void {
    this.techScreen.setKeyRequest(null);
    this.diagnostics.resetEOkData();
  }

  private reportActivity(): Observable<never> {
    return this.firstActivity.send().pipe(
      catchError(() => EMPTY),
      ignoreElements(),
    );
  }

  private reportFirstZone({ countersByZone }: Partial<HomeBlocks>): void {
    if (!countersByZone?.length || this.isWindowOver) return;
    this.analytics.logEvent(CountersEvent.SORT_FIRST + countersByZone[0].zone);
  }

  private get isWindowOver(): boolean {
    return Date.now() >= this.windowEnd;
  }

  private switchTo(number?: string): void {
    this.relatedParty
      .getParentData()
      .pipe(catchError(() => of(null)))
      .subscribe((account) => {
        const entry = account?.relatedParty?.find(({ id }) => sameNumber(id, number));
        this.handleSessionChanging(entry ? { ...entry } : null);
      });
  }
}
