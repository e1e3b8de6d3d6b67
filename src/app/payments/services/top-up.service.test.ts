/*
 * Runs whole top-ups through `TopUpService` with the real payment process and open payments behind
 * it, while servers, widgets and drawers are stubs and storage is a plain `Map`. Each test sets
 * what the order, its status and the balance answer, lets `outcome` subscribe, and then compares
 * the result, the stage and what is still held as open. The stubs answer synchronously, so a
 * result can be read right after the call. The spies and the storage are shared by the tests and
 * set up anew before each one. Many cases rest on one sum: a balance of 50.5 and a top-up of 100
 * make 150.5.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { NEVER, of, throwError } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { OrderFollowUpService } from '../../core/orders/order-follow-up.service';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { PaymentCard } from '../../core/tables/payment';
import { NumberKind } from '../../core/tables/rtm';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { AutoPaymentOfferService } from './auto-payment-offer.service';
import { OpenPaymentsService, isFresh } from './open-payments.service';
import { PaymentProcessService, PaymentStage } from './payment-process.service';
import { PaymentOrder, PaymentService } from './payment.service';
import { PhoneWalletService } from './phone-wallet.service';
import { ProviderPageService } from './provider-page.service';
import { TopUpGiftService } from './top-up-gift.service';
import { TopUpPackageService } from './top-up-package.service';
import { TopUpOrder, TopUpService } from './top-up.service';

const OWNER = '671112233';
const FRIEND = '501112233';
const card: PaymentCard = {
  type: 'tokenized',
  purchaseType: 'wallet',
  name: 'Card',
  lastFourDigits: '4149',
  token: 'card-1',
};
/**
 * The plain case that the tests vary by spreading changes over it: the payer's own number, a saved
 * card and the default initializer, so neither the wallet nor a package takes part.
 */
const order: TopUpOrder = {
  amount: 100,
  receiver: OWNER,
  isAccountPayment: false,
  card,
  initializer: TopUpInitializer.DEFAULT,
  relation: NumberKind.LOGIN,
};
/**
 * A request that may have reached the server although no answer came back. With `isUnsent` added,
 * as in one row below, the same status counts as a refusal.
 */
const lost = () => throwError(() => ({ status: -1 }));
const fails = (failure: object) => throwError(() => failure);
const refused = (status: number) => fails({ status });
/**
 * The order is accepted and has an id, so its status can be asked for through `readPayment`. After
 * `lost` there is no id to ask with.
 */
const named = () => of({ correlatorId: 'p1' });

