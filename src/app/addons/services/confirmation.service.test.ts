/*
 * Drives `handleAcceptance` with stubbed collaborators and judges it mainly by the question that
 * reaches the mocked drawer. The stubs read `world`, `number` and `router` when they are called,
 * so a test changes these before or between its steps to alter what the service learns. `accept`
 * starts a request and collects what it emits, `answers` holds the open questions, and `shown`
 * flattens the latest question into one line. Tests that go on after the yes take `findChange` or
 * `carryOut` out of the question and run them by hand.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Observable, Subject, firstValueFrom, of, throwError } from 'rxjs';
import { RolesService } from '../../auth/services/roles.service';
import { BarringReportService } from '../../blocks/services/barring-report.service';
import { BlockService } from '../../blocks/services/block.service';
import { Blockers } from '../../blocks/tables/blockers';
import { BonusService } from '../../bonuses/services/bonus.service';
import { BonusGift } from '../../bonuses/tables/bonus';
import { BalanceService } from '../../core/account/balance.service';
import { MarketingCategoryService } from '../../core/account/marketing-category.service';
import { Plan } from '../../core/account/plan';
import { RefillService } from '../../core/account/refill.service';
import { ON_DEMAND_FEATURES } from '../../core/common/module-injector.service';
import { Question, QuestionDrawerService } from '../../core/common/question-drawer.service';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { OperationServiceGroup } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { ConfirmationKind } from '../../core/tables/modal-role';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { ThemeService } from '../../device/appearance/theme.service';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ConfirmationEventsService } from '../../shell/confirmation/confirmation-events.service';
import { AcceptanceAdditions, AcceptanceRequest, CarryOut } from './acceptance-request';
import { ConfirmationService } from './confirmation.service';

/**
 * The amount may be text or a number, and the sample add-on has one of each: '30' and 900.
 */
const price = (priceType: 'one-time' | 'recurrent', value: number | string) => ({
  priceType,
  price: { taxIncludedAmount: { value } },
});
/**
 * The balance of 100 in `well` covers the one-time 30 but not the recurrent 900. As the plain
 * order is still expected to be offered, for 30, the recurrent price must not count as money
 * needed now.
 */
const addon: AddonItem = {
  id: 'TV',
  name: 'Television',
  template: '',
  templateId: '',
  imageLight: '',
  imageDark: '',
  productCharacteristics: {
    isAllowedToActivate: true,
    isAllowedToDeactivate: false,
    isRecommended: false,
    includeAMA: false,
  },
  productPrice: [price('one-time', '30'), price('recurrent', 900)],
  isLabelKyivTime: false,
  endDate: '',
  isUsersChoice: false,
  price: {
    showPrice: '',
    oneTime: { cost: '', value: 0, period: '' },
    recurrent: { cost: '', value: 0, period: '' },
  },
  continue: false,
  label: false,
  qualificationItemResult: 'qualified' as AddonItem['qualificationItemResult'],
};
const simChange = { ...addon, id: 'PRPWCHGSIM' };
/**
 * The cost stands here twice. The row with the free plan sets only `transferCost` to 0 and leaves
 * 50 in `productPrice`, so it passes with a balance of -5 only if `transferCost` decides.
 */
const plan: Plan = {
  id: '4764',
  name: 'Morven',
  transferCost: 50,
  productPrice: [{ priceType: 'transfer', price: { taxIncludedAmount: { value: 50 } } }],
};
const gift: BonusGift = { id: 'CUP', name: 'Cup', price: { cost: 50 } };

const accepted: CarryOut = () => of(true);
/**
 * The helpers build the argument list that `accept` spreads into `handleAcceptance`, so the order
 * of the entries matters. They leave out the optional fifth one, which looks the product up again.
 */
