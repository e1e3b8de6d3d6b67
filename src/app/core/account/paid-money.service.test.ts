/*
 * Checks that a payment is counted once, first in the pure sum of reckon and then in the service
 * with its open orders. The service tests share one top-up of 48 on top of 12, which counts only
 * after it was completed. A fake clock decides when a payment or a remembered balance runs out, so
 * time moves only where a test advances it.
 */
import { TestBed } from '@angular/core/testing';
import { BOOKING_TIME, OpenOrdersService } from '../orders/open-orders.service';
import { TokenService } from '../session/token.service';
import { provideMemoryStorage } from '../storage/testing/memory-storage';
import { OpenOrder, OrderKind } from '../tables/orders';
import { PaidMoneyService, reckon } from './paid-money.service';

const NUMBER = '671234567';

// A payment is added while the answer is not above its before. With 60 and the payments [12, 48]
// and [60, 100], the first is shown because 60 is above 12, and the second is added because 60 is
// not above 60, which gives 160. In the last row 100 exceeds 40 + 20, so nothing is added and
// nothing is marked as shown.
it.each<
  [what: string, answer: number, payments: [before: number, amount: number][], money: number, shown: string]
>([
  ['nothing was paid', 12.345, [], 12.345, ''],
  ['the answer is old', 12, [[12, 48]], 60, ''],
  ['a call has cost something meanwhile', 11.4, [[12, 48]], 59.4, ''],
  ['the money is there', 60, [[12, 48]], 60, '0'],
  ['it is there, and a call was paid from it', 59.4, [[12, 48]], 59.4, '0'],
  ['a debt was paid', -12.4, [[-12.4, 13]], 0.6, ''],
  [
    'only the first of two payments is there',
    60,
    [
      [12, 48],
      [60, 100],
    ],
    160,
    '0',
  ],
  [
    'both are',
    160,
    [
      [12, 48],
      [60, 100],
    ],
    160,
    '01',
  ],
  [
    'neither is',
    12,
    [
      [12, 48],
      [60, 100],
    ],
    160,
    '',
  ],
  ['all of it was spent', 0, [[12, -12]], 0, ''],
  ['the answer does not know yet what was bought before the payment', 100, [[40, 20]], 100, ''],
])('counts what was paid once: %s', (_what, answer, payments, money, shown) => {
  // The ids are the positions in the list, so a joined '01' means that both payments were shown.
  const paid = payments.map(([before, amount], index) => ({ id: String(index), before, amount }));
  const result = reckon(answer, paid);
  expect([result.money, result.shown.join('')]).toEqual([money, shown]);
});

describe('PaidMoneyService', () => {
  let orders: OpenOrdersService;
  let money: PaidMoneyService;

  const put = (order: Partial<OpenOrder>) =>
    orders.put({
      id: 'top-up',
      kind: OrderKind.TOP_UP,
      number: NUMBER,
      owner: NUMBER,
      subject: '',
      startedAt: Date.now(),
      ...order,
    });

  beforeEach(() => {
    // The clock is faked before the first order is put, because startedAt is taken from it.
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [provideMemoryStorage(new Map()), { provide: TokenService, useValue: { owner: NUMBER } }],
    });
    orders = TestBed.inject(OpenOrdersService);
    money = TestBed.inject(PaidMoneyService);
    put({ details: { before: 12, amount: 48 } });
  });
  afterEach(() => vi.useRealTimers());

  // The number is asked for with its country code although the order holds it without. The answer
  // stays 12 throughout: 12 while the order is open, 12 + 48 = 60 once it is done, and 12 again
  // when BOOKING_TIME is over.
  it('begins when the payment is known to be paid, and ends with its time', () => {
    const seen = () => money.countIn(`380${NUMBER}`, 'balance', 12);
    expect(seen()).toBe(12);
    orders.complete({ id: 'top-up' });
    expect([seen(), money.countIn('501234567', 'balance', 12)]).toEqual([60, 12]);
    vi.advanceTimersByTime(BOOKING_TIME);
    expect(seen()).toBe(12);
  });

  it('ends for each reader by itself', () => {
    orders.complete({ id: 'top-up' });
    // An answer of 60 marks the payment as shown for this reader only, so a later 5 stays 5 while
    // the other reader still gets 12 + 48.
    money.countIn(NUMBER, 'balance', 60);
    // spent since
    expect([money.countIn(NUMBER, 'balance', 5), money.countIn(NUMBER, 'counters', 12)]).toEqual([5, 60]);
  });

  it.each<[what: string, answers: [answer: number, money: number][], end: (id: string) => void]>([
    [
      'was carried out',
      [
        [12, 30],
        [30, 30],
      ],
      (id) => orders.complete({ id }),
    ],
    [
      'goes on',
      [
        [12, 30],
        [60, 60],
        [30, 30],
      ],
      () => undefined,
    ],
    ['came to nothing', [[12, 60]], (id) => orders.remove({ id })],
  ])('does not count what an order has taken of it: one that %s', (_what, answers, end) => {
    orders.complete({ id: 'top-up' });
    // The clock has not moved, so the add-on does not start before the payment was made. Its price
    // is therefore taken off that payment: 48 - 30 leaves 18, and an answer of 12 becomes 30.
    put({ id: 'addon', kind: OrderKind.ADDON, workId: '1', details: { price: 30 } });
    end('addon');
    // The answers are counted in their order, since each may mark the payment as shown for the
    // next. In the second case 60 is more than 12 + 18, so it is returned as it is.
    expect(answers.map(([answer]) => money.countIn(NUMBER, 'counters', answer))).toEqual(
      answers.map(([, counted]) => counted),
    );
  });

  it('knows for a while what a number had that was on view', () => {
    money.countIn(NUMBER, 'counters', 42.1);
    expect([money.lastSeen(NUMBER), money.lastSeen('501234567')]).toEqual([42.1, undefined]);
    // An hour is longer than the 15 minutes for which the service remembers a balance.
    vi.advanceTimersByTime(3_600_000);
    expect(money.lastSeen(NUMBER)).toBeUndefined();
  });
});
