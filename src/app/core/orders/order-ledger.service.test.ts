/*
 * Runs the ledger with its real open orders and follow-up against an operator, a subscriber and a
 * storage that the variables below steer. A test sets these variables, calls start(), places
 * orders and moves the fake clock with settle(). It then compares the ends, the open records and
 * the logs `sent`, `told` and `events`. A second start() throws away everything in memory but
 * keeps `stored`, which is how a restart of the app is played. beforeEach puts all variables back,
 * so no test depends on another.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, Observable, Subject, of, throwError } from 'rxjs';
import { CounterMark } from '../account/counter-mark';
import { CountersService } from '../account/counters.service';
import { CachedRowWriterService } from '../common/cached-row-writer.service';
import { MINUTE_MS } from '../common/times';
import { TokenService } from '../session/token.service';
import { WordingService } from '../settings/wording.service';
import { provideMemoryStorage } from '../storage/testing/memory-storage';
import { MwProfile } from '../tables/mw-profile';
import { OrderKind } from '../tables/orders';
import { OpenOrdersService } from './open-orders.service';
import { Order, OrderEnd } from './order';
import { ORDER_FOLLOWERS } from './order-follower';
import { OrderLedgerService } from './order-ledger.service';
import { OrderWordsService } from './order-words.service';
import { RefusedError } from './refusal.service';

/**
 * The form in which records and row names hold the number. order() passes it with 380 in front, so
 * the tests also cover that both forms lead to the same order.
 */
const NUMBER = '671234567';
/**
 * Equals the late interval of 6 * 20,000 ms, so a wait of this length also spans one look at an
 * order that is late. An order is overdue only when more than this has passed, hence the many
 * `PATIENCE + 1`.
 */
const PATIENCE = 120_000;
/**
 * Has no `isUnsent`, so the request may have reached the operator and the end is not known. The
 * same status with `isUnsent: true` counts as a refusal.
 */
const LOST = { status: -1 };

let stored: Map<string, unknown>;
/**
 * What the operator shows: true for there, false for surely not there, null for no knowledge. Once
 * the patience is over, false can free the way without a question, while null leads to one.
 */
let found: boolean | null;
let isAskable: boolean;
let isWork: boolean;
let hasEnded: boolean | null;
let counter: CounterMark | undefined;
/** What is left on the counter, and how often it was loaded. */
let left: number;
let looks: number;
/**
 * Gets an entry when an order's `send` is really called, so its length is the number of requests
 * made.
 */
let sent: string[];
/**
 * The ends told by toaster. What a caller hears from place() does not appear here.
 */
let told: string[];
let isOrderedAgain: boolean;
/**
 * Row names and the `isDone` values of refresh share one list, so that their order can be checked
 * too.
 */
let events: unknown[];

/**
 * The fields are worked out when the follower is built, so `isAskable`, `isWork` and `counter`
 * must be set before that. The functions read `found` and `hasEnded` at each call, so a test may
 * change these while an order is open.
 */
class Follower {
  readonly patience = PATIENCE;
  readonly rows = counter ? ['SERVICES', MwProfile.COUNTERS_DPI] : ['SERVICES'];
  readonly findOut = isAskable ? () => of(found) : undefined;
  /**
   * That this function exists is enough for the ledger to treat a yes as work that has merely
   * begun: the record then stays open after 'accepted'.
   */
  readonly hasEnded = isWork ? () => of(hasEnded) : undefined;
  readonly counterOf = () => counter;
  readonly refresh = (_order: unknown, isDone: boolean | null) => events.push(isDone);
}

