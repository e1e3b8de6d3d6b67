/*
 * Turns reload requests into partial sets of dashboard blocks, and push messages into actions for
 * the page. A reload passes through load, which may clear old error state, show placeholders and
 * wait before it subscribes to the loads service. A newer reload cancels the one still running.
 * Switching numbers goes the other way: the account is put on the session's trigger, which the
 * reloads service follows while getBlocks is subscribed.
 */
import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  catchError,
  concat,
  defer,
  filter,
  ignoreElements,
  map,
  merge,
  of,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { FirstActivityService } from '../../core/account/first-activity.service';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { sameNumber } from '../../core/common/phone-number';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { SessionAccount } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { CountersEvent } from '../../device/analytics/tables/home-event';
import { NavigatorService } from '../../device/links/navigator.service';
import { PushActionCode } from '../../device/notifications/tables/push-action-code';
import { HomeBlocks, LOADING_FIGURES } from './home-blocks';
import { HomeLoadsService } from './home-loads.service';
import { HomeReloadsService, Reload } from './home-reloads.service';

/** What is new on the dashboard. It lives as long as the page. */
@Service({ autoProvided: false })
export class HomeEventsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly diagnostics = inject(EOkService);
  private readonly firstActivity = inject(FirstActivityService);
  private readonly loads = inject(HomeLoadsService);
  private readonly navigator = inject(NavigatorService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly reloads = inject(HomeReloadsService);
  private readonly session = inject(SessionService);
  private readonly techScreen = inject(ContentTechScreenService);

  /** Everything new on the dashboard, from the first load on. */
  getBlocks(): Observable<Partial<HomeBlocks>> {
    // A related-party update fetches the phones alone, so the figures on view stay. getPhones sets
    // the flag back to false, and filter(Boolean) keeps that reset from starting another fetch.
    return merge(
      this.reloads.getReloads().pipe(switchMap((reload) => this.load(reload))),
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
        // The null sent here is stopped by the filter above, so the reset causes no second action.
        this.navigator.homeAction$.next(null);
        if (type === PushActionCode.TO_CHILD) this.switchTo(number);
      }),
      map(({ type }) => type),
    );
  }

  handleRefresh(): void {
    // The stored figures are distrusted first, so the mark is in place when the load runs, 4000 ms
    // after the pull.
    this.loads.outdateFigures();
    this.reloads.pull();
  }

  /** Makes a number of the account the active one; without one, the active number is loaded anew. */
  handleSessionChanging(account: SessionAccount | null): void {
    this.session.changeSessionTrigger$.next(account);
  }

  private load(reload: Reload): Observable<Partial<HomeBlocks>> {
    const { isReset, isChanged, delay, isNewNumber, isPull } = reload;
    // A plain reload, such as a return to the page, has neither flag and keeps the issues found so
    // far.
    if (isReset || isChanged) this.forget(isPull);
    // The parts run strictly in order. A pull shows LOADING_FIGURES at once and loads after 4000
    // ms; a return to the page skips both first parts and loads straight away.
    return concat(
      isReset ? of(LOADING_FIGURES) : EMPTY,
      delay ? timer(delay).pipe(ignoreElements()) : EMPTY,
      defer(() => {
        // Deferred until the wait is over, because openWindow marks the package as unknown and
        // starts the first load window. A reload that is replaced during its delay must do
        // neither.
        this.reloads.openWindow();
        const load$ = merge(this.loads.load(), isNewNumber ? this.reportActivity() : EMPTY);
        return load$.pipe(this.reloads.untilAnotherNumberActs());
      }),
    ).pipe(
      tap((blocks) => {
        // Ends the wait in whenPackageKnown, which openWindow had started anew for this load.
        if (blocks.ppmInfo) this.reloads.tellPackage(true);
        this.reportFirstZone(blocks);
      }),
    );
  }

  /** Forgets errors and issues that were found for another number, or at an earlier time. */
  private forget(isPull = false): void {
    this.techScreen.areFiguresMissing.set(false);
    this.diagnostics.isIssueStateStatisticSent = false;
    // A check that is still running keeps its data during a pull; the statistics flag is cleared
    // all the same.
    if (isPull && this.diagnostics.isPending) return;
    this.diagnostics.resetEOkData();
  }

  private reportActivity(): Observable<never> {
    // An error would end the merge in load, and the whole stream of getBlocks with it.
    return this.firstActivity.send().pipe(
      catchError(() => EMPTY),
      ignoreElements(),
    );
  }

  private reportFirstZone({ countersByZone }: Partial<HomeBlocks>): void {
    // The loads service has sorted the zones, so the first entry is the top one. Nothing is logged
    // once 10 seconds have passed since the first load began.
    if (!countersByZone?.length || this.reloads.isWindowOver) return;
    this.analytics.logEvent(CountersEvent.SORT_FIRST + countersByZone[0].zone);
  }

  private switchTo(number?: string): void {
    this.relatedParty
      .getParentData()
      .pipe(catchError(() => of(null)))
      .subscribe((account) => {
        // Without a match, or after a failed request, null is passed on, which reloads the active
        // number instead of switching.
        const entry = account?.relatedParty?.find(({ id }) => sameNumber(id, number));
        this.handleSessionChanging(entry ? { ...entry } : null);
      });
  }
}
