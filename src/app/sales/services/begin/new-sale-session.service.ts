import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, finalize, map, of, switchMap, timeout } from 'rxjs';
import { OrderState } from '../../../core/tables/product-order';
import { NewSaleEndService } from '../finish/new-sale-end.service';
import { NewSaleApiService } from '../order/new-sale-api.service';
import { NewSaleCallsService } from '../order/new-sale-calls.service';
import { NewSaleQuestionsService } from '../order/new-sale-questions.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { NewSalePaymentState } from '../pay/new-sale-payment-state';
import { NewSalePaymentService } from '../pay/new-sale-payment.service';

/** Milliseconds for which a sign-in or sign-out waits for the state of the order. */
const PATIENCE = 3000;

/**
 * What a sign-in and a sign-out mean for a sale. An order that was or may have been paid, or that the
 * operator works on, goes on by itself, and its buyer finds it again.
 */
@Service()
export class NewSaleSessionService {
  private readonly api = inject(NewSaleApiService);
  private readonly calls = inject(NewSaleCallsService);
  private readonly end = inject(NewSaleEndService);
  private readonly payment = inject(NewSalePaymentService);
  private readonly questions = inject(NewSaleQuestionsService);
  private readonly store = inject(NewSaleStoreService);

  /** Whether to go on with the sign-in. If an order would be lost by it, the buyer is asked. Never fails. */
  beforeSignIn(): Observable<boolean> {
    return this.calls
      .cover(() => this.canBeGivenUp())
      .pipe(
        switchMap((isAsked) => (isAsked ? this.questions.handleLoginModal().pipe(map(Boolean)) : of(true))),
        catchError(() => of(true)),
      );
  }

  /** Gives up an order that nobody has paid for, without a question. Never fails. */
  beforeLogout(): Observable<unknown> {
    return this.canBeGivenUp().pipe(
      switchMap((isOver) => (isOver ? this.end.reject(false) : of(null))),
      catchError(() => of(null)),
      // also if the sign-out has stopped waiting
      finalize(() => this.release()),
    );
  }

  /** Removes the data of the buyer, so that the next user of the phone does not see them. */
  release(): void {
    this.store.release().subscribe();
  }

  private canBeGivenUp(): Observable<boolean> {
    return defer(() => (this.store.externalId ? this.api.getOrder() : of(null))).pipe(
      timeout(PATIENCE),
      catchError(() => this.store.restore()),
      switchMap((order) => {
        if (order?.state !== OrderState.ACKNOWLEDGED) return of(false);
        // a payment without an answer may have succeeded since
        return this.payment.settle().pipe(
          map((state) => state === NewSalePaymentState.DUE),
          // an order that may have been paid is kept
          timeout({ first: PATIENCE, with: () => of(false) }),
        );
      }),
    );
  }
}
