import { Service, inject } from '@angular/core';
import {
  BehaviorSubject,
  Observable,
  catchError,
  defaultIfEmpty,
  defer,
  of,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { EOkService } from '../../core/account/e-ok.service';
import { RefillService } from '../../core/account/refill.service';
import { sameNumber } from '../../core/common/phone-number';
import { readPrice } from '../../core/common/readers';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { StorageService } from '../../core/storage/storage.service';
import { BarringKey, EMPTY_DASHBOARD_CARD } from '../../core/tables/e-ok';
import { OrderKind } from '../../core/tables/orders';
import { StorageKey } from '../../core/tables/storage-key';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { PpmIssueId } from '../tables/ppm';
import { PpmActivationResult, ServicePackageResult } from '../tables/service-package';
import { NOT_IN_USE, PackageLookService } from './package-look.service';
import { ServicePackageService, isPassed } from './service-package.service';

const MANUAL_PACKAGE_ISSUES: readonly (string | undefined)[] = [
  PpmIssueId.PPM_ACTIVATION_AVAILABLE,
  PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION,
];

/** What the button of the home page's card does about the package or a barring. */
@Service()
export class PackageActionsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly balance = inject(BalanceService);
  private readonly constants = inject(CatalogConstants);
  private readonly diagnostics = inject(EOkService);
  private readonly look = inject(PackageLookService);
  private readonly packages = inject(ServicePackageService);
  private readonly refill = inject(RefillService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly words = inject(OrderWordsService);

  private readonly isActivationStarted$ = new BehaviorSubject(false);

  /** The top-up was opened from the diagnostics, and leads back to them. */
  isPPMTopUpToOneOrTwoDays = false;

  /**
   * Tops up for the package, or orders it if no money is missing. `price` is the one that the button has
   * named.
   */
  eOkDashBoardPPMAction(
    cost?: number | null,
    number?: string,
    price?: number,
  ): Observable<ServicePackageResult | true | null> {
    return defer(() => {
      if (!cost) {
        this.analytics.logEvent(EokEvent.PPM_INACTIVE_ACTIVATE);
        return this.servicePackageActivate(true, number, price);
      }
      this.analytics.logEvent(EokEvent.TOP_UP_PPM_INACTIVE);
      this.refill.setTopUpState({ cost, initializer: TopUpInitializer.PPM, isPPMTopUp: true });
      return of(true as const);
    });
  }

  /** Opens the top-up with the hryvnias that lift the block of the number. */
  eOkDashBoardAction(cost?: number | null): void {
    if (!cost) return;
    this.reportTopUp(this.diagnostics.dashboardCard?.barringKey);
    this.refill.setTopUpState({ cost, initializer: TopUpInitializer.BARRING });
  }

  /**
   * Orders the package, unless it was renewed meanwhile or has another price than shown. Home then stops
   * asking for it, unless another try may help.
   */
  servicePackageActivate(
    isToaster = true,
    number = this.session.getSession() ?? '',
    price = this.packages.price,
  ): Observable<ServicePackageResult | null> {
    return this.look.findChange(number, { price, use: NOT_IN_USE }).pipe(
      switchMap((change) => {
        if (!change) return this.packages.activate({ isToaster, number });
        if (isToaster) this.look.tell(change);
        return of(change === 'renewed' ? { state: PpmActivationResult.PASSED } : null);
      }),
      catchError((failure: unknown) => {
        this.words.explain(OrderKind.PACKAGE, { state: 'refused', failure }).subscribe();
        return of(null);
      }),
      tap((result) => isSettled(result) && this.session.getSession() === number && this.settle()),
    );
  }

  /** After a top-up for the package: activates it as soon as the money is there, else answers with `fallback`. */
  callActivationPPM<T>(
    fallback: T,
    number: string,
    isToaster = true,
  ): Observable<ServicePackageResult | T | null> {
    return defer(() => {
      this.setStartActivationPPM(true);
      return this.hasMoney(number);
    }).pipe(
      switchMap((isThere) =>
        isThere
          ? of(true)
          : timer(this.constants.helloTVoiceActivationTime()).pipe(switchMap(() => this.hasMoney(number))),
      ),
      switchMap((isThere) =>
        // the subscriber may have switched to another number, for which nothing was ordered
        isThere && sameNumber(number, this.session.getSession())
          ? this.servicePackageActivate(isToaster)
          : of(fallback),
      ),
      take(1),
      defaultIfEmpty(fallback),
    );
  }

  /** The subscriber can activate the package as soon as the missing money is there. */
  isNeedActivatePPM(issueID: string | undefined): boolean {
    return issueID === PpmIssueId.NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION;
  }

  setStartActivationPPM(isStarted: boolean): void {
    this.isActivationStarted$.next(isStarted);
  }

  getStartActivationPPM(): Observable<boolean> {
    return this.isActivationStarted$.asObservable();
  }

  private settle(): void {
    this.diagnostics.setEokDashboard(EMPTY_DASHBOARD_CARD);
    const issue = this.diagnostics.eOkDataValue
      .flatMap(({ items }) => items)
      .find(({ issueID }) => MANUAL_PACKAGE_ISSUES.includes(issueID));
    if (issue) this.diagnostics.solveIssue(issue);
  }

  private hasMoney(number: string): Observable<boolean> {
    const price = readPrice(this.storage.get(StorageKey.CURRENT_PLAN_COST)) ?? 0;
    return this.balance
      .getBalanceAmount(number)
      .pipe(switchMap((balance) => of(!!balance && balance.mma >= price)));
  }

  private reportTopUp(key: string | undefined): void {
    const isLowBalance = key === BarringKey.FULL_BLOCK || key === BarringKey.LOW_BALANCE;
    if (key === BarringKey.GRACE_CODE) this.analytics.logEvent(EokEvent.BLOCKED_GRACE_TOP_UP);
    else if (isLowBalance || key === BarringKey.NOT_PAID_BILL) {
      this.analytics.logEvent(EokEvent.BLOCKED_LOW_BALANCE_TOP_UP, { block_code: key });
    }
  }
}

/** Whether no button is needed any more: the package is ordered, or will come by itself. */
function isSettled(result: ServicePackageResult | null): boolean {
  return isPassed(result) || result?.state === PpmActivationResult.MANUAL_IS_NOT_ALLOWED;
}
