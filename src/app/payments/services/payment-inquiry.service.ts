import { Service, inject } from '@angular/core';
import { Observable, catchError, map, of, switchMap, timeout } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { timeSince } from '../../core/common/dates';
import { roundNumber } from '../../core/common/numbers';
import { DAY_MS } from '../../core/common/times';
import { PaymentStatus } from '../../core/tables/payment';
import { OpenPayment, isAnswerable, isLeft, isUnheardOf } from './open-payments.service';
import { PaymentRecord, PaymentService } from './payment.service';

/** What was found out about a payment. */
export type PaymentFinding =
  /** The payment has succeeded. `balance` is the receiver's, if only that has shown it. */
  | { readonly state: 'paid'; readonly balance?: number }
  /** The payment has failed, and no money will move any more. */
  | { readonly state: 'refused'; readonly failure: unknown }
  /** The payer has not answered the provider, and nothing is paid before. */
  | { readonly state: 'unanswered'; readonly failure: unknown }
  | OpenFinding;

/** The end of the payment is not known. */
export interface OpenFinding {
  readonly state: 'open';
  /** The receiver's balance, if it is known. */
  readonly balance?: number;
  /**
   * Why only the payer can tell whether money has left: the provider still waits for his answer, or does not
   * know the payment.
   */
  readonly doubt?: 'unanswered' | 'unheard-of';
  /** The failure, if the provider could not be asked. */
  readonly failure?: unknown;
}

/** What is needed to ask about a payment. Only with all fields the balance can be compared, too. */
type AskedPayment = Pick<OpenPayment, 'id' | 'purchaseType' | 'hasPage' | 'hasGoneOn' | 'startedAt'> &
  Partial<Pick<OpenPayment, 'receiver' | 'amount' | 'balanceBefore' | 'isRepeated'>>;

/** Milliseconds for which a payment waits for a bank that is still thinking, or cannot be asked. */
const THINKING_TIME = DAY_MS;
/** Milliseconds to wait for the receiver's balance. */
const BALANCE_PATIENCE = 8000;

const UNHEARD_OF: OpenFinding = { state: 'open', doubt: 'unheard-of' };

/**
 * Finds out how a payment has ended: from the provider or, if he cannot tell, from the receiver's balance.
 */
@Service()
export class PaymentInquiryService {
  private readonly balance = inject(BalanceService);
  private readonly payments = inject(PaymentService);

  /** Never fails. With `isDelayed` it first gives the provider a moment, after his page was closed. */
  ask(payment: AskedPayment, isDelayed = false): Observable<PaymentFinding> {
    return this.askProvider(payment, isDelayed).pipe(
      switchMap((finding) => (finding.state === 'open' ? this.askBalance(payment, finding) : of(finding))),
    );
  }

  private askProvider(payment: AskedPayment, isDelayed: boolean): Observable<PaymentFinding> {
    if (!payment.id) return of(UNHEARD_OF);
    return this.payments.readPayment(payment, isDelayed).pipe(
      map((record) => toFinding(payment, record)),
      // the provider does not know the id, which he has given himself: this does not tell whether money has
      // left
      catchError((failure: unknown) =>
        of<OpenFinding>(isUnheardOf(failure) ? UNHEARD_OF : { state: 'open', failure }),
      ),
      map((finding) => (finding.state === 'open' && !finding.doubt && isOld(payment) ? UNHEARD_OF : finding)),
    );
  }

  private askBalance(payment: AskedPayment, finding: OpenFinding): Observable<PaymentFinding> {
    const { receiver, amount, balanceBefore, isRepeated } = payment;
    // after another payment, the balance cannot tell which one has come
    if (balanceBefore === undefined || amount === undefined || isRepeated) return of(finding);
    return this.balance.getBalanceAmount(receiver).pipe(
      timeout(BALANCE_PATIENCE),
      map((answer): PaymentFinding => {
        if (!answer) return finding;
        const balance = answer.mma;
        // if the money is missing, it can still come, as a bank may take its time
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
