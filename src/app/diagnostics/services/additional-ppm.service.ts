import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import {
  Observable,
  catchError,
  defaultIfEmpty,
  defer,
  forkJoin,
  map,
  of,
  skip,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { EOkService } from '../../core/account/e-ok.service';
import { RefillService } from '../../core/account/refill.service';
import { SharedService } from '../../core/bus/shared.service';
import { Question } from '../../core/common/question-drawer.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { ServiceCode } from '../../core/tables/addon';
import { ConfirmationStep } from '../../core/tables/confirmation-step';
import { CardAction, EMPTY_DASHBOARD_CARD, EOkDashboardCard, EOkState } from '../../core/tables/e-ok';
import { ModalRole } from '../../core/tables/modal-role';
import { OrderKind } from '../../core/tables/orders';
import { Routes } from '../../core/tables/routes';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { EventStatusPart, OperationResultEvent } from '../../device/analytics/tables/common-event';
import { ActivationSuffix, ConfirmEvent, ConfirmSubject } from '../../device/analytics/tables/confirm-event';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { AdditionalPpmCardService } from './additional-ppm-card.service';
import { AdditionalPpmModalService } from './additional-ppm-modal.service';
import { PackageChange, PackageLookService, PackageOffer } from './package-look.service';
import { missingForPackage } from './package-state';
import { ServicePackageService, isPassed } from './service-package.service';

const MODAL = ConfirmEvent.CONFIRM_MODAL + ConfirmSubject.ADDON;
const ACTIVATION = `${MODAL}${ActivationSuffix.ACTIVATION}_`;
const STATUS = `${EventStatusPart.EVENT_STATUS}${OperationResultEvent.SERVICE_ACTIVATION}_`;

/** Translation keys. */
const NEWS: Readonly<Record<PackageChange, string>> = {
  renewed: 'orders.again.done',
  'priced-anew': 'acceptance.priced-anew',
};

type FlowResult = DrawerDismissResult | null | undefined;

/** Brings the monthly package back before its time: asks, tops up what is missing, and orders it. */
@Service()
export class AdditionalPPMService {
  private readonly analytics = inject(AnalyticsService);
  private readonly asked = inject(AskedNumberService);
  private readonly balance = inject(BalanceService);
  private readonly card = inject(AdditionalPpmCardService);
  private readonly diagnostics = inject(EOkService);
  private readonly drawers = inject(AdditionalPpmModalService);
  private readonly look = inject(PackageLookService);
  private readonly navigation = inject(NavController);
  private readonly packages = inject(ServicePackageService);
  private readonly refill = inject(RefillService);
  private readonly router = inject(Router);
  private readonly shared = inject(SharedService);
  private readonly words = inject(OrderWordsService);

  /** The add-on that stands for a reconnection in the catalogue. */
  addon: { readonly id: string; readonly name: string } = { id: ServiceCode.PRP_PPM, name: '' };

  /** Keeps the card of the home page up to date; without one it is emptied. */
  getCard$(): Observable<EOkDashboardCard | null> {
    return this.card.getConfig$().pipe(
      tap((card) => {
        const isShown = this.diagnostics.dashboardCard?.additionalPPMAction !== undefined;
        // a card about something else stays
        if (card || isShown) this.diagnostics.setEokDashboard(card ?? EMPTY_DASHBOARD_CARD);
      }),
    );
  }

  /** With a `price`, the button has named it, and a tap orders without a question. */
  handleCardAction(action: CardAction, isSecondary = false, price = 0): Observable<FlowResult> {
    return defer(() => {
      this.card.handleAction(isSecondary ? CardAction.CANCEL : action);
      return action === CardAction.ACTIVATE && !isSecondary
        ? this.start(!price, this.asked.current, { ...this.look.seen, price })
        : of(null);
    });
  }

  /** Asks and orders for the number on view. Emits once, with the result of the last drawer. */
  handleStartFlow(): Observable<FlowResult> {
    return defer(() => this.start(true, this.asked.current, this.look.seen));
  }

  successPaymentFeedback(amount: number): ConfirmationStep {
    return this.drawers.successPaymentFeedback(amount);
  }

  /**
   * `seen` is the package that the subscriber was shown. With `change`, the question says what is new since.
   */
  private start(
    isAsked: boolean,
    number: string,
    seen: PackageOffer,
    change?: PackageChange,
  ): Observable<FlowResult> {
    const money$ = this.balance.getBalanceInfo({}).pipe(
      take(1),
      // without the balance the operator decides whether the money is enough
      catchError(() => of(NaN)),
    );
    return forkJoin([this.packages.findPrice(), money$]).pipe(
      switchMap(([price, money]) => {
        if (!this.asked.isOnView(number)) return of(null);
        const missing = missingForPackage(price, money, 0);
        // on a page without the plan, it was only loaded just now
        const use = seen.use ?? this.look.seen.use;
        if (missing > 0) return this.topUp(missing, number, { price, use });
        return isAsked
          ? this.confirm(number, { price, use }, change)
          : this.activateAtOnce(number, { price: seen.price, use });
      }),
    );
  }

  /** What to do if the package is no longer the one that was shown; null if it is. */
  private findChange(number: string, seen: PackageOffer): ReturnType<NonNullable<Question['findChange']>> {
    const askAnew = (change: PackageChange) =>
      this.start(true, number, this.look.seen, change).pipe(map((result) => result ?? undefined));
    const change$ = this.look.findChange(number, seen).pipe(
      tap({ error: () => this.offerAgain() }),
      map((change) => change && (() => askAnew(change))),
    );
    return this.words.explainUnknown(OrderKind.PACKAGE, change$);
  }

  private confirm(number: string, seen: PackageOffer, change?: PackageChange): Observable<FlowResult> {
    this.log(`${MODAL}_${ConfirmEvent.ACTION_DRAWER}`, { action: 'activation' });
    const order = {
      findChange: () => this.findChange(number, seen),
      carryOut: (closed$?: Observable<unknown>) => this.activate(number, closed$),
      isWanted: () => this.asked.isOnView(number),
    };
    return this.drawers.confirmation$(this.addon, this.packages.costs, order, change && NEWS[change]).pipe(
      tap((result) => {
        if (result?.event === ModalRole.CANCEL) this.log(ACTIVATION + ConfirmEvent.CANCEL);
      }),
    );
  }

  private activateAtOnce(number: string, seen: PackageOffer): Observable<FlowResult> {
    const order$ = this.activate(number).pipe(
      switchMap((isDone) => (isDone ? this.drawers.success$() : of(null))),
    );
    return this.findChange(number, seen).pipe(switchMap((change) => (change ? change() : order$)));
  }

  private topUp(cost: number, number: string, seen: PackageOffer): Observable<FlowResult> {
    this.log(ACTIVATION + ConfirmEvent.NOT_ENOUGH_MONEY);
    return this.drawers
      .getTopUp$(cost, seen.price, () => this.asked.isOnView(number))
      .pipe(
        switchMap((result) => {
          if (result?.event !== ModalRole.SUBMIT) {
            this.log(ACTIVATION + ConfirmEvent.NOT_ENOUGH_MONEY_CANCEL);
            return of(null);
          }
          this.log(ACTIVATION + ConfirmEvent.TOP_UP);
          return this.pay(cost, number, seen);
        }),
      );
  }

  private pay(cost: number, number: string, seen: PackageOffer): Observable<FlowResult> {
    // the drawer that asked has to be gone before the next one opens
    setTimeout(() =>
      this.refill.setTopUpState({
        cost,
        initializer: TopUpInitializer.ADDITIONAL_PPM,
        isPPMTopUp: true,
        analyticsProperties: { code: this.addon.id },
      }),
    );
    // a payment that is opened for something else later must not order the package
    const isLeft$ = this.refill.getTopUpState().pipe(skip(1));
    return this.shared.getPaymentStatus().pipe(
      take(1),
      takeUntil(isLeft$),
      switchMap((isPaid) => {
        if (!isPaid || !this.asked.isOnView(number)) return of(null);
        if (this.balance.isBalanceUpdatedAfterTopUp) return this.start(false, number, seen);
        this.offerAgain();
        return of(null);
      }),
      defaultIfEmpty(null),
    );
  }

  /** Emits true once the package is ordered. Failures are explained here. */
  private activate(number: string, closed$?: Observable<unknown>): Observable<boolean> {
    return this.packages.activate({ number, isSuccessTold: false, closed$ }).pipe(
      map((result) => {
        const isDone = isPassed(result);
        const outcome = isDone ? EventStatusPart.SUCCESSFUL : EventStatusPart.FAILED;
        this.log(STATUS + outcome, { status: result?.state });
        if (isDone) this.diagnostics.resetEOkData();
        // an order that may be under way is followed, and its end is told later
        else if (!result && !this.packages.isActivationInProgress) this.offerAgain();
        return isDone;
      }),
    );
  }

  private offerAgain(): void {
    this.card.handleAction(CardAction.INIT);
    this.diagnostics.setEOkState(EOkState.ERROR);
    if (!this.router.url.includes('/addons/details')) return;
    this.shared.setProductsTabData({ tab: 'products.tabs.plan' });
    void this.navigation.navigateBack(Routes.main.pages.products.url, {
      queryParams: { isScrollToBoostSection: true },
    });
  }

  private log(event: string, params: EventParams = {}): void {
    this.analytics.logEvent(event, { addons_name: this.addon.name, code: this.addon.id, ...params });
  }
}
