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

/** Nobody who wants in waits longer for an answer about the order. */
const PATIENCE = 3000;

/**
 * What signing in and out means for a sale under way. One that is paid, or may be, and one that the operator works on goes
 * on by itself: its buyer finds it again.
 */
@Service()
export class NewSaleSessionService {
  private readonly api = inject(NewSaleApiService);
  private readonly calls = inject(NewSaleCallsService);
  private readonly end = inject(NewSaleEndService);
  private readonly payment = inject(NewSalePaymentService);
  private readonly questions = inject(NewSaleQuestionsService);
  private readonly store = inject(NewSaleStoreService);

  /** Whether to go on signing in: with an order that would be lost, that is for the buyer to say. Never fails. */
  beforeSignIn(): Observable<boolean> {
    return this.calls
      .cover(() => this.canBeGivenUp())
      .pipe(
        switchMap((isAsked) => (isAsked ? this.questions.handleLoginModal().pipe(map(Boolean)) : of(true))),
        catchError(() => of(true)),
      );
  }

  /** Gives up, unasked, what nobody has paid for. Never fails. */
  beforeLogout(): Observable<unknown> {
    return this.canBeGivenUp().pipe(
      switchMap((isOver) => (isOver ? this.end.reject(false) : of(null))),
      catchError(() => of(null)),
      // also when nobody waits for the answer any more
      finalize(() => this.release()),
    );
  }

  /** The next user of the phone is not told who has bought. */
  release(): void {
    this.store.release().subscribe();
  }

  private canBeGivenUp(): Observable<boolean> {
    return defer(() => (this.store.externalId ? this.api.getOrder() : of(null))).pipe(
      timeout(PATIENCE),
      catchError(() => this.store.restore()),
      switchMap((order) => {
        if (order?.state !== OrderState.ACKNOWLEDGED) return of(false);
        // also what was left without an answer may have been paid since
        return this.payment.settle().pipe(
          map((state) => state === NewSalePaymentState.DUE),
          // what may be paid is kept
          timeout({ first: PATIENCE, with: () => of(false) }),
        );
      }),
    );
  }
}
