import { Service, inject } from '@angular/core';
import {
  Observable,
  catchError,
  defer,
  finalize,
  ignoreElements,
  map,
  of,
  repeat,
  switchMap,
  tap,
  throwError,
  timeout,
  timer,
} from 'rxjs';
import { readFailure } from '../../../core/common/failure-reader';
import { readPrice } from '../../../core/common/readers';
import { HOUR_MS, SECOND_MS } from '../../../core/common/times';
import { CatalogService } from '../../../core/settings/catalog.service';
import { PaymentSchema } from '../../../core/tables/customer';
import { OrderErrorKey } from '../../../core/tables/order-error-key';
import { OrderCharacteristic, OrderState, ProductOrder } from '../../../core/tables/product-order';
import { SettingKey } from '../../../core/tables/setting-key';
import { NumberPurchaseService } from '../begin/number-purchase.service';
import { NewSaleEndService } from '../finish/new-sale-end.service';
import { NewSalePaymentService } from '../pay/new-sale-payment.service';
import { NewSaleApiService } from './new-sale-api.service';
import { NewSaleCallsService } from './new-sale-calls.service';
import { NewSaleEventsService } from './new-sale-events.service';
import { NewSaleModalService } from './new-sale-modal.service';
import { NewSaleNotificationService } from './new-sale-notification.service';
import { SALE_KEYS, NewSaleStoreService } from './new-sale-store.service';
import { isRefused } from './order-state';
import { SingleRun } from './single-run';

/** Seconds from one look at the order to the next. */
const INTERVAL = 30;
/** Keys with which the operator refuses a step because the order has ended, or was deleted. */
const ENDED_KEYS: readonly string[] = [OrderErrorKey.ILLEGAL_STATE, OrderErrorKey.ORDER_NOT_FOUND];
/** Milliseconds for which a payment waits for the order. */
const PATIENCE = 8 * SECOND_MS;

