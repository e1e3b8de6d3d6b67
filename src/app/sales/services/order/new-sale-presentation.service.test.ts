/*
 * Drives the sale of a number through its real services, against an `OrderServer` that plays the
 * operator and stubs for the dialogs, the session, the navigation and the phone's plugins. A test
 * places an order with `hold`, may make the server fail through its `before` and `after` hooks,
 * takes a step with `outcome`, and then compares what the buyer was told, where he was led and
 * what is left in storage. The order, the storage, the owner and the list of messages are shared
 * variables that `beforeEach` sets anew. Time is faked, so waiting for the operator is a matter of
 * advancing the clock by the interval of 30 seconds.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/common';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, Observable, of, throwError } from 'rxjs';
import { StatisticService } from '../../../core/account/statistic.service';
import { readFailure } from '../../../core/common/failure-reader';
import { MINUTE_MS } from '../../../core/common/times';
import { refuse } from '../../../core/middleware/testing/fake-transporter';
import { SessionService } from '../../../core/session/session.service';
import { TokenService } from '../../../core/session/token.service';
import { DbService } from '../../../core/storage/db.service';
import { provideMemoryStorage } from '../../../core/storage/testing/memory-storage';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { LocalNotificationService } from '../../../device/notifications/local-notification.service';
import { PaymentWatchService } from '../../../payments/services/payment-watch.service';
import { NewSaleSessionService } from '../begin/new-sale-session.service';
import { NumberPurchaseService } from '../begin/number-purchase.service';
import { NewSaleEndService } from '../finish/new-sale-end.service';
import { NewSalePaymentState } from '../pay/new-sale-payment-state';
import { NewSalePaymentService } from '../pay/new-sale-payment.service';
import { NewSaleContractService } from '../sign/new-sale-contract.service';
import { OrderServer } from '../testing/order-server';
import { NewSaleModalService } from './new-sale-modal.service';
import { NewSalePresentationService } from './new-sale-presentation.service';
import { NewSaleStoreService } from './new-sale-store.service';
import { NewSaleDetail } from './new-sale-view';

const OWNER = '671112233';
/**
 * An order with card, number and plan chosen, but no address and no signature, so the buyer's next
 * detail is the contacts. Tests spread it and add what they need; the payment schema `POP` is
 * overridden with `PRP` where the plan matters.
 */
const contract = {
  ICCID: '893800123456789012',
  PHONE_NUMBER: '380501112233',
  'MYTL-NEW-SALE-RATE-PLAN': 'CONTRACT350',
  'MYTL-NEW-SALE-PAYMENT-SCHEMA': 'POP',
};
/**
 * The signature path matters beyond the step it marks: `endRefused` tells the buyer of a signed
 * order that it failed, where it would tell one who has neither signed nor paid that it expired.
 */
const signed = { ...contract, email_to: 'buyer@example.com', 'MYTL-NEW-SALE-SIGN-PATH': 'sign' };