const ofAddon = (product: AddonItem, additions: AcceptanceAdditions | null = null): AcceptanceRequest => [
  product,
  ConfirmationKind.ADD_ONS,
  additions,
  accepted,
];
const ofPlan = (changes: Plan = {}): AcceptanceRequest => [
  { ...plan, ...changes },
  ConfirmationKind.PLAN,
  null,
  accepted,
];
const ofGift: AcceptanceRequest = [gift, ConfirmationKind.BONUS, null, accepted];
const off = { isDeactivation: true };
/**
 * Gives no `bonusProgram`, and repeats the code as the name of the barring.
 */
const barredBy = (serviceCode: string, description = '', additionalOperation = ''): Blockers => ({
  id: '1',
  graceBarring: true,
  graceBarrings: [{ serviceCode, name: serviceCode, description, additionalOperation }],
});

/** A number that may order anything. */
const well = {
  blocks: { id: '1', bonusProgram: true } as Blockers | null,
  isPOP: false,
  role: 'Number Administrator',
  balance: 100,
  bonuses: 100,
  settings: {} as Record<string, string>,
};
/**
 * Wordings with placeholders. A key that is missing here gets an empty text, which is why many
 * expected lines have nothing between two bars.
 */
const links: Record<string, string> = {
  exception_toster: 'Switch off {{name}} first',
  addServiceModal: 'Switch on {{name}} for {{count}}, number {{phone}}?',
  frgraceActivateServiceNotification: 'Top up {{cost}}',
};

