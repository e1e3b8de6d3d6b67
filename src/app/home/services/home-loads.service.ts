import { Injector, Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  animationFrameScheduler,
  catchError,
  combineLatest,
  concat,
  connect,
  defer,
  endWith,
  filter,
  ignoreElements,
  last,
  map,
  merge,
  observeOn,
  of,
  startWith,
  switchMap,
  takeUntil,
  tap,
  timeout,
  timer,
} from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { RelatedPartyRecord } from '../../core/account/related-party';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { afterDone } from '../../core/common/after-done';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { readPrice } from '../../core/common/readers';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { OwnWordingsService } from '../../core/settings/own-wordings.service';
import { StorageService } from '../../core/storage/storage.service';
import { MONEY_ROWS, rowsOf } from '../../core/tables/cached-rows';
import { AllowanceBucket, Allowances } from '../../core/tables/counters';
import { EvamFacadeService } from '../../device/analytics/evam-facade.service';
import { NetworkService } from '../../device/network.service';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { CountersOrderService } from './counters-order.service';
import { HomeBlocks } from './home-blocks';
import { HomePresentationService } from './home-presentation.service';

const IS_MULTI = 'isMulti';
/** Milliseconds after which the page is drawn, even on a cheap phone. */
const SIDE_WORK_DELAY = 2000;
/** Milliseconds after which the rest of the page no longer waits for the figures. */
const PATIENCE = 5000;
/** Milliseconds until the last known figures show instead. A bad network may take half a minute to fail. */
const LONGEST_SILENCE = 8000;

