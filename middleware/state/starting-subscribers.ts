import type { Counter, Subscriber } from './subscriber.ts';

type Start = Partial<Subscriber> & Pick<Subscriber, 'number'>;

const prepaidCounters: readonly Counter[] = [
  { kind: 'INTERNET', name: 'Інтернет', zones: ['HOME'], unit: 'GB', left: 12.4, of: 20 },
  { kind: 'MINUTE', name: 'Хвилини на інші мережі', zones: ['HOME'], unit: 'MINUTE', left: 640, of: 1000 },
  { kind: 'SMS/MMS', name: 'SMS по Україні', zones: ['HOME'], unit: 'SMS/MMS', left: 48, of: 50 },
];

const postpaidCounters: readonly Counter[] = [
  { kind: 'INTERNET', name: 'Інтернет', zones: ['HOME'], unit: 'GB', left: 'Unlimited', of: 'Unlimited' },
  { kind: 'INTERNET', name: 'Інтернет у роумінгу', zones: ['ROAMING'], unit: 'GB', left: 3.5, of: 5 },
  { kind: 'MINUTE', name: 'Хвилини на інші мережі', zones: ['HOME'], unit: 'MINUTE', left: 1310, of: 2000 },
];

/** Whoever is not in the table below is this one: prepaid, with a little money. */
export function plainSubscriber(start: Start): Subscriber {
  return {
    name: 'Мій номер',
    puk: '12345678',
    schema: 'PRP',
    category: { key: '1080', name: 'Передплата' },
    role: 'Number Administrator',
    mainMoney: 184.5,
    extraMoney: 15,
    counters: prepaidCounters.map((counter) => ({ ...counter })),
    barrings: [],
    linked: [],
    pictures: {},
    pushTokens: {},
    ...structuredClone(start),
  };
}

export const startingSubscribers: readonly Start[] = [
  {
    number: '671112233',
    name: 'Олена',
    linked: [
      { number: '671112244', text: 'Мама', imageUrl: '', access: 'MA' },
      { number: '671112255', text: 'Планшет', imageUrl: '', access: 'MA' },
    ],
  },
  { number: '671112244', name: 'Мама', mainMoney: 42.1, extraMoney: 0 },
  { number: '671112255', name: 'Планшет', mainMoney: 7.25, extraMoney: 100 },
  {
    number: '501112233',
    name: 'Андрій',
    schema: 'POP',
    category: { key: '1733', name: 'Контракт для приватних клієнтів' },
    role: 'PA Administrator',
    mainMoney: 512.75,
    extraMoney: 0,
    counters: [...postpaidCounters],
  },
  { number: '991112233', name: 'Тарас', barrings: ['BARRING_LOST_PHONE'] },
  { number: '631112233', name: 'Соломія', mainMoney: 0, extraMoney: 0, counters: [] },
];
