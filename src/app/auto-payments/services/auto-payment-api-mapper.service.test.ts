/*
 * Checks the mapper on small setups that are all paid for by one account: the order, the texts,
 * the deleted cards and the mark for the plan. The catalogue, the language and the session are
 * stubs, while the wording and the rule signatures come from the real services, so the keys in the
 * stubs have to match what those look up. The shared `byPlan` rule can serve several tests because
 * the mapper copies rules instead of changing them.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { LinkKey } from '../../core/tables/link-key';
import { LanguageService } from '../../device/appearance/language.service';
import { AutoPaymentParam, AutoPaymentRule } from '../../payments/tables/auto-payment';
import { AutoPaymentApiMapperService } from './auto-payment-api-mapper.service';

const OWNER = '380671112233';
/**
 * `name` is the text looked for in the reason of a rule, and `link` is what replaces it or what a
 * template row shows.
 */
const links = {
  reasonNext: { name: 'Наступне поповнення', link: 'Next top-up' },
  AutopaymentRFDDate: { name: '', link: 'On day {date}' },
  AutopaymentTPAmount: { name: '', link: 'The price of the plan' },
  AutopaymentNoCardInRule: { name: '', link: 'The card was deleted' },
  AutopaymentActivatePPM: { name: '', link: 'Activate the package' },
};
const fixed = (id: string, reason: string): AutoPaymentRule => ({
  id,
  ruleType: 'REGULAR',
  cycle: { cycleType: 'DAY_OF_MONTH', dayOfTheMonth: 2 },
  amount: { amountType: 'FIXED', fixedValue: '100' },
  status: 'ACTIVE',
  reason,
});
const byPlan: AutoPaymentRule = {
  id: 'plan',
  ruleType: 'REGULAR',
  cycle: { cycleType: 'DAY_BEFORE_PAYMENT' },
  amount: { amountType: 'RATE_PLAN' },
  status: 'INACTIVE',
  reason: 'Запит на активацію відправлено 2027.04.20',
};
/**
 * The paying account has the same id in each setup, so the receiver alone decides what counts as
 * the own number. `isOwner` is independent of that.
 */
const setup = (receiverMsisdn: string, isOwner: boolean, ...rules: AutoPaymentRule[]): AutoPaymentParam => ({
  id: receiverMsisdn,
  receiverMsisdn,
  portalAccount: { id: OWNER, isOwner },
  rules,
});

describe('AutoPaymentApiMapperService', () => {
  let mapper: AutoPaymentApiMapperService;
  // The language stub reads this variable at each call, so a test can switch to English after the
  // mapper was injected.
  let isEnglish: boolean;

  beforeEach(() => {
    isEnglish = false;
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        {
          provide: CatalogService,
          useValue: { links: () => links, settings: () => ({ AutopaymentReasons: 'reasonNext' }) },
        },
        { provide: LanguageService, useValue: { isEnglishLanguage: () => isEnglish } },
        { provide: SessionService, useValue: { getSession: () => OWNER } },
      ],
    });
    mapper = TestBed.inject(AutoPaymentApiMapperService);
  });

  it('shows the own number first, then the rule that pays for the plan, then what comes sooner', () => {
    const rules = [
      fixed('april', 'Наступне поповнення 2027.04.02'),
      byPlan,
      fixed('march', 'Наступне поповнення 2027.03.30'),
    ];
    const params = mapper.autoPaymentParamsMapper([
      setup('380509998877', true),
      setup(OWNER, false, ...rules),
    ]);
    // The own number wins although its `isOwner` is false, as the order compares the receiver with
    // the account id.
    expect(params.map(({ id }) => id)).toEqual([OWNER, '380509998877']);
    // The dates compare as 20270330 and 20270402, so March comes before April.
    expect(params[0].rules.map(({ id }) => id)).toEqual(['plan', 'march', 'april']);
  });

  it('says in words what a rule does, and that its activation was asked for', () => {
    isEnglish = true;
    const [{ rules }] = mapper.autoPaymentParamsMapper([
      setup(OWNER, false, byPlan, fixed('april', 'Наступне поповнення 2027.04.02')),
    ]);
    expect(rules.map(({ changeStatus }) => changeStatus)).toEqual(['ACTIVATION', 'ACTIVE']);
    // The known phrase is replaced first, giving "Next top-up 2027.04.02", and then the date is
    // turned round.
    expect(rules[1].reason).toBe('Next top-up 02.04.2027');
    expect(rules[0].template?.[1].value).toBe('The price of the plan');
    expect(rules[1].template?.map(({ value }) => value)).toEqual([
      'auto-payment.template.fixed-amount',
      '100 currency',
      'On day 2',
      '',
      'auto-payment.template.another-subscriber',
    ]);
  });

  it('says that a card is gone of own cards only', () => {
    const payers = [setup(OWNER, true, byPlan), setup('380509998877', false, byPlan)];
    // An empty list means that the cards were loaded and there are none. With null no card would
    // count as deleted.
    const shown = mapper.paymentCardsMapper(mapper.autoPaymentParamsMapper(payers), []);
    const [own, others] = shown.map(({ rules: [rule] }) => rule);
    expect([own.changeStatus, others.changeStatus]).toEqual(['NO_SAVED_CARD', 'ACTIVATION']);
    const hasCard = ({ template = [] }: AutoPaymentRule) => template.some(({ icon }) => icon === 'payment');
    expect([hasCard(own), hasCard(others)]).toEqual([true, false]);
  });

  it('marks what cannot pay for the plan of the active number now, and nothing else', () => {
    // These setups skip `autoPaymentParamsMapper`, so an unmarked rule must come back with its raw
    // reason.
    const params = [setup(OWNER, true, byPlan, fixed('april', '')), setup('380509998877', true, byPlan)];
    const marked = mapper.restrictionsMapper(params, LinkKey.AUTO_PAYMENT_ACTIVE_PPD);
    expect(marked.flatMap(({ rules }) => rules.map(({ reason }) => reason))).toEqual([
      'Activate the package',
      '',
      byPlan.reason,
    ]);
  });
});