/** Loads the dashboard. Every block comes as soon as it can, and one that fails leaves the others alone. */
@Service()
export class HomeLoadsService {
  private readonly balance = inject(BalanceService);
  private readonly campaigns = inject(EvamFacadeService);
  private readonly counters = inject(CountersService);
  private readonly injector = inject(Injector);
  private readonly marketingCategory = inject(MarketingCategoryService);
  private readonly network = inject(NetworkService);
  private readonly order = inject(CountersOrderService);
  private readonly ownWordings = inject(OwnWordingsService);
  private readonly presentation = inject(HomePresentationService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly techScreen = inject(ContentTechScreenService);
  private readonly tokens = inject(TokenService);
  private readonly widgets = inject(WidgetsService);

  load(): Observable<Partial<HomeBlocks>> {
    return defer(() => {
      if (!this.tokens.isParentTokenExist) return EMPTY;
      return merge(
        of({ hasNoMoney: false }),
        this.getAllowances().pipe(
          connect((figures$) =>
            merge(
              figures$,
              this.getOldFigures(figures$),
              this.getNextSteps(figures$),
              this.getLaterFigures(figures$),
            ),
          ),
        ),
        this.getPhones(),
        this.getCampaignEvents(),
      );
    });
  }

  /** Lets the next load ignore stored figures: who pulls the page has seen them, and wants new ones. */
  outdateFigures(): void {
    this.rows.distrust(...rowsOf(this.session.getSession(), MONEY_ROWS));
  }

  getPhones(): Observable<Partial<HomeBlocks>> {
    return this.relatedParty.getParentData().pipe(
      filter((account) => account !== null),
      tap(({ relatedParty }) => {
        this.relatedParty.setRelatedPartyUpdate(false);
        this.storage.set(IS_MULTI, !!relatedParty?.length);
      }),
      afterDone((account) => later(() => this.describeAccount(account))),
      map(({ relatedParty = [] }) => ({ phones: relatedParty })),
      catchError(() => of({ phones: null })),
    );
  }

  private getAllowances(): Observable<Partial<HomeBlocks>> {
    return defer(() => {
      const number = this.session.getSession();
      return this.counters.getAllowances().pipe(
        // calls may act for another number by now, whose figures do not belong here
        filter(() => this.session.getSession() === number),
        tap((allowances) => {
          if (!allowances) this.sayThatNoneCome();
        }),
        filter((allowances) => allowances !== null),
        afterDone(() => later(() => this.widgets.login())),
        switchMap((allowances) => this.toBlocks(allowances)),
        // the cards show the inline error by themselves
        catchError(() => EMPTY),
      );
    });
  }

  /** Shows the last known figures if new ones take too long, or says that there are none. */
  private getOldFigures(figures$: Observable<unknown>): Observable<Partial<HomeBlocks>> {
    const number = this.session.getSession();
    return timer(LONGEST_SILENCE).pipe(
      switchMap(() => this.counters.getStoredAllowances()),
      takeUntil(figures$.pipe(endWith(null))),
      filter(() => this.session.getSession() === number),
      tap((allowances) => allowances ?? this.sayThatNoneCome()),
      filter((allowances) => allowances !== null),
      switchMap((allowances) => this.toBlocks(allowances, true)),
      catchError(() => EMPTY),
    );
  }

  private sayThatNoneCome(): void {
    this.techScreen.areFiguresMissing.set(true);
  }

  /** Figures that were loaded again because of an order or a payment, while the page was open. */
  private getLaterFigures(figures$: Observable<unknown>): Observable<Partial<HomeBlocks>> {
    return concat(figures$.pipe(ignoreElements()), this.counters.loaded$).pipe(
      filter(({ number }) => number === this.session.getSession()),
      switchMap(({ allowances }) => this.toBlocks(allowances)),
    );
  }

  /** The money is drawn first: on a cheap phone the counters take a while longer. */
  private toBlocks(
    allowances: Allowances,
    areOld = !this.network.isNetworkConnected,
  ): Observable<Partial<HomeBlocks>> {
    const { mainBalance, additionalBalance, shaping, zones } = allowances;
    const money = amountOf(mainBalance);
    // another page may have loaded a newer balance than this one
    const seen = areOld || money === null ? this.balance.lastSeen : null;
    return concat(
      of({
        mainBalance: seen?.amount ?? money,
        balanceAt: seen?.at ?? null,
        hasNoMoney: !seen && money === null,
        additionalBalance: amountOf(additionalBalance),
        amaEndTime: additionalBalance?.validFor?.endDateTime ?? '',
      }),
      of({
        countersByZone: this.order.sort(zones),
        slowInternet: shaping.isShapingActive ? this.counters.toIssue(shaping) : null,
      }).pipe(observeOn(animationFrameScheduler)),
    );
  }

  /**
   * Loads the next steps once the figures are drawn, have failed or take too long; goes on until the page
   * reloads.
   */
  private getNextSteps(figures$: Observable<Partial<HomeBlocks>>): Observable<Partial<HomeBlocks>> {
    return figures$.pipe(
      last(null, null),
      map((figures) => figures !== null),
      // the figures may still come, and the check of the package waits for them
      timeout({ first: PATIENCE, with: () => of(true) }),
      switchMap((hasFigures) =>
        combineLatest([
          defer(() => import('./next-steps.service')),
          // Checks drop what they have no text for, so they run again if our own texts come late.
          this.ownWordings.late$.pipe(startWith(null)),
        ]).pipe(switchMap(([file]) => this.injector.get(file.NextStepsService).load(hasFigures))),
      ),
      catchError(() => of({ hasNoPlan: true })),
    );
  }

  /** Loads the marketing category, which the menus and the analytics need. */
  private describeAccount(account: RelatedPartyRecord): Observable<unknown> {
    return this.marketingCategory.getCategory().pipe(
      catchError(() => of(null)),
      switchMap(() => this.presentation.setFirebaseUserProperties(account)),
    );
  }

  private getCampaignEvents(): Observable<never> {
    return this.campaigns.getEventsList().pipe(
      catchError(() => of(null)),
      ignoreElements(),
    );
  }
}

function amountOf(bucket: AllowanceBucket | null): number | null {
  return readPrice(bucket?.remainingValue.amount) ?? null;
}

function later(work: () => Observable<unknown>): Observable<unknown> {
  return timer(SIDE_WORK_DELAY).pipe(switchMap(work));
}
