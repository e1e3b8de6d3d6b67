import { Observable } from 'rxjs';
import { OrderDetails, OrderKind } from '../tables/orders';

/** An order as a feature hands it over. */
export interface Order extends OrderDetails {
  readonly kind: OrderKind;
  readonly name: string;
  /** The number to order for, in any form. It has to be the `phone` of the request, too. */
  readonly number: string;
  /** What can be ordered only once at a time. Missing if the number alone decides that. */
  readonly subject?: string;
  /** The order may be sent again at once, as carrying it out twice does no harm. */
  readonly isHarmless?: boolean;
  /**
   * Whether the product is still the one that was shown, maybe hours ago. The order waits for that, and fails
   * if it cannot be found out. For orders behind a question, `Question.findChange` does this.
   */
  readonly isStillThere?: () => Observable<boolean>;
  /**
   * Sends the order. Any answer means that it was accepted, null that it was not sent. If the answer is a
   * refusal, throw a `RefusedError`.
   */
  readonly send: () => Observable<{ readonly id?: string | number } | null>;
}

/** How an order has ended. */
export type OrderEnd =
  /** The operator has accepted the order. With `isBegun` he is still working on it. */
  | { readonly state: 'accepted'; readonly isBegun?: boolean }
  /**
   * The operator has refused the order, or it was not sent. `reason` is set if somebody else was quicker: the
   * number has the product already, or it is gone.
   */
  | { readonly state: 'refused'; readonly failure: unknown; readonly reason?: 'had' | 'gone' }
  /**
   * The order may have been carried out. With `isEarlier` that is about an earlier order, and this one was
   * not sent. With `isLate` the operator does not show it in time.
   */
  | { readonly state: 'not-known'; readonly isEarlier?: boolean; readonly isLate?: boolean }
  /** The subscriber was asked whether to order again, and has declined. */
  | { readonly state: 'withdrawn' };
