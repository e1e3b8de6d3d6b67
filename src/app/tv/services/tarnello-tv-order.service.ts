/*
 * Carries out the switching on or off of a TV tariff as an order of the ledger. The public method
 * describes the order and hands over a function that sends it; that function first checks whether
 * a suspended tariff already runs again, then makes the request, reports it and judges the state
 * in the answer. The kind of error tells how it ended: RefusedError means that the order did not
 * take effect, a plain Error that its outcome is still open. An empty object stands for success,
 * and a null answer is passed on as null.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NEVER, Observable, catchError, defer, map, of, switchMap, tap } from 'rxjs';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvService } from '../../addons/services/tarnello-tv.service';
import {
  TarnelloTvAction,
  TarnelloTvActionResult,
  TarnelloTvPlan,
  TarnelloTvSubscriptionState,
} from '../../addons/tables/tarnello-tv';
import { StatisticService } from '../../core/account/statistic.service';
import { afterDone } from '../../core/common/after-done';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { readPrice } from '../../core/common/readers';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { RefusedError } from '../../core/orders/refusal.service';
import { LinkKey } from '../../core/tables/link-key';
import { OrderKind } from '../../core/tables/orders';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { TvEvent, TvEventValue } from '../../device/analytics/tables/sim-event';
import { TarnelloTvFollowerService, toItem, wantedStates } from './tarnello-tv-follower.service';
import { TarnelloTvLoggingService } from './tarnello-tv-logging.service';

const { SUSPENDED } = TarnelloTvSubscriptionState;
/**
 * Looked up by the action itself in report(), so a further action needs an entry here.
 */
const operations = {
  ACTIVATE: StatisticOperation.TARNELLO_TV_ACTIVATION,
  DEACTIVATE: StatisticOperation.TARNELLO_TV_DEACTIVATION,
};
/**
 * Longest piece of a refusal text that goes into the log: of 250 characters the first 99 are kept.
 */
const REASON_LENGTH = 99;

/** Orders a change of the TV subscription. */
@Service()
export class TarnelloTvOrderService {
  private readonly api = inject(TarnelloTvService);
  private readonly follower = inject(TarnelloTvFollowerService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly logging = inject(TarnelloTvLoggingService);
  private readonly statistic = inject(StatisticService);
  private readonly subscriptions = inject(TarnelloTvSubscriptionsService);
  private readonly translate = inject(TranslateService);

  /** True once the tariff is switched on or off for the number; else the subscriber was told why not. */
  setTarnelloTvAction(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string,
    closed$: Observable<unknown> = NEVER,
  ): Observable<boolean> {
    // Decides three things below: switching off carries a subject, has no price and is marked as
    // harmless.
    const isHarmless = action === TarnelloTvAction.DEACTIVATE;
    const item = toItem(action, tariff.id);
    // A price goes along only when a tariff outside its trial is switched on. With the price value
    // '99' an activation carries what readPrice makes of '99', while a trial or a deactivation
    // carries undefined.
    const order = {
      kind: OrderKind.TV,
      number,
      // a subject of its own: switching one tariff off must not keep another one from being ordered
      subject: isHarmless ? item : undefined,
      name: this.translate.instant(`products.add-ons.tarnello-tv.orders.${action}`, {
        name: tariff.name,
      }) as string,
      item,
      price: isHarmless || tariff.isTrial ? undefined : readPrice(tariff.price.value),
      isHarmless,
      // A function, so building the order sends nothing yet.
      send: () => this.send(action, tariff, number),
    };
    return this.ledger.carryOut(order, closed$);
  }

  private send(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string,
  ): Observable<Record<string, never> | null> {
    // a suspended tariff may be active again by itself, since its money has come
    const isWaiting = action === TarnelloTvAction.ACTIVATE && tariff.state === SUSPENDED;
    // In all other cases there is nothing to ask, and the false leads straight to change().
    const isBack$ = isWaiting ? this.follower.isDone(action, tariff.id, number) : of(false);
    // The catchError stands before the switchMap, so it turns only a failed check into a refusal.
    // Placed after it, a failed change request would count as refused too, although it may have
    // reached the operator.
    return isBack$.pipe(
      // nothing was sent, so the order counts as refused
      catchError(() => {
        throw new RefusedError('Nobody knows whether the tariff still waits for money');
      }),
      switchMap((isBack) => (isBack ? of({}) : this.change(action, tariff, number))),
    );
  }

  private change(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string,
  ): Observable<Record<string, never> | null> {
    // The tap sits above the map, so it sees failures of the request but not the errors that
    // read() throws about an answer. A null answer is neither reported nor read.
    return defer(() => this.api.setTarnelloTvActions(action, tariff.id, number)).pipe(
      tap({ error: (failure: unknown) => this.logRefusal(action, tariff, failure) }),
      afterDone((answer) => (answer ? this.report(action, tariff) : undefined)),
      map((answer) => answer && this.read(action, tariff, number, answer)),
    );
  }

  private read(
    action: TarnelloTvAction,
    tariff: TarnelloTvPlan,
    number: string,
    answer: TarnelloTvActionResult,
  ): Record<string, never> {
    // Has to come before the check of the wanted states, so that missing money ends as a refusal
    // with a link and not as an open order.
    if (answer.state === SUSPENDED) {
      // The order is already decided here, so a failed refresh is swallowed.
      this.subscriptions.refresh().subscribe({ error: () => undefined });
      throw new RefusedError('The tariff waits for money', LinkKey.TARNELLO_TV_SUSPENDED);
    }
    // Not a RefusedError, since the operator did take the order; its state is just not among those
    // wanted for this action.
    if (!wantedStates[action].includes(answer.state)) {
      throw new Error('The order has arrived, and may still be worked on');
    }
    // Hands the new state to the subscriptions without waiting. A failure must not turn a
    // completed order into a failed one.
    this.subscriptions.note(number, String(tariff.id), answer).subscribe({ error: () => undefined });
    const isActivation = action === TarnelloTvAction.ACTIVATE;
    const flow = isActivation ? TvEventValue.TARIFF_ACTIVATION : TvEventValue.TARIFF_DEACTIVATION;
    this.logging.logActivationDeactivationModal(TvEvent.TARNELLO_TV_FLOW_DONE, tariff, flow);
    // Truthy, unlike the null of a missing answer, and the same value that send() gives for a
    // tariff that is active again.
    return {};
  }

  private logRefusal(action: TarnelloTvAction, { id }: TarnelloTvPlan, failure: unknown): void {
    const { status, text } = readFailure(failure);
    // Other failures, such as a lost connection or a status of 500, say nothing about why the
    // operator refused, so they are not logged.
    if (status === 400) this.logging.logError(id, action, text.slice(0, REASON_LENGTH));
  }

  private report(action: TarnelloTvAction, { id }: TarnelloTvPlan): Observable<unknown> {
    this.logging.logOperationStatus(id, action, TvEventValue.SUCCESS);
    return this.statistic.set([
      {
        operationId: operations[action],
        imei: Environment.version,
        pageId: StatisticOperation.MOB_APP,
        status: 'Success',
        uuid: String(id),
      },
    ]);
  }
}
