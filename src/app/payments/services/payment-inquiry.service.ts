import { Service, inject } from '@angular/core';
import { Observable, catchError, map, of, switchMap, timeout } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { timeSince } from '../../core/common/dates';
import { roundNumber } from '../../core/common/numbers';
import { DAY_MS } from '../../core/common/times';
import { PaymentStatus } from '../../core/tables/payment';
import { OpenPayment, isAnswerable, isLeft, isUnheardOf } from './open-payments.service';
import { PaymentRecord, PaymentService } from './payment.service';

/** What could be learnt of a payment. */
export type PaymentFinding =
  /** With the receiver's balance where only that has told it. */
  | { readonly state: 'paid'; readonly balance?: number }
  /** No money has moved, and none will. */
  | { readonly state: 'refused'; readonly failure: unknown }
  /** The payer has not answered the provider yet: nothing is paid before. */
  | { readonly state: 'unanswered'; readonly failure: unknown }
  | OpenFinding;

/** Money may be on its way. */
export interface OpenFinding {
  readonly state: 'open';
  /** The receiver's, where it is known. */
  readonly balance?: number;
  /**
   * Why only the payer can tell whether money has left: the provider waits for an answer that he may have given, or does not
   * know the payment.
   */
  readonly doubt?: 'unanswered' | 'unheard-of';
  /** Why the provider could not be asked. */
  readonly failure?: unknown;
}

/** What has to be known of a payment to ask about it; without the rest nobody looks at the balance. */
type AskedPayment = Pick<OpenPayment, 'id' | 'purchaseType' | 'hasPage' | 'hasGoneOn' | 'startedAt'> &
  Partial<Pick<OpenPayment, 'receiver' | 'amount' | 'balanceBefore' | 'isRepeated'>>;

/** For so long a payer waits for a bank that still thinks, or cannot be asked. */
const THINKING_TIME = DAY_MS;
/** Whoever asks does not wait longer for the balance. */
const BALANCE_PATIENCE = 8000;

const UNHEARD_OF: OpenFinding = { state: 'open', doubt: 'unheard-of' };

/** Finds out what has become of a payment: the provider tells it, else the receiver's balance. */
@Service()
export class PaymentInquiryService {
  private readonly balance = inject(BalanceService);
  private readonly payments = inject(PaymentService);

  /** Never fails. The provider needs a moment after its page was closed. */
  ask(payment: AskedPayment, isDelayed = false): Observable<PaymentFinding> {
    return this.askProvider(payment, isDelayed).pipe(
      switchMap((finding) => (finding.state === 'open' ? this.askBalance(payment, finding) : of(finding))),
    );
  }

  private askProvider(payment: AskedPayment, isDelayed: boolean): Observable<PaymentFinding> {
    if (!payment.id) return of(UNHEARD_OF);
    return this.payments.readPayment(payment, isDelayed).pipe(
      map((record) => toFinding(payment, record)),
      // the id is the provider's own: who does not know it now says nothing of the money
      catchError((failure: unknown) =>
        of<OpenFinding>(isUnheardOf(failure) ? UNHEARD_OF : { state: 'open', failure }),
      ),
      map((finding) => (finding.state === 'open' && !finding.doubt && isOld(payment) ? UNHEARD_OF : finding)),
    );
  }

  private askBalance(payment: AskedPayment, finding: OpenFinding): Observable<PaymentFinding> {
    const { receiver, amount, balanceBefore, isRepeated } = payment;
    // after another payment the balance tells nothing of this one
    if (balanceBefore === undefined || amount === undefined || isRepeated) return of(finding);
    return this.balance.getBalanceAmount(receiver).pipe(
      timeout(BALANCE_PATIENCE),
      map((answer): PaymentFinding => {
        if (!answer) return finding;
        const balance = answer.mma;
        // money that is not there may still come: a bank can take its time
        const isThere = roundNumber(balance - balanceBefore) >= amount;
        return isThere ? { state: 'paid', balance } : { ...finding, balance };
      }),
      catchError(() => of(finding)),
    );
  }
}

function isOld({ startedAt }: AskedPayment): boolean {
  return timeSince(startedAt) > THINKING_TIME;
}

function toFinding(payment: AskedPayment, record: PaymentRecord): PaymentFinding {
  const { status, statusCode: code, statusReason: reason } = record;
  const failure = { error: JSON.stringify({ code, reason, status }) };
  if (status === PaymentStatus.SUCCESS) return { state: 'paid' };
  if (status === PaymentStatus.FAILURE) return { state: 'refused', failure };
  if (status !== PaymentStatus.INIT) return { state: 'open' };
  const isOver = payment.hasPage && !isAnswerable(payment);
  return isLeft(payment) || isOver
    ? { state: 'unanswered', failure }
    : { state: 'open', doubt: 'unanswered' };
}
