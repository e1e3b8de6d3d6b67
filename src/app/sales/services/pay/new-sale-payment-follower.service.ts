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

/** So often the bank and the operator are asked. */
const INTERVAL = 20_000;
/** Of that, each so many once the money should long have come: a bank may think for half an hour. */
const RARELY = 6;

/**
 * Looks after a new number that is paid, or may be, until it works, whoever is on which page: a prepaid number is ordered
 * only once it is paid. Leads nowhere, and tells one thing alone: that money was paid for a number that will never be.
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

  /** Begins anew, also when it looks rarely by now. */
  follow(delay = INTERVAL): void {
    this.following?.unsubscribe();
    if (!this.purchase.isPaidFor) return;
    this.following = this.takeBack()
      .pipe(
        // its buyer finds what has ended where he goes on with the purchase
        filter(() => !this.store.end),
        switchMap(() => timer(delay, INTERVAL)),
        // what is paid is the operator's to hurry with
        filter((count) => (count < RARELY && !this.store.paymentCompletion) || count % RARELY === 0),
        exhaustMap(() => this.look()),
        takeWhile(Boolean),
      )
      .subscribe();
  }

  /** The order that a stranger's visit has set aside opens to its buyer alone. */
  private takeBack(): Observable<unknown> {
    const order = this.purchase.orderAside;
    if (!order) return of(null);
    return this.ordering.getOrder(order).pipe(
      tap(() => this.purchase.takeBack()),
      catchError(() => EMPTY),
    );
  }

  /** Whether to look again. The order comes first: it may have ended meanwhile. */
  private look(): Observable<boolean> {
    return this.orders.readOrder().pipe(
      switchMap((order) => {
        if (!order || order.state === OrderState.COMPLETED) return of(false);
        if (!order.id && this.store.paymentCompletion) return this.leaveMade();
        return this.payment.settle().pipe(map((state) => this.isToFollow(order, state)));
      }),
      // an order of somebody else
      catchError((failure: unknown) => of(readFailure(failure).status !== 400)),
    );
  }

  /** Handed over, and cleared away since: the number works. Who still waits for it in the purchase is told there. */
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
        // the page of a bank that was left may still be answered, in the bank's own app
        return payments.some(isAnswerable);
      case NewSalePaymentState.UNHEARD:
        return payments.some(({ id }) => id);
      default:
        return true;
    }
  }

  private tellLoss({ state = OrderState.REJECTED }: ProductOrder): false {
    // whoever is in the purchase is led out of it, too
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
