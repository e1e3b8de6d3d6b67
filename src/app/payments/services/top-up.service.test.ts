import { TestBed } from '@angular/core/testing';
import { NEVER, of, throwError } from 'rxjs';
import { OffersService } from '../../bonuses/services/offers.service';
import { NumberKind } from '../../bonuses/tables/rtm';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { DbService } from '../../core/storage/db.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { TopUpInitializer } from '../../core/tables/top-up-initializer';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { NetworkService } from '../../device/network.service';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { BlockService } from '../../eok/services/block.service';
import { PaymentCard } from '../tables/payment';
import { AutoPaymentOfferService } from './auto-payment-offer.service';
import { PaymentProcessService, PaymentStage } from './payment-process.service';
import { PaymentOrder, PaymentService } from './payment.service';
import { PhoneWalletService } from './phone-wallet.service';
import { ProviderPageService } from './provider-page.service';
import { TopUpPackageService } from './top-up-package.service';
import { TopUpOrder, TopUpService } from './top-up.service';

const OWNER = '671112233';
const card: PaymentCard = {
  type: 'tokenized',
  purchaseType: 'wallet',
  name: 'Card',
  lastFourDigits: '4149',
  token: 'card-1',
};
const order: TopUpOrder = {
  amount: 100,
  receiver: OWNER,
  isAccountPayment: false,
  card,
  initializer: TopUpInitializer.DEFAULT,
  relation: NumberKind.LOGIN,
};
const lost = () => throwError(() => ({ status: -1 }));
const refused = (status: number) => throwError(() => ({ status }));

