/*
 * Lists the plans on sale and works out the counters that a customer on one of them would see.
 * `planOf` turns a code into a plan, and `allowances` turns a plan into counters without changing
 * it. The amounts left are computed from a fixed share, not from real use, so the same plan and
 * share give the same counters.
 */
import type { Counter } from '../tables/counter.ts';
import type { Plan } from '../tables/plan.ts';

/**
 * One object shared by all the plans that are paid every four weeks, so a change here reaches each
 * of them.
 */
const fourWeeks = { unit: 'WEEK', count: 4 } as const;
const month = { unit: 'MONTH', count: 1 } as const;

/**
 * The order matters at the top: the first entry is what `planOf` falls back to. `gigabytes` is
 * either a number or the word "Unlimited", so check for the word before calculating with it.
 */
export const plans: readonly Plan[] = [
  {
    code: 'EASY150',
    name: { ua: 'Легко', en: 'Easy' },
    schema: 'PRP',
    price: 150,
    recurring: fourWeeks,
    gigabytes: 20,
    minutes: 1000,
    messages: 50,
    roamingGigabytes: 0,
    transferPrice: 25,
  },
  {
    code: 'SPACE250',
    name: { ua: 'Простір', en: 'Space' },
    schema: 'PRP',
    price: 250,
    recurring: fourWeeks,
    gigabytes: 50,
    minutes: 1600,
    messages: 100,
    roamingGigabytes: 2,
    transferPrice: 50,
    discount: { price: 200, periods: 2 },
  },
  {
    code: 'DAY7',
    name: { ua: 'День за днем', en: 'Day by day' },
    schema: 'PRP',
    price: 7,
    recurring: { unit: 'DAY', count: 1 },
    gigabytes: 1,
    minutes: 60,
    messages: 10,
    roamingGigabytes: 0,
    transferPrice: 0,
  },
  {
    code: '4764',
    name: { ua: 'Родинний', en: 'Family' },
    schema: 'PRP',
    price: 200,
    recurring: fourWeeks,
    gigabytes: 35,
    minutes: 1500,
    messages: 50,
    roamingGigabytes: 0,
    transferPrice: 75,
  },
  {
    code: 'UNLIMITED400',
    name: { ua: 'Без меж', en: 'No limits' },
    schema: 'PRP',
    price: 400,
    recurring: fourWeeks,
    gigabytes: 'Unlimited',
    minutes: 3000,
    messages: 300,
    roamingGigabytes: 5,
    transferPrice: 0,
  },
  {
    code: 'TALK120',
    name: { ua: 'Розмовний', en: 'Talkative' },
    schema: 'PRP',
    price: 120,
    recurring: fourWeeks,
    gigabytes: 5,
    minutes: 2000,
    messages: 100,
    roamingGigabytes: 0,
    transferPrice: 30,
    isForOwnCustomers: true,
  },
  {
    code: 'CONTRACT350',
    name: { ua: 'Контракт Вільний', en: 'Contract Freedom' },
    schema: 'POP',
    price: 350,
    recurring: month,
    gigabytes: 80,
    minutes: 2000,
    messages: 200,
    roamingGigabytes: 3,
    transferPrice: 0,
    discount: { price: 280, periods: 3 },
  },
  {
    code: 'CONTRACT250',
    name: { ua: 'Контракт Зручний', en: 'Contract Handy' },
    schema: 'POP',
    price: 250,
    recurring: month,
    gigabytes: 40,
    minutes: 1500,
    messages: 100,
    roamingGigabytes: 1,
    transferPrice: 0,
  },
  {
    code: 'CONTRACT550',
    name: { ua: 'Контракт Безмежний', en: 'Contract Boundless' },
    schema: 'POP',
    price: 550,
    recurring: month,
    gigabytes: 'Unlimited',
    minutes: 3000,
    messages: 500,
    roamingGigabytes: 5,
    transferPrice: 0,
  },
];

/** The plan with this code; the first plan if there is none. */
export function planOf(code: string): Plan {
  // An unknown or misspelt code raises no error but quietly gives EASY150. This relies on the list
  // not being empty.
  return plans.find((plan) => plan.code === code) ?? plans[0];
}

/** The allowances of a plan, with some of each already used. */
export function allowances(
  { gigabytes, minutes, messages, roamingGigabytes }: Plan,
  leftShare = 0.62,
): Counter[] {
  // Rounds to one decimal: 35 GB gives 21.7, and 1 GB gives 0.6 rather than 0.62. Minutes and
  // messages are rounded once more below, to whole numbers, so 10 messages leave 6.
  const left = (of: number) => Math.round(of * leftShare * 10) / 10;
  // Data in roaming ignores `leftShare` and is shown as untouched. An unlimited plan carries its
  // word in both `left` and `of`, since a share of it cannot be calculated.
  const counters: Counter[] = [
    {
      kind: 'INTERNET',
      name: { ua: 'Інтернет', en: 'Internet' },
      zones: ['HOME'],
      unit: 'GB',
      left: gigabytes === 'Unlimited' ? gigabytes : left(gigabytes),
      of: gigabytes,
    },
    {
      kind: 'INTERNET',
      name: { ua: 'Інтернет у роумінгу', en: 'Internet in roaming' },
      zones: ['ROAMING'],
      unit: 'GB',
      left: roamingGigabytes,
      of: roamingGigabytes,
    },
    {
      kind: 'MINUTE',
      name: { ua: 'Хвилини на інші мережі', en: 'Minutes to other networks' },
      zones: ['HOME', 'ABROAD'],
      unit: 'MINUTE',
      left: Math.round(left(minutes)),
      of: minutes,
    },
    {
      kind: 'SMS/MMS',
      name: { ua: 'SMS по Україні', en: 'SMS within Ukraine' },
      zones: ['HOME'],
      unit: 'SMS/MMS',
      left: Math.round(left(messages)),
      of: messages,
    },
  ];
  // Drops what the plan does not include: EASY150 has 0 GB in roaming and ends up with three
  // counters. The test is on `of`, so "Unlimited" stays, and so does an allowance that is used up,
  // with `left` at 0.
  return counters.filter((counter) => counter.of);
}
