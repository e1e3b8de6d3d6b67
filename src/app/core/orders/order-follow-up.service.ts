import { Injector, Service, inject } from '@angular/core';
import {
  Observable,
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
  takeWhile,
  timeout,
  timer,
} from 'rxjs';
import { timeSince } from '../common/dates';
import { DAY_MS, MINUTE_MS } from '../common/times';
import { TokenService } from '../session/token.service';
import { OpenOrder } from '../tables/orders';
import { isAccepted, workState } from './accepted-work';
import { OpenOrdersService, isForSame } from './open-orders.service';
import { OrderEnd } from './order';
import { OrderFiguresService } from './order-figures.service';
import { ORDER_FOLLOWERS, OrderFollower } from './order-follower';
import { INTERVAL, isDue, isOverdue, mayBeWorkedOn, patienceOf } from './order-patience';
import { OrderWordsService } from './order-words.service';

/** Milliseconds to wait for an answer about the end of an order. */
const ANSWER_PATIENCE = 10_000;
/**
 * Milliseconds after the news that an order is done, in which an open question may still be answered for it.
 */
const QUESTION_TIME = MINUTE_MS;
/** Milliseconds after which an order is forgotten if nothing was found out about it. */
const MEMORY = DAY_MS;

/** Finds out how orders have ended, and tells the pages and the subscriber. */
@Service()
export class OrderFollowUpService {
  private readonly figures = inject(OrderFiguresService);
  private readonly followers = inject(ORDER_FOLLOWERS);
  private readonly injector = inject(Injector);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly tokens = inject(TokenService);
  private readonly words = inject(OrderWordsService);

  /** The ids of orders that are asked about again and again. */
  private readonly followed = new Set<string>();
  /** The ids of orders that the operator does not show in time, which the subscriber was told. */
  private readonly late = new Set<string>();
  private readonly ended$ = new Subject<{ readonly id: string; readonly end: OrderEnd }>();
  /** The ids of orders whose end is awaited on the screen. */
  private readonly watched = new Set<string>();
  /** Orders that a toaster has reported as done, and when that was, in milliseconds. */
  private readonly told = new Map<OpenOrder, number>();

  /** Asks about the order again and again until its end is known, whatever page is open. */
  follow(order: OpenOrder, delay = INTERVAL): void {
    if (this.followed.has(order.id)) return;
    this.followed.add(order.id);
    let lookedAt = 0;
    this.findFollower(order)
      .pipe(
        switchMap((follower) =>
          timer(delay, INTERVAL).pipe(
            // the end may have been found out in another way, or the subscriber has signed out
            takeWhile(() => this.isOpen(order)),
            filter(() => isDue(this.latest(order), follower, lookedAt)),
            exhaustMap(() => {
              lookedAt = Date.now();
              return this.findOut(this.latest(order), follower);
            }),
            takeWhile(() => this.isOpen(order)),
            map((isThere) => this.conclude(this.latest(order), follower, isThere)),
            takeWhile((isOpen) => isOpen),
          ),
        ),
      )
      .subscribe({ complete: () => this.followed.delete(order.id) });
  }

  /** Emits the end of an order, for a page that shows it. No toaster tells it meanwhile. */
  watch({ id }: Pick<OpenOrder, 'id'>): Observable<OrderEnd> {
    return defer(() => {
      this.watched.add(id);
      return this.hear({ id });
    }).pipe(finalize(() => this.watched.delete(id)));
  }

  /** Emits the end of an order, for callers that go on with something then. A toaster tells it as well. */
  hear({ id }: Pick<OpenOrder, 'id'>): Observable<OrderEnd> {
    return this.ended$.pipe(
      filter((ended) => ended.id === id),
      map(({ end }) => end),
      take(1),
    );
  }

  /**
   * Tells the end on the page that waits for it, or else in a toaster. Not if somebody else has signed in.
   */
  tell(order: OpenOrder, end: OrderEnd): void {
    if (order.owner !== this.tokens.owner) return;
    // read first, as the page stops waiting once it has received the end
    const isWatched = this.watched.has(order.id);
    this.ended$.next({ id: order.id, end });
    if (isWatched) return;
    if (end.state === 'accepted') this.told.set(order, Date.now());
    this.words.tell(order, end);
  }

  /** Whether the same order was just reported as done, so that a yes may have been meant for that one. */
  wasJustTold(order: OpenOrder): boolean {
    return [...this.told].some(
      ([earlier, toldAt]) =>
        isForSame(earlier, order) &&
        earlier.details?.item === order.details?.item &&
        timeSince(toldAt) < QUESTION_TIME,
    );
  }

  /** Forgets what was reported of earlier orders, as the new one may change it. */
  supersede(order: OpenOrder): void {
    for (const earlier of this.told.keys()) if (isForSame(earlier, order)) this.told.delete(earlier);
  }

  /** Whether the operator shows the effect of the order; null if that cannot be found out now. */
  isShown(order: OpenOrder, follower: OrderFollower | null): Observable<boolean | null> {
    return answerOf(() => follower?.findOut?.(order));
  }

