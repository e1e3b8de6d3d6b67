import { createHash } from 'node:crypto';
import type { Text } from '../tables/text.ts';

interface Category {
  readonly id: string;
  readonly name: Text;
  /** The price in hryvnias, with a contract and prepaid. */
  readonly price: { readonly pop: number; readonly prp: number };
  /** Makes the last seven digits of a number from any seven digits. */
  readonly pattern: (digits: string) => string;
}

export interface FreeNumber {
  /** With the country code. */
  readonly id: string;
  readonly category: string;
  readonly price: Category['price'];
}

/** Numbers cost more if they are easy to remember. Those of the category "RK" are free. */
export const numberCategories: readonly Category[] = [
  {
    id: 'RK',
    name: { ua: 'Безкоштовні номери', en: 'Free numbers' },
    price: { pop: 0, prp: 0 },
    pattern: (digits) => digits,
  },
  {
    id: 'SIMPLE',
    name: { ua: 'Прості номери', en: 'Simple numbers' },
    price: { pop: 50, prp: 100 },
    pattern: (digits) => digits.slice(0, 5) + digits.slice(3, 5),
  },
  {
    id: 'SILVER',
    name: { ua: 'Срібні номери', en: 'Silver numbers' },
    price: { pop: 150, prp: 250 },
    pattern: (digits) => digits.slice(0, 3) + digits.slice(0, 2) + digits.slice(0, 2),
  },
  {
    id: 'GOLD',
    name: { ua: 'Золоті номери', en: 'Gold numbers' },
    price: { pop: 500, prp: 800 },
    pattern: (digits) => digits.slice(0, 3) + digits[3].repeat(4),
  },
];

const operatorCodes = ['75', '67', '75', '98', '50'];
const ofEachCategory = 40;

/** The numbers on sale. Each journey has numbers of its own, so that none buys another's. */
export function freeNumbers(journey: string): FreeNumber[] {
  return numberCategories.flatMap(({ id, price, pattern }) =>
    Array.from({ length: ofEachCategory }, (_, index) => {
      const digest = createHash('sha1').update(`${journey} ${id} ${index}`).digest();
      const digits = Array.from(digest.subarray(0, 7), (byte) => byte % 10).join('');
      return {
        id: `380${operatorCodes[index % operatorCodes.length]}${pattern(digits)}`,
        category: id,
        price,
      };
    }),
  );
}

/** Whether the number fits a search: seven characters, a digit or "?" for any; "*" stands for all numbers. */
export function matches({ id }: FreeNumber, searched: string): boolean {
  return searched === '*' || [...searched].every((digit, index) => digit === '?' || digit === id[5 + index]);
}
