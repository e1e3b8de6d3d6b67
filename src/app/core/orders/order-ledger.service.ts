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
 * Everything that costs money, a gift, a number or bonuses leaves through here: it is written down before it is sent,
 * is not sent twice while its end is open, and is followed until that is known, also by the next run of the app.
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

  /** Orders of this run whose subscriber waits for the end. */
  private readonly running = new Map<string, RunningOrder>();

  /**
   * Sends the order and delivers its end once; never fails. It runs to its end also when nobody waits any more: then a
   * toaster tells. Who orders the same meanwhile hears the end of the first.
   */
  place(order: Order): Observable<OrderEnd> {
    return new Observable((subscriber) => {
      const key = keyOf(order.kind, getFormatPhone(order.number), order.subject);
      const running = this.running.get(key);
      // the yes to another plan, or for another friend, is no answer to this one
      if (running && running.item !== order.item) return of(EARLIER).subscribe(subscriber);
      const end$ = running?.end$ ?? new ReplaySubject<OrderEnd>(1);
      const listening = end$.subscribe(subscriber);
      if (!running) this.start(key, order, end$);
      return listening;
    });
  }

  /**
   * The same as what a question carries out: explains why it was not accepted, and answers whether it was. Once the
   * question is closed the ledger tells the end by itself.
   */
  carryOut(order: Order, closed$: Observable<unknown> = NEVER): Observable<boolean> {
    return this.place(order).pipe(
      takeUntil(closed$),
      tap((end) => end.state !== 'accepted' && this.words.explain(order.kind, end).subscribe()),
      map(({ state }) => state === 'accepted'),
    );
  }

  /**
   * For what is prepared long before it leaves: the end of an earlier order that stands in its way, or null. Asks like
   * `place`, which then asks no more.
   */
  makeWay(
    order: Pick<Order, 'kind' | 'number' | 'subject' | 'item' | 'amount'>,
  ): Observable<OrderEnd | null> {
    return defer(() => {
      const earlier = this.openOrders.find(order.kind, getFormatPhone(order.number), order.subject);
      return earlier ? this.askAbout(earlier, order) : of(null);
    });
  }

  /** Asks what became of the orders that an earlier run, or a lost answer, has left open. */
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
        // what was ordered before it counts no longer
        if (order.isHarmless && end.state === 'accepted') this.forgetOlder(record);
        const isHeard = end$.observed;
        end$.next(end);
        end$.complete();
        if (!isHeard) this.followUp.tell(record, end);
      });
  }

  /** The same may be open, or have turned out to be done while the subscriber was being asked. */
  private findObstacle(record: OpenOrder, order: Order): Observable<OrderEnd | null> {
    const { kind, number, subject } = record;
    // a package that comes with another plan would be paid twice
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
          // an end without a word is no answer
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
      // everything is as it was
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

  /** Null when what was ordered before stands in nobody's way. */
  private askAbout(
    earlier: OpenOrder,
    { item, amount }: Pick<Order, 'item' | 'amount'>,
  ): Observable<OrderEnd | null> {
    return this.followUp.findFollower(earlier).pipe(
      switchMap((follower) => {
        const isOver = isOverdue(earlier, follower);
        // of work without a name nobody may ever learn the end
        if (isAccepted(earlier) && (earlier.workId || !isOver)) return of(EARLIER);
        return this.followUp.isShown(earlier, follower).pipe(
          switchMap((isThere): Observable<OrderEnd | null> => {
            if (isThere) {
              this.followUp.close(earlier, follower, true);
              if (earlier.details?.item === item) return of({ state: 'accepted' });
              // what was there when the subscriber decided is no longer so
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

  /** Null when the subscriber wants it once more. */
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