/** Starts the app again. Only the storage is kept. */
function start(owner: () => string | null = () => NUMBER) {
  // Drops the service instances, and with them the ledger's map of running orders. A later order
  // can then be held back only by what was stored.
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStorage(stored),
      {
        provide: TokenService,
        useFactory: () => ({
          // A getter, so that the owner is asked for at each reading and a test can sign out while
          // an order is on its way.
          get owner() {
            return owner() ?? '';
          },
        }),
      },
      {
        provide: CachedRowWriterService,
        useValue: { distrust: (...rows: string[]) => events.push(...rows) },
      },
      {
        provide: WordingService,
        useValue: { find: (key: string) => (key === 'known' ? { link: 'No money' } : undefined) },
      },
      {
        provide: OrderWordsService,
        useValue: {
          tell: (_order: unknown, { state }: OrderEnd) => told.push(state),
          explain: () => of(undefined),
          askAgain: () => of(isOrderedAgain),
        },
      },
      {
        provide: CountersService,
        useValue: {
          renew: () => {
            looks++;
            return of({ counters: [{ bucketType: 'data', remainingValue: { amount: left, units: 'GB' } }] });
          },
        },
      },
      { provide: Follower },
      { provide: ORDER_FOLLOWERS, useValue: { [OrderKind.ADDON]: () => Promise.resolve(Follower) } },
    ],
  });
  return { ledger: TestBed.inject(OrderLedgerService), open: TestBed.inject(OpenOrdersService) };
}

function order(answer$: Observable<{ id?: string } | null>, more: Partial<Order> = {}): Order {
  // Logs at the call and not when the order is built, so an order that is held back leaves no
  // trace in `sent`.
  const send = () => {
    sent.push(more.item ?? 'order');
    return answer$;
  };
  return {
    kind: OrderKind.ADDON,
    number: `380${NUMBER}`,
    subject: 'gigabytes',
    name: '+5 GB',
    send,
    ...more,
  };
}

/**
 * Even with 0 it lets pending promises finish. The follower is loaded through a promise, so
 * nothing has been sent before the first settle().
 */
async function settle(time = 0): Promise<void> {
  await vi.advanceTimersByTimeAsync(time);
}

/** Places an order, and waits for an answer that is there at once. */
async function place(ledger: OrderLedgerService, placed: Order): Promise<OrderEnd['state'] | 'waiting'> {
  // Stays 'waiting' if no end has come after one settle(), as with a Subject that has not emitted
  // yet.
  let state: OrderEnd['state'] | 'waiting' = 'waiting';
  ledger.place(placed).subscribe((end) => (state = end.state));
  await settle();
  return state;
}

beforeEach(() => {
  // Must come before start(): the clock is faked as well, and `startedAt` has to come from the
  // same clock that the tests move.
  vi.useFakeTimers();
  stored = new Map();
  found = null;
  isAskable = true;
  isWork = false;
  hasEnded = null;
  counter = undefined;
  [left, looks] = [0, 0];
  sent = [];
  told = [];
  isOrderedAgain = false;
  events = [];
});
afterEach(() => vi.useRealTimers());

it.each<[string, Observable<{ id?: string } | null>, OrderEnd['state']]>([
  ['a yes', of({ id: '1' }), 'accepted'],
  ['nothing that could be sent', of(null), 'refused'],
  ['a phone without a connection', throwError(() => ({ status: -1, isUnsent: true })), 'refused'],
  ['a refusal', throwError(() => ({ status: 400 })), 'refused'],
  ['an answer that says no', throwError(() => new RefusedError()), 'refused'],
  [
    'a broken server with words for it',
    throwError(() => ({ status: 500, error: '{"error":"known"}' })),
    'refused',
  ],
  ['a broken server', throwError(() => ({ status: 500, error: '{"error":"strange"}' })), 'not-known'],
  ['a broken connection', throwError(() => LOST), 'not-known'],
  ['an order that ends without a word', EMPTY, 'not-known'],
  ['an answer that cannot be read', throwError(() => new TypeError()), 'not-known'],
])('ends with what can be said of %s', async (_, answer$, state) => {
  const { ledger, open } = start();
  expect(await place(ledger, order(answer$))).toBe(state);
  // Accepted and refused orders are closed. One with an unknown end must stay, as its record is
  // what prevents a second payment.
  expect(open.list()).toHaveLength(state === 'not-known' ? 1 : 0);
});

it.each([
  ['accepted', of({}), true],
  ['lost', throwError(() => LOST), null],
  ['refused', throwError(() => ({ status: 400 })), false],
])(
  'lets screens look once more when it was %s and the old figures count as old',
  async (_, answer$, isDone) => {
    await place(start().ledger, order(answer$));
    // The row has to count as old before refresh is called, or a screen that looks again could be
    // given the old figures.
    expect(events.slice(-2)).toEqual([`${NUMBER}.SERVICES`, isDone]);
  },
);

