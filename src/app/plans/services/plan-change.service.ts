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

/** A change takes the operator many minutes, and a second one is paid for, too. */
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

  /** The number whose plan is another one now, or may be. */
  readonly changed$ = new Subject<string>();

  constructor() {
    this.numberInUse$.subscribe(() => this.tellScreens());
  }

  /** Nobody knows yet whether it does. By the end of that time it has, or never will. */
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

  /** The plan that was ordered stands in for the one that the operator still names. */
  withOrdered(product: PlanProduct | null, number: string | null): Observable<PlanProduct | null> {
    const order = this.openOrders.find(OrderKind.PLAN, number);
    const item = order && isAccepted(order) ? order.details?.item : undefined;
    if (!number || !item || product?.id === item) return of(product);
    return this.planOrder.findNewPlan(number, item).pipe(map((ordered) => ordered ?? product));
  }

  /** What is stored of the plan may be old: all who show it ask the server again. */
  askAnew(number: string): void {
    this.rows.distrust(...rowsOf(number, PLAN_ROWS));
    this.changed$.next(number);
  }

  /** A change was accepted, or may have been: `isDone` is null. Or it has come to its end. */
  tell(number: string, isDone: boolean | null): void {
    // the operator has just named the new plan, but not the one that stays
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
