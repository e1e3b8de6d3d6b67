import { InjectionToken, Type } from '@angular/core';
import { Observable } from 'rxjs';
import { CounterMark } from '../account/counter-mark';
import { OpenOrder, OrderKind } from '../tables/orders';

/** Each feature finds out with this how its orders have ended. */
export interface OrderFollower {
  /**
   * Milliseconds after which the operator must have carried out an order, and shown the effect of finished
   * work.
   */
  readonly patience: number;
  /**
   * Asks the operator, for whichever number, if the order was carried out: false while he does not show it,
   * null if that cannot be found out now. Missing if he cannot be asked.
   */
  findOut?(order: OpenOrder): Observable<boolean | null>;
  /**
   * Whether work with this id has ended well; null while it goes on. With this function, an accepted order
   * stays open until `findOut` sees its effect.
   */
  hasEnded?(order: OpenOrder, workId: string): Observable<boolean | null>;
  /** The counter that the order fills, with its state before. The order stays open until it was filled. */
  counterOf?(order: OpenOrder): CounterMark | undefined;
  /**
   * Names of cached rows that the order may have changed. They are marked as old; the balance and the
   * allowances are loaded again at once.
   */
  readonly rows: readonly string[];
  /**
   * Called when the rows are marked as old, so that open pages load again. `isDone` tells whether the order
   * was carried out; null if it goes on, and nobody waits for it.
   */
  refresh?(order: OpenOrder, isDone: boolean | null): void;
}

/** Loads the followers of the features. The routing provides it, as it knows them. */
export type OrderFollowers = Readonly<Partial<Record<OrderKind, () => Promise<Type<OrderFollower>>>>>;

export const ORDER_FOLLOWERS = new InjectionToken<OrderFollowers>('ORDER_FOLLOWERS', { factory: () => ({}) });