  close(order: OpenOrder, follower: OrderFollower | null, isDone: boolean): void {
    // the order stays open until its counter was filled, or the subscriber would see the old one and order
    // again
    if (isDone && !isAccepted(order) && this.isOpen(order) && follower?.counterOf?.(order)) {
      const work = this.noteEnd({ ...order, workId: '' });
      this.refresh(work, follower, null);
      return this.follow(work);
    }
    if (isDone) this.openOrders.complete(order);
    else this.openOrders.remove(order);
    this.refresh(order, follower, isDone);
  }

  refresh(order: OpenOrder, follower: OrderFollower | null, isDone: boolean | null): void {
    this.figures.outdate(order, follower);
    // after a sign-out no page shows the order, and nobody may load data for its owner
    if (!order.owner || order.owner !== this.tokens.owner) return;
    follower?.refresh?.(order, isDone);
    if (isDone || isAccepted(order)) this.figures.renew(order, follower);
  }

  /**
   * The feature's follower for this kind of order; null if its files cannot be loaded. The order is sent all
   * the same.
   */
  findFollower({ kind }: OpenOrder): Observable<OrderFollower | null> {
    const load = this.followers[kind];
    if (!load) return of(null);
    return from(load()).pipe(
      map((follower) => this.injector.get(follower)),
      catchError(() => of(null)),
    );
  }

  /** Whether the order was carried out; null while that is open. */
  private findOut(order: OpenOrder, follower: OrderFollower | null): Observable<boolean | null> {
    if (!isAccepted(order)) return this.isShown(order, follower);
    return this.hasEnded(order, follower).pipe(
      switchMap((hasEnded) => {
        if (hasEnded === false) return of(false);
        const work = hasEnded ? this.noteEnd(order) : order;
        return this.isShown(work, follower).pipe(
          switchMap((isShown) => (isShown ? this.isCounted(work, follower) : of(isShown))),
          map((isShown) => workState(this.latest(work), isShown, patienceOf(follower))),
        );
      }),
    );
  }

  /**
   * Whether the counter was filled. It is the last to show that, and until then the same could be ordered
   * again.
   */
  private isCounted(order: OpenOrder, follower: OrderFollower | null): Observable<boolean | null> {
    const counter = follower?.counterOf?.(order);
    if (!counter) return of(true);
    const work = this.noteEnd(order);
    return answerOf(() => this.figures.isCounted(work, counter));
  }

  private hasEnded(order: OpenOrder, follower: OrderFollower | null): Observable<boolean | null> {
    const { workId, endedAt } = order;
    if (endedAt !== undefined) return of(true);
    return workId ? answerOf(() => follower?.hasEnded?.(order, workId)) : of(null);
  }

  /** Stores when the work has ended. Its effect is awaited from then on, also after a restart. */
  private noteEnd(order: OpenOrder): OpenOrder {
    if (order.endedAt !== undefined) return order;
    const ended = { ...order, endedAt: Date.now() };
    if (this.isOpen(order)) this.openOrders.put(ended);
    return ended;
  }

  /** Decides from the last answer what to do with the order. Answers whether to go on asking. */
  private conclude(order: OpenOrder, follower: OrderFollower | null, isThere: boolean | null): boolean {
    const isOver = isOverdue(order, follower);
    if (isThere === false && isOver && mayBeWorkedOn(order, follower)) return this.tellLate(order, follower);
    const isKnown = isThere === true || (isThere === false && (isOver || isAccepted(order)));
    if (isKnown) {
      this.close(order, follower, isThere);
      // the subscriber was told already that the work was accepted
      if (!isThere || !isAccepted(order)) {
        this.tell(order, isThere ? { state: 'accepted' } : { state: 'refused', failure: null });
      }
      return this.isOpen(order);
    }
    const isForgotten = timeSince(order.startedAt) > MEMORY;
    if (isForgotten) this.openOrders.remove(order);
    // if the operator cannot be asked, the subscriber is asked before he orders the same again
    return !isForgotten && (!isOver || isAccepted(order) || !!follower?.findOut);
  }

  /**
   * Says once that the order takes longer, so that it can be placed again after a question. It may still be
   * done.
   */
  private tellLate(order: OpenOrder, follower: OrderFollower | null): true {
    if (this.late.has(order.id)) return true;
    this.late.add(order.id);
    this.refresh(order, follower, false);
    this.words.tell(order, { state: 'not-known', isLate: true });
    return true;
  }

  private isOpen({ id }: OpenOrder): boolean {
    return this.openOrders.list().some((order) => order.id === id);
  }

  /** The order as it is stored now: its times or details may have changed since. */
  private latest(order: OpenOrder): OpenOrder {
    return this.openOrders.list().find(({ id }) => id === order.id) ?? order;
  }
}

function answerOf(ask: () => Observable<boolean | null> | undefined): Observable<boolean | null> {
  return defer(() => ask() ?? of(null)).pipe(
    take(1),
    timeout(ANSWER_PATIENCE),
    catchError(() => of(null)),
  );
}
