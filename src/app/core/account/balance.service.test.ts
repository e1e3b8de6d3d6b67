/*
 * Checks how a balance is read from the operator's buckets, raised by recent payments, stored and
 * compared. Each test sets what the fake transporter answers, subscribes, and then looks at the
 * delivered values, the `stored` map behind the storage, or the recorded calls. Answers come
 * synchronously, so a plain variable holds the result right after subscribing; only the waits
 * between two looks at the balance need the fake clock to be moved.
 */
import { TestBed } from '@angular/core/testing';
import { CallNumberService } from '../middleware/call-number.service';
import { FakeTransporter, refuse } from '../middleware/testing/fake-transporter';
import { OpenOrdersService } from '../orders/open-orders.service';
import { SessionService } from '../session/session.service';
import { TokenService } from '../session/token.service';
import { provideMemoryStorage } from '../storage/testing/memory-storage';
import { MwProfile } from '../tables/mw-profile';
import { OrderKind } from '../tables/orders';
import { StorageKey } from '../tables/storage-key';
import { BalanceService } from './balance.service';

describe('BalanceService', () => {
  const transporter = new FakeTransporter();
  let number: string;
  // `getSession` reads `number` at each call, so a test switches the active number by assigning
  // the variable.
  const session = { isPOP: false, getSession: () => number, getHandPickedAccount: () => null };
  const stored = new Map<string, unknown>();
  let service: BalanceService;

  const bucket = (bucketType: string, amount?: unknown) => ({ bucketType, remainingValue: { amount } });
  /** One balance after the other, the last one again and again. */
  const balances = (...amounts: unknown[]) => {
    transporter.answer = ({ request }) => {
      if (request.headers['profile'] !== MwProfile.BALANCE) {
        return { productCharacteristic: [{ name: 'creditLimit', value: '-50' }] };
      }
      // `shift` uses the amounts up but leaves the last one. The additional money is fixed at 5,
      // so a result of 15 instead of 10 shows that it was counted.
      return [bucket('MMA', amounts.length > 1 ? amounts.shift() : amounts[0]), bucket('AMA', 5)];
    };
  };

  beforeEach(() => {
    vi.useFakeTimers();
    transporter.calls.length = 0;
    session.isPOP = false;
    stored.clear();
    number = '671111111';
    // A request that names a phone is for that phone, any other for the active number; the service
    // compares the two before it stores a balance.
    const callNumber = { of: ({ phone }: { phone?: string }) => phone ?? session.getSession() };
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        { provide: SessionService, useValue: session },
        { provide: TokenService, useValue: { owner: '671111111' } },
        provideMemoryStorage(stored),
        { provide: CallNumberService, useValue: callNumber },
      ],
    });
    service = TestBed.inject(BalanceService);
  });
  afterEach(() => vi.useRealTimers());

  // 12.345 is rounded to 12.35, and a missing or unreadable amount counts as 0. An answer that is
  // no list gives null, so that an unknown balance is not mistaken for an empty one.
  it.each([
    [[bucket('MMA', 12.345), bucket('AMA', '3')], { mma: 12.35, ama: 3 }],
    [[bucket('MMA')], { mma: 0, ama: 0 }],
    [[bucket('AMA', 'soon')], { mma: 0, ama: 0 }],
    [null, null],
  ])('reads the buckets %j', (answer, balance) => {
    transporter.answer = () => answer;
    let read: unknown;
    service.getBalanceAmount().subscribe((value) => (read = value));
    expect(read).toEqual(balance);
  });

  it('tells when the main balance changed, and never by the balance of another number', () => {
    const changes: unknown[] = [];
    // Notes the stored balance at the very moment of a change, so the 10 expected below also
    // proves that storing comes before publishing.
    service
      .watchBalanceChanged()
      .subscribe((isChanged) => changes.push(isChanged && stored.get(StorageKey.BALANCE)));
    balances(10);
    service.getBalanceAmount().subscribe();
    service.getBalanceAmount().subscribe();
    balances(99);
    service.getBalanceAmount('672222222').subscribe();
    // The first false is the start value of the subject, 10 is the first reading, and the second
    // false is the same 10 read again. The 99 of the other number adds no entry.
    expect(changes).toEqual([false, 10, false]);
    expect(stored.get(StorageKey.BALANCE)).toBe(10);
  });

  it('counts what was paid a moment ago, except for who has to see what the operator has booked', () => {
    const orders = TestBed.inject(OpenOrdersService);
    const payment = { id: 'top-up', kind: OrderKind.TOP_UP, number, owner: number, subject: '' };
    orders.put({ ...payment, startedAt: Date.now(), details: { before: 10, amount: 90 } });
    orders.complete(payment);
    balances(10);
    const read: unknown[] = [];
    service.getBalanceAmount().subscribe((balance) => read.push(balance?.mma));
    service.getMoney().subscribe((balance) => read.push(balance?.mma));
    service.getBalanceInfo({}).subscribe((money) => read.push(money));
    // The operator still answers 10, which only `getBalanceAmount` passes on. The other two
    // deliver 10 + 90 = 100, and that sum is also what gets stored.
    expect([...read, stored.get(StorageKey.BALANCE)]).toEqual([10, 100, 100, 100]);
  });

  it('remembers the money for the next start, and shows it for no other number', () => {
    balances(10);
    service.getBalanceAmount().subscribe();
    // The fake clock stands still between reading and comparing, so the times can be equal to the
    // millisecond.
    expect(service.lastSeen).toEqual({ amount: 10, at: Date.now() });
    number = '672222222';
    expect(service.lastSeen).toBeNull();
  });

  // Additional money counts if the product has a price other than 0 or one of the two flags is
  // set; the text 'false' does not set a flag.
  it.each([
    [{}, 10],
    [{ considerAMA: true }, 15],
    [{ price: { value: 30 } }, 15],
    [{ price: { value: 0 } }, 10],
    [{ productCharacteristics: { includeAMA: 'true' } }, 15],
    [{ productCharacteristics: { includeAMA: 'false' } }, 10],
  ])('checks a purchase of %j on a prepaid number against %d', (product, amount) => {
    balances(10);
    let money = 0;
    service.getBalanceInfo(product).subscribe((value) => (money = value));
    expect(money).toBe(amount);
  });

  it('adds the credit limit on a postpaid number', () => {
    session.isPOP = true;
    balances(-20);
    let money = 0;
    service.getBalanceInfo({ considerAMA: true }).subscribe((value) => (money = value));
    // -20 and a limit of 50 make 30, though the limit is answered as '-50'. The additional 5 stays
    // out, even with `considerAMA`.
    expect(money).toBe(30);
  });

  // One retry allows two looks. In the last case both find 10, which is not more than the 10 at
  // the start, and the 20 is never read.
  it.each([
    ['at once', [20], true, 1],
    ['after the delay', [10, 20], true, 2],
    ['never', [10, 10, 20], false, 2],
  ])('sees a top-up that shows %s', (_when, amounts, isUpdated, readings) => {
    stored.set(StorageKey.BALANCE, 10);
    balances(...amounts);
    const results: boolean[] = [];
    service.checkBalanceWithRetry(1, 5000).subscribe((result) => results.push(result));
    // Far longer than the one delay of 5 seconds, so that a look too many would show up in the
    // number of calls.
    vi.advanceTimersByTime(60_000);
    expect(results).toEqual([isUpdated]);
    expect(service.isBalanceUpdatedAfterTopUp).toBe(isUpdated);
    expect(transporter.calls).toHaveLength(readings);
  });

  it('sees a top-up whose money somebody has read since', () => {
    stored.set(StorageKey.BALANCE, 20);
    balances(20);
    // Measured from the stored 20 the answer of 20 would be no growth; measured from the given 10
    // it is, at the first look.
    service.checkBalanceWithRetry(1, 5000, 10).subscribe();
    expect(service.isBalanceUpdatedAfterTopUp).toBe(true);
  });

  it('takes a failure while waiting for a top-up as no top-up', () => {
    transporter.answer = () => refuse(500);
    let result: boolean | undefined;
    // The clock is not moved here: the failure ends the wait at once, with all three retries
    // unused.
    service.checkBalanceWithRetry(3, 5000).subscribe((value) => (result = value));
    expect(result).toBe(false);
  });
});