/** Reads how far the order has come, and ends the sale when the order has come to nothing. */
@Service()
export class NewSaleOrderService {
  private readonly api = inject(NewSaleApiService);
  private readonly calls = inject(NewSaleCallsService);
  private readonly catalog = inject(CatalogService);
  private readonly end = inject(NewSaleEndService);
  private readonly events = inject(NewSaleEventsService);
  private readonly modals = inject(NewSaleModalService);
  private readonly payment = inject(NewSalePaymentService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly reminders = inject(NewSaleNotificationService);
  private readonly store = inject(NewSaleStoreService);

  /** Shares the message about the end, so that nobody gets it twice. */
  private readonly ends = new SingleRun<null>();

  /** Loads the order without any messages, and without leading the buyer away. */
  readOrder(): Observable<ProductOrder | null> {
    return this.endIfGone(this.api.getOrder(), true);
  }

  /** Loads the order; null if there is none any more. If it has failed, the buyer is told and led away. */
  getOrder(): Observable<ProductOrder | null> {
    return this.conclude(this.api.getOrder());
  }

  /**
   * Like `getOrder`, before a payment. Every end is told, and if the order cannot be loaded, the payment goes
   * on.
   */
  getOrderToPay(): Observable<ProductOrder | null> {
    const order$ = this.calls.cover(() => this.api.getOrder().pipe(timeout(PATIENCE)));
    return this.conclude(order$, true).pipe(catchError(() => of(this.store.order())));
  }

  /** Tells a waiting buyer how the order has ended, whichever part of the app has found it out. */
  tellEnd(): Observable<null> {
    return defer(() => {
      const order = this.store.order();
      return isRefused(order) ? this.endRefused(order, true) : of(null);
    });
  }

  private conclude(
    order$: Observable<ProductOrder | null>,
    isAwaited = false,
  ): Observable<ProductOrder | null> {
    return this.endIfGone(order$, isAwaited).pipe(
      switchMap((order) => (isRefused(order) ? this.endRefused(order, isAwaited) : of(order))),
      tap((order) => order && this.remind(order)),
      catchError((failure: unknown) => this.hideForeign(failure)),
    );
  }

  /** Ends the sale if the operator has deleted its order, or the buyer could not begin another one. */
  private endIfGone(
    order$: Observable<ProductOrder | null>,
    isAwaited: boolean,
  ): Observable<ProductOrder | null> {
    return order$.pipe(
      catchError((failure: unknown) => {
        if (readFailure(failure).errorKey !== OrderErrorKey.ORDER_NOT_FOUND) return throwError(() => failure);
        const { end, paymentCompletion } = this.store;
        // a paid order is only deleted once its number works, so no money was lost
        const isMade = end === OrderState.COMPLETED || (paymentCompletion && !isAwaited);
        if (!isMade) return of<ProductOrder>({ state: OrderState.REJECTED });
        return this.store.restore().pipe(
          // the stored order is still needed to greet the buyer, and to install the eSIM
          switchMap((order) =>
            order?.state === OrderState.COMPLETED ? of(order) : this.end.forget().pipe(map(() => null)),
          ),
        );
      }),
    );
  }

  /**
   * Loads the order again and again while somebody waits for it. Every end is told, and a failed load is
   * followed by the next one.
   */
  watch(): Observable<ProductOrder | null> {
    return defer(() => {
      const interval = readPrice(this.catalog.settings()[SettingKey.NEW_SALE_ORDER_RETRY_INTERVAL]);
      return timer((interval ?? INTERVAL) * SECOND_MS);
    }).pipe(
      switchMap(() =>
        this.conclude(this.api.getOrder(), true).pipe(catchError(() => of(this.store.order()))),
      ),
      repeat(),
    );
  }

  /**
   * Called after a refused step, which was explained. If the order does not exist any more, the buyer is led
   * away to begin again. Then it fails with the same.
   */
  leaveIfOver(failure: unknown): Observable<never> {
    const fail$ = throwError(() => failure);
    if (!ENDED_KEYS.includes(readFailure(failure).errorKey)) return fail$;
    return this.readOrder().pipe(
      switchMap((order) => {
        if (!isRefused(order) && !this.isExpired(order)) return of(null);
        const end$ = isRefused(order) ? this.end.forget() : this.end.reject(false);
        return end$.pipe(finalize(() => this.end.leave()));
      }),
      catchError(() => of(null)),
      switchMap(() => fail$),
    );
  }

  /** Whether the number is not reserved any more. Never true for an order that was paid, or may have been. */
  isExpired(order: ProductOrder | null): boolean {
    const hours = readPrice(this.catalog.settings()[SettingKey.LIMIT_RESERVATION]);
    if (order?.state !== OrderState.ACKNOWLEDGED || this.payment.isOpen() || hours === undefined)
      return false;
    return Date.now() - Date.parse(order.orderDate ?? '') >= hours * HOUR_MS;
  }

  /** Ends a failed order. The buyer is told if he has paid for it, or waits for it. */
  private endRefused(order: ProductOrder | null, isAwaited: boolean): Observable<null> {
    return this.ends.get(() => {
      const isFailed = order?.state === OrderState.FAILED;
      if (isFailed) this.events.orderState(order);
      const isMoneyLost = isFailed || this.payment.isOpen();
      const isSilent = !isMoneyLost && !isAwaited;
      const isSigned = !!this.store.values()[OrderCharacteristic.NEW_SALE_SIGN_PATH];
      const tell = () =>
        isMoneyLost || isSigned ? this.modals.handleFailedModal() : this.modals.handleExpireModal();
      return (isSilent ? of(undefined) : tell()).pipe(
        switchMap(() => {
          // first, as the caller may stop listening once the next line has removed the order
          if (!isSilent) this.end.leave();
          return this.end.forget();
        }),
        map(() => null),
      );
    });
  }

  /** Sets aside an order that somebody else has begun on this phone, and answers null. */
  private hideForeign(failure: unknown): Observable<null> {
    if (readFailure(failure).errorKey !== OrderErrorKey.ONLY_FOR_CREATOR) return throwError(() => failure);
    return this.modals.handleWarningModal(failure).pipe(
      ignoreElements(),
      catchError(() => {
        this.purchase.setAside(SALE_KEYS);
        this.end.leave();
        return this.store.release().pipe(map(() => null));
      }),
    );
  }

  private remind({ state }: ProductOrder): void {
    if (state !== OrderState.ACKNOWLEDGED || this.store.planSchema !== PaymentSchema.POP) return;
    this.reminders.handleNotification(this.store.externalId, SettingKey.NEW_SALE_PUSH_DELAY).subscribe();
  }
}
