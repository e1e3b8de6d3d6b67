/*
 * Runs the real service on an in-memory map, with a fake clock and a replaceable owner. Before
 * each test a top-up of the signed-in owner is stored, so later counts include it.
 */
import { TestBed } from '@angular/core/testing';
import { TokenService } from '../session/token.service';
import { provideMemoryStorage } from '../storage/testing/memory-storage';
import { OpenOrder, OrderKind } from '../tables/orders';
import { EFFECT_TIME, OpenOrdersService } from './open-orders.service';

const OWNER = '671234567';
const topUp: OpenOrder = {
  id: 'top-up',
  kind: OrderKind.TOP_UP,
  number: OWNER,
  owner: OWNER,
  subject: '',
  startedAt: 0,
  details: { amount: 100, before: 50 },
};

describe('OpenOrdersService', () => {
  let stored: Map<string, unknown>;
  let tokens: { owner: string };
  let orders: OpenOrdersService;

  beforeEach(() => {
    // Must come before the first put, so that start and end times stand still until a test
    // advances them.
    vi.useFakeTimers();
    stored = new Map();
    tokens = { owner: OWNER };
    TestBed.configureTestingModule({
      providers: [provideMemoryStorage(stored), { provide: TokenService, useValue: tokens }],
    });
    orders = TestBed.inject(OpenOrdersService);
    orders.put({ ...topUp, startedAt: Date.now() });
  });
  afterEach(() => vi.useRealTimers());

  it('keeps a paid top-up for as long as what came of it may not show, and it stands in nobody’s way', () => {
    vi.advanceTimersByTime(30_000);
    orders.complete(topUp);
    expect([orders.list(), orders.find(OrderKind.TOP_UP, OWNER)]).toEqual([[], undefined]);
    vi.advanceTimersByTime(EFFECT_TIME - 1);
    // another look finds the same
    orders.complete(topUp);
    expect(orders.done).toMatchObject([{ id: 'top-up', details: { amount: 100, before: 50 } }]);
    // The age now equals EFFECT_TIME, which is no longer recent. Had the second call moved
    // endedAt, the order would still be listed.
    vi.advanceTimersByTime(1);
    expect(orders.done).toEqual([]);
    // Reading only hides the expired order; the next put drops it from the storage, and its
    // details with it.
    orders.put({ ...topUp, id: 'next', startedAt: Date.now(), details: undefined });
    expect(JSON.stringify([...stored])).not.toContain('"amount":100');
  });

  it.each([
    ['forgets what was carried out', undefined, 0],
    ['keeps it as long as its price may not show in the balance', 60, 1],
  ])('%s', (_what, price, done) => {
    // A plan counts as paid only with a price, so without one complete removes it at once.
    orders.put({ ...topUp, id: 'plan', kind: OrderKind.PLAN, details: { price } });
    orders.complete({ id: 'plan' });
    expect([orders.list(), orders.done].map(({ length }) => length)).toEqual([1, done]);
  });

  it('says whose an order is, whoever has signed in since', () => {
    // Changes the object that the service already holds, as it reads the owner anew on each call.
    tokens.owner = '501234567';
    expect([orders.ownerOf(topUp), orders.ownerOf({ id: 'unknown' })]).toEqual([OWNER, undefined]);
  });
});
