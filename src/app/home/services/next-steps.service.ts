import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  Subject,
  catchError,
  defaultIfEmpty,
  defer,
  filter,
  finalize,
  forkJoin,
  ignoreElements,
  map,
  merge,
  of,
  shareReplay,
  startWith,
  switchMap,
  take,
  tap,
  timeout,
  timer,
} from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { BonusService } from '../../bonuses/services/bonus.service';
import { OffersService } from '../../bonuses/services/offers.service';
import { MarketingCategory, MarketingCategoryService } from '../../core/account/marketing-category.service';
import { SessionService } from '../../core/session/session.service';
import { NumberCheckService } from '../../diagnostics/services/number-check.service';
import { PpmService } from '../../diagnostics/services/ppm.service';
import { PlanService } from '../../plans/services/plan.service';
import { DynamicCardService } from './dynamic-card.service';
import { HomeBlocks, NextSteps } from './home-blocks';
import { HomePresentationService } from './home-presentation.service';
import { HomeRemindersService } from './home-reminders.service';
import { HomeStoriesService } from './home-stories.service';

/** Milliseconds after which the page is drawn, even on a cheap phone. */
const SIDE_WORK_DELAY = 1000;
/** Milliseconds to wait for what decides about a block. After that it shows without. */
const PATIENCE = 5000;

/** What the dashboard offers to do next. Every block comes by itself, and one that fails leaves the others alone. */
@Service()
export class NextStepsService {
  private readonly blocks = inject(BlockService);
  private readonly bonuses = inject(BonusService);
  private readonly cards = inject(DynamicCardService);
  private readonly check = inject(NumberCheckService);
  private readonly marketingCategory = inject(MarketingCategoryService);
  private readonly offers = inject(OffersService);
  private readonly plans = inject(PlanService);
  private readonly ppm = inject(PpmService);
  private readonly presentation = inject(HomePresentationService);
  private readonly reminders = inject(HomeRemindersService);
  private readonly session = inject(SessionService);
  private readonly stories = inject(HomeStoriesService);

  private readonly outdated$ = new Subject<void>();
  private readonly dropped$ = new Subject<void>();
  private isDeclining = false;

  /** Goes on for as long as somebody listens. Without a balance, the package is not checked. */
  load(hasFigures: boolean): Observable<Partial<HomeBlocks>> {
    return defer(() => {
      const plan$ = shared(this.getPlan());
      const category$ = shared(this.getCategory(plan$));
      const number$ = shared(this.learnNumber(plan$, category$));
      const cards$ = shared(
        number$.pipe(
          switchMap(() => this.getCards()),
          catchError(() => EMPTY),
        ),
      );
      const package$ = shared(this.getPackage(hasFigures, plan$));
      const stories$ = shared(this.getStories(category$, cards$));
      return merge(
        number$.pipe(catchError(() => of({ hasNoPlan: true }))),
        cards$,
        package$,
        stories$,
        ready(cards$, package$, stories$),
        merge(this.dropped$, this.offers.removed$.pipe(filter(() => !this.isDeclining))).pipe(
          map(() => this.offersToShow),
        ),
        timer(SIDE_WORK_DELAY).pipe(switchMap(() => merge(this.reminders.follow(), this.fetchPlanTexts()))),
      );
    });
  }

  /** Loads the cards again: the subscriber has answered an offer, or joined the bonus programme. */
  refreshCards(): void {
    this.outdated$.next();
  }

  /** The subscriber does not want the best offer. It stays on view until the operator knows. */
  dropBestOffer(answer$: Observable<unknown>): Observable<unknown> {
    return defer(() => {
      this.isDeclining = true;
      return answer$;
    }).pipe(
      tap(() => this.dropped$.next()),
      finalize(() => (this.isDeclining = false)),
    );
  }

  private get offersToShow() {
    const { bestRtm: bestOffer, quickAccessRtm } = this.offers;
    return { bestOffer, quickAccessRtm };
  }

  private getCards(): Observable<Partial<NextSteps>> {
    return merge(this.outdated$, this.bonuses.writeOffBonuses).pipe(
      startWith(null),
      switchMap(() => this.cards.getDynamicCards().pipe(catchError(() => EMPTY))),
      map((dynamicCards) => this.toBlocks(dynamicCards)),
    );
  }

  /**
   * Learns whether the number is prepaid, its plan and its marketing category. The cards depend on all three.
   */
  private learnNumber(
    plan$: Observable<unknown>,
    category$: Observable<unknown>,
  ): Observable<Partial<NextSteps>> {
    return forkJoin([plan$, category$]).pipe(
      map(() => ({ hasNoPlan: false, popEndDateInfo: this.presentation.getPopEndDateInfo() })),
    );
  }

  private getPlan(): Observable<unknown> {
    return this.plans.getPlainPlan().pipe(
      take(1),
      tap((plan) => {
        if (!plan) throw new Error('The plan could not be asked for');
      }),
    );
  }

  /** Home does not show the texts of the plan, but its page opens faster if they are in the cache. */
  private fetchPlanTexts(): Observable<never> {
    return this.plans.getCurrentPlan().pipe(
      catchError(() => EMPTY),
      ignoreElements(),
    );
  }

  /** The marketing category. Only postpaid numbers have one, so the plan has to be known first. */
  private getCategory(plan$: Observable<unknown>): Observable<MarketingCategory | null> {
    return (this.session.isPOP ? of(null) : settled(plan$)).pipe(
      switchMap(() =>
        this.marketingCategory.getCategory().pipe(
          timeout({ first: PATIENCE, with: () => of(null) }),
          catchError(() => of(null)),
        ),
      ),
    );
  }

  private getStories(
    category$: Observable<MarketingCategory | null>,
    cards$: Observable<unknown>,
  ): Observable<Partial<NextSteps>> {
    return category$.pipe(
      switchMap((category) => this.stories.load(category, cards$, settled(cards$))),
      map((stories) => ({ stories })),
    );
  }

  private toBlocks(dynamicCards: NextSteps['dynamicCards']): Partial<NextSteps> {
    const { bonusProgram, limit, tdlimBarring } = this.blocks.blockers ?? {};
    return {
      dynamicCards,
      ...this.offersToShow,
      isBonusProgram: bonusProgram,
      limitBalance: Number(limit) || 0,
      isLimitBalance: !!tdlimBarring,
    };
  }

  private getPackage(hasFigures: boolean, plan$: Observable<unknown>): Observable<Partial<NextSteps>> {
    // at the first start of all only the plan tells whether the number is prepaid, which the check wants to know
    return (this.session.getSessionSegment() ? of(null) : settled(plan$)).pipe(
      switchMap(() => (hasFigures ? this.check.run() : this.check.giveUp())),
      map((ppmInfo) => {
        const { services } = this.ppm;
        if (services) this.reminders.remindOfAddons(services);
        return { ppmInfo, products: services?.productOffering ?? [] };
      }),
      catchError(() => EMPTY),
    );
  }
}

function shared<T>(load$: Observable<T>): Observable<T> {
  return load$.pipe(shareReplay({ bufferSize: 1, refCount: true }));
}

function ready(...loads: readonly Observable<unknown>[]): Observable<Partial<NextSteps>> {
  return forkJoin(loads.map(settled)).pipe(map(() => ({ isQuickAccessReady: true })));
}

/** Answers once: with the first value, or after a failure or `PATIENCE`. */
function settled(load$: Observable<unknown>): Observable<unknown> {
  return load$.pipe(
    take(1),
    timeout({ first: PATIENCE, with: () => of(null) }),
    catchError(() => of(null)),
    defaultIfEmpty(null),
  );
}
