import { Service, inject } from '@angular/core';
import {
  NEVER,
  Observable,
  ReplaySubject,
  catchError,
  defer,
  map,
  of,
  switchMap,
  take,
  takeUntil,
  tap,
  throwIfEmpty,
} from 'rxjs';
import { getFormatPhone } from '../common/phone-number';
import { readPrice } from '../common/readers';
import { TokenService } from '../session/token.service';
import { OpenOrder, OrderKind } from '../tables/orders';
import { isAccepted } from './accepted-work';
import { OpenOrdersService, isForSame } from './open-orders.service';
import { Order, OrderEnd } from './order';
import { OrderFollowUpService } from './order-follow-up.service';
import { OrderFiguresService } from './order-figures.service';
import { OrderFollower } from './order-follower';
import { isOverdue, mayBeWorkedOn } from './order-patience';
import { OrderWordsService } from './order-words.service';
import { OvertakenOrderService } from './overtaken-order.service';
import { RefusalService, RefusedError } from './refusal.service';

const EARLIER: OrderEnd = { state: 'not-known', isEarlier: true };

interface RunningOrder {
  readonly item?: string;
  readonly end$: ReplaySubject<OrderEnd>;
}

/**
 * Sends everything that costs money, a gift, a number or bonuses. An order is stored before it is sent, is
 * not sent twice while its end is not known, and is followed until then, also after a restart.
 */
