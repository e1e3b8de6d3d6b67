/*
 * Holds the identity records of three fixed people, looked up by the keys `owner`, `another` and
 * `child`. Owner and child share one home, and `another` copies its parts and overrides those that
 * differ. The closing `satisfies` checks each record against `Person` but keeps the exact keys.
 */
import type { Person } from '../tables/person.ts';

/**
 * Owner and child point to this same object. `another` takes only `buildingId` and `building` from
 * it.
 */
const address: Person['address'] = {
  buildingId: '4810136',
  region: 'КИЇВСЬКА',
  city: 'М. БУЧА',
  street: 'ВУЛ. ЛІСОВА',
  building: '7',
  letter: 'А',
  apartment: '12',
};

/**
 * Not derived from `address`: change both together.
 */
const residence = 'Київська обл., м. Буча, вул. Лісова, буд. 7/А, кв. 12';

/** The people whose documents Diia and the banks can show. */
export const persons = {
  owner: {
    lastName: 'Коваленко',
    firstName: 'Олена',
    middleName: 'Петрівна',
    birthday: '24.08.1991',
    gender: 'ж',
    taxNumber: '3347500000',
    document: { kind: 'internal-passport', number: '000123456', department: '3210', issued: '12.05.2019' },
    residence,
    address,
  },
  another: {
    lastName: 'Шевчук',
    firstName: 'Марко',
    middleName: 'Іванович',
    birthday: '03.02.1974',
    gender: 'ч',
    taxNumber: '2706000000',
    document: { kind: 'foreign-passport', number: 'FF123456', department: '8001', issued: '30.01.2021' },
    residence: 'м. Київ, вул. Садова, буд. 7',
    address: { ...address, region: '', city: 'М. КИЇВ', street: 'ВУЛ. САДОВА', letter: '', apartment: '' },
  },
  child: {
    lastName: 'Коваленко',
    firstName: 'Дарина',
    middleName: 'Андріївна',
    birthday: '01.06.2014',
    gender: 'ж',
    taxNumber: '4179000000',
    document: { kind: 'internal-passport', number: '000654321', department: '3210', issued: '20.06.2024' },
    residence,
    address,
  },
} as const satisfies Record<string, Person>;
