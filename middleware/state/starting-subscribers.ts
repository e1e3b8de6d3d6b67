import { newAutoPayment, newRule } from './auto-payments.ts';
import { lostPhone, noMoney, unused } from './barrings.ts';
import { personalOffers } from '../content/offers.ts';
import { startingBonusChanges } from './bonuses.ts';
import { inDays, startOfNextMonth } from './dates.ts';
import { startingAddons } from './orders.ts';
import type { Subscriber } from './subscriber.ts';
import { allowances, planOf } from '../content/plans.ts';
import type { AutoPayment } from '../tables/auto-payment.ts';
import type { Counter } from '../tables/counter.ts';
import type { SavedCard } from '../tables/saved-card.ts';

export type Start = Partial<Subscriber> & Pick<Subscriber, 'number'>;

const slowInternet: Counter = {
  kind: 'SHAPING',
  name: { ua: 'Швидкість обмежено', en: 'Limited speed' },
  zones: ['HOME'],
  unit: 'Mbps',
  left: 2,
  of: 2,
};

const minutesAbroad: Counter = {
  kind: 'MINUTE',
  name: { ua: 'Хвилини в роумінгу', en: 'Minutes in roaming' },
  zones: ['ROAMING'],
  unit: 'MINUTE',
  left: 25,
  of: 60,
};

const regionalInternet: Counter = {
  kind: 'INTERNET',
  name: { ua: 'Інтернет у вашій області', en: 'Internet in your region' },
  zones: ['REGION'],
  unit: 'GB',
  left: 'Unlimited',
  of: 'Unlimited',
};

/** A prepaid subscriber with a little money. Everybody is one who is not in the table below. */
export function plainSubscriber(start: Start): Subscriber {
  const plan = planOf(start.plan ?? (start.schema === 'POP' ? 'CONTRACT350' : 'EASY150'));
  return {
    name: 'Мій номер',
    puk: '12345678',
    iccid: `8938001${start.number}000`,
    email: '',
    since: inDays(-900),
    schema: plan.schema,
    category: plan.schema === 'POP' ? contract : { key: '1080', name: 'Передплата' },
    role: plan.schema === 'POP' ? 'PA Administrator' : 'Number Administrator',
    plan: plan.code,
    package: start.counters?.length === 0 ? 'available' : 'active',
    packageEnd: plan.schema === 'POP' ? startOfNextMonth() : inDays(20),
    offers: [],
    offerAnswers: [],
    addons: [{ code: 'MISSEDCALLS' }],
    television: [],
    eventsADay: 2,
    charges: [],
    topUps: [],
    mainMoney: 184.5,
    extraMoney: 15,
    creditLimit: 0,
    bonuses: 1240,
    bonusChanges: startingBonusChanges(),
    promoCodes: [{ gift: 'GIFTCOFFEE', code: 'KAVA-1', until: inDays(12) }],
    counters: allowances(plan),
    barrings: [],
    isRegistered: true,
    cards: [],
    autoPayments: [],
    linked: [],
    accounts: [],
    pictures: {},
    appOpinions: [],
    pushTokens: {},
    ...structuredClone(start),
  };
}

const manyAddons = startingAddons(
  ['ROAMTALK60', 0.8, 0.1],
  ['ROAMEU5GB', 9, 0.5],
  ['NET15GB', 1.5, 0.3],
  ['NETSOCIAL', 12],
  ['NETNIGHT', 3],
  ['CALLABROAD', 20, 0.7],
  ['ANTISPAM', 8],
  ['MELODY', 25],
  ['VOICEMAIL', 14],
  ['MISSEDCALLS'],
  ['BGPRSR'],
  ['KINODIM', 17],
  ['YEARNUMBER', 20],
);

function savedCard(mask: string): SavedCard {
  return { token: `card-${mask.slice(-4)}`, name: mask, mask, isConfirmed: true };
}

/** An automatic payment for the plan, and another one in the middle of the month. */
function autoPaymentOf(receiver: string): AutoPayment {
  const name = '4149 **** **** 5512';
  const setup = newAutoPayment(receiver, { id: 'card-5512', name, paymentSystem: { id: 121, name: 'Visa' } });
  const byPlan = { cycle: { cycleType: 'DAY_BEFORE_PAYMENT' }, amount: { amountType: 'RATE_PLAN' } };
  const fixed = {
    cycle: { cycleType: 'DAY_OF_MONTH', dayOfTheMonth: 15 },
    amount: { amountType: 'FIXED', fixedValue: '100' },
  };
  const rules = [fixed, byPlan].map((rule) => ({
    ...newRule({ ruleType: 'REGULAR', ...rule }),
    activeFrom: 0,
  }));
  return { ...setup, rules };
}

const contract = { key: '1733', name: 'Контракт' };

