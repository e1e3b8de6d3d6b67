import { Service } from '@angular/core';
import { Subject } from 'rxjs';
import { PaymentMethodType, PaymentStatus } from '../../core/tables/payment';

export interface WatchedOrder {
  /** The number to top up, or the account. */
  readonly receiver: string;
  readonly isAccountPayment: boolean;
  readonly purchaseType: PaymentMethodType;
}

/** What happens to a payment, in the order in which it does. */
export type PaymentNews =
  | { readonly type: 'asked'; readonly order: WatchedOrder }
  /** The provider knows it now. Nothing is paid before the payer has answered on its page, if there is one. */
  | { readonly type: 'named'; readonly order: WatchedOrder; readonly id: string; readonly hasPage: boolean }
  /** The payer has got past the first page of the provider, or has looked into another app: he may have agreed by now. */
  | { readonly type: 'gone-on'; readonly id: string }
  /** There is no id: the payment was refused, or its answer was lost. */
  | { readonly type: 'unnamed'; readonly order: WatchedOrder; readonly failure: unknown }
  | {
      readonly type: 'read';
      readonly id: string;
      readonly record: { readonly status: PaymentStatus; readonly transactionId?: string };
    };

/** Lets a feature follow a payment of its own, whatever becomes of the drawer in which it was made. */
@Service()
export class PaymentWatchService {
  readonly news$ = new Subject<PaymentNews>();
}
