import { Service } from '@angular/core';
import { Subject } from 'rxjs';
import { PaymentMethodType, PaymentStatus } from '../../core/tables/payment';

export interface WatchedOrder {
  /** The number to top up, or the account. */
  readonly receiver: string;
  readonly isAccountPayment: boolean;
  readonly purchaseType: PaymentMethodType;
}

/** The events of a payment, in their order. */
export type PaymentNews =
  | { readonly type: 'asked'; readonly order: WatchedOrder }
  /** The provider has given the payment an id. With a page, nothing is paid before that is answered. */
  | { readonly type: 'named'; readonly order: WatchedOrder; readonly id: string; readonly hasPage: boolean }
  /** The payer may have agreed: he has gone on from the first page, or has left the app for a moment. */
  | { readonly type: 'gone-on'; readonly id: string }
  /** The payment got no id: it was refused, or the answer was lost. */
  | { readonly type: 'unnamed'; readonly order: WatchedOrder; readonly failure: unknown }
  | {
      readonly type: 'read';
      readonly id: string;
      readonly record: { readonly status: PaymentStatus; readonly transactionId?: string };
    };

/** Lets a feature follow its own payments, even after their drawer was closed. */
@Service()
export class PaymentWatchService {
  readonly news$ = new Subject<PaymentNews>();
}
