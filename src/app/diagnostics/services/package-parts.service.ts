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

/** By what the monthly package of a number is judged. */
export interface PackageParts {
  /** Null where it could not be asked for. */
  readonly plan: Plan | null;
  /** Main money. */
  readonly balance: number | undefined;
  /** Null where they cannot be had. */
  readonly services: AddonServices | null;
}

/** What is due for the package is told without the add-ons, if they take longer. */
const PATIENCE = 5000;

/** Brings together what is known of a number for its monthly package. */
@Service()
export class PackagePartsService {
  private readonly addons = inject(AddonsPresentationService);
  private readonly balance = inject(BalanceService);
  private readonly counters = inject(CountersService);
  private readonly plans = inject(PlanService);

  /**
   * Those of the active number, anew whenever one of them was changed. While one is being asked for, nothing comes: a new
   * balance beside an old plan would sell the package once more.
   */
  watch(): Observable<PackageParts> {
    return combineLatest([this.watchPlan(), this.counters.getBalance(), this.watchAddons()]).pipe(
      switchMap(([plan, balance, services]) =>
        plan === undefined || services === undefined ? EMPTY : of({ plan, balance, services }),
      ),
    );
  }

  /** Those of another number, once. */
  ask(phone: string): Observable<PackageParts> {
    return combineLatest({
      plan: this.plans.getCurrentPlan(phone),
      balance: this.balance.getMoney(phone).pipe(map((amount) => amount?.mma)),
      services: this.addons.getServices(phone),
    });
  }

  /** Undefined while it is being asked for. */
  private watchPlan(): Observable<Plan | null | undefined> {
    return this.plans.refreshPlan.pipe(
      startWith(true),
      switchMap(() => this.plans.getPlainPlan().pipe(startWith(undefined))),
    );
  }

  /** The same. What was known of them holds where they cannot be had again. */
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
