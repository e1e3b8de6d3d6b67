import { Service, inject } from '@angular/core';
import {
  Observable,
  Subscription,
  catchError,
  exhaustMap,
  filter,
  map,
  of,
  switchMap,
  takeWhile,
  timer,
} from 'rxjs';
import { readFailure } from '../../../core/common/failure-reader';
import { isFresh } from '../../../payments/services/open-payments.service';
import { NumberPurchaseService } from '../begin/number-purchase.service';
import { NewSaleApiService } from '../order/new-sale-api.service';
import { isRefused } from '../order/order-state';
import { NewSalePaymentMemoryService } from './new-sale-payment-memory.service';
import { NewSalePaymentService, NewSalePaymentState } from './new-sale-payment.service';

/** So often the bank is asked. */
const INTERVAL = 20_000;
/** Of that, each so many once the money should long have come: a bank may think for half an hour. */
const RARELY = 6;

/**
 * Looks after a payment for a new number for as long as its end is open, whoever is on which page: a prepaid number is
 * ordered only once it is paid. Tells nothing and leads nowhere.
 */
@Service()
export class NewSalePaymentFollowerService {
  private readonly api = inject(NewSaleApiService);
  private readonly memory = inject(NewSalePaymentMemoryService);
  private readonly payment = inject(NewSalePaymentService);
  private readonly purchase = inject(NumberPurchaseService);

  private following?: Subscription;

  /** Begins anew, also when it looks rarely by now. */
  follow(delay = INTERVAL): void {
    this.following?.unsubscribe();
    if (!this.purchase.isPaymentOpen) return;
    this.following = timer(delay, INTERVAL)
      .pipe(
        filter((count) => count < RARELY || count % RARELY === 0),
        exhaustMap(() => this.look()),
        takeWhile(Boolean),
      )
      .subscribe();
  }

  /** Whether to look again. The order comes first: it may have ended meanwhile. */
  private look(): Observable<boolean> {
    return this.api.getOrder().pipe(
      switchMap((order) => {
        if (!order || isRefused(order)) return of(false);
        return this.payment.settle().pipe(map((state) => this.isUnderWay(state)));
      }),
      // an order of somebody else, or one that is cleared away
      catchError((failure: unknown) => of(readFailure(failure).status !== 400)),
    );
  }

  /** The page of a bank that was left may still be answered, in the bank's own app. */
  private isUnderWay(state: NewSalePaymentState): boolean {
    const { payment } = this.memory;
    const isUnanswered = state === NewSalePaymentState.DUE && !!payment && isFresh(payment);
    return state === NewSalePaymentState.OPEN || isUnanswered;
  }
}
