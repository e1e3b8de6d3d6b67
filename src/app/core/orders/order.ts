import { Observable } from 'rxjs';
import { OrderDetails, OrderKind } from '../tables/orders';

/** What a feature says of an order before it leaves. */
export interface Order extends OrderDetails {
  readonly kind: OrderKind;
  readonly name: string;
  /** For whom it acts, however it is written. What is sent names it as its `phone`. */
  readonly number: string;
  /** What must not be ordered twice at a time; nothing where the number says it all. */
  readonly subject?: string;
  /** Having it carried out twice does no harm, so it may be sent again at once. */
  readonly isHarmless?: boolean;
  /**
   * Whether it can still be had as it was shown, which may have been hours ago. Nothing leaves before that is known, and it
   * fails when nobody can tell. What a question has asked for looks by `Question.findChange`.
   */
  readonly isStillThere?: () => Observable<boolean>;
  /**
   * Sends it. An answer is a yes, nothing means that nothing was sent. An answer that says no throws a `RefusedError`.
   */
  readonly send: () => Observable<{ readonly id?: string | number } | null>;
}

/** How an order has ended. */
export type OrderEnd =
  /** With `isBegun`, the operator has only begun to work on it. */
  | { readonly state: 'accepted'; readonly isBegun?: boolean }
  /**
   * The operator has said no, or nothing has left the phone. Somebody else may have been quicker: the number has it already, or
   * it is gone.
   */
  | { readonly state: 'refused'; readonly failure: unknown; readonly reason?: 'had' | 'gone' }
  /**
   * It may have been carried out. With `isEarlier`, an order before this one may have, and this one was not sent. With `isLate`,
   * the operator has had his time, and does not show it.
   */
  | { readonly state: 'not-known'; readonly isEarlier?: boolean; readonly isLate?: boolean }
  /** The subscriber was asked whether to order once more, and would rather not. */
  | { readonly state: 'withdrawn' };
