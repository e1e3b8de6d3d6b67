import { Service, inject } from '@angular/core';
import { EMPTY, Observable, map, of, switchMap } from 'rxjs';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { OpenPayment, OpenPaymentsService, isFresh } from './open-payments.service';
import { PaymentInquiryService, PaymentNews } from './payment-inquiry.service';
import { PaymentOrder } from './payment.service';

/** A payment that stands in the way of the next one to the same receiver. */
export interface EarlierPayment {
  readonly payment: OpenPayment;
  readonly news: PaymentNews;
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
      map((news) => {
        if (news.state === 'paid' || news.state === 'open') return { payment, news };
        this.openPayments.remove(payment);
        return null;
      }),
    );
  }

  /**
   * The same before the next payment leaves. Money that can no longer be on its way is the payer's to judge: ends
   * without an answer when he would rather wait. With `isOnce` the provider must have said that nothing was paid.
   */
  makeWay(
    { receiver, isAccountPayment, amount }: Pick<PaymentOrder, 'receiver' | 'isAccountPayment' | 'amount'>,
    isOnce: boolean,
  ): Observable<EarlierPayment | null> {
    return this.find(receiver, isAccountPayment).pipe(
      switchMap((earlier) => {
        if (!earlier) return of(null);
        const { payment, news } = earlier;
        if (news.state === 'paid' || isFresh(payment) || (isOnce && payment.id)) return of(earlier);
        return this.words.askAgain({ name: '', amount: payment.amount }, amount).pipe(
          switchMap((isWanted) => {
            if (!isWanted) return EMPTY;
            if (payment.id) this.openPayments.put({ ...payment, isRepeated: true });
            else this.openPayments.remove(payment);
            return of(null);
          }),
        );
      }),
    );
  }
}
