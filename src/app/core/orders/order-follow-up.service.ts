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

/** Whoever waits for the end hears after this time that it is not known yet. */
const ANSWER_PATIENCE = 10_000;
/** A question that was open when its order turned out to be done may be answered so much later. */
const QUESTION_TIME = MINUTE_MS;
/** Nobody remembers an order of which nothing could be learnt for so long. */
const MEMORY = DAY_MS;

/** Finds out what became of orders that have left, and lets the screens know. */
@Service()
export class OrderFollowUpService {
  private readonly figures = inject(OrderFiguresService);
  private readonly followers = inject(ORDER_FOLLOWERS);
  private readonly injector = inject(Injector);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly tokens = inject(TokenService);
  private readonly words = inject(OrderWordsService);

  /** Orders that are asked about again and again. */
  private readonly followed = new Set<string>();
  /** Orders of which was told that the operator still does not show them. */
  private readonly late = new Set<string>();
  private readonly ended$ = new Subject<{ readonly id: string; readonly end: OrderEnd }>();
  /** Orders whose end somebody is waiting for on the screen. */
  private readonly watched = new Set<string>();
  /** What was done while nobody waited for it, and when that was told. */
  private readonly told = new Map<OpenOrder, number>();

  /** Asks again and again until the end is known, whatever is on view by then. */
  follow(order: OpenOrder, delay = INTERVAL): void {
    if (this.followed.has(order.id)) return;
    this.followed.add(order.id);
    let lookedAt = 0;
    this.findFollower(order)
      .pipe(
        switchMap((follower) =>
          timer(delay, INTERVAL).pipe(
            // another order may have asked about it, and its subscriber may have signed out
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

  /** The end of an order that is being followed, for whoever shows that it is open: no toaster tells it meanwhile. */
  watch({ id }: Pick<OpenOrder, 'id'>): Observable<OrderEnd> {
    return defer(() => {
      this.watched.add(id);
      return this.hear({ id });
    }).pipe(finalize(() => this.watched.delete(id)));
  }

  /** The same for whoever goes on with something then; a toaster tells it all the same. */
  hear({ id }: Pick<OpenOrder, 'id'>): Observable<OrderEnd> {
    return this.ended$.pipe(
      filter((ended) => ended.id === id),
      map(({ end }) => end),
      take(1),
    );
  }

  /** Whoever looks hears it there, everybody else in a toaster; but nobody who has signed in since. */
  tell(order: OpenOrder, end: OrderEnd): void {
    if (order.owner !== this.tokens.owner) return;
    // who watches has stopped doing so by the time that he has heard it
    const isWatched = this.watched.has(order.id);
    this.ended$.next({ id: order.id, end });
    if (isWatched) return;
    if (end.state === 'accepted') this.told.set(order, Date.now());
    this.words.tell(order, end);
  }

  /** Whether the same was told as done a moment ago: a yes may have been meant for that. */
  wasJustTold(order: OpenOrder): boolean {
    return [...this.told].some(
      ([earlier, toldAt]) =>
        isForSame(earlier, order) &&
        earlier.details?.item === order.details?.item &&
        timeSince(toldAt) < QUESTION_TIME,
    );
  }

  /** Another order leaves: what was done before may be undone by it. */
  supersede(order: OpenOrder): void {
    for (const earlier of this.told.keys()) if (isForSame(earlier, order)) this.told.delete(earlier);
  }

  /** Whether the operator shows that it was carried out; null while nothing can be learnt. */
  isShown(order: OpenOrder, follower: OrderFollower | null): Observable<boolean | null> {
    return answerOf(() => follower?.findOut?.(order));
  }

  close(order: OpenOrder, follower: OrderFollower | null, isDone: boolean): void {
    // whoever finds a counter used up as before orders once more: it has the same time as after any other yes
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
    // after a sign-out nothing is on view, and nobody may ask in its name
    if (!order.owner || order.owner !== this.tokens.owner) return;
    follower?.refresh?.(order, isDone);
    if (isDone || isAccepted(order)) this.figures.renew(order, follower);
  }

  /** Null when its files cannot be had now: an order that may be sent all the same. */
  findFollower({ kind }: OpenOrder): Observable<OrderFollower | null> {
    const load = this.followers[kind];
    if (!load) return of(null);
    return from(load()).pipe(
      map((follower) => this.injector.get(follower)),
      catchError(() => of(null)),
    );
  }

  /** Whether its end has come, and a good one; null while that is open. */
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

  /** Its counter may be the last to show it: what is used up as before would be ordered once more. */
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

  /** From now on its effect is waited for, also by the next run of the app. */
  private noteEnd(order: OpenOrder): OpenOrder {
    if (order.endedAt !== undefined) return order;
    const ended = { ...order, endedAt: Date.now() };
    if (this.isOpen(order)) this.openOrders.put(ended);
    return ended;
  }

  /** Whether to go on asking. */
  private conclude(order: OpenOrder, follower: OrderFollower | null, isThere: boolean | null): boolean {
    const isOver = isOverdue(order, follower);
    if (isThere === false && isOver && mayBeWorkedOn(order, follower)) return this.tellLate(order, follower);
    const isKnown = isThere === true || (isThere === false && (isOver || isAccepted(order)));
    if (isKnown) {
      this.close(order, follower, isThere);
      // the yes to a work was told when it began
      if (!isThere || !isAccepted(order)) {
        this.tell(order, isThere ? { state: 'accepted' } : { state: 'refused', failure: null });
      }
      return this.isOpen(order);
    }
    const isForgotten = timeSince(order.startedAt) > MEMORY;
    if (isForgotten) this.openOrders.remove(order);
    // where nobody can be asked, whoever orders the same is
    return !isForgotten && (!isOver || isAccepted(order) || !!follower?.findOut);
  }

  /** Whoever was asked to wait can order once more, by a question. The first order may still come. */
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

  /**
   * More may be known of it by now: who has paid again cannot tell by the balance which money has come. And a clock that
   * was put back has moved its beginning.
   */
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