it('tells that the number has already what the operator refuses', async () => {
  found = true;
  const ends: OrderEnd[] = [];
  start()
    .ledger.place(order(throwError(() => ({ status: 400 }))))
    .subscribe((end) => ends.push(end));
  await settle();
  expect(ends).toEqual([{ state: 'refused', failure: { status: 400 }, reason: 'had' }]);
  // The refused order changed nothing, yet the screens are told true, because the number has the
  // thing and they may not show it yet.
  expect(events.at(-1)).toBe(true);
});

it('is written down before it is sent', async () => {
  const { ledger, open } = start();
  // Read inside `send`, at the moment of the request. Were the record stored later, an app closed
  // during the request would know nothing of the order after a restart.
  let openAtSending = 0;
  const send = () => {
    openAtSending = open.list().length;
    return of({});
  };
  await place(ledger, order(of({}), { send }));
  expect(openAtSending).toBe(1);
});

it('sends two quick taps once, and answers both', async () => {
  const { ledger } = start();
  const answer$ = new Subject<{ id?: string }>();
  const ends: string[] = [];
  ledger.place(order(answer$)).subscribe(({ state }) => ends.push(state));
  ledger.place(order(answer$)).subscribe(({ state }) => ends.push(state));
  // Lets the ledger subscribe to `answer$` first. A Subject does not keep values, so an answer
  // given earlier would be lost.
  await settle();
  answer$.next({});
  expect(sent).toHaveLength(1);
  expect(ends).toEqual(['accepted', 'accepted']);
});

it('gives no yes to whoever orders another thing while the first is on its way', async () => {
  const { ledger } = start();
  const answer$ = new Subject<{ id?: string }>();
  // Not awaited, as its answer comes further down. Both orders have the same kind, number and
  // subject and so the same key; the different item is what keeps the second from getting the
  // first one's end.
  const first = place(ledger, order(answer$, { item: 'for Olha' }));
  expect(await place(ledger, order(of({}), { item: 'for Ivan' }))).toBe('not-known');
  answer$.next({});
  await first;
  expect(sent).toEqual(['for Olha']);
});

it('does not order again after a restart what may be under way, and does when the operator shows that it is not there', async () => {
  await place(start().ledger, order(throwError(() => LOST)));
  found = false;
  const { ledger } = start();
  expect(await place(ledger, order(of({})))).toBe('not-known');
  expect(sent).toHaveLength(1);
  // Moves the clock without running timers, so it is the next order itself that finds the earlier
  // one overdue, sees false from the operator and removes it.
  vi.setSystemTime(Date.now() + PATIENCE + 1);
  expect(await place(ledger, order(of({})))).toBe('accepted');
  expect(sent).toHaveLength(2);
});

it('does not order again because the clock was put back; the wait begins then', async () => {
  found = false;
  await place(start().ledger, order(throwError(() => LOST)));
  // `startedAt` now lies an hour ahead. Counted from there, the age after the wait below would be
  // -3,600,000 + 120,001 = -3,479,999 ms, and the subscriber would be kept from ordering for more
  // than an hour.
  vi.setSystemTime(Date.now() - 3600_000);
  const { ledger } = start();
  expect(await place(ledger, order(of({ id: '2' })))).toBe('not-known');
  await settle(PATIENCE + 1);
  expect(await place(ledger, order(of({ id: '3' })))).toBe('accepted');
  expect(sent).toHaveLength(2);
});

it('takes for accepted what the operator has carried out, but no other thing in its place', async () => {
  await place(
    start().ledger,
    order(
      throwError(() => LOST),
      { item: 'small' },
    ),
  );
  // Copied now, because the next order finds the earlier one carried out and closes its record.
  // The second half needs that record still open.
  const rest = new Map(stored);
  found = true;
  expect(await place(start().ledger, order(of({}), { item: 'small' }))).toBe('accepted');
  stored = rest;
  expect(await place(start().ledger, order(of({}), { item: 'large' }))).toBe('not-known');
  expect(sent).toEqual(['small']);
});