describe('ConfirmationService', () => {
  let world: typeof well;
  /** The session learns the segment of a new number from its marketing category. */
  let isSegmentKnown: boolean;
  let number: string;
  // The module is handed this very object, so a test must change `url` on it. Assigning a new
  // object to `router` would not reach the service.
  let router: { url: string };
  let answers: Subject<{ event: string } | undefined>[];
  const ask = vi.fn<(question: Question) => Observable<{ event: string } | undefined>>();
  const setTopUpState = vi.fn();
  const logEvent = vi.fn();
  const openSimDrawer = vi.fn(() => of({ event: 'submit' }));
  const tell = vi.fn();

  const accept = (request: AcceptanceRequest) => {
    // The list is returned at once and goes on filling, so a test can look at it again after it
    // has answered a question.
    const results: unknown[] = [];
    TestBed.inject(ConfirmationService)
      .handleAcceptance(...request)
      .subscribe((result) => results.push(result));
    return results;
  };
  /** Titles are the keys of the wordings here; the buttons follow. */
  const shown = () => {
    // Reads only the latest question. A second one replaces the first here, and before any
    // question the result is undefined.
    const step = ask.mock.lastCall?.[0].confirmationProperties[0];
    // Drops the prefix, so 'buttons.top-up' reads 'top-up', while a key without it, such as
    // 'orders.again.repeat', stays whole. A missing button is filtered out below and leaves no
    // empty place.
    const buttons = [step?.primaryBtn, step?.secondaryBtn].map((text) => text?.replace('buttons.', ''));
    return step && [step.title, step.description, ...buttons.filter(Boolean)].join(' | ');
  };

  beforeEach(() => {
    vi.useFakeTimers();
    // The mocks are shared by all tests. Without this, `lastCall` and the call counts would still
    // hold the questions of the test before.
    vi.clearAllMocks();
    // Copies one level only. A test has to replace `blocks` or `settings` as a whole, since a
    // change inside them would reach `well` and thus later tests.
    world = { ...well };
    isSegmentKnown = false;
    number = '671112233';
    router = { url: '/addons/details?code=TV' };
    answers = [];
    // Each question gets a subject of its own, in the order of asking. The drawer counts as open
    // until the test completes that subject.
    ask.mockImplementation(() => {
      const answer = new Subject<{ event: string } | undefined>();
      answers.push(answer);
      return answer;
    });
    // The real methods are lifted off the prototype, so barrings are judged by the real rules.
    // They run with the stub as `this` and must do without the injected fields of the service.
    const { isExcludedGraceBarring, getAmount } = BlockService.prototype;
    const getBlocks = () => of(world.blocks);
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: BarringReportService, useValue: { isPaid: () => false } },
        { provide: BlockService, useValue: { getBlocks, isExcludedGraceBarring, getAmount } },
        { provide: BonusService, useValue: { get: () => of({ balance: world.bonuses }) } },
        {
          provide: BalanceService,
          useValue: {
            getBalanceInfo: () => of(world.balance),
            // The balance, the money and the stored value come from the same number, so they agree
            // whichever source is read.
            getMoney: () => of({ mma: world.balance, ama: 0 }),
          },
        },
        { provide: CallNumberService, useValue: { of: () => number } },
        { provide: CatalogService, useValue: { settings: () => world.settings } },
        { provide: ConfirmationEventsService, useValue: { logEvent } },
        { provide: DrawerService, useValue: { init: openSimDrawer } },
        { provide: ErrorToasterService, useValue: { explain: tell, show: tell } },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
        { provide: MarketingCategoryService, useValue: { get: () => of((isSegmentKnown = true)) } },
        { provide: ON_DEMAND_FEATURES, useValue: { simSerialStepper: () => of(Object) } },
        { provide: QuestionDrawerService, useValue: { ask } },
        { provide: RefillService, useValue: { setTopUpState } },
        { provide: Router, useValue: router },
        { provide: RolesService, useValue: { getRoleByMSISDN: () => of({ role: world.role }) } },
        {
          provide: SessionService,
          useValue: {
            getSession: () => '671112233',
            getAccessType: () => '',
            // Null until `MarketingCategoryService.get` has been called. Code that reads the
            // segment earlier finds none, whatever `world.isPOP` says.
            getSessionSegment: () => (isSegmentKnown ? (world.isPOP ? 'POP' : 'PRP') : null),
          },
        },
        { provide: StorageService, useValue: { get: () => String(world.balance) } },
        { provide: ThemeService, useValue: { isDarkTheme: false } },
        {
          provide: WordingService,
          useValue: {
            getWording: (key: string) => ({ name: key, link: links[key] ?? '' }),
            // Knows a single error key, which lets the last test tell a refusal with a wording
            // from one without.
            find: (key: string) => (key === 'error.busy' ? { name: key, link: 'Busy' } : undefined),
          },
        },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  const conflicting = { ...addon, exclusions: [{ name: 'Radio' }, { name: 'Films' }] };
  // The number 671112233 is shown with a leading zero and in groups, and 30 is the one-time price.
  const asksToOrder = 'addServiceModal | Switch on Television for 30, number <span>067 111 22 33</span>?';
  // The setting asks 120, more than the balance of 100, while the add-on's own 30 would be
  // covered. The expected shortage therefore shows that the setting wins.
  const paidBySetting = { listOfServicesOneTimePriceNotEqualZero: 'OTHER,TV', TV: '120' };
  const barring = (text: string, ...buttons: string[]) => ['LOST', text, ...buttons, 'ok'].join(' | ');

  // Switching off gets past a barring, but not past an exclusion or a missing role. A debt is
  // expected to be asked for in whole units that lift the balance above zero: -12.4 asks for 13,
  // and -2 asks for 3. A balance equal to the price is enough, as 50 for the plan and 50 bonuses
  // for the gift show, while 49 bonuses are too few.
  it.each<[what: string, Partial<typeof well>, AcceptanceRequest, expected: string]>([
    ['asks to order', {}, ofAddon(addon), `${asksToOrder} | ok | cancel`],
    ['asks to switch off', {}, ofAddon(addon, off), 'deactivateServiceModal |  | ok | cancel'],
    ['names what is in the way', {}, ofAddon(conflicting), ' | Switch off Radio, Films first | ok'],
    ['even when switching off', {}, ofAddon(conflicting, off), ' | Switch off Radio, Films first | ok'],

    ['explains a barring', { blocks: barredBy('LOST', 'Lost') }, ofAddon(addon), barring('Lost')],
    [
      'says what lifts a barring',
      { blocks: barredBy('LOST', 'Pay {{cost}}', 'Пополнение'), balance: -12.4 },
      ofPlan(),
      barring('Pay 13', 'top-up'),
    ],
    [
      'explains a number without money',
      { blocks: barredBy('FRGRACE', 'Old text'), balance: -2 },
      ofAddon(addon),
      'frgraceActivateServiceNotification | Top up 3 | top-up | ok',
    ],
    [
      'is not stopped by a block by voice',
      { blocks: barredBy('FRBLKIVR') },
      ofPlan(),
      'ChangeTPModal |  | ok | cancel',
    ],
    [
      'lets a barred number switch off',
      { blocks: barredBy('LOST') },
      ofAddon(addon, off),
      'deactivateServiceModal |  | ok | cancel',
    ],

    ['refuses a plain user', { isPOP: true, role: 'User' }, ofPlan(), 'ChangeTPFakeRole |  | ok'],
    [
      'refuses to switch off, too',
      { isPOP: true, role: 'User' },
      ofAddon(addon, off),
      'deactivateServiceFakeRole |  | ok',
    ],
    ['asks no prepaid number for its role', { role: 'User' }, ofPlan(), 'ChangeTPModal |  | ok | cancel'],

    [
      'needs money for an add-on',
      { balance: 12 },
      ofAddon(addon),
      'AddServiceNotEnoughMoney |  | top-up | cancel',
    ],
    ['needs money for a plan', { balance: 12 }, ofPlan(), 'ChangeTPNotEnoughMoney |  | top-up | cancel'],
    ['takes the last hryvnia', { balance: 50 }, ofPlan(), 'ChangeTPModal |  | ok | cancel'],
    [
      'lets anybody have a free plan',
      { balance: -5 },
      ofPlan({ transferCost: 0 }),
      'ChangeTPModal |  | ok | cancel',
    ],
    [
      'takes a price from the settings',
      { settings: paidBySetting },
      ofAddon(addon),
      'AddServiceNotEnoughMoney |  | top-up | cancel',
    ],
    [
      'asks for money before a SIM number',
      { balance: 12 },
      ofAddon(simChange, { specificService: OperationServiceGroup.SIM_CHANGE }),
      'AddServiceNotEnoughMoney |  | top-up | cancel',
    ],

    [
      'needs a member of the bonus programme',
      { blocks: { id: '1' } },
      ofGift,
      'noBonusProgram |  | activate | cancel',
    ],
    ['needs bonuses', { bonuses: 49 }, ofGift, 'LowBonusesBalance |  | ok'],
    [
      'exchanges bonuses without any money',
      { bonuses: 50, balance: -1 },
      ofGift,
      'BonusesChangeApprove |  | ok | cancel',
    ],
    [
      'exchanges them for a good deed',
      { settings: { bonusServicePromo: 'CUPS', bonusServiceGoodD: 'CUP' } },
      ofGift,
      'BonusesChangeApproveGoodD |  | ok | cancel',
    ],
  ])('%s', (_what, changes, request, expected) => {
    // Must come before `accept`, which creates the service on its first call and reads the world
    // at once. The stubs answer synchronously, so the question is there on the next line.
    Object.assign(world, changes);
    accept(request);
    expect(shown()).toBe(expected);
  });

  describe('looks once more at what was shown', () => {
    // 95 lies between the two balances used below: with 100 the new price is asked about, with 90
    // the money is short.
    const dearer = { ...addon, productPrice: [price('one-time', '95')] };
    const had = { ...addon, qualificationItemResult: 'active' as AddonItem['qualificationItemResult'] };
    const asksAnew =
      'acceptance.priced-anew | Switch on Television for 95, number <span>067 111 22 33</span>?';
    let now: AddonItem | null;
    // `now` is read when the function is called, so the answer can change between the first look
    // and the yes.
    const request: AcceptanceRequest = [addon, ConfirmationKind.ADD_ONS, null, accepted, () => of(now)];

    // Each row is played twice, with the change found at the tap and then after the yes, and has
    // to end in the same question both times.
    it.each<[what: string, renewed: AddonItem | null, balance: number, expected: string]>([
      ['as it was', addon, 100, `${asksToOrder} | ok | cancel`],
      ['dearer', dearer, 100, `${asksAnew} | ok | cancel`],
      ['too dear by now', dearer, 90, 'AddServiceNotEnoughMoney |  | top-up | cancel'],
      [
        'switched on',
        had,
        100,
        'acceptance.switched-on.title | acceptance.switched-on.text | orders.again.repeat | cancel',
      ],
      ['gone', null, 100, 'acceptance.gone.title | acceptance.gone.text | ok'],
    ])('at the tap, and after the yes: it is %s', async (_what, renewed, balance, expected) => {
      now = renewed;
      world.balance = balance;
      accept(request);
      expect(shown()).toBe(expected);
      // Closes the first question. While it is open, a second request would be turned away without
      // asking.
      answers[0].complete();

      // The second pass starts from the add-on as it was shown, and the change only comes in once
      // the question is open.
      now = addon;
      world.balance = 100;
      accept(request);
      const { findChange } = ask.mock.lastCall![0];
      now = renewed;
      world.balance = balance;
      // Yields a function that puts the new question, or nothing when all is as before. In that
      // case `shown` still reads the question already asked.
      const change = await firstValueFrom(findChange!());
      change?.().subscribe();
      expect(shown()).toBe(expected);
    });

    // A failed second look is treated differently at the two moments: at the tap the question is
    // asked with the old data, but after the yes the order is stopped with a message.
    it('asks with what is shown where nobody can tell, and orders nothing then', async () => {
      accept([addon, ConfirmationKind.ADD_ONS, null, accepted, () => throwError(() => ({ status: 500 }))]);
      expect(shown()).toBe(`${asksToOrder} | ok | cancel`);
      const change = await firstValueFrom(ask.mock.lastCall![0].findChange!());
      change?.().subscribe();
      expect(shown()).toBe('orders.not-sent.title | orders.not-sent.text | ok');
    });
  });

  it('tops up what is missing, once the drawer has gone', () => {
    // The add-on costs 30, so 30 - 12.4 = 17.6 is missing. The amount is handed over unrounded,
    // unlike the sums named for a barring.
    world.balance = 12.4;
    const results = accept(ofAddon(addon));
    answers[0].next({ event: 'submit' });
    answers[0].complete();
    // The request has already answered undefined here, before the top-up starts. The top-up
    // follows only when the fake clock moves on by 200 ms.
    expect(results).toEqual([undefined]);
    expect(setTopUpState).not.toHaveBeenCalled();
    vi.advanceTimersByTime(200);
    expect(setTopUpState).toHaveBeenCalledExactlyOnceWith({
      cost: 17.6,
      initializer: 'add_ons',
      analyticsProperties: { code: 'TV' },
    });
  });

  // Each row takes away one thing the service has to know. The role needs `isPOP`, because a
  // prepaid number is not asked for its role.
  it.each([
    ['of a block', { blocks: null }],
    ['of money', { balance: NaN }],
    ['of the role', { isPOP: true, role: undefined as unknown as string }],
  ])('orders nothing while too little is known %s, and says so', (_what, changes) => {
    Object.assign(world, changes);
    // The stub would still answer with an object around the missing role. This makes the whole
    // answer undefined.
    if (!world.role) TestBed.inject(RolesService).getRoleByMSISDN = () => of(undefined);
    expect(accept(ofPlan())).toEqual([undefined]);
    expect(ask).not.toHaveBeenCalled();
    // `tell` stands for both `explain` and `show`, so either way of reporting counts, but only one
    // message may appear.
    expect(tell).toHaveBeenCalledTimes(1);
  });

  it('asks once for two taps, and again once the drawer is closed', () => {
    accept(ofPlan());
    // The first drawer is still open, so the second tap is answered with undefined at once and
    // adds no question.
    expect(accept(ofPlan())).toEqual([undefined]);
    expect(ask).toHaveBeenCalledTimes(1);
    answers[0].next({ event: 'cancel' });
    // The cancel alone is not the end: the drawer counts as closed once its stream completes, and
    // then the same plan can be asked about again.
    answers[0].complete();
    accept(ofPlan());
    expect(ask).toHaveBeenCalledTimes(2);
  });

  it('asks nobody who has left the page while the number was being checked', () => {
    // Holds the check open until the test lets the answer through, which leaves time to leave the
    // page in between.
    const blocks$ = new Subject<Blockers | null>();
    TestBed.inject(BlockService).getBlocks = () => blocks$;
    const results = accept(ofAddon(simChange, { specificService: OperationServiceGroup.SIM_CHANGE }));
    // The request began on the details page. An answer that arrives on another page must not open
    // the SIM drawer there.
    router.url = '/addons';
    blocks$.next(world.blocks);
    expect(results).toEqual([undefined]);
    expect(openSimDrawer).not.toHaveBeenCalled();
  });

  it('orders nothing for a number that was not asked about', async () => {
    const carryOut = vi.fn(accepted);
    accept([plan, ConfirmationKind.PLAN, null, carryOut]);
    // Taken out now, because the refusal below asks a question of its own and `lastCall` would
    // then point to that one.
    const confirm = ask.mock.lastCall![0].carryOut!;
    number = '672222222';
    expect(await firstValueFrom(confirm())).toBe(false);
    expect(shown()).toBe('mwServerError |  | ok');
    // The number is compared at each confirmation, so the same question works again once its
    // number is back. Of the two tries only this one reaches `carryOut`.
    number = '671112233';
    expect(await firstValueFrom(confirm())).toBe(true);
    expect(carryOut).toHaveBeenCalledTimes(1);
  });

  it('asks nothing when the number has changed while it was being checked', () => {
    const blockers = new Subject<Blockers>();
    TestBed.inject(BlockService).getBlocks = () => blockers;
    const results = accept(ofPlan());
    // Here the number changes before there is a question. The blocks that arrive afterwards were
    // asked for on behalf of the old number, so nothing may be offered on the strength of them.
    number = '672222222';
    blockers.next({ id: '1' });
    expect(ask).not.toHaveBeenCalled();
    expect(results).toEqual([undefined]);
  });

  it('leaves eSIMs to their page, and SIM numbers to their drawer', () => {
    // The 'skip' event tells the caller that no question was put and that the order is left to it.
    expect(accept(ofAddon({ ...addon, id: 'PRPWAESIM' }))).toEqual([{ event: 'skip' }]);
    accept(ofAddon(simChange, { specificService: OperationServiceGroup.SIM_CHANGE }));
    expect(openSimDrawer).toHaveBeenCalledTimes(1);
    expect(ask).not.toHaveBeenCalled();
    // When switching off, the SIM services get the ordinary question instead of the drawer. The
    // check that nothing was asked has to stand before this line.
    accept(ofAddon(simChange, { specificService: OperationServiceGroup.DOUBLE_DATA_SIM, ...off }));
    expect(ask).toHaveBeenCalledTimes(1);
  });

  // The error body arrives as text. The first row holds a key with a wording, the second a key
  // without one, and the third is not JSON at all. The last two fall back to the general message.
  it.each([
    ['{"error":"error.busy"}', 'error.busy | Busy | ok'],
    ['{"error":"error.unknown"}', 'mwServerError |  | ok'],
    ['<html>', 'mwServerError |  | ok'],
  ])('explains an order that is refused with %s', async (error, expected) => {
    const [product, kind, additions] = [plan, ConfirmationKind.PLAN, null] as const;
    accept([product, kind, additions, () => throwError(() => ({ status: 400, error }))]);
    const { carryOut } = ask.mock.lastCall![0];
    // A refused order answers false and does not fail the stream, and the explanation comes as a
    // new question.
    expect(await firstValueFrom(carryOut!())).toBe(false);
    expect(shown()).toBe(expected);
  });
});
