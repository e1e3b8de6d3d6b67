/*
 * Drives NewSalePaymentService with news of payments and a fake order server, then checks the
 * state it finds and the calls it makes. `server` holds the order and the bank's answers, `stored`
 * what the phone remembers. Both outlive start(), which rebuilds the services around them, so a
 * second start() acts like a restart of the app. A test typically fills server.payments, reports a
 * payment with pay() and reads the result of settle(). Several tests count 'submit' in
 * server.asked, because the number may be ordered only once.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { DAY_MS, MINUTE_MS } from '../../../core/common/times';
import { refuse } from '../../../core/middleware/testing/fake-transporter';
import { DbService } from '../../../core/storage/db.service';
import { provideMemoryStorage } from '../../../core/storage/testing/memory-storage';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { LocalNotificationService } from '../../../device/notifications/local-notification.service';
import { OpenPaymentsService } from '../../../payments/services/open-payments.service';
import { PaymentProcessService } from '../../../payments/services/payment-process.service';
import { PaymentWatchService } from '../../../payments/services/payment-watch.service';
import { PaymentService } from '../../../payments/services/payment.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { OrderServer } from '../testing/order-server';
import { NewSalePaymentState } from './new-sale-payment-state';
import { NewSalePaymentService } from './new-sale-payment.service';

/**
 * Has no ACCOUNT_NUMBER: for a prepaid order account() takes the operator's technical account from
 * the constants, while `contract` below brings its own.
 */
const prepaid = {
  PHONE_NUMBER: '380501112233',
  'MYTL-NEW-SALE-RATE-PLAN': 'SPACE250',
  'MYTL-NEW-SALE-PAYMENT-SCHEMA': 'PRP',
};
const contract = {
  'MYTL-NEW-SALE-PAYMENT-SCHEMA': 'POP',
  'MYTL-NEW-SALE-SIGN-PATH': 'sign',
  ACCOUNT_NUMBER: '300001',
};

