import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, timeout } from 'rxjs';
import { OpenOrder, OrderKind } from '../tables/orders';
import { Order, OrderEnd } from './order';
import { OrderFollowUpService } from './order-follow-up.service';
import { OrderFollower } from './order-follower';
import { beforeOrder } from './refusal.service';

/** The operator shows for certain whether a number has them. */
const LASTING: readonly OrderKind[] = [OrderKind.ADDON, OrderKind.PLAN, OrderKind.TV];
/** Whoever was refused hears so after this time, whatever the reason may be. */
const PATIENCE = 3000;

/** Somebody else may have been quicker with the same order: a second phone, or the shop. */
@Service()
export class OvertakenOrderService {
  private readonly followUp = inject(OrderFollowUpService);

  /** The end of an order for what can no longer be had; null where it may leave. */
  findEnd({ isStillThere }: Order): Observable<OrderEnd | null> {
    if (!isStillThere) return of(null);
    return beforeOrder(defer(isStillThere)).pipe(
      map((isThere): OrderEnd | null =>
        isThere ? null : { state: 'refused', failure: { isUnsent: true }, reason: 'gone' },
      ),
      catchError((failure: unknown) => of<OrderEnd>({ state: 'refused', failure })),
    );
  }

  /** What the operator refuses may not be as the screens show it: they look anew. */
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