it('asks the subscriber where nobody else can be asked, and only after a while', async () => {
  isAskable = false;
  const { ledger } = start();
  await place(ledger, order(throwError(() => LOST)));
  expect(await place(ledger, order(of({})))).toBe('not-known');
  vi.setSystemTime(Date.now() + PATIENCE + 1);
  // The subscriber says no here. The record is removed only after a yes, so the question comes
  // again with the next order.
  expect(await place(ledger, order(of({})))).toBe('withdrawn');
  expect(sent).toHaveLength(1);
  isOrderedAgain = true;
  expect(await place(ledger, order(of({})))).toBe('accepted');
});

it('does not order twice by a yes to a question that was open when the first turned out to be done', async () => {
  const { ledger } = start();
  const lost$ = throwError(() => LOST);
  await place(ledger, order(lost$, { item: 'small' }));
  found = true;
  // One interval, enough for a single look that finds the order done and tells it.
  await settle(20_000);
  expect(told).toEqual(['accepted']);
  // The record is closed by now. What leads to the question is that the end was told a moment ago,
  // and the answer to it is no.
  expect(await place(ledger, order(of({}), { item: 'small' }))).toBe('withdrawn');
  expect(await place(ledger, order(of({}), { item: 'large' }))).toBe('accepted');
  expect(sent).toEqual(['small', 'large']);
  // a minute later a yes can only mean another order, so nothing is asked
  await settle(60_000);
  // `isOrderedAgain` is still false, so a question would have ended in 'withdrawn'. That
  // 'accepted' comes out shows that none was asked.
  expect(await place(ledger, order(of({}), { item: 'small' }))).toBe('accepted');
});

it.each([
  ['a minute later', () => settle(60_000)],
  [
    'once it was switched off in between',
    (ledger: OrderLedgerService) => place(ledger, order(of({}), { item: 'off', isHarmless: true })),
  ],
])('orders what was just told as done without a question: %s', async (_, wait) => {
  const { ledger } = start();
  await place(
    ledger,
    order(
      throwError(() => LOST),
      { item: 'on' },
    ),
  );
  found = true;
  await settle(20_000);
  await wait(ledger);
  expect(await place(ledger, order(of({}), { item: 'on' }))).toBe('accepted');
});

it('sends at once again what does no harm twice', async () => {
  const { ledger } = start();
  await place(ledger, order(throwError(() => LOST)));
  // A harmless order skips the search for an earlier one. Once accepted, it also removes the older
  // record.
  expect(await place(ledger, order(of({}), { isHarmless: true }))).toBe('accepted');
  // the end of the first order does not matter any more
  found = false;
  // Long enough for the first order to become overdue. With `found` false its follow-up would tell
  // 'refused' if the record were still there.
  await settle(2 * PATIENCE);
  expect(told).toEqual([]);
});

it('forgets an older order only for the same thing of the same number, and only when the new one is accepted', async () => {
  const { ledger, open } = start();
  const lost$ = throwError(() => LOST);
  for (const more of [{}, { subject: 'calls' }, { number: '380501234567' }]) {
    await place(ledger, order(lost$, more));
  }
  // Hides the outer `left` inside this test and lists what is still open.
  const left = () => open.list().map(({ subject, number }) => `${subject} ${number}`);
  const others = [`calls ${NUMBER}`, 'gigabytes 501234567'];
  await place(
    ledger,
    order(
      throwError(() => new RefusedError()),
      { isHarmless: true },
    ),
  );
  // The refused order has removed its own record and no other: the old gigabytes may still have
  // been ordered, so they stay.
  expect(left()).toEqual([`gigabytes ${NUMBER}`, ...others]);
  await place(ledger, order(of({}), { isHarmless: true }));
  expect(left()).toEqual(others);
});

it('goes on asking after a restart, and tells the end', async () => {
  await place(start().ledger, order(throwError(() => LOST)));
  const { ledger, open } = start();
  ledger.resume();
  // Holds a look while `found` is null, which settles nothing. The next 30 seconds hold one that
  // sees true.
  await settle(30_000);
  expect(told).toEqual([]);
  found = true;
  await settle(30_000);
  expect(told).toEqual(['accepted']);
  expect(open.list()).toEqual([]);
});

it('still tells the end when it takes far longer than it should', async () => {
  const { ledger } = start();
  await place(ledger, order(throwError(() => LOST)));
  await settle(5 * PATIENCE);
  expect(told).toEqual([]);
  found = true;
  // Late orders are looked at every 120,000 ms, so one look falls within this wait.
  await settle(PATIENCE);
  expect(told).toEqual(['accepted']);
});