describe('the sale of a new number', () => {
  const navigateRoot = vi.fn();
  let server: OrderServer;
  let stored: Map<string, unknown>;
  let owner: string;
  /** What the buyer was told or asked, in order. */
  let told: string[];

  // Notes the message when the dialog is requested, not when its result is subscribed to, so
  // `told` keeps the order of the calls. The default event is a plain confirmation.
  const tell = (what: string, event = 'ok') => {
    told.push(what);
    return of({ event });
  };
  // Only the dialogs that these tests expect are here; a call to another one throws, and so shows
  // up as a failed test.
  const modals: Partial<Record<keyof NewSaleModalService, (failure?: unknown) => Observable<unknown>>> = {
    handleWarningModal: (failure) => {
      // Fails with the very failure it has shown. `hideForeign` depends on this, as it ignores
      // values and does its work in `catchError`.
      told.push(`warning ${readFailure(failure).errorKey}`);
      return throwError(() => failure);
    },
    handleWaitingAccountNumberModal: () => tell('waiting'),
    handleExpireModal: () => tell('expired'),
    handleFailedModal: () => tell('failed'),
    handleLoginModal: () => tell('login', 'submit'),
  };
  // Answers at once with the last value or the failure, whichever came last, and with undefined if
  // nothing has come yet. The subscription stays open, so a step that waits goes on while a test
  // advances the clock.
  const outcome = (step: Observable<unknown>) => {
    let result: unknown;
    step.subscribe({ next: (value) => (result = value), error: (failure: unknown) => (result = failure) });
    return result;
  };

  beforeEach(() => {
    // Has to come before any service is created, so that each timer and each `Date.now()` in them
    // follows the fake clock.
    vi.useFakeTimers();
    // `navigateRoot` is created once for the whole suite, so its calls would otherwise add up from
    // test to test.
    vi.clearAllMocks();
    told = [];
    owner = '';
    stored = new Map<string, unknown>([['DEVICE_ID', { identifier: 'phone' }]]);
    server = new OrderServer();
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
            // By default the phone has no working reminders: looking one up fails, and cancelling
            // never answers. A step that waited for them would hang.
            getNotificationById: () => throwError(() => new Error('No plugin')),
            cancelScheduledNotification: () => NEVER,
          },
        },
        { provide: NavController, useValue: { navigateRoot } },
        { provide: NewSaleModalService, useValue: modals },
        {
          provide: SessionService,
          useValue: {
            // A function that reads the variable on each call, so a test can sign the buyer in
            // after the module was configured.
            getParentSession: () => owner,
            getSessionMarketingCategoryKey: () => null,
            isParenPOP: false,
          },
        },
        { provide: StatisticService, useValue: { set: () => NEVER } },
        {
          provide: TokenService,
          useValue: {
            // These are getters for the same reason: a plain property would keep the value that
            // `owner` had during `beforeEach`.
            get isParentTokenExist() {
              return !!owner;
            },
            get owner() {
              return owner;
            },
            parentToken: {},
          },
        },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  const sale = () => TestBed.inject(NewSalePresentationService);
  // Gives the same order to the operator and to the phone. Calling `server.hold` alone changes the
  // operator's side only, which is how tests let an order move on without the phone knowing until
  // it loads it.
  const hold = (...order: Parameters<OrderServer['hold']>) => {
    server.hold(...order);
    TestBed.inject(NewSaleStoreService).keep(server.order);
  };

  it('goes on although the statistic and the reminders don’t answer', () => {
    owner = OWNER;
    // `outcome` does not wait, so the order must be there although the statistic never answers.
    expect(outcome(sale().createOrderBySim('123456789012'))).toMatchObject({ id: 'order' });
  });

  // The expected detail is the one the buyer was at before the step: without an address it is the
  // contacts, and with `email_to` it is the signature.
  it.each<[what: string, step: () => Observable<unknown>, values: object, detail: NewSaleDetail]>([
    ['the address', () => sale().updateOrderByEmail('a@b.c'), contract, NewSaleDetail.CONTACTS],
    [
      'the signature',
      () => sale().uploadSign('data:,AA'),
      { ...contract, email_to: 'a@b.c' },
      NewSaleDetail.SIGNATURE,
    ],
  ])('asks for %s again when the operator has not taken it', (_what, step, values, detail) => {
    hold(values);
    // The body is a page and not JSON, so no error key can be read and the warning below ends in
    // nothing. Without a key of an ended order, `leaveIfOver` passes the failure on unchanged,
    // without loading the order.
    const failure = { status: 502, error: '<html>Bad gateway</html>' };
    server.before = () => {
      throw failure;
    };
    expect(outcome(step())).toBe(failure);
    expect([sale().detail(), told]).toEqual([detail, ['warning ']]);
  });

  // Collects the failure events only, as other events go through the same mock. The comparison
  // with a list of one also checks that there is no second event.
  it('lets the operator hear of a failure once, but not of that of a new order', () => {
    const errors = () =>
      vi.mocked(TestBed.inject(AnalyticsService).logEvent).mock.calls.filter(([name]) => name === 'ns_error');
    server.before = () => refuse(400, { error: 'error.order.sim.card.not.available' });
    outcome(sale().createOrderBySim('123456789012'));
    expect(errors()).toEqual([]);
    hold(contract);
    outcome(sale().updateOrderByEmail('a@b.c'));
    expect(errors()).toMatchObject([['ns_error', { error_code: 'error.order.sim.card.not.available' }]]);
  });

  // Each row holds the values and state of the order that the operator still has, and whether the
  // buyer may go on with it. Without a payment and before the hand-over it is ended, and the
  // answer is null.
  it.each<[what: string, order: Parameters<OrderServer['hold']>, isKept: boolean]>([
    ['nobody has paid', [{ ...contract, 'MYTL-NEW-SALE-PAYMENT-SCHEMA': 'PRP' }], false],
    ['it names a payment', [{ ...contract, PAYMENT_CORRELATOR_ID: 'p1' }], true],
    ['it was handed over', [contract, 'inProgress'], true],
  ])('of an eSIM that the phone has forgotten: %s', (_what, order, isKept) => {
    // The phone is left without the order, so it learns of it only from the refusal of the new
    // one.
    server.hold(...order);
    server.before = (what) => {
      const key = 'error.order.mytl.new.sale.esim.already.has.order.in.progress';
      // the middleware adds more text to the key
      if (what.startsWith('POST'))
        refuse(400, { error: `${key}.order`, params: { orderId: 'order', orderExternalId: 'phone' } });
    };
    expect([!!outcome(sale().createOrderByESim('1234')), told]).toEqual([isKept, isKept ? [] : ['expired']]);
  });

  it('reminds of the signed contract, and no longer of the steps before', () => {
    hold({ ...contract, email_to: 'a@b.c' });
    // Plays the reminder set by an earlier step. Cancelling clears it, and the new reminder is
    // expected under the same id, so it takes the old one's place.
    let waiting: object | undefined = { id: 56789012 };
    const remind = vi.fn().mockReturnValue(of(undefined));
    // Changes the stub in place, since services that inject it share this one object. `beforeEach`
    // builds a new one for the next test.
    Object.assign(TestBed.inject(LocalNotificationService), {
      getNotificationById: () => of(waiting),
      cancelScheduledNotification: () => of((waiting = undefined)),
      generateLocalNotification: remind,
    });
    outcome(sale().uploadSign('data:,AA'));
    // Skips the first two arguments of the first call and takes the id and the time. The fake
    // clock stands still, so the time can be compared exactly.
    const [[, , id, at]] = remind.mock.calls;
    expect([id, at]).toEqual([56789012, new Date(Date.now() + 5 * MINUTE_MS)]);
  });

  it('leaves none of the buyer’s papers on the phone once he has signed', () => {
    const insert = vi.spyOn(TestBed.inject(DbService), 'insert');
    const papers = { CARD_ID_DOCUMENT_NUMBER: '000123456', DOCUMENT_TYPE: '91' };
    hold({ ...contract, ...papers, email_to: 'a@b.c' });
    // The papers lie in two places, in the order's values and in this separate draft, and signing
    // has to clear both.
    stored.set('newSaleProjectOfContract', { cardIdDocumentNumber: '000123456' });
    // Makes sure the papers were there before; otherwise their absence afterwards would prove
    // nothing.
    expect(sale().values()).toMatchObject(papers);
    outcome(sale().uploadSign('data:,AA'));
    const values = sale().values();
    expect([Object.keys(papers).filter((name) => name in values), values['email_to']]).toEqual([[], 'a@b.c']);
    // Storage is spread into pairs because a `Map` turns into an empty object in JSON. The last
    // record written to the database is searched as well.
    expect(JSON.stringify([insert.mock.lastCall, ...stored])).not.toContain('000123456');
  });

  it('still welcomes the number that the operator has made of it, and cleared away since', () => {
    // `endIfGone` keeps an order whose known end is `completed`: it restores the stored one rather
    // than forgetting it, so the greeting and the eSIM address outlive the operator's record.
    hold({ PHONE_NUMBER: '380501112233', qrUrl: 'LPA:1' }, 'completed');
    server.before = () => refuse(400, { error: 'error.product.order.not.found' });
    outcome(sale().getOrder());
    expect([sale().view(), sale().values()['qrUrl'], told]).toEqual(['greeting', 'LPA:1', []]);
  });

  it('makes room for the next one when the operator knows nothing of it any more', () => {
    hold(contract);
    server.before = () => refuse(400, { error: 'error.product.order.not.found' });
    // Nobody waits and nothing is paid, so `getOrder` forgets the order without a dialog and
    // without leading the buyer away.
    expect([outcome(sale().getOrder()), told, navigateRoot.mock.calls]).toEqual([null, [], []]);
    expect(TestBed.inject(NumberPurchaseService).isUnderWay).toBe(false);
  });

  describe('that the operator has ended', () => {
    it.each<[what: string, step: () => Observable<unknown>]>([
      ['number', () => sale().updateOrderByNumber({ id: '380501112233' })],
      ['proof', () => sale().updateOrderByRequestId('r1')],
      ['address', () => sale().updateOrderByEmail('a@b.c')],
      ['signature', () => sale().uploadSign('data:,AA')],
    ])('takes no %s: its buyer is told once, and can begin anew', (_what, step) => {
      // Both refusals run in one test, so messages and navigation are reset for each round.
      for (const error of ['error.product.order.illegal.state', 'error.product.order.not.found']) {
        told = [];
        navigateRoot.mockClear();
        hold(contract);
        // Only the operator knows of the end; the phone still believes in an open order and tries
        // the step.
        server.hold({}, 'rejected');
        // an order that was deleted cannot be loaded either
        server.before = (what) => {
          // With the illegal state the order can still be loaded and turns out rejected. With the
          // other key the load is refused too, and `endIfGone` answers with a rejected order in
          // its place.
          if (!what.startsWith('GET') || error.endsWith('found')) refuse(400, { error });
        };
        outcome(step());
        // The warning about the step is the only message: `readOrder` loads silently, so the end
        // is not told a second time.
        expect(told).toEqual([`warning ${error}`]);
        expect(navigateRoot).toHaveBeenCalledOnce();
        expect(TestBed.inject(NumberPurchaseService).isUnderWay).toBe(false);
      }
    });

    it('is told of to whoever waits for the account of a contract', async () => {
      hold(signed, 'inProgress');
      outcome(TestBed.inject(NewSaleContractService).complete());
      server.hold({}, 'rejected');
      // One interval, 30 × 1000 ms, passes before the first look. That look finds the rejection,
      // tells it, leads the buyer away once and removes the order.
      await vi.advanceTimersByTimeAsync(30_000);
      expect([told, sale().order(), navigateRoot.mock.calls.length]).toEqual([['failed'], null, 1]);
    });
  });

  it('was given up, although the answer was lost', () => {
    hold(contract);
    // The hook runs after the operator has done the work, so the order is given up there and only
    // the answer is missing. The phone must still clear its own copy and report success.
    server.after = (what) => {
      if (what === 'reject') throw { status: -1 };
    };
    expect(outcome(TestBed.inject(NewSaleEndService).reject())).toBe(true);
    expect([told, sale().order()]).toEqual([[], null]);
  });

  it('was paid for by its own payment alone: the next one is not', () => {
    hold({ ...signed, ACCOUNT_NUMBER: '300001' }, 'inProgress');
    TestBed.inject(NewSalePaymentService).expect();
    outcome(TestBed.inject(NewSaleEndService).forget());

    server.payments['p1'] = { status: 'success', transactionId: 't1' };
    const { news$ } = TestBed.inject(PaymentWatchService);
    const order = { receiver: '300001', isAccountPayment: true, purchaseType: 'wallet' } as const;
    // This news comes after `forget`, and names the same account as the next order. Settling that
    // order must still answer `DUE`, as payment `p1` was not made for it.
    news$.next({ type: 'asked', order });
    news$.next({ type: 'named', order, id: 'p1', hasPage: false });
    hold({ ...signed, ACCOUNT_NUMBER: '300001' }, 'inProgress');
    stored.set('newSaleSummary', 250);
    expect(outcome(TestBed.inject(NewSalePaymentService).settle())).toBe(NewSalePaymentState.DUE);
  });

  describe('with a contract', () => {
    // Returns a function, as the answer comes later: undefined means still waiting, true that the
    // account is there, false that the wait is over without it.
    const complete = () => {
      let isReady: boolean | undefined;
      TestBed.inject(NewSaleContractService)
        .complete()
        .subscribe((answer) => (isReady = answer));
      return () => isReady;
    };

    it('is handed over, and waits for its account', async () => {
      hold(signed);
      const isReady = complete();
      await vi.advanceTimersByTimeAsync(30_000);
      // After 30 seconds the contract was submitted and looked at once, without an account yet.
      // The next look, at 60 seconds, finds the number and ends the wait.
      expect([server.asked, isReady()]).toEqual([['submit', 'GET'], undefined]);
      server.hold({ ACCOUNT_NUMBER: '300001' }, 'inProgress');
      await vi.advanceTimersByTimeAsync(30_000);
      expect(isReady()).toBe(true);
    });

    it('waits anew with each visit, and tells once that it takes longer', async () => {
      for (const visits of [1, 2]) {
        hold(signed, 'inProgress');
        const isReady = complete();
        // Five intervals without an account end a visit with one message and one navigation. The
        // second visit gets the full five again, so the counts go from 1 to 2.
        await vi.advanceTimersByTimeAsync(5 * 30_000);
        expect([isReady(), told.length, navigateRoot.mock.calls.length]).toEqual([false, visits, visits]);
      }
      // Two visits with five looks each: 2 × 5 = 10 requests.
      expect(server.asked).toHaveLength(10);
    });

    it('ends when the operator could not do it', async () => {
      hold(signed, 'inProgress');
      const isReady = complete();
      server.hold({}, 'failed');
      // Runs well past the first look, which finds the failure, to show that the buyer is not told
      // again.
      await vi.advanceTimersByTimeAsync(5 * 30_000);
      expect([told, isReady(), sale().order()]).toEqual([['failed'], false, null]);
      // Keys may remain, but none that belongs to the sale may still have a value.
      expect([...stored.keys()].filter((key) => key.startsWith('newSale') && stored.get(key))).toEqual([]);
    });
  });

  describe('meets a sign-in and a logout', () => {
    // `isAsked` also says whether the sale is given up: signing in asks first and then rejects the
    // order, while an order that is paid or in progress is left alone without a question.
    it.each<[what: string, order: Parameters<OrderServer['hold']>, isAsked: boolean]>([
      ['nothing is paid', [contract], true],
      ['the operator works on it', [signed, 'inProgress'], false],
      [
        'it is paid',
        [{ ...contract, 'MYTL-NEW-SALE-PAYMENT-SCHEMA': 'PRP', PAYMENT_TRANSACTION_ID: 't1' }],
        false,
      ],
    ])('%s', (_what, order, isAsked) => {
      hold(...order);
      expect(outcome(TestBed.inject(NewSaleSessionService).beforeSignIn())).toBe(true);
      expect([told, server.asked.includes('reject')]).toEqual([isAsked ? ['login'] : [], isAsked]);

      // Held again, because the sign-in above may have removed the order.
      hold(...order);
      outcome(TestBed.inject(NewSaleSessionService).beforeLogout());
      // The count includes the sign-in, so it shows that the logout itself tells nothing. The
      // external id stays just when the order does.
      expect([told.length, !!stored.get('newSaleExternalId')]).toEqual([isAsked ? 1 : 0, !isAsked]);
    });

    it('is not given up when the page of a bank that was left has been answered since', () => {
      hold({ ...contract, 'MYTL-NEW-SALE-PAYMENT-SCHEMA': 'PRP' });
      const payment = TestBed.inject(NewSalePaymentService);
      payment.expect();
      const order = {
        receiver: payment.account(),
        isAccountPayment: true,
        purchaseType: 'new_wallet',
      } as const;
      TestBed.inject(PaymentWatchService).news$.next({ type: 'named', order, id: 'p1', hasPage: true });
      server.payments['p1'] = { status: 'init' };
      // The page was left while the payment was merely begun, so it counts as due and not as open.
      // That alone would allow the sale to be given up.
      expect([outcome(payment.settle()), payment.isOpen()]).toEqual([NewSalePaymentState.DUE, false]);

      server.payments['p1'] = { status: 'success', transactionId: 't1' };
      // The payment has succeeded since, so the logout has to ask for its state again and hand the
      // order over instead of rejecting it.
      outcome(TestBed.inject(NewSaleSessionService).beforeLogout());
      expect(server.asked).toContain('submit');
      expect(server.asked).not.toContain('reject');
    });

    it('is given up without a word when its owner signs out, and leaves nothing of the buyer behind', async () => {
      hold(contract);
      server.before = () => {
        throw { status: -1 };
      };
      outcome(TestBed.inject(NewSaleSessionService).beforeLogout());
      // The order is gone from the phone although the operator could not be reached. The external
      // id stays here, unlike after a rejection that went through.
      expect([told, sale().order(), !!stored.get('newSaleExternalId')]).toEqual([[], null, true]);

      hold(contract);
      server.delay = 10_000;
      // the sign-out does not wait as long as that answer takes
      TestBed.inject(NewSaleSessionService).beforeLogout().subscribe().unsubscribe();
      await vi.advanceTimersByTimeAsync(20_000);
      expect(sale().order()).toBeNull();
    });

    it('is kept for its buyer when somebody else meets it', () => {
      hold({ ...contract, PAYMENT_CORRELATOR_ID: 'p1' });
      // One registration is stored under two keys, for this sale and for another process, so the
      // test can tell that only the sale's own entry is cleared. Its late date keeps it valid.
      const registration = { id: 'r1', expirationDate: '2100-01-01' };
      stored.set('newSaleProjectOfContract', { cardIdDocumentNumber: '000123456' });
      stored.set('diiaRequestId', { numberRegistration: registration, 'new-sale': registration });
      const purchase = TestBed.inject(NumberPurchaseService);
      server.before = () => {
        // The error arrives as JSON text, which has to be parsed before `hideForeign` can
        // recognise the key.
        throw {
          status: 400,
          error: '{"error":"error.order.retrieve.mytl.new.sale.available.only.for.creator"}',
        };
      };
      outcome(sale().getOrder());
      expect([purchase.isUnderWay, sale().order(), stored.get('newSaleExternalId')]).toEqual([
        false,
        null,
        undefined,
      ]);
      // the data of the buyer are gone, but the registration of another number goes on
      expect(JSON.stringify([...stored])).not.toContain('000123456');
      expect(stored.get('diiaRequestId')).toEqual({ numberRegistration: registration, 'new-sale': null });
      // The sale was set aside rather than ended: as soon as its owner is signed in, it counts as
      // under way again.
      owner = OWNER;
      expect(purchase.isUnderWay).toBe(true);
    });
  });
});
