import { Service, inject } from '@angular/core';
import { EMPTY, Observable, map, of, switchMap } from 'rxjs';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { OpenPayment, OpenPaymentsService, isFresh } from './open-payments.service';
import { OpenFinding, PaymentFinding, PaymentInquiryService } from './payment-inquiry.service';
import { PaymentOrder } from './payment.service';

/** An earlier payment to the same receiver that has arrived, or may still do so. */
export interface EarlierPayment {
  readonly payment: OpenPayment;
  readonly finding: PaymentFinding;
}

/** Keeps subscribers from paying twice, while the end of the first payment is not known. */
@Service()
export class EarlierPaymentService {
  private readonly inquiry = inject(PaymentInquiryService);
  private readonly openPayments = inject(OpenPaymentsService);
  private readonly words = inject(OrderWordsService);

  /** The earlier payment; null if there is none, or if it has moved no money. */
  find(receiver: string, isAccountPayment: boolean): Observable<EarlierPayment | null> {
    const payment = this.openPayments.find(receiver, isAccountPayment);
    if (!payment) return of(null);
    return this.inquiry.ask(payment).pipe(
      map((finding) => {
        if (finding.state === 'paid' || finding.state === 'open') return { payment, finding };
        this.pass(payment, finding);
        return null;
      }),
    );
  }

  /**
   * Lets the next payment begin. If the payer still agrees to the old one in his bank's own app, he is told
   * of that.
   */
  private pass(payment: OpenPayment, { state }: PaymentFinding): void {
    if (state === 'refused') this.openPayments.remove(payment);
    else this.openPayments.put({ ...payment, isRepeated: true });
  }

  /**
   * Whether the payer has to decide if money has left, as it should have come by now. For a new number only
   * if the bank does not know of it, as that must not be paid for twice.
   */
  isPayersToJudge(payment: OpenPayment, { doubt }: Pick<OpenFinding, 'doubt'>, initializer: string): boolean {
    const isOnce = initializer.startsWith(TopUpInitializer.NEW_SALE);
    return !isFresh(payment) && (!isOnce || !!doubt);
  }

  /**
   * Like `find`, before the next payment is sent, and asks the payer if need be. Ends without a value if he
   * wants to wait.
   */
  makeWay(
    { receiver, isAccountPayment, amount }: Pick<PaymentOrder, 'receiver' | 'isAccountPayment' | 'amount'>,
    initializer: string,
  ): Observable<EarlierPayment | null> {
    return this.find(receiver, isAccountPayment).pipe(
      switchMap((earlier) => {
        if (!earlier) return of(null);
        const { payment, finding } = earlier;
        if (finding.state !== 'open' || !this.isPayersToJudge(payment, finding, initializer))
          return of(earlier);
        return this.words.askAgain({ name: '', amount: payment.amount }, amount).pipe(
          // asked again, as the money may have come during the question
          switchMap((isWanted) => (isWanted ? this.inquiry.ask(payment) : EMPTY)),
          map((latest) => {
            if (latest.state === 'paid') return { payment, finding: latest };
            this.pass(payment, latest);
            return null;
          }),
        );
      }),
    );
  }
}
