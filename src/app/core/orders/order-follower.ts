import { InjectionToken, Type } from '@angular/core';
import { Observable } from 'rxjs';
import { CounterMark } from '../account/counter-mark';
import { OpenOrder, OrderKind } from '../tables/orders';

/** What a feature knows of its orders once they have left. */
export interface OrderFollower {
  /**
   * Milliseconds after which the operator must have carried out whatever has arrived, and after which the effect of work
   * that has ended must show.
   */
  readonly patience: number;
  /**
   * Whether it is carried out: false while the operator does not show it, null when nothing can be learnt now. Asks
   * the operator, not the cache, and in the name of the order's number, whichever is on view. Absent where nobody can
   * be asked.
   */
  findOut?(order: OpenOrder): Observable<boolean | null>;
  /**
   * The operator tells by a work's name whether it has ended well; null while it goes on. Whoever has this keeps the order
   * open after the yes, until `findOut` sees its effect.
   */
  hasEnded?(order: OpenOrder, workId: string): Observable<boolean | null>;
  /** The counter that it fills, and how that stood before, where the order is open until that shows it as well. */
  counterOf?(order: OpenOrder): CounterMark | undefined;
  /**
   * Names of the number's cached rows that it may have changed: they stay, and the next look asks the operator. Money and
   * allowances among them are asked for at once.
   */
  readonly rows: readonly string[];
  /**
   * Lets the screens that stand open ask anew, once those rows are old: it is known whether the order was carried out, or
   * null when it goes on from here without anybody waiting.
   */
  refresh?(order: OpenOrder, isDone: boolean | null): void;
}

/** Brings the feature that can ask; the routing, which knows the features, provides it. */
export type OrderFollowers = Readonly<Partial<Record<OrderKind, () => Promise<Type<OrderFollower>>>>>;

export const ORDER_FOLLOWERS = new InjectionToken<OrderFollowers>('ORDER_FOLLOWERS', { factory: () => ({}) });
