import type { Counter } from './subscriber.ts';

export interface Plan {
  readonly code: string;
  readonly name: { readonly ua: string; readonly en: string };
  readonly schema: 'PRP' | 'POP';
  readonly price: number;
  /** The price is paid once for so many days, or monthly. */
  readonly recurring: { readonly unit: 'DAY' | 'WEEK' | 'MONTH'; readonly count: number };
  readonly gigabytes: number | 'Unlimited';
  readonly minutes: number;
  readonly messages: number;
  readonly roamingGigabytes: number;
}

const fourWeeks = { unit: 'WEEK', count: 4 } as const;
const month = { unit: 'MONTH', count: 1 } as const;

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
  },
  {
    code: 'CONTRACT350',
    name: { ua: 'Контракт Вільний', en: 'Contract Free' },
    schema: 'POP',
    price: 350,
    recurring: month,
    gigabytes: 80,
    minutes: 2000,
    messages: 200,
    roamingGigabytes: 3,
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
  },
];

export function planOf(code: string): Plan {
  return plans.find((plan) => plan.code === code) ?? plans[0];
}

/** The allowances of a plan, with some of each already used. */
export function allowances(
  { gigabytes, minutes, messages, roamingGigabytes }: Plan,
  leftShare = 0.62,
): Counter[] {
  const left = (of: number) => Math.round(of * leftShare * 10) / 10;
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
  return counters.filter((counter) => counter.of);
}