@Service()
export class OrderLedgerService {
  private readonly figures = inject(OrderFiguresService);
  private readonly followUp = inject(OrderFollowUpService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly overtaken = inject(OvertakenOrderService);
  private readonly refusals = inject(RefusalService);
  private readonly tokens = inject(TokenService);
  private readonly words = inject(OrderWordsService);

  /** The orders of this run whose end is still awaited. */
  private readonly running = new Map<string, RunningOrder>();

  /**
   * Sends the order and emits its end, once. Never fails, and goes on if nobody listens any more: a toaster
   * then tells the end. If the same is ordered meanwhile, both get the same end.
   */
  place(order: Order): Observable<OrderEnd> {
    return new Observable((subscriber) => {
      const key = keyOf(order.kind, getFormatPhone(order.number), order.subject);
      const running = this.running.get(key);
      // an order of another plan, or for another friend, must not get the end of this one
      if (running && running.item !== order.item) return of(EARLIER).subscribe(subscriber);
      const end$ = running?.end$ ?? new ReplaySubject<OrderEnd>(1);
      const listening = end$.subscribe(subscriber);
      if (!running) this.start(key, order, end$);
      return listening;
    });
  }

  /**
   * Places the order of a question. Explains why it was not accepted, and emits whether it was. Once the
   * question is closed, a toaster tells the end.
   */
  carryOut(order: Order, closed$: Observable<unknown> = NEVER): Observable<boolean> {
    return this.place(order).pipe(
      takeUntil(closed$),
      tap((end) => end.state !== 'accepted' && this.words.explain(order.kind, end).subscribe()),
      map(({ state }) => state === 'accepted'),
    );
  }

  /**
   * For orders that take long to prepare: looks for an earlier one that prevents them. Emits its end, or
   * null. `place` then does not ask again.
   */
  makeWay(
    order: Pick<Order, 'kind' | 'number' | 'subject' | 'item' | 'amount'>,
  ): Observable<OrderEnd | null> {
    return defer(() => {
      const earlier = this.openOrders.find(order.kind, getFormatPhone(order.number), order.subject);
      return earlier ? this.askAbout(earlier, order) : of(null);
    });
  }

  /** Follows the orders whose end was not known when the app was closed. */
  resume(): void {
    for (const order of this.openOrders.list()) {
      if (!this.running.has(keyOf(order.kind, order.number, order.subject))) this.followUp.follow(order, 0);
    }
  }

  private start(key: string, order: Order, end$: ReplaySubject<OrderEnd>): void {
    this.running.set(key, { item: order.item, end$ });
    const number = getFormatPhone(order.number);
    const record: OpenOrder = {
      id: crypto.randomUUID(),
      kind: order.kind,
      number,
      owner: this.tokens.owner,
      subject: order.subject ?? '',
      startedAt: Date.now(),
      details: {
        name: order.name,
        item: order.item,
        amount: order.amount,
        price: readPrice(order.price),
        before: order.before,
      },
    };
    (order.isHarmless ? of(null) : this.findObstacle(record, order))
      .pipe(
        switchMap((end) => (end ? of(end) : this.overtaken.findEnd(order))),
        switchMap((end) => (end ? of(end) : this.send(record, order))),
      )
      .subscribe((end) => {
        this.running.delete(key);
        // an older order for the same thing does not matter any more
        if (order.isHarmless && end.state === 'accepted') this.forgetOlder(record);
        const isHeard = end$.observed;
        end$.next(end);
        end$.complete();
        if (!isHeard) this.followUp.tell(record, end);
      });
  }

  /**
   * Looks for an earlier order of the same. It may be open, or was carried out while the question was open.
   */
  private findObstacle(record: OpenOrder, order: Order): Observable<OrderEnd | null> {
    const { kind, number, subject } = record;
    // another plan brings a package, which would then be paid for twice
    const bringer = kind === OrderKind.PACKAGE ? this.openOrders.findPackage(number) : undefined;
    const earlier = this.openOrders.find(kind, number, subject) ?? bringer;
    if (earlier) return this.askAbout(earlier, order);
    return this.followUp.wasJustTold(record) ? this.askAgain(record, order, true) : of(null);
  }

  private send(record: OpenOrder, order: Order): Observable<OrderEnd> {
    return this.followUp.findFollower(record).pipe(
      switchMap((follower) => {
        this.openOrders.put(record);
        this.followUp.supersede(record);
        this.figures.outdate(record, follower);
        return defer(order.send).pipe(
          take(1),
          // a request that ends without an answer has failed
          throwIfEmpty(),
          map((answer) => {
            if (!answer) throw new RefusedError('Nothing was sent');
            return String(answer.id ?? '');
          }),
          switchMap((workId) => this.accept(record, follower, workId)),
          catchError((failure: unknown) => this.fail(record, follower, failure)),
        );
      }),
    );
  }

  private accept(record: OpenOrder, follower: OrderFollower | null, workId: string): Observable<OrderEnd> {
    if (follower?.hasEnded) {
      const work = { ...record, workId };
      this.openOrders.put(work);
      this.followUp.refresh(work, follower, null);
      this.followUp.follow(work);
      return of({ state: 'accepted', isBegun: true });
    }
    this.followUp.close(record, follower, true);
    return of({ state: 'accepted' });
  }

  private fail(record: OpenOrder, follower: OrderFollower | null, failure: unknown): Observable<OrderEnd> {
    if (this.refusals.isRefusal(failure)) {
      // nothing was ordered, so the order is forgotten
      this.openOrders.remove(record);
      return this.refusals.isUnsent(failure)
        ? of({ state: 'refused', failure })
        : this.overtaken.explainRefusal(record, follower, failure);
    }
    return this.followUp.isShown(record, follower).pipe(
      map((isThere): OrderEnd => {
        if (isThere) {
          this.followUp.close(record, follower, true);
          return { state: 'accepted' };
        }
        this.followUp.refresh(record, follower, null);
        this.followUp.follow(record);
        return { state: 'not-known' };
      }),
    );
  }

  /** Decides whether an earlier order prevents the new one. Null if it does not. */
  private askAbout(
    earlier: OpenOrder,
    { item, amount }: Pick<Order, 'item' | 'amount'>,
  ): Observable<OrderEnd | null> {
    return this.followUp.findFollower(earlier).pipe(
      switchMap((follower) => {
        const isOver = isOverdue(earlier, follower);
        // without an id the end of the work may never be found out, so it prevents a new order only for a
        // while
        if (isAccepted(earlier) && (earlier.workId || !isOver)) return of(EARLIER);
        return this.followUp.isShown(earlier, follower).pipe(
          switchMap((isThere): Observable<OrderEnd | null> => {
            if (isThere) {
              this.followUp.close(earlier, follower, true);
              if (earlier.details?.item === item) return of({ state: 'accepted' });
              // the earlier order has changed what the subscriber saw before his yes
              return of(EARLIER);
            }
            if (!isOver) return of(EARLIER);
            const isGone = isThere === false && !isAccepted(earlier) && !mayBeWorkedOn(earlier, follower);
            if (isGone) return this.forget(earlier);
            return this.askAgain(earlier, { amount }).pipe(
              tap((end) => end === null && this.openOrders.remove(earlier)),
            );
          }),
        );
      }),
    );
  }

  /** Asks whether to order the same again. Null after a yes. */
  private askAgain(
    { details }: OpenOrder,
    { amount }: Pick<Order, 'amount'>,
    isSurelyDone = false,
  ): Observable<OrderEnd | null> {
    return this.words
      .askAgain(details, amount, isSurelyDone)
      .pipe(map((isWanted): OrderEnd | null => (isWanted ? null : { state: 'withdrawn' })));
  }

  private forgetOlder(latest: OpenOrder): void {
    for (const order of this.openOrders.list()) {
      const isOlder = order.id !== latest.id && order.startedAt <= latest.startedAt;
      if (isOlder && isForSame(order, latest)) this.openOrders.remove(order);
    }
  }

  private forget(order: OpenOrder): Observable<null> {
    this.openOrders.remove(order);
    return of(null);
  }
}

function keyOf(kind: string, number: string, subject = ''): string {
  return `${kind} ${number} ${subject}`;
}