describe('TopUpService', () => {
  const requestPayment = vi.fn<(payment: PaymentOrder) => unknown>();
  const readPayment = vi.fn();
  const openProviderPage = vi.fn();
  const balanceChanged = vi.fn();
  const updateBalance = vi.fn();
  const getBalanceAmount = vi.fn();
  const askAgain = vi.fn();
  // What the app has stored. Tests write to it in the middle of a payment to play a balance that
  // was loaded meanwhile, or delete from it to play a sign-out.
  let stored: Map<string, unknown>;
  // The stubs call this anew on every use, so a test can make the follow-up work fail after the
  // module has been configured.
  let failing: () => unknown;
  let topUps: TopUpService;
  let open: OpenPaymentsService;
  let process: PaymentProcessService;

  // Gives the result, or 'failed' for an error. It stays undefined if the top-up completes without
  // a value, as when the payer prefers to wait, or has not ended by the time of return.
  const outcome = (result$: ReturnType<TopUpService['pay']>) => {
    let settled: unknown;
    result$.subscribe({ next: (result) => (settled = result), error: () => (settled = 'failed') });
    return settled;
  };

  beforeEach(() => {
    // Must come before the defaults below, as it also drops the return values that they set.
    vi.resetAllMocks();
    // Fakes the clock alone. Advancing the time moves `Date.now()`, on which the age of a payment
    // depends, and leaves real timers as they are.
    vi.useFakeTimers({ toFake: ['Date'] });
    stored = new Map<string, unknown>([['balance', 50.5]]);
    failing = () => of(null);
    requestPayment.mockReturnValue(of({ correlatorId: 'p1' }));
    readPayment.mockReturnValue(of({ status: 'success' }));
    openProviderPage.mockReturnValue(of(undefined));
    // By default the balance cannot be read, so it proves nothing about a payment unless a test
    // supplies a figure.
    getBalanceAmount.mockImplementation(lost);
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(stored),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: AutoPaymentOfferService, useValue: { isWanted: () => of(false) } },
        {
          provide: BalanceService,
          useValue: {
            balanceChanged,
            getBalanceAmount,
            checkBalanceWithRetry: () => of(true),
            lastSeen: { amount: 50.5, at: Date.now() },
          },
        },
        { provide: BlockService, useValue: { getBlocks: () => of({}) } },
        { provide: CachedRowWriterService, useValue: { change: () => failing(), distrust: () => undefined } },
        {
          provide: CatalogService,
          useValue: { settings: () => ({}), isFeatureAvailable: () => true },
        },
        { provide: CountersService, useValue: { renew: () => failing() } },
        { provide: OrderFollowUpService, useValue: { follow: vi.fn(), watch: () => NEVER } },
        { provide: OrderWordsService, useValue: { askAgain } },
        { provide: TopUpGiftService, useValue: { find: () => failing() } },
        { provide: PaymentService, useValue: { requestPayment, readPayment } },
        { provide: PhoneWalletService, useValue: { card: { type: 'googlePay' } } },
        { provide: ProviderPageService, useValue: { openProviderPage } },
        { provide: SessionService, useValue: { getSession: () => OWNER, getParentSession: () => OWNER } },
        { provide: TopUpPackageService, useValue: { activate: () => failing() } },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        { provide: WidgetsService, useValue: { updateBalance } },
        {
          provide: WordingService,
          useValue: { find: (key: string) => (key === 'EXPIRED_CARD' ? { link: 'No' } : undefined) },
        },
      ],
    });
    // All three come from one injector, so `open` and `process` show the very state that `topUps`
    // works on.
    topUps = TestBed.inject(TopUpService);
    open = TestBed.inject(OpenPaymentsService);
    process = TestBed.inject(PaymentProcessService);
  });

  afterEach(() => vi.useRealTimers());

  // The check runs before the card or wallet is used: `charge` throws `NothingDueError` on false,
  // which arrives here as 'failed'.
  it('sends no money for what has ended while the drawer stood open', () => {
    expect(outcome(topUps.pay({ ...order, isStillDue: () => of(false) }))).toBe('failed');
    expect(requestPayment).not.toHaveBeenCalled();
  });

  it('stays paid when everything that follows fails', () => {
    // From here on the counters, the gift search and the change of cached rows all end in errors.
    // The money has been taken by then, so the result must still arrive, just without an offer.
    failing = () => throwError(() => new Error('no'));
    expect(outcome(topUps.pay(order))).toMatchObject({ amount: 100, offer: null });
    expect(process.stage()).toBe(PaymentStage.PAID);
  });

  // The last column lists the balances to be announced: 50.5 + 100 = 150.5 for the number on view,
  // in either spelling, and none for money that goes elsewhere.
  it.each<[who: string, change: Partial<TopUpOrder>, balance: number[]]>([
    ['the number on view', {}, [150.5]],
    ['the same, written in full', { receiver: `380${OWNER}` }, [150.5]],
    ['a friend', { receiver: FRIEND }, []],
    ['an account', { receiver: '100020003000', isAccountPayment: true }, []],
  ])('raises the balance that the phone shows only by money for it: %s', (_who, change, balances) => {
    outcome(topUps.pay({ ...order, ...change }));
    // Flattening turns the calls into a list of balances, so an empty list also demands that there
    // was no call.
    expect(balanceChanged.mock.calls.flat()).toEqual(balances);
    expect(updateBalance.mock.calls).toEqual(balances.map((balance) => [balance, `380${OWNER}`]));
  });

  // The receiver matches the number on view, yet the amount is not added to the balance: for an
  // account payment `isInFigures` is true from the start, which leads to a refresh instead.
  it('has the figures read anew after a payment to the account of the number on view', () => {
    const result = outcome(topUps.pay({ ...order, isAccountPayment: true }));
    expect(result).toMatchObject({ isForActiveNumber: true, isInFigures: true });
    expect(balanceChanged).not.toHaveBeenCalled();
  });

  it('does not add the money to a balance that was read since the order', () => {
    // The balance changes between the order and its status. `charge` noted 50.5 before, `follow`
    // finds 150.5, and the difference means that the money may be counted already. Adding it again
    // would show 250.5.
    readPayment.mockImplementation(() => {
      stored.set('balance', 150.5);
      return of({ status: 'success' });
    });
    expect(outcome(topUps.pay(order))).toMatchObject({ isInFigures: true });
    expect(balanceChanged).not.toHaveBeenCalled();
  });

  // Columns: the answer to the order, the answer about its status, the stage, and whether the
  // payment stays on record. A refusal frees the receiver for another try, while an unknown
  // outcome keeps the payment, since a second one could charge the payer twice. A server error
  // counts as a refusal here because its code has an entry in the wording stub.
  it.each<[what: string, answer: () => unknown, status: () => unknown, stage: string, isHeld: boolean]>([
    ['refused at once', () => refused(400), () => of(null), 'refused', false],
    ['a phone without a connection', () => fails({ status: -1, isUnsent: true }), lost, 'refused', false],
    [
      'a broken server that has words for it',
      () => fails({ status: 500, error: '{"code":"EXPIRED_CARD"}' }),
      lost,
      'refused',
      false,
    ],
    ['no answer to the order', lost, () => of(null), 'not-known', true],
    ['refused by the bank', named, () => of({ status: 'failure' }), 'refused', false],
    ['pending', named, () => of({ status: 'pending' }), 'not-known', true],
    ['no status to be had', named, lost, 'not-known', true],
  ])('tells a refusal from an outcome that nobody knows: %s', (_what, answer, status, stage, isHeld) => {
    requestPayment.mockImplementation(answer);
    readPayment.mockImplementation(status);
    expect(outcome(topUps.pay(order))).toBe('failed');
    expect(process.stage()).toBe(stage);
    expect(!!open.find(OWNER, false)).toBe(isHeld);
  });

  it.each([
    ['no answer to the order', lost, lost],
    ['pending', named, () => of({ status: 'pending' })],
  ])('looks at the balance for money of which nobody has told: %s', (_what, answer, status) => {
    requestPayment.mockImplementation(answer);
    readPayment.mockImplementation(status);
    // The balance was 50.5 before the order, so 150.5 is exactly the missing 100. That settles the
    // payment as paid, and its record goes.
    getBalanceAmount.mockReturnValue(of({ mma: 150.5, ama: 0 }));
    expect(outcome(topUps.pay(order))).toMatchObject({ amount: 100, balance: 150.5, isInFigures: true });
    expect(open.find(OWNER, false)).toBeUndefined();
  });

  describe('while a payment has no outcome yet', () => {
    const balance = (mma: number) => getBalanceAmount.mockReturnValue(of({ mma, ama: 0 }));
    // Clears the earlier calls first, so that the count tells whether this second attempt has sent
    // an order. The new id keeps its answer apart from that of the first.
    const payAgain = (change: Partial<TopUpOrder> = {}) => {
      requestPayment.mockClear().mockReturnValue(of({ correlatorId: 'p2' }));
      return outcome(topUps.pay({ ...order, ...change }));
    };

    // An open payment stands in the way of its own receiver alone. The third number is paid at
    // once, though two others still wait.
    it('lets other receivers have their money at once, and holds both payments', () => {
      requestPayment.mockImplementation(lost);
      balance(50.5);
      outcome(topUps.pay(order));
      outcome(topUps.pay({ ...order, receiver: FRIEND }));
      expect([open.find(OWNER, false)?.amount, open.find(FRIEND, false)?.amount]).toEqual([100, 100]);
      expect(payAgain({ receiver: '931112233' })).toMatchObject({ amount: 100 });
    });

    const pending = () => of({ status: 'pending' });
    const unknown = () => refused(404);
    type Status = typeof pending | typeof unknown | null;
    // `status` is null if the order itself got no answer. `mma` is the balance at the second
    // attempt, and `wait` the seconds between both. After 20 seconds the payer has to wait, after
    // 180 he is asked, but a balance of 150.5 ends the matter in either case.
    it.each<[what: string, receiver: string, status: Status, mma: number, wait: number, end: string]>([
      ['a moment ago', FRIEND, null, 0, 20, 'waits'],
      ['nobody can be asked', FRIEND, null, 0, 180, 'asks the payer'],
      ['its bank is still thinking', FRIEND, pending, 0, 180, 'asks the payer'],
      ['its provider does not know it now', FRIEND, unknown, 0, 180, 'asks the payer'],
      ['nor does he, but its money has come', OWNER, unknown, 150.5, 180, 'is paid already'],
      ['its money has come', OWNER, null, 150.5, 20, 'is paid already'],
      ['its money has not come in time', OWNER, null, 50.5, 180, 'asks the payer'],
    ])('the same receiver %s', (_what, receiver, status, mma, wait, end) => {
      // A row with a status needs an order that got an id, or nobody could be asked about it.
      requestPayment.mockImplementation(status ? named : lost);
      readPayment.mockImplementation(status ?? lost);
      balance(50.5);
      outcome(topUps.pay({ ...order, receiver }));
      // The first attempt saw 50.5 and stayed open. This is what the second attempt finds.
      balance(mma);
      vi.advanceTimersByTime(wait * 1000);
      askAgain.mockReturnValue(of(false));
      const result = payAgain({ receiver });
      const isSent = requestPayment.mock.calls.length > 0;
      // The question is looked at first: a payer who declines leaves the result undefined, which
      // the last branch would take for a paid one.
      const seen = askAgain.mock.calls.length
        ? 'asks the payer'
        : result === 'failed'
          ? 'waits'
          : 'is paid already';
      // No row expects 'pays', so an order sent without the payer's consent fails the test.
      expect(isSent ? 'pays' : seen).toBe(end);
      if (end !== 'asks the payer') return;
      // The same situation with a yes: now exactly one order goes out, as `payAgain` has cleared
      // the count.
      askAgain.mockReturnValue(of(true));
      payAgain({ receiver });
      expect(requestPayment).toHaveBeenCalledTimes(1);
    });

    it('does not take its late money for that of the next one', () => {
      requestPayment.mockImplementation(lost);
      balance(50.5);
      outcome(topUps.pay(order));
      // Long enough for the payer to be asked. A moment after the first payment, the second would
      // be turned away without a question.
      vi.advanceTimersByTime(180_000);
      askAgain.mockReturnValue(of(true));
      outcome(topUps.pay(order));
      expect(requestPayment).toHaveBeenCalledTimes(2);
      // Both payments started from 50.5, and only 100 has come. It may belong to the first, so it
      // must not prove the second one paid.
      balance(150.5);
      expect(outcome(topUps.checkAgain())).toBe('failed');
      expect(process.stage()).toBe(PaymentStage.NOT_KNOWN);
    });

    it('may still come when the clock is put back while its card stands', () => {
      requestPayment.mockImplementation(lost);
      balance(50.5);
      outcome(topUps.pay(order));
      // The payment now seems to have begun an hour in the future. Its age must not make it look
      // too old to succeed.
      vi.setSystemTime(Date.now() - 3_600_000);
      outcome(topUps.checkAgain());
      expect(isFresh(process.payment()!)).toBe(true);
    });

    it('is not paid again when its money comes while the payer is asked', () => {
      requestPayment.mockImplementation(lost);
      balance(50.5);
      outcome(topUps.pay(order));
      vi.advanceTimersByTime(180_000);
      // The money arrives while the question is on the screen. The yes is therefore not enough:
      // the balance has to be looked at once more before anything is sent, and the earlier payment
      // is then taken over as paid.
      askAgain.mockImplementation(() => {
        balance(150.5);
        return of(true);
      });
      expect(payAgain()).toMatchObject({ balance: 150.5 });
      expect(requestPayment).not.toHaveBeenCalled();
    });

    // An hour is twenty times the 180 seconds after which other payers are asked. For this
    // initializer time does not open the way: the second attempt fails with neither a question nor
    // an order.
    it('pays for a new number once, however long its bank thinks', () => {
      const sale = { receiver: '100020003000', isAccountPayment: true, initializer: 'new-sale-prp' };
      readPayment.mockReturnValue(of({ status: 'pending' }));
      outcome(topUps.pay({ ...order, ...sale }));
      vi.advanceTimersByTime(3_600_000);
      expect(payAgain(sale)).toBe('failed');
      expect([askAgain, requestPayment].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
    });

    it('knows of it also when the app was closed before the answer, or its subscriber has signed out', () => {
      // The order never gets its answer, as if the app were closed meanwhile. The record must
      // exist before the request ends, hence the empty id.
      requestPayment.mockReturnValue(NEVER);
      topUps.pay(order).subscribe();
      // The receiver and the kind of purchase have to be found without these details. The amount
      // must not be left in the rest of the storage, which the search for ':100' checks.
      stored.delete('openOrderDetails');
      expect(open.find(OWNER, false)).toMatchObject({ id: '', purchaseType: 'wallet' });
      expect(JSON.stringify([...stored])).not.toContain(':100');
    });
  });

  it('belongs to who has begun it, also when the answer comes after he has signed out', () => {
    const owner = vi.spyOn(TestBed.inject(TokenService), 'owner', 'get').mockReturnValue(OWNER);
    // Another subscriber signs in while the order is under way. The record gets the id from the
    // late answer but must keep the owner from the start, or the payment would show up for the
    // wrong person.
    requestPayment.mockImplementation(() => {
      owner.mockReturnValue(FRIEND);
      return named();
    });
    readPayment.mockReturnValue(of({ status: 'pending' }));
    outcome(topUps.pay(order));
    expect(stored.get('openOrders')).toMatchObject([{ owner: OWNER, trace: { id: 'p1' } }]);
  });

  it('shows its page again to who has not answered there, and lets go of it with the drawer', () => {
    requestPayment.mockReturnValue(of({ correlatorId: 'p1', pointOfInteraction: { href: 'https://pay' } }));
    readPayment.mockReturnValue(of({ status: 'init' }));
    outcome(topUps.pay(order));
    expect(process.stage()).toBe(PaymentStage.UNANSWERED);
    // The first read still finds the payer undecided, so the page opens a second time, and the
    // next read finds the payment done. Two pages for one order show that he was not charged anew.
    readPayment.mockReturnValueOnce(of({ status: 'init' })).mockReturnValue(of({ status: 'success' }));
    expect(outcome(topUps.checkAgain(true))).toMatchObject({ amount: 100 });
    expect([openProviderPage.mock.calls.length, requestPayment.mock.calls.length]).toEqual([2, 1]);

    readPayment.mockReturnValue(of({ status: 'init' }));
    outcome(topUps.pay(order));
    // Another drawer opens and finds the unanswered payment. It is not paid, so there is nothing
    // to resume, and afterwards it no longer holds up the receiver.
    outcome(topUps.resume(OWNER, false, TopUpInitializer.DEFAULT));
    expect(open.find(OWNER, false)).toBeUndefined();
  });
});
