/*
 * Exercises the auto-payment facade and the services behind it, with the middleware and the
 * neighbouring services replaced by fakes. A test puts the wizard's choice into `data`, sets what
 * the middleware holds in `stored` and how it answers a change in `change`, then calls the facade.
 * The result is judged by the requests that the transporter has recorded and by `page`, the page
 * on top of the drawer. All of this is shared between the tests, so `beforeEach` has to put it
 * back before building a new injector.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, Subject, firstValueFrom, of, throwError } from 'rxjs';
import { AddonsPresentationService } from '../../addons/services/addons-presentation.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { StatisticService } from '../../core/account/statistic.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { ORDER_FOLLOWERS, OrderFollowers } from '../../core/orders/order-follower';
import { OrderWordsService } from '../../core/orders/order-words.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { OrderKind } from '../../core/tables/orders';
import { PaymentCard } from '../../core/tables/payment';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { LanguageService } from '../../device/appearance/language.service';
import { PpmService } from '../../diagnostics/services/ppm.service';
import { AutoPaymentDataService } from '../../payments/services/auto-payment-data.service';
import { PaymentPresentationService } from '../../payments/services/payment-presentation.service';
import { PaymentService } from '../../payments/services/payment.service';
import { PhoneWalletService } from '../../payments/services/phone-wallet.service';
import { ProviderPageService } from '../../payments/services/provider-page.service';
import {
  AutoPaymentModalType as Kind,
  AutoPaymentParam,
  AutoPaymentRule,
} from '../../payments/tables/auto-payment';
import { AutoPaymentDrawerService } from './auto-payment-drawer.service';
import { AutoPaymentFacadeService } from './auto-payment-facade.service';
import { AutoPaymentFollowerService } from './auto-payment-follower.service';

const OWNER = '380671112233';
const MUM = '380501112233';
/**
 * The query that asks for all that the owner has set up. A request for a single number has the
 * receiver added behind it.
 */
const OF_OWNER = `?portalAccountId=${OWNER}`;
const card: PaymentCard = {
  type: 'tokenized',
  purchaseType: 'wallet',
  name: 'Card',
  lastFourDigits: '5375 **** **** 1234',
  token: 'card-1',
};
const wallet: PaymentCard = { ...card, type: 'googlePay', purchaseType: 'google_pay', token: '' };
/**
 * The day is the id unless given, so `fixed(7)` is a rule for the 7th with 100. Tests rely on that
 * to make a stored rule equal to a choice of day 7 and amount '100'.
 */
const fixed = (id: number, dayOfTheMonth = id): AutoPaymentRule => ({
  id,
  ruleType: 'REGULAR',
  cycle: { cycleType: 'DAY_OF_MONTH', dayOfTheMonth },
  amount: { amountType: 'FIXED', fixedValue: '100' },
  status: 'ACTIVE',
  reason: '',
});
const byPlan: AutoPaymentRule = {
  id: 99,
  ruleType: 'REGULAR',
  cycle: { cycleType: 'DAY_BEFORE_PAYMENT' },
  amount: { amountType: 'RATE_PLAN' },
  status: 'ACTIVE',
};
/**
 * `changes` replaces whole fields, as it is spread last: with `{ paymentMethod: { id: 'card-0' }
 * }` the name and the payment system are gone as well.
 */
const setup = (rules: AutoPaymentRule[], changes: Partial<AutoPaymentParam> = {}): AutoPaymentParam => ({
  id: 's1',
  receiverMsisdn: OWNER,
  paymentMethod: { id: 'card-1', name: 'Card', paymentSystem: { id: 121, name: 'Visa' } },
  portalAccount: { id: OWNER, isOwner: true },
  rules,
  ...changes,
});