describe('the payment for a new number', () => {
  // One mock serves all tests, so a test that reads its last call has to clear it first.
  const remind = vi.fn((_title: string, _text: string, _id: number, _at: Date) => of(null));
  let server: OrderServer;
  let stored: Map<string, unknown>;
  let payment: NewSalePaymentService;

  /** Starts the app with all that was stored on the phone. */
  const start = () => {
    // Drops the old service instances with their signals, so that only `stored` and `server` carry
    // anything over.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(stored),
        provideTranslateService(),
        server.provider,
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        {
          provide: DbService,
          useValue: { find: () => of(null), insert: () => of(null), delete: () => of(true) },
        },
        {
          provide: LocalNotificationService,
          useValue: {
            getNotificationById: () => of(undefined),
            cancelScheduledNotification: () => of(null),
            generateLocalNotification: remind,
          },
        },
      ],
    });
    payment = TestBed.inject(NewSalePaymentService);
    // The order must be kept before expect(), which reads account() from it. A contract without
    // its order would give an empty account, and later payments would not be matched to the sale.
    TestBed.inject(NewSaleStoreService).keep(server.order);
    payment.expect();
  };
  const settle = () => {
    let state: NewSalePaymentState | undefined;
    // The answer is returned only if it arrives synchronously; with a server delay the result is
    // undefined unless the service can answer without a request.
    payment.settle().subscribe((found) => (state = found));
    return state;
  };
  /** Pays in the drawer. `id` is the provider's first answer. */
  const pay = (purchaseType: 'wallet' | 'new_wallet', id?: string, receiver = payment.account()) => {
    // Reports the payment through the watch service alone, without running PaymentProcessService,
    // so its stage does not hold settle() at OPEN. Without an id the provider's answer counts as
    // lost, with status -1.
    const { news$ } = TestBed.inject(PaymentWatchService);
    const order = { receiver, isAccountPayment: true, purchaseType };
    news$.next({ type: 'asked', order });
    if (id) news$.next({ type: 'named', order, id, hasPage: purchaseType === 'new_wallet' });
    else news$.next({ type: 'unnamed', order, failure: { status: -1 } });
  };

  beforeEach(() => {
    // Only the clock is faked, and it stands still until a test moves it. This keeps differences
    // between times exact.
    vi.useFakeTimers({ toFake: ['Date'] });
    stored = new Map();
    server = new OrderServer();
    server.hold(prepaid);
    start();
  });
  afterEach(() => vi.useRealTimers());

  // Each row gives the bank's status for p1, whether the buyer went on from the payment page, and
  // the states expected at the four moments below.
  it.each<[says: string, status: string | null, hasGoneOn: boolean, states: string[]]>([
    ['still works on it', 'pending', true, ['open', 'open', 'open', 'unheard']],
    ['has refused it', 'failure', true, ['due', 'due', 'due', 'due']],
    ['waits for an answer on a page that was closed', 'init', false, ['due', 'due', 'due', 'due']],
    ['waits for an answer that may have been given', 'init', true, ['open', 'unheard', 'due', 'due']],
    ['does not know it now', null, true, ['open', 'unheard', 'unheard', 'unheard']],
    ['names no transaction', 'success', true, ['open', 'open', 'open', 'open']],
  ])(
    'is never asked for twice, nor for ever without a question: the bank %s',
    (_says, status, hasGoneOn, states) => {
      pay('new_wallet', 'p1');
      if (hasGoneOn) TestBed.inject(PaymentWatchService).news$.next({ type: 'gone-on', id: 'p1' });
      // For null the server has no entry for p1 at all, which differs from a payment that failed.
      if (status) server.payments['p1'] = { status };
      // The waits add up: settle() is called at 0, 3 and 33 minutes, and then one day after that.
      const found = [0, 3 * MINUTE_MS, 30 * MINUTE_MS, DAY_MS].map((time) => {
        vi.advanceTimersByTime(time);
        return settle();
      });
      expect(found).toEqual(states);
      expect(server.asked).not.toContain('submit');
      // Only the 'success' row has taken money. It stays OPEN because a prepaid order cannot be
      // completed without a transaction id, yet the buyer must not pay again.
      expect(payment.hasTakenMoney()).toBe(status === 'success');
      // the buyer's own answer must not matter if the payment succeeds after all
      if (found[3] === NewSalePaymentState.UNHEARD) payment.giveUp();
      // Even a payment found DUE or given up is asked about again, so a late success with its
      // transaction id still completes the order.
      server.payments['p1'] = { status: 'success', transactionId: 't1' };
      expect(settle()).toBe(NewSalePaymentState.PAID);
    },
  );

  it('is one of two at the bank, and the order waits for the other: it is named once that has ended', () => {
    server.before = (what) => {
      const isNamed = server.order.characteristic?.some(({ value }) => value === 'p1');
      const mayBePaid = server.payments['p1']?.status === 'pending';
      // Refuses to change the payment id in the order while p1, already written there, is pending.
      // The first write of p1 passes, as the order does not name it yet.
      if (what === 'PATCH PAYMENT_CORRELATOR_ID' && isNamed && mayBePaid) {
        refuse(400, { error: 'error.product.order.illegal.state' });
      }
    };
    pay('new_wallet', 'p1');
    server.payments['p1'] = { status: 'pending' };
    pay('new_wallet', 'p2');
    server.payments['p2'] = { status: 'success', transactionId: 't2' };
    // p2 is paid, but the order cannot take it yet. settle() never fails, so the refusal comes out
    // as OPEN.
    expect(settle()).toBe(NewSalePaymentState.OPEN);
    server.payments['p1'] = { status: 'failure' };
    start();
    expect(settle()).toBe(NewSalePaymentState.PAID);
    expect(server.asked.filter((call) => call === 'submit')).toHaveLength(1);
  });

  it('is looked at once more before the next one: a page that was closed may be answered elsewhere', () => {
    // Gives true or false for DUE or not, and 'unknown' if look() fails, which it does when an
    // open payment could not be asked about.
    const isStillDue = () => {
      let answer: unknown;
      payment.look().subscribe({
        next: (state) => (answer = state === NewSalePaymentState.DUE),
        error: () => (answer = 'unknown'),
      });
      return answer;
    };
    expect(isStillDue()).toBe(true);
    pay('new_wallet', 'p1');
    expect(payment.isOpen()).toBe(true);
    server.payments['p1'] = { status: 'init' };
    // The order in the array matters: settle() asks the bank and marks p1 as unpaid, and only then
    // does isOpen() turn false.
    expect([settle(), payment.isOpen(), isStillDue()]).toEqual([NewSalePaymentState.DUE, false, true]);
    // Every call now fails as if there were no network. look() has to pass this on, since taking
    // it for DUE could let the buyer pay twice.
    server.before = () => {
      throw { status: -1 };
    };
    expect(isStillDue()).toBe('unknown');
    server.before = () => undefined;
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    expect([isStillDue(), settle()]).toEqual([false, NewSalePaymentState.PAID]);
  });

  it('reaches its order days later, on a phone that was cleared, and orders the number once', () => {
    pay('new_wallet', 'p1');
    server.payments['p1'] = { status: 'pending' };
    expect(settle()).toBe(NewSalePaymentState.OPEN);

    vi.setSystemTime(Date.now() + 3 * DAY_MS);
    // The sale's memory of p1 is gone, but the order on the server still names it. find() adopts
    // that id and asks about it.
    stored.clear();
    start();
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    // The second settle() finds the order handed over and answers PAID without another submit.
    expect([settle(), settle()]).toEqual([NewSalePaymentState.PAID, NewSalePaymentState.PAID]);
    expect(server.asked.filter((call) => call === 'submit')).toHaveLength(1);
    expect(server.order.characteristic).toContainEqual(
      expect.objectContaining({ name: 'PAYMENT_TRANSACTION_ID', value: 't1' }),
    );
  });

  it.each(['PATCH PAYMENT_CORRELATOR_ID', 'PATCH PAYMENT_TRANSACTION_ID', 'submit'])(
    'goes on where the network left it: %s was lost',
    (lost) => {
      const lose = (what: string) => {
        if (what === lost) throw { status: -1 };
      };
      // Must be set before pay(), which already makes the service write the payment's id into the
      // order.
      server.before = lose;
      server.payments['p1'] = { status: 'success', transactionId: 't1' };
      pay('wallet', 'p1');
      expect(settle()).toBe(NewSalePaymentState.OPEN);

      server.before = () => undefined;
      // The order shows how far it came. If only submit was lost, it already holds the
      // transaction, and find() goes straight to submitting without asking the bank.
      start();
      expect(settle()).toBe(NewSalePaymentState.PAID);
      expect(server.order.state).toBe('inProgress');
    },
  );

  it.each(['rejected', 'cancelled', 'failed'] as const)(
    'orders nothing where the order has ended as %s, and is not forgotten',
    (state) => {
      server.payments['p1'] = { status: 'pending' };
      pay('new_wallet', 'p1');
      server.hold({}, state);
      start();
      server.payments['p1'] = { status: 'success', transactionId: 't1' };
      // The money is paid but the ended order cannot take it. OPEN instead of DUE keeps the buyer
      // from paying again, and isOpen() keeps the order from being given up.
      expect([settle(), payment.isPaid(), payment.isOpen()]).toEqual([NewSalePaymentState.OPEN, false, true]);
      expect(server.asked).not.toContain('submit');
    },
  );

  it('orders the number once, whoever stops listening and asks again', async () => {
    // Replaces the fake clock of beforeEach by one that also controls timers, as the delayed
    // answers of the server need them.
    vi.useFakeTimers();
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    pay('wallet', 'p1');
    server.delay = 100;
    // The listener leaves at once, but the work must neither be lost nor be done a second time for
    // the next caller.
    payment.settle().subscribe().unsubscribe();
    await vi.advanceTimersByTimeAsync(250);
    payment.settle().subscribe();
    await vi.advanceTimersByTimeAsync(1000);
    // Read from the signal, because the delayed answer comes too late for the settle() helper.
    expect(payment.state()).toBe(NewSalePaymentState.PAID);
    expect(server.asked.filter((call) => call === 'submit')).toHaveLength(1);
  });

  // The expected id for a card is the last eight digits of the number in externalId:
  // 893800123456789012 gives 56789012. A bare 'phone' has no such number, so its id differs.
  it.each([
    ['a card', 'phone:893800123456789012', 56789012],
    ['an eSIM', 'phone', 112234],
  ])('reminds whoever leaves that the number works by then: with %s', (_what, externalId, id) => {
    server.order = { ...server.order, externalId };
    // Needed again because beforeEach has started the app with the former externalId.
    start();
    remind.mockClear();
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    pay('wallet', 'p1');
    settle();
    const [, , reminder, at] = remind.mock.lastCall!;
    expect([reminder, at.getTime() - Date.now()]).toEqual([id, 32 * MINUTE_MS]);
  });

  it('has ordered the number although the answer was lost', () => {
    // Unlike `before`, this fails after the server has taken the call, so the order is already
    // submitted and the result is PAID, not OPEN.
    server.after = (what) => {
      if (what === 'submit') throw { status: -1 };
    };
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    pay('wallet', 'p1');
    expect(settle()).toBe(NewSalePaymentState.PAID);
  });

  it('may have left a saved card without an id: two minutes later the buyer is asked', () => {
    // A saved card can be charged without a page, so a lost answer leaves open whether money has
    // gone.
    pay('wallet');
    expect(settle()).toBe(NewSalePaymentState.OPEN);
    vi.setSystemTime(Date.now() + 2 * MINUTE_MS);
    start();
    expect(settle()).toBe(NewSalePaymentState.UNHEARD);
    payment.giveUp();
    // giveUp() marks the payment as answered by the buyer, so it no longer blocks the next one.
    expect(settle()).toBe(NewSalePaymentState.DUE);
  });

  it('is asked about by the sale alone: an owner’s top-ups do not ask once more', () => {
    server.hold(contract, 'inProgress');
    start();
    stored.set('parent_session', '671112233');
    const topUps = TestBed.inject(OpenPaymentsService);
    const receiver = payment.account();
    topUps.put(topUps.create({ receiver, isAccountPayment: true, amount: 150, purchaseType: 'wallet' }));
    expect(topUps.find(receiver, true)).toBeDefined();
    // Also releases the top-ups of the sale's account, so the one found just before is no longer
    // there.
    payment.giveUp();
    expect(topUps.find(receiver, true)).toBeUndefined();
  });

  it('is not what an earlier purchase has left at the bank, though it went into the same account', () => {
    server.hold(contract, 'inProgress');
    start();
    const topUps = TestBed.inject(OpenPaymentsService);
    const receiver = payment.account();
    const earlier = topUps.create({
      receiver,
      isAccountPayment: true,
      amount: 150,
      purchaseType: 'new_wallet',
    });
    topUps.put({ ...earlier, id: 'p0' });
    pay('new_wallet', 'p1');
    // The sale's own payment gets a key of its own, so it lies beside p0 in the same account.
    topUps.put({ ...earlier, key: 'second', id: 'p1' });
    // Sets aside all payments into this account except those the sale remembers: p1 stays visible,
    // p0 does not.
    payment.expect();
    expect(topUps.find(receiver, true)?.id).toBe('p1');
    topUps.remove({ ...earlier, key: 'second' });
    expect(topUps.find(receiver, true)).toBeUndefined();
  });

  it('keeps its order from being given up while it is being asked for', () => {
    // Keeps the request under way, so the process remains at a running stage while settle() is
    // called.
    server.delay = 1000;
    const order = { amount: 150, receiver: payment.account(), isAccountPayment: true };
    const paying = TestBed.inject(PaymentProcessService)
      .pay({ ...order, purchaseType: 'new_wallet' }, () => undefined)
      .subscribe();
    expect([settle(), payment.isOpen()]).toEqual([NewSalePaymentState.OPEN, true]);
    paying.unsubscribe();
  });

  it('has not begun while the card was still to be entered', () => {
    // The same lost answer as for a saved card, but here no card had been entered, so DUE comes at
    // once without a wait.
    pay('new_wallet');
    expect(settle()).toBe(NewSalePaymentState.DUE);
  });

  it('is not a top-up of something else', () => {
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    // The receiver is not the account that expect() has set, so the sale does not count this
    // payment although it succeeded.
    pay('wallet', 'p1', '100020003000');
    expect(settle()).toBe(NewSalePaymentState.DUE);
    // Reading its status elsewhere in the app must not bring it into the sale either.
    TestBed.inject(PaymentService).readPayment({ id: 'p1', purchaseType: 'wallet' }, false).subscribe();
    expect(settle()).toBe(NewSalePaymentState.DUE);
  });

  it('goes into the account of a contract, and leaves its order to the operator', () => {
    server.hold(contract, 'inProgress');
    start();
    // the phone has lost its data, so nobody knows whether the number was paid for
    expect(settle()).toBe(NewSalePaymentState.UNHEARD);
    // With this entry the price counts as seen, so having no payment means DUE rather than a
    // forgotten one.
    stored.set('newSaleSummary', 250);
    start();
    expect([payment.account(), settle()]).toEqual(['300001', NewSalePaymentState.DUE]);
    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    pay('wallet', 'p1');
    expect(settle()).toBe(NewSalePaymentState.PAID);
    // No PATCH and no submit: for a contract the service only asks about the payment and leaves
    // the order untouched.
    expect(server.asked).toEqual(['payment p1']);
  });
});