/** The numbers of a company: those of its drivers and of its office. */
export const companyNumbers: readonly Start[] = Array.from({ length: 399 }, (_, index) => {
  const isDriver = index < 380;
  return {
    number: String((isDriver ? 502_000_001 : 672_000_001) + index),
    name: isDriver ? `Водій ${index + 1}` : `Офіс ${index - 379}`,
    plan: 'CONTRACT350',
    role: 'User',
  };
});

/** The subscribers at the start of the middleware. Everybody's PUK is 12345678. */
export const startingSubscribers: readonly Start[] = [
  // Prepaid, with two more numbers in the app and offers of every kind.
  {
    number: '671112233',
    name: 'Олена',
    offers: personalOffers.map(({ code }) => code).filter((code) => code !== 'PACKAGE'),
    linked: [
      { number: '671112244', text: 'Мама', imageUrl: '', access: 'MA' },
      { number: '671112255', text: 'Планшет', imageUrl: '', access: 'MA' },
    ],
    cards: [savedCard('4149 **** **** 5512'), savedCard('5375 **** **** 0834')],
    autoPayments: [autoPaymentOf('380671112233'), autoPaymentOf('380671112244')],
  },
  // Has nearly used up everything.
  {
    number: '671112244',
    name: 'Мама',
    plan: 'DAY7',
    mainMoney: 42.1,
    extraMoney: 0,
    counters: allowances(planOf('DAY7'), 0.1),
  },
  // Has allowances of every kind and place, and a slow internet until the package is renewed.
  // Has many add-ons, too, one of them nearly used up, hundreds of charges, and a plan offered to nobody else.
  {
    number: '671112255',
    name: 'Планшет',
    plan: 'SPACE250',
    offeredPlan: 'UNLIMITED400',
    mainMoney: 12345.67,
    extraMoney: 100,
    addons: manyAddons.addons,
    television: [{ tariff: '30094', state: 'ACTIVE', end: inDays(11) }],
    eventsADay: 12,
    counters: [
      slowInternet,
      ...allowances(planOf('SPACE250')),
      regionalInternet,
      minutesAbroad,
      ...manyAddons.counters,
    ],
  },

  // Postpaid, with two personal accounts.
  {
    number: '501112233',
    name: 'Андрій',
    offers: ['WEEKEND', 'MORENET'],
    email: 'andrii@tarnello.example',
    plan: 'CONTRACT550',
    mainMoney: 512.75,
    extraMoney: 0,
    creditLimit: 300,
    agreement: { name: 'Знижка на парк номерів', end: inDays(240) },
    accounts: [
      { id: '300000000017', numbers: ['501112233', '501112244', '501112255'] },
      { id: '300000000025', numbers: ['501112266'] },
    ],
  },
  { number: '501112244', name: 'Склад', schema: 'POP' },
  { number: '501112255', name: 'Водій', schema: 'POP', role: 'User' },
  { number: '501112266', name: 'Офіс', schema: 'POP' },
  // Looks after the numbers of a company, 400 of them in one account.
  {
    number: '501112277',
    name: 'Ірина',
    plan: 'CONTRACT550',
    role: 'Contract Administrator',
    accounts: [
      { id: '300000000033', numbers: ['501112277', ...companyNumbers.map(({ number }) => number)] },
      { id: '300000000041', numbers: [] },
    ],
  },

  // Cannot sign in: the phone was reported lost.
  { number: '991112233', name: 'Тарас', barrings: [lostPhone] },

  // Could pay for the package of the plan, which has run out.
  { number: '681112233', name: 'Марко', plan: '4764', mainMoney: 260, counters: [] },
  // Cannot pay for it, and lost an add-on for the same reason.
  {
    number: '681112244',
    name: 'Дарина',
    plan: '4764',
    mainMoney: 12,
    counters: [],
    addons: [{ code: 'NETSOCIAL', nextPayment: inDays(-1), isSuspended: true }, { code: 'MISSEDCALLS' }],
  },

  // Pays for the package tomorrow, and is short of money for it.
  { number: '681112255', name: 'Остап', mainMoney: 95.4, packageEnd: inDays(1.3) },
  // Has not used the number for so long that it was blocked.
  { number: '681112266', name: 'Дача', mainMoney: 31, barrings: [unused] },

  // Has no money, no allowances left, no bonuses and no history.
  {
    number: '631112233',
    television: [{ tariff: '30042', state: 'SUSPENDED', end: inDays(-2) }],
    name: 'Соломія',
    mainMoney: 0,
    extraMoney: 0,
    bonuses: null,
    bonusChanges: [],
    promoCodes: [],
    counters: [],
    eventsADay: 0,
    barrings: [noMoney],
    isRegistered: false,
  },
];
