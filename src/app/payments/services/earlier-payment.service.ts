import { Service, inject } from '@angular/core';
import { EMPTY, Observable, map, of, switchMap } from 'rxjs';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { OpenPayment, OpenPaymentsService, isFresh } from './open-payments.service';
import { OpenFinding, PaymentFinding, PaymentInquiryService } from './payment-inquiry.service';
import { PaymentOrder } from './payment.service';

/** A payment that stands in the way of the next one to the same receiver. */
export interface EarlierPayment {
  readonly payment: OpenPayment;
  readonly finding: PaymentFinding;
}

/** Sees to it that nobody pays the same receiver twice because the first payment has no end yet. */
@Service()
export class EarlierPaymentService {
  private readonly inquiry = inject(PaymentInquiryService);
  private readonly openPayments = inject(OpenPaymentsService);
  private readonly words = inject(OrderWordsService);

  /** Null when there is none, or none that has moved money. */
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

  /** It stands in nobody's way any more; what the payer may still say in his bank's own app is told of all the same. */
  private pass(payment: OpenPayment, { state }: PaymentFinding): void {
    if (state === 'refused') this.openPayments.remove(payment);
    else this.openPayments.put({ ...payment, isRepeated: true });
  }

  /**
   * Money that should long have come is the payer's to judge. A new number is paid for once, however long its bank thinks:
   * only what no bank knows of, or has heard of, is left to him.
   */
  isPayersToJudge(payment: OpenPayment, { doubt }: Pick<OpenFinding, 'doubt'>, initializer: string): boolean {
    const isOnce = initializer.startsWith(TopUpInitializer.NEW_SALE);
    return !isFresh(payment) && (!isOnce || !!doubt);
  }

  /** The same before the next payment leaves; ends without an answer when the payer would rather wait. */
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
          // it may have come while he thought about it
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