it('finds out at once what became of it where the phone has slept past its time', async () => {
  const { ledger } = start();
  found = false;
  await place(ledger, order(throwError(() => LOST)));
  await settle(30_000);
  // Timers stand still during the jump, like those of a sleeping phone. The next look is due 10
  // seconds later, when the clock shows 160 seconds since the order: past the patience of 120, so
  // false now means refused.
  vi.setSystemTime(Date.now() + PATIENCE);
  await settle(20_000);
  expect(told).toEqual(['refused']);
});

it.each([
  ['its effect shows', true, 30_000],
  ['it must long be over', false, 16 * MINUTE_MS],
])('keeps work without a name open until %s, and closes it without a word', async (_, isShown, time) => {
  isWork = true;
  found = false;
  const { ledger, open } = start();
  expect(await place(ledger, order(of({})))).toBe('accepted');
  await settle(PATIENCE / 2);
  // Accepted work blocks the same order while it is within its patience, here after 60 of 120
  // seconds, even though the operator does not show it yet.
  expect(await place(ledger, order(of({})))).toBe('not-known');
  found = isShown;
  await settle(time);
  // No toaster, since the subscriber has heard 'accepted' from place() already.
  expect([open.list(), told, sent.length]).toEqual([[], [], 1]);
});

it.each([
  ['was accepted without a name', of({})],
  ['got lost', throwError(() => LOST)],
])('asks whoever orders once more what %s and is still not there', async (_, answer$) => {
  isWork = true;
  found = false;
  const { ledger } = start();
  await place(ledger, order(answer$));
  await settle(PATIENCE + 1);
  // False from the operator is no proof here: accepted work, or a lost order that may still be
  // worked on, need not show yet. So the subscriber decides instead of the ledger sending again.
  expect(await place(ledger, order(of({})))).toBe('withdrawn');
  isOrderedAgain = true;
  expect(await place(ledger, order(of({})))).toBe('accepted');
  expect(sent).toHaveLength(2);
  // the first order was carried out after all
  await settle(PATIENCE + 1);
  found = true;
  // The order that is still open now shows and has the same item, so its success is given as the
  // end and nothing is sent.
  expect(await place(ledger, order(of({})))).toBe('accepted');
  expect(sent).toHaveLength(2);
});

it('says once that what got lost is late, and how it has ended', async () => {
  isWork = true;
  found = false;
  const { ledger, open } = start();
  await place(ledger, order(throwError(() => LOST)));
  await settle(5 * PATIENCE);
  // One entry after ten minutes of looks: the delay is told once and the record stays open, so
  // that the real end can follow.
  expect(told).toEqual(['not-known']);
  found = true;
  await settle(PATIENCE);
  expect([told, open.list()]).toEqual([['not-known', 'accepted'], []]);
});

it('waits for the effect of work from its end on, also over a new start', async () => {
  isWork = true;
  found = false;
  const { ledger, open } = start();
  await place(ledger, order(of({ id: 'work' })));
  await settle(2 * PATIENCE);
  hasEnded = true;
  await settle(PATIENCE / 2);
  // 300 seconds have passed since the order, far beyond the patience, but the end of the work was
  // seen only in the last 60. The effect gets its full time from there.
  expect(open.list()).toHaveLength(1);

  const next = start();
  next.ledger.resume();
  await settle(PATIENCE / 4);
  // Work with an id blocks the same order even when it is overdue, because its end can be found
  // out.
  expect(await place(next.ledger, order(of({})))).toBe('not-known');
  await settle(PATIENCE);
  expect([next.open.list(), told, sent.length]).toEqual([[], [], 1]);
});

