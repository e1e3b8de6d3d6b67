import { Injector, Service, inject } from '@angular/core';
import {
  NEVER,
  Observable,
  ReplaySubject,
  Subject,
  catchError,
  defer,
  exhaustMap,
  filter,
  finalize,
  from,
  map,
  of,
  switchMap,
  take,
  takeUntil,
  takeWhile,
  tap,
  timeout,
  timer,
} from 'rxjs';
import { CachedRowWriterService } from '../common/cached-row-writer.service';
import { timeSince } from '../common/dates';
import { getFormatPhone } from '../common/phone-number';
import { SessionService } from '../session/session.service';
import { rowsOf } from '../tables/cached-rows';
import { OpenOrder } from '../tables/orders';
import { OpenOrdersService } from './open-orders.service';
import { Order, OrderEnd } from './order';
import { ORDER_FOLLOWERS, OrderFollower } from './order-follower';
import { OrderWordsService } from './order-words.service';
import { RefusalService, RefusedError } from './refusal.service';

/** So often the operator is asked what became of an order. */
const INTERVAL = 20_000;
/** Of that, each so many once it should long have had an end: a bank may think for half an hour. */
const RARELY = 6;
/** Whoever waits for the end hears after this time that it is not known yet. */
const ANSWER_PATIENCE = 10_000;
/** An order whose feature cannot be asked may be worked on for so long. */
const WORK_PATIENCE = 10 * 60_000;
/** Nobody remembers an order of which nothing could be learnt for so long. */
const MEMORY = 24 * 60 * 60_000;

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
  private readonly followers = inject(ORDER_FOLLOWERS);
  private readonly injector = inject(Injector);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly refusals = inject(RefusalService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly words = inject(OrderWordsService);

  /** Orders of this run whose subscriber waits for the end. */
  private readonly running = new Map<string, RunningOrder>();
  /** Orders that are asked about again and again. */
  private readonly followed = new Set<string>();
  private readonly ended$ = new Subject<{ readonly id: string; readonly end: OrderEnd }>();
  /** Orders whose end somebody is waiting for on the screen. */
  private readonly watched = new Set<string>();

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
  makeWay(order: Pick<Order, 'kind' | 'number' | 'subject' | 'item'>): Observable<OrderEnd | null> {
    return defer(() => {
      const earlier = this.openOrders.find(order.kind, getFormatPhone(order.number), order.subject);
      return earlier ? this.askAbout(earlier, order.item) : of(null);
    });
  }

  /** Asks what became of the orders that an earlier run, or a lost answer, has left open. */
  resume(): void {
    for (const order of this.openOrders.list()) {
      if (!this.running.has(keyOf(order.kind, order.number, order.subject))) this.follow(order, 0);
    }
  }

  /** Asks again and again until the end is known, whatever is on view by then. */
  follow(order: OpenOrder, delay = INTERVAL): void {
    if (this.followed.has(order.id)) return;
    this.followed.add(order.id);
    this.follower(order)
      .pipe(
        switchMap((follower) =>
          timer(delay, INTERVAL).pipe(
            // another order may have asked about it, and its subscriber may have signed out
            takeWhile(() => this.isOpen(order)),
            filter((time) => time % RARELY === 0 || !!order.workId || !isPast(order, follower)),
            exhaustMap(() => this.findOut(this.latest(order), follower)),
            takeWhile(() => this.isOpen(order)),
            map((isThere) => this.conclude(order, follower, isThere)),
            takeWhile((isOpen) => isOpen),
          ),
        ),
      )
      .subscribe({ complete: () => this.followed.delete(order.id) });
  }

  /** The end of an order that is being followed, for whoever shows that it is open: no toaster tells it meanwhile. */
  watch({ id }: Pick<OpenOrder, 'id'>): Observable<OrderEnd> {
    return defer(() => {
      this.watched.add(id);
      return this.ended$;
    }).pipe(
      filter((ended) => ended.id === id),
      map(({ end }) => end),
      take(1),
      finalize(() => this.watched.delete(id)),
    );
  }

  private start(key: string, order: Order, end$: ReplaySubject<OrderEnd>): void {
    this.running.set(key, { item: order.item, end$ });
    const number = getFormatPhone(order.number);
    const earlier = order.isHarmless ? undefined : this.openOrders.find(order.kind, number, order.subject);
    const record: OpenOrder = {
      id: crypto.randomUUID(),
      kind: order.kind,
      number,
      owner: this.session.getParentSession() ?? '',
      subject: order.subject ?? '',
      startedAt: Date.now(),
      details: { name: order.name, item: order.item, amount: order.amount, before: order.before },
    };
    (earlier ? this.askAbout(earlier, order.item) : of(null))
      .pipe(switchMap((end) => (end ? of(end) : this.send(record, order))))
      .subscribe((end) => {
        this.running.delete(key);
        // what was ordered before it counts no longer
        if (order.isHarmless && end.state === 'accepted') this.forgetOlder(record);
        const isHeard = end$.observed;
        end$.next(end);
        end$.complete();
        if (!isHeard) this.words.tell(record, end);
      });
  }

  private send(record: OpenOrder, order: Order): Observable<OrderEnd> {
    return this.follower(record).pipe(
      switchMap((follower) => {
        this.openOrders.put(record);
        this.outdate(record, follower);
        return defer(order.send).pipe(
          take(1),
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
    if (follower?.followWork && workId) {
      const work = { ...record, workId };
      this.openOrders.put(work);
      this.refresh(work, follower, null);
      this.follow(work);
    } else {
      this.close(record, follower, true);
    }
    return of({ state: 'accepted' });
  }

  private fail(record: OpenOrder, follower: OrderFollower | null, failure: unknown): Observable<OrderEnd> {
    if (this.refusals.isRefusal(failure)) {
      // everything is as it was
      this.openOrders.remove(record);
      return of({ state: 'refused', failure });
    }
    return this.findOut(record, follower).pipe(
      map((isThere): OrderEnd => {
        if (isThere) {
          this.close(record, follower, true);
          return { state: 'accepted' };
        }
        this.refresh(record, follower, null);
        this.follow(record);
        return { state: 'not-known' };
      }),
    );
  }

  /** Null when what was ordered before stands in nobody's way. */
  private askAbout(earlier: OpenOrder, item: string | undefined): Observable<OrderEnd | null> {
    return this.follower(earlier).pipe(
      switchMap((follower) => {
        if (earlier.workId) return of(EARLIER);
        const isOver = isPast(earlier, follower);
        return this.findOut(earlier, follower).pipe(
          switchMap((isThere): Observable<OrderEnd | null> => {
            if (isThere) {
              this.close(earlier, follower, true);
              if (earlier.details?.item === item) return of({ state: 'accepted' });
              // what was there when the subscriber decided is no longer so
              return of(EARLIER);
            }
            if (!isOver) return of(EARLIER);
            if (isThere === false) return this.forget(earlier);
            return this.words
              .askAgain(earlier.details)
              .pipe(
                switchMap((isWanted) =>
                  isWanted ? this.forget(earlier) : of<OrderEnd>({ state: 'withdrawn' }),
                ),
              );
          }),
        );
      }),
    );
  }

  private forgetOlder({ id, kind, number, subject, startedAt }: OpenOrder): void {
    for (const order of this.openOrders.list()) {
      const isSame = order.kind === kind && order.number === number && order.subject === subject;
      if (isSame && order.id !== id && order.startedAt <= startedAt) this.openOrders.remove(order);
    }
  }

  private forget(order: OpenOrder): Observable<null> {
    this.openOrders.remove(order);
    return of(null);
  }

  /** Whether to go on asking. */
  private conclude(order: OpenOrder, follower: OrderFollower | null, isThere: boolean | null): boolean {
    const isOver = isPast(order, follower);
    const isKnown = isThere === true || (isThere === false && (isOver || !!order.workId));
    if (isKnown) {
      this.close(order, follower, isThere);
      // the yes to a work was told when it began
      if (!isThere || !order.workId) {
        this.tell(order, isThere ? { state: 'accepted' } : { state: 'refused', failure: null });
      }
      return false;
    }
    const isForgotten = timeSince(order.startedAt) > MEMORY;
    if (isForgotten) this.openOrders.remove(order);
    // where nobody can be asked, whoever orders the same is
    return !isForgotten && (!isOver || !!order.workId || !!follower?.findOut);
  }

  private tell(order: OpenOrder, end: OrderEnd): void {
    if (this.watched.has(order.id)) this.ended$.next({ id: order.id, end });
    else this.words.tell(order, end);
  }

  private isOpen({ id }: OpenOrder): boolean {
    return this.openOrders.list().some((order) => order.id === id);
  }

  /** More may be known of it by now: who has paid again cannot tell by the balance which money has come. */
  private latest(order: OpenOrder): OpenOrder {
    return this.openOrders.list().find(({ id }) => id === order.id) ?? order;
  }

  private findOut(order: OpenOrder, follower: OrderFollower | null): Observable<boolean | null> {
    const { workId } = order;
    return defer(
      () => (workId ? follower?.followWork?.(order, workId) : follower?.findOut?.(order)) ?? of(null),
    ).pipe(
      take(1),
      timeout(ANSWER_PATIENCE),
      catchError(() => of(null)),
    );
  }

  private close(order: OpenOrder, follower: OrderFollower | null, isDone: boolean): void {
    this.openOrders.remove(order);
    this.refresh(order, follower, isDone);
  }

  private refresh(order: OpenOrder, follower: OrderFollower | null, isDone: boolean | null): void {
    this.outdate(order, follower);
    // after a sign-out nothing is on view, and nobody may ask in its name
    if (order.owner === this.session.getParentSession()) follower?.refresh?.(order, isDone);
  }

  /** Old figures stay on the phone for whoever cannot ask. */
  private outdate({ number }: OpenOrder, follower: OrderFollower | null): void {
    this.rows.distrust(...rowsOf(number, follower?.rows ?? []));
  }

  /** Null when its files cannot be had now: an order that may be sent all the same. */
  private follower({ kind }: OpenOrder): Observable<OrderFollower | null> {
    const load = this.followers[kind];
    if (!load) return of(null);
    return from(load()).pipe(
      map((follower) => this.injector.get(follower)),
      catchError(() => of(null)),
    );
  }
}

function isPast({ startedAt }: OpenOrder, follower: OrderFollower | null): boolean {
  return timeSince(startedAt) > (follower?.patience ?? WORK_PATIENCE);
}

function keyOf(kind: string, number: string, subject = ''): string {
  return `${kind} ${number} ${subject}`;
}