describe('TopUpService', () => {
  const requestPayment = vi.fn<(payment: PaymentOrder) => unknown>();
  const readPayment = vi.fn();
  const openProviderPage = vi.fn();
  const balanceChanged = vi.fn();
  const updateBalance = vi.fn();
  const getBalanceAmount = vi.fn();
  const network = { isNetworkConnected: true };
  let stored: Map<string, unknown>;
  let failing: () => unknown;
  let topUps: TopUpService;
  let process: PaymentProcessService;

  const outcome = (result$: ReturnType<TopUpService['pay']>) => {
    let settled: unknown;
    result$.subscribe({ next: (result) => (settled = result), error: () => (settled = 'failed') });
    return settled;
  };

  beforeEach(() => {
    vi.resetAllMocks();
    vi.useFakeTimers({ toFake: ['Date'] });
    network.isNetworkConnected = true;
    stored = new Map<string, unknown>([['balance', 50.5]]);
    failing = () => of(null);
    requestPayment.mockReturnValue(of({ correlatorId: 'p1' }));
    readPayment.mockReturnValue(of({ status: 'success' }));
    openProviderPage.mockReturnValue(of(undefined));
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(stored),
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: AutoPaymentOfferService, useValue: { isWanted: () => of(false) } },
        {
          provide: BalanceService,
          useValue: { balanceChanged, getBalanceAmount, checkBalanceWithRetry: () => of(true) },
        },
        { provide: BlockService, useValue: { getBlocks: () => of({}) } },
        { provide: CachedRowWriterService, useValue: { change: () => failing(), distrust: vi.fn() } },
        {
          provide: CatalogService,
          useValue: { settings: () => ({}), isFeatureAvailable: () => true },
        },
        { provide: CountersService, useValue: { getAllowances: () => failing() } },
        { provide: DbService, useValue: { delete: () => failing() } },
        { provide: NetworkService, useValue: network },
        { provide: OffersService, useValue: { getTopUpRTM: () => failing() } },
        { provide: PaymentService, useValue: { requestPayment, readPayment } },
        { provide: PhoneWalletService, useValue: { card: { type: 'googlePay' } } },
        { provide: ProviderPageService, useValue: { openProviderPage } },
        { provide: SessionService, useValue: { getSession: () => OWNER, getParentSession: () => OWNER } },
        { provide: TopUpPackageService, useValue: { activate: () => failing() } },
        { provide: WidgetsService, useValue: { updateBalance } },
      ],
    });
    topUps = TestBed.inject(TopUpService);
    process = TestBed.inject(PaymentProcessService);
  });

  afterEach(() => vi.useRealTimers());

  it('stays paid when everything that follows fails', () => {
    failing = () => throwError(() => new Error('no'));
    expect(outcome(topUps.pay(order))).toMatchObject({ amount: 100, offer: null });
    expect(process.stage()).toBe(PaymentStage.PAID);
  });

  it.each<[who: string, change: Partial<TopUpOrder>, balance: number[]]>([
    ['the number on view', {}, [150.5]],
    ['the same, written in full', { receiver: `380${OWNER}` }, [150.5]],
    ['a friend', { receiver: '501112233' }, []],
    ['an account', { receiver: '100020003000', isAccountPayment: true }, []],
  ])('raises the balance that the phone shows only by money for it: %s', (_who, change, balances) => {
    outcome(topUps.pay({ ...order, ...change }));
    expect(balanceChanged.mock.calls.flat()).toEqual(balances);
    expect(updateBalance.mock.calls).toEqual(balances.map((balance) => [balance, `380${OWNER}`]));
  });

  it('has the figures read anew after a payment to the account of the number on view', () => {
    const result = outcome(topUps.pay({ ...order, isAccountPayment: true }));
    expect(result).toMatchObject({ isForActiveNumber: true, isInFigures: true });
    expect(balanceChanged).not.toHaveBeenCalled();
  });

  it('does not add the money to a balance that was read since the order', () => {
    readPayment.mockImplementation(() => {
      stored.set('balance', 150.5);
      return of({ status: 'success' });
    });
    expect(outcome(topUps.pay(order))).toMatchObject({ isInFigures: true });
    expect(balanceChanged).not.toHaveBeenCalled();
  });

  it.each<[what: string, answer: () => unknown, status: () => unknown, stage: string, isRemembered: boolean]>(
    [
      ['refused at once', () => refused(400), () => of(null), PaymentStage.REFUSED, false],
      ['no answer to the order', lost, () => of(null), PaymentStage.NOT_KNOWN, true],
      [
        'refused by the bank',
        () => of({ correlatorId: 'p1' }),
        () => of({ status: 'failure' }),
        'refused',
        false,
      ],
      ['pending', () => of({ correlatorId: 'p1' }), () => of({ status: 'pending' }), 'not-known', true],
      ['no status to be had', () => of({ correlatorId: 'p1' }), lost, 'not-known', true],
    ],
  )('tells a refusal from an outcome that nobody knows: %s', (_what, answer, status, stage, isRemembered) => {
    requestPayment.mockImplementation(answer);
    readPayment.mockImplementation(status);
    expect(outcome(topUps.pay(order))).toBe('failed');
    expect(process.stage()).toBe(stage);
    expect(!!process.underWay).toBe(isRemembered);
  });

  it('is refused, and can be ordered again, where the phone was offline', () => {
    network.isNetworkConnected = false;
    requestPayment.mockImplementation(lost);
    outcome(topUps.pay(order));
    expect([process.stage(), process.underWay]).toEqual([PaymentStage.REFUSED, null]);
  });

  it.each([
    ['it has grown by the money', OWNER, 150.5, 180, { balance: 150.5, hasArrived: true }],
    ['it may still grow', OWNER, 90, 20, { balance: 90, hasArrived: false }],
    ['it has not grown in time', OWNER, 90, 180, null],
    ['it cannot be read', OWNER, null, 20, 'failed'],
    ['it is not ours to read', '501112233', 150.5, 20, null],
  ])('looks into the balance for money of which nobody has told: %s', (_what, receiver, mma, wait, found) => {
    requestPayment.mockImplementation(lost);
    getBalanceAmount.mockReturnValue(of(mma && { mma, ama: 0 }));
    outcome(topUps.pay({ ...order, receiver }));
    vi.advanceTimersByTime(wait * 1000);
    let settled: unknown;
    topUps.findMoney().subscribe({ next: (money) => (settled = money), error: () => (settled = 'failed') });
    expect([settled, topUps.isBusy()]).toEqual([found, false]);
  });

  it.each([
    ['a moment ago', 20, 'not-known'],
    ['long ago', 180, 'none'],
  ])('remembers a card that was charged when the app was closed %s', (_when, wait, stage) => {
    requestPayment.mockReturnValue(NEVER);
    topUps.pay(order).subscribe();
    vi.advanceTimersByTime(wait * 1000);
    process.resume().subscribe({ error: () => undefined });
    expect(process.stage()).toBe(stage);
  });

  it('asks for the same payment again, and shows its page again to who has not answered there', () => {
    requestPayment.mockReturnValue(of({ correlatorId: 'p1', pointOfInteraction: { href: 'https://pay' } }));
    readPayment.mockReturnValue(of({ status: 'init' }));
    outcome(topUps.pay(order));
    readPayment.mockReturnValueOnce(of({ status: 'init' })).mockReturnValue(of({ status: 'success' }));
    expect(outcome(topUps.checkAgain())).toMatchObject({ amount: 100 });
    expect([openProviderPage.mock.calls.length, requestPayment.mock.calls.length]).toEqual([2, 1]);
    expect(process.underWay).toBeNull();
  });

  it.each([
    ['success', false, 'paid'],
    ['pending', true, 'not-known'],
    ['failure', true, 'none'],
    ['init', true, 'none'],
    // the bank has not begun, and nobody has to answer it
    ['init', false, 'not-known'],
  ])(
    'after a restart a payment with the status %s (page: %s) leaves the drawer at "%s"',
    (status, hasPage, stage) => {
      const startedAt = Date.now() - 60_000;
      stored.set('paymentUnderWay', {
        id: 'p1',
        purchaseType: 'wallet',
        amount: 100,
        receiver: OWNER,
        hasPage,
        startedAt,
      });
      readPayment.mockReturnValue(of({ status }));
      const result = outcome(topUps.resume());
      expect(process.stage()).toBe(stage);
      if (stage === 'paid') expect(result).toMatchObject({ amount: 100, isInFigures: true });
      expect(requestPayment).not.toHaveBeenCalled();
    },
  );
});