describe('AutoPaymentFacadeService', () => {
  const transporter = new FakeTransporter();
  const explain = vi.fn();
  const explainEnd = vi.fn();
  const tellEnd = vi.fn();
  const getCards = vi.fn();
  const getPaymentStatus = vi.fn();
  const readPayment = vi.fn();
  const confirmWallet = vi.fn();
  const packageState = vi.fn();
  const setStatistic = vi.fn();
  let followers: OrderFollowers;
  let stored: AutoPaymentParam[];
  // Called for each request other than a GET, payments included. Being a function, it can give one
  // answer after another or alter `stored` at the moment an order arrives.
  let change: () => unknown;
  let data: AutoPaymentDataService;
  let facade: AutoPaymentFacadeService;
  let page: Kind | undefined;

  const changes = () => transporter.calls.filter(({ method }) => method !== 'GET');
  // Keeps only the query of each GET, in the order of sending, which is enough to tell whose rules
  // were asked for.
  const reads = () =>
    transporter.calls
      .filter(({ method }) => method === 'GET')
      .map(({ request }) => request.url.match(/\?.*/)?.[0]);
  // Reads the result right after subscribing, so it suits only answers that settle synchronously.
  // 'nothing' means that neither a value nor an error has come yet. Where a follower is loaded
  // through a promise, tests await `firstValueFrom` instead.
  const outcome = (answer$: ReturnType<AutoPaymentFacadeService['createAutoPayment']>) => {
    let settled: unknown = 'nothing';
    answer$.subscribe({ next: (answer) => (settled = answer), error: () => (settled = 'failed') });
    return settled;
  };

  beforeEach(() => {
    // Takes away the return values of the mocks too, so the defaults below have to be set again
    // after it, and a test may override them freely.
    vi.resetAllMocks();
    explainEnd.mockReturnValue(of(undefined));
    // Providers hold this very object. A test that needs a follower must add to it with
    // `Object.assign`; a new object assigned later would not reach the services.
    followers = {};
    transporter.calls.length = 0;
    stored = [];
    change = () => ({});
    // Looks at `stored` and `change` only when a request comes, so tests can set them after the
    // services exist. An empty list is answered with 404, not with an empty array. The copy keeps
    // the code under test from altering the fixtures through the answer.
    transporter.answer = ({ method }) => {
      if (method !== 'GET') return change();
      return stored.length ? structuredClone(stored) : refuse(404);
    };
    packageState.mockReturnValue({ id: null });
    setStatistic.mockReturnValue(of(true));
    getCards.mockReturnValue(of([card]));
    confirmWallet.mockReturnValue(of('wallet-token'));
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        provideMemoryStorage(new Map()),
        provideTranslateService(),
        {
          provide: AddonsPresentationService,
          useValue: { getServices: () => of(null), findServiceByType: vi.fn() },
        },
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        {
          provide: CatalogService,
          useValue: { settings: () => ({}), links: () => ({}), isFeatureAvailable: () => true },
        },
        { provide: ErrorToasterService, useValue: { explain } },
        {
          provide: OrderWordsService,
          useValue: { askAgain: () => of(false), explain: explainEnd, tell: tellEnd },
        },
        { provide: ORDER_FOLLOWERS, useValue: followers },
        { provide: LanguageService, useValue: { isEnglishLanguage: () => false } },
        { provide: MarketingCategoryService, useValue: { get: () => of({ schema: 'PRP' }) } },
        { provide: PaymentPresentationService, useValue: { getPaymentCards: () => of([card]) } },
        { provide: PaymentService, useValue: { getPaymentCards: getCards, getPaymentStatus, readPayment } },
        { provide: PhoneWalletService, useValue: { confirm: confirmWallet } },
        { provide: PpmService, useValue: { get: () => of(packageState()) } },
        { provide: ProviderPageService, useValue: { openProviderPage: () => of(undefined) } },
        {
          provide: RelatedPartyService,
          useValue: { getParentData: () => of({ relatedParty: [{ id: OWNER, text: 'My number' }] }) },
        },
        {
          provide: SessionService,
          useValue: { getParentSession: () => OWNER, getSession: () => OWNER, isParentSession: true },
        },
        { provide: StatisticService, useValue: { set: setStatistic } },
      ],
    });
    data = TestBed.inject(AutoPaymentDataService);
    facade = TestBed.inject(AutoPaymentFacadeService);
    page = undefined;
    // Subscribed before a test acts, so `page` follows the drawer from the start. It is undefined
    // when the drawer has no page or its last page is no confirmation.
    TestBed.inject(AutoPaymentDrawerService)
      .observeOnPages()
      .subscribe((pages) => (page = pages.at(-1)?.confirmationPage));
    // The choice most tests start from: a prepaid owner who pays by card. No kind of amount is
    // set, which leads to a rule by the price of the plan.
    Object.assign(data, { selectedPhone: { id: OWNER }, isPRP: true, paymentCard: card });
  });

  it('sends a rule by the price of the plan without the day and the amount that were chosen before', () => {
    // Left over from a choice of a fixed amount. Neither value may show up in the rule, as its
    // cycle and amount follow from the plan.
    Object.assign(data, { dayOfMonth: 15, amountValue: '200' });
    expect(outcome(facade.createAutoPayment())).toEqual({});
    expect(transporter.last).toMatchObject({ method: 'POST', request: { phone: OWNER } });
    // Compares the whole body, so a day, an amount or the name of the payment system would make it
    // fail. Most other tests use `toMatchObject`, which lets further fields pass.
    expect(transporter.last.request.body).toEqual({
      receiverMsisdn: OWNER,
      paymentMethod: { id: 'card-1', name: 'Card', paymentSystem: { id: 121 } },
      portalAccount: { id: OWNER },
      rules: [
        {
          ruleType: 'REGULAR',
          cycle: { cycleType: 'DAY_BEFORE_PAYMENT' },
          amount: { amountType: 'RATE_PLAN' },
        },
      ],
    });
    expect(page).toBe(Kind.ORDER_ACCEPTED);
  });

  it('has stored the rule even when the statistic is never answered', () => {
    // Were the order to wait for the statistic, `outcome` would give 'nothing' here.
    setStatistic.mockReturnValue(NEVER);
    expect(outcome(facade.createAutoPayment())).toEqual({});
  });

  it('shows no success for an order that has not left', () => {
    // An answer of null stands for an order that was not sent. It has to end as a failure, since
    // passing it on would look like the null that asks for consent to another card.
    change = () => null;
    expect(outcome(facade.createAutoPayment())).toBe('failed');
    expect(page).toBeUndefined();
    expect(explain).toHaveBeenCalledOnce();
  });

  it('explains a refused rule on a page of its own', () => {
    change = () => refuse(400);
    expect(outcome(facade.createAutoPayment())).toBe('failed');
    expect(page).toBe(Kind.RULES_LIMIT_DIRECT_DEBIT);
  });

  it('adds a rule to what the owner has set up, and leaves alone what a friend has', () => {
    // The friend's setup comes first in the list and tops up the same number, so taking the first
    // match for the receiver would change the wrong one.
    const friends = setup([fixed(1)], { id: 's0', portalAccount: { id: '380509998877', isOwner: false } });
    stored = [friends, setup([fixed(2)])];
    Object.assign(data, { amountType: 'FIXED', amountValue: '300', dayOfMonth: 5 });
    outcome(facade.createAutoPayment());
    // A change sends the full list of rules: the one for the 2nd as it was stored, then the new
    // one for the 5th. Leaving out the old one would fail, as arrays must agree in length.
    expect(transporter.last.request.params).toMatchObject({
      id: 's1',
      rules: [fixed(2), { cycle: { dayOfTheMonth: 5 }, amount: { fixedValue: '300' } }],
    });
  });

  it('sends what was agreed to, though the subscriber has begun something else before the list had come', () => {
    const list = new Subject<AutoPaymentParam[]>();
    // Holds back the list of existing rules, so the order is still waiting when the choice is
    // reset. The amount of 200 and the owner's number must have been taken before that.
    vi.spyOn(transporter, 'of').mockReturnValueOnce(list);
    Object.assign(data, { amountType: 'FIXED', amountValue: '200', dayOfMonth: 15 });
    facade.createAutoPayment().subscribe();
    data.resetData();
    list.next([]);
    list.complete();
    expect(transporter.last.request.body).toMatchObject({
      receiverMsisdn: OWNER,
      rules: [{ amount: { fixedValue: '200' } }],
    });
  });

  it('does not order the same rule again when only the answer was lost', async () => {
    Object.assign(followers, {
      [OrderKind.AUTO_PAYMENT]: () => Promise.resolve(AutoPaymentFollowerService),
    });
    Object.assign(data, { amountType: 'FIXED', amountValue: '100', dayOfMonth: 7 });
    // The order may have been carried out though its answer is lost. The first attempt finds no
    // such rule and ends as not known; once `stored` has the rule for the 7th with 100, the second
    // one ends well without sending anything, which leaves one change in all.
    change = () => refuse(-1);
    const create = () => firstValueFrom(facade.createAutoPayment()).catch(() => 'failed');
    expect(await create()).toBe('failed');
    expect(explainEnd.mock.lastCall?.[1]).toEqual({ state: 'not-known' });
    stored = [setup([fixed(7)])];
    expect(await create()).toEqual({});
    expect(page).toBe(Kind.ORDER_ACCEPTED);
    expect(changes()).toHaveLength(1);
  });

  // Same day and amount as the choice below, so ordering it again means waking it up, and its
  // presence alone proves nothing.
  const asleep: AutoPaymentRule = { ...fixed(7), status: 'INACTIVE' };
  const ofFriend = { portalAccount: { id: MUM, isOwner: false } };
  // Each row gives the rules before the order, the setups after it and the end expected. In the
  // first row the rule is still INACTIVE and only its reason has changed, which is enough to count
  // as success. The third has the right rule but another card, the fourth the right rule under an
  // account that is not the owner's; neither proves that this order went through.
  it.each([
    ['a rule that woke up', [asleep], [setup([{ ...asleep, reason: 'Запит на активацію відправлено' }])], {}],
    ['a rule that still sleeps', [asleep], [setup([asleep])], 'failed'],
    ['a card that is not taken', [fixed(7)], [setup([fixed(7)], { paymentMethod: { id: 'old' } })], 'failed'],
    ['the same rule of a friend', [], [setup([fixed(7)], ofFriend)], 'failed'],
  ])('learns from %s what became of a lost order', async (_what, before, after, end) => {
    Object.assign(followers, {
      [OrderKind.AUTO_PAYMENT]: () => Promise.resolve(AutoPaymentFollowerService),
    });
    Object.assign(data, { amountType: 'FIXED', amountValue: '100', dayOfMonth: 7 });
    stored = before.length ? [setup(before)] : [];
    // The list changes only as the order arrives, so a look before it finds `before` and a look
    // after it finds `after`, while the answer itself is lost.
    change = () => {
      stored = after;
      return refuse(-1);
    };
    expect(await firstValueFrom(facade.createAutoPayment()).catch(() => 'failed')).toEqual(end);
  });

  it.each([
    ['a drawer', 1, [1, 0]],
    ['a toaster, once the drawer is closed', 0, [0, 1]],
  ])('tells in %s that nobody knows what became of a removal', (_where, visit, told) => {
    const drawer = TestBed.inject(AutoPaymentDrawerService);
    // The first read gives 1 and later ones give `visit`. An equal number means that the same
    // drawer is still open, so the message goes there; 0 means it was closed meanwhile, and a
    // toaster has to tell it.
    vi.spyOn(drawer, 'visit', 'get').mockReturnValueOnce(1).mockReturnValue(visit);
    Object.assign(data, {
      selectedAutoPaymentParam: setup([fixed(1), byPlan]),
      selectedAutoPaymentRule: fixed(1),
    });
    change = () => refuse(-1);
    facade.deleteAutoPayment(false).subscribe({ error: () => undefined });
    expect([explainEnd, tellEnd].map(({ mock }) => mock.calls.length)).toEqual(told);
  });

  it('asks before the whole setup is paid from another card', () => {
    stored = [setup([fixed(1)], { paymentMethod: { id: 'card-0' } })];
    // Null, not a failure: the setup is paid from card-0 and card-1 was chosen, which would move
    // the rule already there to the new card too. Nothing is sent until the call with `false`
    // skips the question.
    expect(outcome(facade.createAutoPayment())).toBeNull();
    expect(page).toBe(Kind.NEW_PAYMENT_CARD);
    expect(changes()).toHaveLength(0);
    outcome(facade.createAutoPayment(false));
    expect(transporter.last.request.params).toMatchObject({ paymentMethod: { id: 'card-1' } });
  });

  // The id to charge later comes from the payment's answer in the first row and from the status
  // read after the provider's page in the second. In the third neither gives one, so no rule is
  // sent although the payment was made.
  it.each([
    ['at once', { paymentMethod: { id: 'recurrent_id-1' } }, 'recurrent_id-1', Kind.ORDER_ACCEPTED],
    [
      'on the provider’s page',
      { correlatorId: 'p1', pointOfInteraction: { href: 'https://provider' } },
      'recurrent_id-2',
      Kind.ORDER_ACCEPTED,
    ],
    ['without a token for later', { correlatorId: 'p1' }, undefined, Kind.AUTO_PAYMENT_NOT_SAVED],
  ])(
    'pays one hryvnia from the wallet %s, and stores only what can be charged again',
    (_how, answer, id, shown) => {
      data.paymentCard = wallet;
      getPaymentStatus.mockReturnValue(of({ status: 'success', paymentMethod: { id: 'recurrent_id-2' } }));
      // The first answer is for the payment, the second for the rule, in the order in which they
      // are sent.
      const answers: unknown[] = [answer, {}];
      change = () => answers.shift();
      outcome(facade.createAutoPaymentGPayApplePay());
      const [payment, rule] = changes().map(({ request }) => request.body);
      expect(payment).toMatchObject({
        paymentMethod: { id: 'wallet-token', '@type': 'new_google_pay' },
        totalAmount: { value: '1' },
      });
      if (id) expect(rule).toMatchObject({ paymentMethod: { id } });
      else expect(rule).toBeUndefined();
      expect(page).toBe(shown);
    },
  );

  // `reads` is the number of times the payment is looked up again, and hides the helper of that
  // name. With 0 the payment gave its id at once and storing the rule was refused; with 1 the
  // payment's answer had no id, so the second attempt has to read it by `readPayment`.
  it.each([
    ['the rule could not be stored', () => refuse(403), 0],
    ['its answer does not say what the wallet is charged with', () => ({ correlatorId: 'p1' }), 1],
  ])('never pays the hryvnia twice when %s', (_why, second, reads) => {
    data.paymentCard = wallet;
    const paid = { correlatorId: 'p1', paymentMethod: { id: 'recurrent_id-1' } };
    const answers = reads ? [second] : [() => paid, second];
    // When the prepared answers run out, `{}` accepts the rule that the second attempt sends.
    change = () => answers.shift()?.() ?? {};
    readPayment.mockReturnValue(of({ status: 'success', paymentMethod: { id: 'recurrent_id-1' } }));
    expect(outcome(facade.createAutoPaymentGPayApplePay())).toBe('failed');
    expect(page).toBe(Kind.AUTO_PAYMENT_NOT_SAVED);
    expect(outcome(facade.createAutoPaymentGPayApplePay())).toEqual({});
    expect(transporter.last.request.body).toMatchObject({ paymentMethod: { id: 'recurrent_id-1' } });
    // Two attempts, yet one payment: the second goes on from the payment already made and only
    // stores the rule.
    expect(changes().filter(({ request }) => request.url.includes('paymentManagement'))).toHaveLength(1);
    expect(readPayment).toHaveBeenCalledTimes(reads);
  });

  it.each([
    ['and is not asked for again once the payer may have answered', true, 1],
    ['and is asked for again where the first page was closed', false, 2],
  ])('waits at the bank for one hryvnia, %s', (_what, hasGoneOn, payments) => {
    data.paymentCard = wallet;
    change = () => ({ correlatorId: 'p1', pointOfInteraction: { href: 'https://provider' } });
    const openPage = vi.spyOn(TestBed.inject(ProviderPageService), 'openProviderPage');
    // Calling `whenGoneOn` tells that the payer got past the first page and may have paid. From
    // then on a new attempt only reads the payment, which is still 'init', and fails. Without that
    // call nothing can have been paid, so the second attempt starts another payment.
    openPage.mockImplementation((_page, whenGoneOn) => {
      if (hasGoneOn) whenGoneOn?.();
      return of(undefined);
    });
    getPaymentStatus.mockReturnValue(throwError(() => new Error('init')));
    readPayment.mockReturnValue(of({ status: 'init' }));
    for (let count = 0; count < 2; count++) {
      expect(outcome(facade.createAutoPaymentGPayApplePay())).toBe('failed');
    }
    // No rule is ever stored here, so the changes are payments alone.
    expect(changes()).toHaveLength(payments);
  });

  it('stores nothing for who would rather not pay the hryvnia again when its answer was lost', () => {
    data.paymentCard = wallet;
    change = () => refuse(-1);
    // The first attempt loses the payment's answer. The second asks whether to pay again,
    // `askAgain` says no, and it ends with null instead of a second payment.
    const ends = [1, 2].map(() => outcome(facade.createAutoPaymentGPayApplePay()));
    expect([ends, changes().length]).toEqual([['failed', null], 1]);
  });

  it('stores what the wallet was asked for, whatever has been chosen since', () => {
    Object.assign(data, { paymentCard: wallet, amountType: 'FIXED', amountValue: '200', dayOfMonth: 15 });
    const sheet = new Subject<string>();
    confirmWallet.mockReturnValue(sheet);
    const answers = [{ paymentMethod: { id: 'recurrent_id-1' } }];
    change = () => answers.shift() ?? {};
    facade.createAutoPaymentGPayApplePay().subscribe();
    // The wallet's sheet is still open while the wizard moves on to another number. When the token
    // comes, the payment and the rule must still be for the owner, the 15th and 200.
    data.resetData();
    Object.assign(data, { selectedPhone: { id: MUM }, isPRP: true });
    sheet.next('wallet-token');
    expect(transporter.last.request.body).toMatchObject({
      receiverMsisdn: OWNER,
      paymentMethod: { id: 'recurrent_id-1' },
      rules: [{ cycle: { dayOfTheMonth: 15 }, amount: { fixedValue: '200' } }],
    });
    // the existing rules were loaded first, as the new one is added to them
    expect(reads()).toEqual([`${OF_OWNER}&receiverMsisdn=${OWNER}`]);
  });

  it('reads the rules of the number on view, and keeps the package of the one in the wizard', async () => {
    stored = [setup([byPlan])];
    data.selectedPhone = { id: MUM };
    // Only the first look-up, by `checkPPD` for the number in the wizard, gets this package. Later
    // ones get a package without an id, and reading the list must not put that in its place.
    packageState.mockReturnValueOnce({ id: 'Tarnello_Voice_Top_Up_PPM1', cost: 150 });
    await firstValueFrom(facade.checkPPD());
    await firstValueFrom(facade.getAutoPayment(true));
    expect(reads()).toEqual([OF_OWNER, `${OF_OWNER}&receiverMsisdn=${OWNER}`]);
    expect(facade.isPPMOneDayBefore?.cost).toBe(150);
  });

  it('asks for a rule that is gone by now as it was shown', () => {
    const shown = setup([fixed(15)], {
      paymentMethod: { id: 'recurrent_id-1', name: 'googlePay', paymentSystem: { id: 121 } },
    });
    Object.assign(data, { selectedAutoPaymentParam: shown, selectedAutoPaymentRule: shown.rules[0] });
    // No card, day or amount is chosen, and the middleware no longer has the setup. All three are
    // therefore taken from what was shown, and a new setup is sent in the body: the 15th, 100 and
    // recurrent_id-1.
    Object.assign(data, { amountType: 'FIXED', paymentCard: undefined });
    outcome(facade.createAutoPayment(false, false));
    expect(transporter.last.request.body).toMatchObject({
      paymentMethod: { id: 'recurrent_id-1', name: 'googlePay' },
      rules: [{ cycle: { dayOfTheMonth: 15 }, amount: { fixedValue: '100' } }],
    });
  });

  it('charges the wallet that was chosen, not the card of before', () => {
    stored = [setup([fixed(1)])];
    Object.assign(data, {
      paymentCard: wallet,
      amountType: 'FIXED',
      selectedAutoPaymentParam: stored[0],
      selectedAutoPaymentRule: stored[0].rules[0],
    });
    // The id under which the wallet can be charged again is kept in storage. It has to win over
    // card-1, which the selected setup still names.
    TestBed.inject(StorageService).set('digitalWalletId', 'recurrent_id-1');
    outcome(facade.createAutoPayment(false));
    expect(transporter.last.request.params).toMatchObject({ paymentMethod: { id: 'recurrent_id-1' } });
  });

  it('brings back no rule that was removed since the list was shown', () => {
    // The list on view has rules 1, 2 and 3, but rule 1 is gone from the middleware. Changes must
    // build on the list as it is now, or rule 1 would be sent along and come back.
    const shown = setup([fixed(1), fixed(2), fixed(3)]);
    stored = [setup([fixed(2), fixed(3)])];
    [data.selectedAutoPaymentParam, data.selectedAutoPaymentRule] = [shown, shown.rules[1]];
    const idsSent = () => Object(transporter.last.request.params).rules.map(({ id }: AutoPaymentRule) => id);
    outcome(facade.createAutoPayment(false));
    expect(idsSent()).toEqual([2, 3]);
    // Rule 2 is still sent when it is the one to remove, as removal is marked by its status and
    // not by leaving it out.
    outcome(facade.deleteAutoPayment(false));
    expect(idsSent()).toEqual([2, 3]);
  });

  // While another rule remains, the setup is updated with the removed rule marked REMOVED. With
  // the last rule the setup itself is deleted.
  it.each([
    [
      'one of two rules',
      [fixed(1), fixed(2)],
      'PUT',
      {
        rules: [
          { id: 1, status: 'REMOVED' },
          { id: 2, status: 'ACTIVE' },
        ],
      },
    ],
    ['the last rule', [fixed(1)], 'DELETE', undefined],
  ])('removes %s', (_what, rules, method, params) => {
    stored = [setup(rules)];
    [data.selectedAutoPaymentParam, data.selectedAutoPaymentRule] = [stored[0], rules[0]];
    outcome(facade.deleteAutoPayment(false));
    expect(transporter.last.method).toBe(method);
    if (params) expect(transporter.last.request.params).toMatchObject(params);
  });

  // Ten fixed rules stop a prepaid number before any amount is chosen. Nine stop it only once
  // FIXED is chosen; a rule by the plan is still allowed. A number that is not prepaid is stopped
  // by a single rule.
  it.each([
    [10, true, 'FIXED', false, Kind.RULES_LIMIT_DIRECT_DEBIT],
    [9, true, 'FIXED', true, Kind.RULES_LIMIT_REGULAR_FIXED],
    [9, true, 'RATE_PLAN', true, undefined],
    [9, true, 'FIXED', false, undefined],
    [1, false, 'RATE_PLAN', false, Kind.RULES_LIMIT_DIRECT_DEBIT],
  ])(
    'with %i fixed rules, prepaid %s, and %s chosen (%s)',
    async (count, isPRP, amountType, isChosen, limit) => {
      // Counts from 1, as the index is also the day of the month.
      stored = [setup(Array.from({ length: count }, (_, index) => fixed(index + 1)))];
      Object.assign(data, { isPRP, amountType });
      expect(await firstValueFrom(facade.checkLimits(isChosen))).toBe(!limit);
      expect(page).toBe(limit);
    },
  );

  it('forbids a rule by the price of the plan while there is no package, but not one with an amount', async () => {
    // This id counts as having no package, so a rule by the plan is refused. An amount of one's
    // own does not depend on the package and passes with the same state.
    packageState.mockReturnValue({ id: 'Tarnello_Voice_MonthCounter_ppm' });
    expect(await firstValueFrom(facade.checkPPD())).toBe(false);
    expect(page).toBe(Kind.PPD);
    data.amountType = 'FIXED';
    expect(await firstValueFrom(facade.checkPPD())).toBe(true);
  });

  it('marks rules whose card is gone, but not when the cards could not be read', async () => {
    stored = [setup([fixed(2), byPlan], { paymentMethod: { id: 'card-0' } })];
    const statuses = async () =>
      (await firstValueFrom(facade.getAutoPayment(true)))[0].rules.map(({ changeStatus }) => changeStatus);
    expect(await statuses()).toEqual(['NO_SAVED_CARD', 'NO_SAVED_CARD']);
    // Without the list of cards nobody can tell that card-0 is gone, so a failed read leaves the
    // rules ACTIVE. An answer that lacks the card marks both of them, the one by the plan
    // included.
    getCards.mockReturnValue(throwError(() => ({ status: 500 })));
    expect(await statuses()).toEqual(['ACTIVE', 'ACTIVE']);
  });
});
