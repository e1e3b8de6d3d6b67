import { Service, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { Observable, Subject, distinctUntilChanged, map, of, switchMap } from 'rxjs';
import { EOkService } from '../../core/account/e-ok.service';
import { Plan, PlanProduct } from '../../core/account/plan';
import { SharedService } from '../../core/bus/shared.service';
import { afterDone } from '../../core/common/after-done';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { timeSince } from '../../core/common/dates';
import { MINUTE_MS } from '../../core/common/times';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { isAccepted } from '../../core/orders/accepted-work';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { PLAN_ROWS, rowsOf } from '../../core/tables/cached-rows';
import { EOK_CATEGORY_TARIFF, EOkAction } from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { MwProfile } from '../../core/tables/mw-profile';
import { OrderKind } from '../../core/tables/orders';
import { ProcessStatus } from '../../core/tables/process';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { TariffsEvent } from '../../device/analytics/tables/plans-event';
import { PlanOrderService } from './plan-order.service';

/** Milliseconds that a change can take. Until then no second plan is ordered, as both would be paid for. */
export const LONGEST_CHANGE = 15 * MINUTE_MS;

/** Orders another plan, and tells the screens how the change stands. */
@Service()
export class PlanChangeService {
  private readonly analytics = inject(AnalyticsService);
  private readonly callNumber = inject(CallNumberService);
  private readonly diagnostics = inject(EOkService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly planOrder = inject(PlanOrderService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  private readonly numberInUse$ = this.session.selectedAccount$.pipe(
    map(() => this.session.getSession()),
    distinctUntilChanged(),
  );
  private readonly numberInUse = toSignal(this.numberInUse$, { initialValue: null });
  private readonly order = computed(() => this.openOrders.find(OrderKind.PLAN, this.numberInUse()));

  /** The middleware works on a change for the number in use. */
  readonly isChanging = computed(() => {
    const order = this.order();
    return !!order && isAccepted(order);
  });

  /** Emits the number whose plan has changed, or may have. */
  readonly changed$ = new Subject<string>();

  constructor() {
    this.numberInUse$.subscribe(() => this.tellScreens());
  }

  /**
   * Nobody knows whether a change was accepted. After `LONGEST_CHANGE` it is carried out, or never will be.
   */
  isUnclear(): boolean {
    const order = this.order();
    return !!order && !isAccepted(order) && timeSince(order.startedAt) < LONGEST_CHANGE;
  }

  /** Answers whether the middleware has accepted the order; whatever else has come of it was explained. */
  changePlan(
    { id: item = '', name = '', transferCost: price }: Plan,
    closed$?: Observable<unknown>,
  ): Observable<boolean> {
    const number = this.callNumber.of() ?? '';
    const send = () => {
      // if the app is closed now, the next start asks which plan the number has
      this.rows.distrust(...rowsOf(number, [MwProfile.CURRENT_PLAN]));
      return this.planOrder.send(number, item).pipe(
        switchMap((answer) => this.planOrder.showNewPlan(number, item).pipe(map(() => answer))),
        afterDone(() => this.analytics.logEvent(TariffsEvent.TARIFF_CHANGE_SUCCESS)),
      );
    };
    const order = {
      kind: OrderKind.PLAN,
      number,
      name: this.translate.instant('orders.plan', { name }),
      item,
      price,
      send,
    };
    return this.ledger.carryOut(order, closed$);
  }

  /** The plan that was ordered, as long as the operator still names the old one. */
  withOrdered(product: PlanProduct | null, number: string | null): Observable<PlanProduct | null> {
    const order = this.openOrders.find(OrderKind.PLAN, number);
    const item = order && isAccepted(order) ? order.details?.item : undefined;
    if (!number || !item || product?.id === item) return of(product);
    return this.planOrder.findNewPlan(number, item).pipe(map((ordered) => ordered ?? product));
  }

  /** Makes all screens ask the operator for the plan, as the stored one may be old. */
  askAnew(number: string): void {
    this.rows.distrust(...rowsOf(number, PLAN_ROWS));
    this.changed$.next(number);
  }

  /** Tells the screens about a change. `isDone` is null while the change goes on, or may go on. */
  tell(number: string, isDone: boolean | null): void {
    // a new plan was just loaded, but after a refused change the old one has to be asked for
    if (isDone === false) this.askAnew(number);
    else this.changed$.next(number);
    if (number !== this.session.getSession()) return;
    if (isDone !== null) this.shared.handleChangePlanStatus(ProcessStatus.FINISHED);
    else this.tellScreens();
  }

  private tellScreens(): void {
    const { shared } = this;
    if (!this.isChanging()) return shared.handleChangePlanStatus(null);
    shared.handleChangePlanStatus(ProcessStatus.STARTED);
    const { name, link } = this.wording.getWording(LinkKey.CHANGE_TP_EOK);
    const issue = { icon: 'error', title: link, description: name, action: EOkAction.OK };
    this.diagnostics.putCategory({ ...EOK_CATEGORY_TARIFF, items: [issue] });
  }
}