it.each([
  ['shows what was bought', of({ id: 'work' }), 5, 0],
  ['never moves', of({ id: 'work' }), 0, PATIENCE],
  ['shows it, though the answer got lost', throwError(() => LOST), 5, 0],
])('is open until the counter that was filled anew %s', async (_, answer$, amount, time) => {
  isWork = true;
  found = true;
  hasEnded = true;
  // The reading from before the order. While `left` is 0, renew() gives the same 0 GB, so the
  // purchase does not show.
  counter = { type: 'data', state: '0 GB ' };
  const { ledger, open } = start();
  expect(await place(ledger, order(answer$))).toBe('accepted');
  await settle(61_000);
  // Operator and work both say that it is done, but the order stays open as long as the counter
  // has not moved.
  expect([open.list().length, looks]).toEqual([1, 4]);
  left = amount;
  // With 5 GB the next look closes the order. A counter that never moves gets PATIENCE more, after
  // which the order is closed all the same.
  await settle(20_000 + time);
  expect(open.list()).toEqual([]);
  // the figures that have shown the end are not loaded again
  if (amount) expect(looks).toBe(5);
});

it('orders no package on top of another plan, which brings one', async () => {
  const { ledger } = start();
  // The undefined subject replaces the default 'gigabytes'. Plan and package have different keys,
  // so the package is held back by the separate search for an order that brings one.
  const plan = { kind: OrderKind.PLAN, subject: undefined, item: 'large' };
  await place(
    ledger,
    order(
      throwError(() => LOST),
      plan,
    ),
  );
  expect(await place(ledger, order(of({}), { kind: OrderKind.PACKAGE, subject: undefined }))).toBe(
    'not-known',
  );
  expect(sent).toEqual(['large']);
});

it('tells the end itself once nobody waits for it', async () => {
  const { ledger } = start();
  const answer$ = new Subject<{ id?: string }>();
  const closed$ = new Subject<void>();
  ledger.carryOut(order(answer$), closed$).subscribe();
  await settle();
  // Ends the listening but not the order. With nobody left on the end, the ledger hands it to the
  // toaster.
  closed$.next();
  answer$.next({});
  expect(told).toEqual(['accepted']);
});

it('leaves no amounts and asks for nothing when the answer comes after a sign-out', async () => {
  let owner: string | null = NUMBER;
  isWork = true;
  const { ledger } = start(() => owner);
  const answer$ = new Subject<{ id?: string }>();
  void place(ledger, order(answer$, { amount: 100 }));
  await settle();
  owner = null;
  // Stands for what a sign-out clears. The ledger still holds the whole record in memory and must
  // not write the details back when the answer comes.
  stored.delete('openOrderDetails');
  events = [];
  answer$.next({ id: 'work' });
  await settle();
  // The id of the work must still be stored, so that the order can be followed later, but without
  // the name.
  expect(JSON.stringify([...stored])).toContain('work');
  expect(JSON.stringify([...stored])).not.toContain('+5 GB');
  // The row is marked as old again, but refresh is not called, as nobody is signed in to see the
  // figures.
  expect(events).toEqual([`${NUMBER}.SERVICES`]);
});

it('tells nothing of it to whoever signs in next', async () => {
  let owner = NUMBER;
  const { ledger } = start(() => owner);
  const answer$ = new Subject<{ id?: string }>();
  const closed$ = new Subject<void>();
  ledger.carryOut(order(answer$), closed$).subscribe();
  await settle();
  closed$.next();
  // The same steps as in the test before the sign-out one, but the record's owner is no longer the
  // one signed in, so the toaster stays silent.
  owner = '501234567';
  answer$.next({});
  await settle();
  expect(told).toEqual([]);
});

it.each([
  [OrderKind.TRANSFER, { amount: 100, before: { balance: 700 } }],
  [OrderKind.BONUS_GIFT, { item: 'gift', before: { balance: 700, cost: 100 } }],
  [OrderKind.FRIEND_GIFT, { item: '380700100100', before: ['OFFER'] }],
])(
  'keeps neither amounts nor friends after a sign-out, and stays closed for the same subscriber: %s',
  async (kind, details) => {
    await place(
      start().ledger,
      order(
        throwError(() => LOST),
        { kind, ...details },
      ),
    );
    stored.delete('openOrderDetails');
    // Looks through everything that is left in the storage, so an amount, a friend's number or a
    // name kept under another key would be found as well.
    expect(JSON.stringify([...stored])).not.toMatch(/\b(100|700)\b|380700100100|5 GB/);
    // Kind, number and subject are enough to recognise the earlier order, even though its item and
    // amounts are gone.
    expect(await place(start().ledger, order(of({}), { kind }))).toBe('not-known');
  },
);
