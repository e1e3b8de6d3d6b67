import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, timeout } from 'rxjs';
import { OpenOrder, OrderKind } from '../tables/orders';
import { Order, OrderEnd } from './order';
import { OrderFollowUpService } from './order-follow-up.service';
import { OrderFollower } from './order-follower';
import { beforeOrder } from './refusal.service';

/** Kinds of orders whose products the operator reliably shows. */
const LASTING: readonly OrderKind[] = [OrderKind.ADDON, OrderKind.PLAN, OrderKind.TV];
/** Milliseconds to look for the reason of a refusal, before the subscriber is told. */
const PATIENCE = 3000;

/** Finds out whether somebody else was quicker with the same order, such as a second phone or the shop. */
@Service()
export class OvertakenOrderService {
  private readonly followUp = inject(OrderFollowUpService);

  /** The end of an order whose product is gone; null if it can be sent. */
  findEnd({ isStillThere }: Order): Observable<OrderEnd | null> {
    if (!isStillThere) return of(null);
    return beforeOrder(defer(isStillThere)).pipe(
      map((isThere): OrderEnd | null =>
        isThere ? null : { state: 'refused', failure: { isUnsent: true }, reason: 'gone' },
      ),
      catchError((failure: unknown) => of<OrderEnd>({ state: 'refused', failure })),
    );
  }

  /** Finds out why an order was refused. Pages load again, as they may show something that has changed. */
  explainRefusal(record: OpenOrder, follower: OrderFollower | null, failure: unknown): Observable<OrderEnd> {
    const isThere$ = LASTING.includes(record.kind) ? this.followUp.isShown(record, follower) : of(false);
    return isThere$.pipe(
      timeout({ first: PATIENCE, with: () => of(null) }),
      map((isThere): OrderEnd => {
        this.followUp.refresh(record, follower, !!isThere);
        return { state: 'refused', failure, reason: isThere ? 'had' : undefined };
      }),
    );
  }
}
