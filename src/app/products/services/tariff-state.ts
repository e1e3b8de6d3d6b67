import { Service, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import {
  Observable,
  Subject,
  catchError,
  exhaustMap,
  filter,
  map,
  merge,
  of,
  startWith,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { OffersService } from '../../bonuses/services/offers.service';
import { EOkService } from '../../core/account/e-ok.service';
import { Plan } from '../../core/account/plan';
import { readFlag } from '../../core/common/readers';
import { injectRetries } from '../../core/common/retries';
import { injectReturns } from '../../core/common/returns';
import { segment } from '../../core/session/session-account';
import { EOkDashboardCard } from '../../core/tables/e-ok';
import { HomeDiagnosticsService } from '../../home/services/home-diagnostics.service';
import { MigrationResumptionService } from '../../migration/services/migration-resumption.service';
import { PlanService } from '../../plans/services/plan.service';

interface CardTap {
  readonly card: EOkDashboardCard;
  readonly isSecondary?: boolean;
}

/** The data of the tariff tab, while it is open. */
@Service({ autoProvided: false })
export class TariffState {
  private readonly checks = inject(HomeDiagnosticsService);
  private readonly offers = inject(OffersService);
  private readonly migration = inject(MigrationResumptionService);
  private readonly plans = inject(PlanService);

  private readonly cardTaps = new Subject<CardTap>();
  private readonly reloads = new Subject<void>();

  // a known plan without its texts is not shown yet, as the card would grow when they come
  readonly plan = signal<Plan | null>(this.plans.lastPlan?.template ? this.plans.lastPlan : null);
  readonly isFailed = signal(false);
  /** What is said about the plan that comes with a new contract; empty if there is nothing to say. */
  readonly migrationNotice = this.migration.followNotification(this.plan);
  readonly isChanging = computed(() => this.plans.isPlanChanging() || !!this.migrationNotice());
  /** The card that offers to go on with an unfinished contract. */
  readonly migrationCard = this.migration.card;
  /** Whether the operator offers the package of the plan again. */
  readonly isPackageOffer = signal(false);
  readonly isCardBusy = signal(false);

  /** False if a prepaid number's package has ended and can be bought again by hand. */
  readonly isPackageActive = computed(() => {
    const plan = this.plan();
    const isMissing =
      !readFlag(plan?.['monthlyPackageActive']) && readFlag(plan?.['monthlyPackageAvailable']);
    return plan?.paymentSchema === segment.POP || !isMissing;
  });

  private readonly dashboardCard = toSignal(inject(EOkService).getEokDashboard());
  private readonly shownCard = computed(() => {
    const card = this.dashboardCard();
    return card?.content && !this.isChanging() ? card : null;
  });
  /** The card with what the subscriber should do next about the number. */
  readonly card = computed(() =>
    isReconnection(this.shownCard()) || this.migrationCard() ? null : this.shownCard(),
  );
  /** The card that offers the package again before the old one ends. */
  readonly reconnectionCard = computed(() => (isReconnection(this.shownCard()) ? this.shownCard() : null));

  constructor() {
    this.migration.followOrder();
    const retries = injectRetries();
    const returns = injectReturns();
    merge(this.plans.refreshPlan, this.reloads, retries, returns)
      .pipe(
        startWith(true),
        switchMap(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe();
    toObservable(this.plan)
      .pipe(
        // the checks start after the plan has loaded, so that it shows first
        filter(Boolean),
        take(1),
        switchMap(() => returns.pipe(startWith(true))),
        switchMap(() => merge(this.checks.check(), this.learnOffer())),
        takeUntilDestroyed(),
      )
      .subscribe();
    this.cardTaps
      .pipe(
        exhaustMap(({ card, isSecondary }) => this.carryOut(card, isSecondary)),
        takeUntilDestroyed(),
      )
      .subscribe((isOutdated) => isOutdated && this.reloads.next());
  }

  goOnWithMigration(): void {
    this.migration.handleAcceptNotifyCard();
  }

  handleCard(card: EOkDashboardCard, isSecondary?: boolean): void {
    this.cardTaps.next({ card, isSecondary });
  }

  private load(): Observable<unknown> {
    this.isFailed.set(false);
    return this.plans.getCurrentPlan().pipe(
      catchError(() => of(null)),
      tap((plan) => {
        if (plan) this.plan.set(plan);
        // a failed reload leaves the old plan on screen, without an error
        this.isFailed.set(!this.plan());
      }),
    );
  }

  private learnOffer(): Observable<unknown> {
    return this.offers.isPPMOffer().pipe(
      catchError(() => of(false)),
      tap((isOffer) => this.isPackageOffer.set(isOffer)),
    );
  }

  private carryOut(card: EOkDashboardCard, isSecondary?: boolean): Observable<boolean> {
    this.isCardBusy.set(true);
    return this.checks.handleCard(card, isSecondary).pipe(
      map((isOutdated) => isOutdated || !!card.isPPM),
      tap({ finalize: () => this.isCardBusy.set(false) }),
    );
  }
}

function isReconnection(card: EOkDashboardCard | null): boolean {
  return card?.additionalPPMAction !== undefined;
}
