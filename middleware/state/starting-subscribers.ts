import { allowances, planOf } from './plans.ts';
import type { Barring, Subscriber } from './subscriber.ts';

export type Start = Partial<Subscriber> & Pick<Subscriber, 'number'>;

const lostPhone: Barring = {
  code: 'FRLOST',
  name: 'Номер заблоковано',
  description: 'Ви повідомили, що загубили телефон.',
  isGrace: false,
  stopsSignIn: true,
};

const noMoney: Barring = {
  code: 'FRBLKFIN',
  name: 'Вихідні дзвінки призупинено',
  description: 'Поповніть рахунок на {{cost}} грн, і все знову запрацює.',
  isGrace: true,
  stopsSignIn: false,
};

/** Whoever is not in the table below is this one: prepaid, with a little money. */
export function plainSubscriber(start: Start): Subscriber {
  const plan = planOf(start.plan ?? (start.schema === 'POP' ? 'CONTRACT350' : 'EASY150'));
  return {
    name: 'Мій номер',
    puk: '12345678',
    iccid: `8938001${start.number}000`,
    email: '',
    schema: plan.schema,
    category: plan.schema === 'POP' ? contract : { key: '1080', name: 'Передплата' },
    role: plan.schema === 'POP' ? 'PA Administrator' : 'Number Administrator',
    plan: plan.code,
    mainMoney: 184.5,
    extraMoney: 15,
    creditLimit: 0,
    bonuses: 1240,
    counters: allowances(plan),
    barrings: [],
    isRegistered: true,
    linked: [],
    accounts: [],
    pictures: {},
    pushTokens: {},
    ...structuredClone(start),
  };
}

const contract = { key: '1733', name: 'Контракт' };

/** Who is there when the middleware starts. Everybody's PUK is 12345678. */
export const startingSubscribers: readonly Start[] = [
  // Prepaid, with two more numbers in the app.
  {
    number: '671112233',
    name: 'Олена',
    linked: [
      { number: '671112244', text: 'Мама', imageUrl: '', access: 'MA' },
      { number: '671112255', text: 'Планшет', imageUrl: '', access: 'MA' },
    ],
  },
  { number: '671112244', name: 'Мама', plan: 'DAY7', mainMoney: 42.1, extraMoney: 0 },
  { number: '671112255', name: 'Планшет', plan: 'SPACE250', mainMoney: 7.25, extraMoney: 100 },

  // Postpaid, with two personal accounts.
  {
    number: '501112233',
    name: 'Андрій',
    email: 'andrii@tarnello.example',
    plan: 'CONTRACT550',
    mainMoney: 512.75,
    extraMoney: 0,
    creditLimit: 300,
    accounts: [
      { id: '300000000017', numbers: ['501112233', '501112244', '501112255'] },
      { id: '300000000025', numbers: ['501112266'] },
    ],
  },
  { number: '501112244', name: 'Склад', schema: 'POP' },
  { number: '501112255', name: 'Водій', schema: 'POP', role: 'User' },
  { number: '501112266', name: 'Офіс', schema: 'POP' },

  // Cannot sign in: the phone was reported lost.
  { number: '991112233', name: 'Тарас', barrings: [lostPhone] },

  // Has no money, no allowances left and no bonuses.
  {
    number: '631112233',
    name: 'Соломія',
    mainMoney: 0,
    extraMoney: 0,
    bonuses: undefined,
    counters: [],
    barrings: [noMoney],
    isRegistered: false,
  },
];
