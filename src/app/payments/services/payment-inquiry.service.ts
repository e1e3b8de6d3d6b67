import { Service, inject } from '@angular/core';
import { Observable, catchError, map, of, switchMap, timeout } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { roundNumber } from '../../core/common/numbers';
import { PaymentStatus } from '../../core/tables/payment';
import { OpenPayment, isFresh, isUnheardOf } from './open-payments.service';
import { PaymentRecord, PaymentService } from './payment.service';

/** What could be learnt of a payment. */
export type PaymentFinding =
  /** With the receiver's balance where only that has told it. */
  | { readonly state: 'paid'; readonly balance?: number }
  /** No money has moved, and none will. */
  | { readonly state: 'refused'; readonly failure: unknown }
  /** The payer has not answered the provider yet: nothing is paid before. */
  | { readonly state: 'unanswered'; readonly failure: unknown }
  /** Money may be on its way; the balance is the receiver's, where it is known. */
  | { readonly state: 'open'; readonly balance?: number };

/** Whoever asks does not wait longer for the balance. */
const BALANCE_PATIENCE = 8000;

/** Finds out what has become of a payment: the provider tells it, else the receiver's balance. */
@Service()
export class PaymentInquiryService {
  private readonly balance = inject(BalanceService);
  private readonly payments = inject(PaymentService);

  /** Never fails. The provider needs a moment after its page was closed. */
  ask(payment: OpenPayment, isDelayed = false): Observable<PaymentFinding> {
    return this.askProvider(payment, isDelayed).pipe(
      switchMap((finding) => (finding.state === 'open' ? this.askBalance(payment, finding) : of(finding))),
    );
  }

  private askProvider(payment: OpenPayment, isDelayed: boolean): Observable<PaymentFinding> {
    if (!payment.id) return of({ state: 'open' });
    return this.payments.readPayment(payment, isDelayed).pipe(
      map((record) => toFinding(payment, record)),
      catchError((failure: unknown) =>
        of<PaymentFinding>(
          isUnheardOf(failure) && !isFresh(payment) ? { state: 'refused', failure } : { state: 'open' },
        ),
      ),
    );
  }

  private askBalance(payment: OpenPayment, finding: PaymentFinding): Observable<PaymentFinding> {
    const { receiver, amount, balanceBefore, isRepeated } = payment;
    // after another payment the balance tells nothing of this one
    if (balanceBefore === undefined || amount === undefined || isRepeated) return of(finding);
    return this.balance.getBalanceAmount(receiver).pipe(
      timeout(BALANCE_PATIENCE),
      map((answer): PaymentFinding => {
        if (!answer) return finding;
        const balance = answer.mma;
        // money that is not there may still come: a bank can take its time
        return { state: roundNumber(balance - balanceBefore) >= amount ? 'paid' : 'open', balance };
      }),
      catchError(() => of(finding)),
    );
  }
}

function toFinding({ hasPage }: OpenPayment, record: PaymentRecord): PaymentFinding {
  const { status, statusCode: code, statusReason: reason } = record;
  const failure = { error: JSON.stringify({ code, reason, status }) };
  if (status === PaymentStatus.SUCCESS) return { state: 'paid' };
  if (status === PaymentStatus.FAILURE) return { state: 'refused', failure };
  return status === PaymentStatus.INIT && hasPage ? { state: 'unanswered', failure } : { state: 'open' };
}
