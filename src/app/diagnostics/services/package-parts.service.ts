import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  catchError,
  combineLatest,
  connect,
  map,
  merge,
  of,
  startWith,
  switchMap,
  takeUntil,
  timer,
} from 'rxjs';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { Plan } from '../../core/account/plan';
import { AddonServices } from '../../core/tables/addon-services';
import { PlanService } from '../../plans/services/plan.service';

/** The data that decide how the monthly package of a number stands. */
export interface PackageParts {
  /** Null if it could not be loaded. */
  readonly plan: Plan | null;
  /** The main balance in hryvnias. */
  readonly balance: number | undefined;
  /** Null if they could not be loaded. */
  readonly services: AddonServices | null;
}

/** Milliseconds to wait for the add-ons. After that the package is judged without them. */
const PATIENCE = 5000;

/** Brings together what is known of a number for its monthly package. */
@Service()
export class PackagePartsService {
  private readonly addons = inject(AddonsPresentationService);
  private readonly balance = inject(BalanceService);
  private readonly counters = inject(CountersService);
  private readonly plans = inject(PlanService);

  /**
   * The parts for the active number, again after every change. Emits nothing while one is loading: with a new
   * balance and an old plan, the package would be offered once more.
   */
  watch(): Observable<PackageParts> {
    return combineLatest([this.watchPlan(), this.counters.getBalance(), this.watchAddons()]).pipe(
      switchMap(([plan, balance, services]) =>
        plan === undefined || services === undefined ? EMPTY : of({ plan, balance, services }),
      ),
    );
  }

  /** The parts for another number, once. */
  ask(phone: string): Observable<PackageParts> {
    return combineLatest({
      plan: this.plans.getCurrentPlan(phone),
      balance: this.balance.getMoney(phone).pipe(map((amount) => amount?.mma)),
      services: this.addons.getServices(phone),
    });
  }

  /** The plan; undefined while it is loading. */
  private watchPlan(): Observable<Plan | null | undefined> {
    return this.plans.refreshPlan.pipe(
      startWith(true),
      switchMap(() => this.plans.getPlainPlan().pipe(startWith(undefined))),
    );
  }

  /** The add-ons; undefined while they are loading. If they fail to load again, the last ones stay. */
  private watchAddons(): Observable<AddonServices | null | undefined> {
    const load$ = this.addons.getServices().pipe(
      catchError(() => of(null)),
      connect((answer$) =>
        merge(
          answer$,
          timer(PATIENCE).pipe(
            map(() => null),
            takeUntil(answer$),
          ),
        ),
      ),
    );
    let known: AddonServices | null = null;
    return this.addons.changed$.pipe(
      startWith(undefined),
      switchMap(() =>
        load$.pipe(
          map((services) => (known = services ?? known)),
          startWith(undefined),
        ),
      ),
    );
  }
}
