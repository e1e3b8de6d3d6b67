import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import {
  EMPTY,
  Observable,
  Subscription,
  catchError,
  exhaustMap,
  filter,
  map,
  of,
  switchMap,
  takeWhile,
  tap,
  timer,
} from 'rxjs';
import { OrderService } from '../../../core/account/order.service';
import { readFailure } from '../../../core/common/failure-reader';
import { OrderState, ProductOrder } from '../../../core/tables/product-order';
import { Routes } from '../../../core/tables/routes';
import { isAnswerable } from '../../../payments/services/open-payments.service';
import { NumberPurchaseService } from '../begin/number-purchase.service';
import { NewSaleModalService } from '../order/new-sale-modal.service';
import { NewSaleNotificationService } from '../order/new-sale-notification.service';
import { NewSaleOrderService } from '../order/new-sale-order.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { isRefused } from '../order/order-state';
import { NewSalePaymentMemoryService } from './new-sale-payment-memory.service';
import { NewSalePaymentState } from './new-sale-payment-state';
import { NewSalePaymentService } from './new-sale-payment.service';

/** Milliseconds between two questions to the bank and the operator. */
const INTERVAL = 20_000;
/** After some time only every sixth question is asked, as a bank may need half an hour. */
const RARELY = 6;

/**
 * Follows a new number that was paid for, or may have been, until it works, whatever page is open. It opens
 * no page, and tells only one thing: that money was paid for a number that will never work.
 */
@Service()
export class NewSalePaymentFollowerService {
  private readonly memory = inject(NewSalePaymentMemoryService);
  private readonly modals = inject(NewSaleModalService);
  private readonly orders = inject(NewSaleOrderService);
  private readonly ordering = inject(OrderService);
  private readonly payment = inject(NewSalePaymentService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly reminders = inject(NewSaleNotificationService);
  private readonly router = inject(Router);
  private readonly store = inject(NewSaleStoreService);

  private following?: Subscription;

  /** Starts to ask again, at first as often as possible. */
  follow(delay = INTERVAL): void {
    this.following?.unsubscribe();
    if (!this.purchase.isPaidFor) return;
    this.following = this.takeBack()
      .pipe(
        // the buyer sees the end of the order when he opens the sale
        filter(() => !this.store.end),
        switchMap(() => timer(delay, INTERVAL)),
        // once the number is paid for, nothing can be done faster here
        filter((count) => (count < RARELY && !this.store.paymentCompletion) || count % RARELY === 0),
        exhaustMap(() => this.look()),
        takeWhile(Boolean),
      )
      .subscribe();
  }

  /** Brings back an order that was set aside, if it belongs to the present user. */
  private takeBack(): Observable<unknown> {
    const order = this.purchase.orderAside;
    if (!order) return of(null);
    return this.ordering.getOrder(order).pipe(
      tap(() => this.purchase.takeBack()),
      catchError(() => EMPTY),
    );
  }

  /** Asks once, and answers whether to go on. The order is loaded first, as it may have ended. */
  private look(): Observable<boolean> {
    return this.orders.readOrder().pipe(
      switchMap((order) => {
        if (!order || order.state === OrderState.COMPLETED) return of(false);
        if (!order.id && this.store.paymentCompletion) return this.leaveMade();
        return this.payment.settle().pipe(map((state) => this.isToFollow(order, state)));
      }),
      // the order belongs to somebody else
      catchError((failure: unknown) => of(readFailure(failure).status !== 400)),
    );
  }

  /**
   * The order was deleted after it was handed over, so the number works. On the pages of the sale the buyer
   * is told.
   */
  private leaveMade(): Observable<false> {
    const end$ = this.isInPurchase ? of(null) : this.orders.getOrder();
    return end$.pipe(map(() => false));
  }

  private get isInPurchase(): boolean {
    return this.router.url.startsWith(Routes.connections.pages.newSale.url);
  }

  private isToFollow(order: ProductOrder, state: NewSalePaymentState): boolean {
    if (isRefused(order) && this.payment.hasTakenMoney()) return this.tellLoss(order);
    const { payments } = this.memory;
    switch (state) {
      case NewSalePaymentState.DUE:
        // a page of the bank that was closed can still be answered in the bank's own app
        return payments.some(isAnswerable);
      case NewSalePaymentState.UNHEARD:
        return payments.some(({ id }) => id);
      default:
        return true;
    }
  }

  private tellLoss({ state = OrderState.REJECTED }: ProductOrder): false {
    // on the pages of the sale the buyer is also led away from them
    if (this.isInPurchase) {
      this.orders.getOrder().subscribe({ error: () => undefined });
      return false;
    }
    this.payment.release();
    this.reminders.cancelNotification(this.store.externalId).subscribe();
    this.modals.handleFailedToaster();
    this.store.end = state;
    return false;
  }
}
