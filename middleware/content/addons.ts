import { readdirSync, readFileSync } from 'node:fs';
import type { Plan } from '../tables/plan.ts';
import type { Counter } from '../tables/counter.ts';
import type { Text } from '../tables/text.ts';

/** Something that can be ordered on top of a plan. */
export interface Addon {
  readonly code: string;
  readonly icon: string;
  readonly name: Text;
  readonly about: Text;
  readonly category: string;
  /** The price, which is paid once; "plan" stands for the price of the number's plan. */
  readonly price?: number | 'plan';
  /** The price that is paid at the start and every month after it. */
  readonly monthly?: number;
  /** After how many days the add-on ends by itself. Without this it stays until it is switched off. */
  readonly days?: number;
  readonly gives?: {
    readonly kind: Counter['kind'];
    readonly amount: Counter['of'];
    readonly zone?: Counter['zones'][number];
  };
  /** The add-on is for prepaid or for postpaid numbers only. */
  readonly for?: Plan['schema'];
  readonly isForUnregistered?: boolean;
  /** The text of the button, for things that are not switched on. */
  readonly button?: Text;
  /** Codes of add-ons that have to be switched off first. */
  readonly excludes?: readonly string[];
  readonly isRecommended?: boolean;
  /** The additional balance can pay for it too. */
  readonly isFromExtraMoney?: boolean;
  readonly opensRoaming?: boolean;
  readonly renewsPackage?: boolean;
  /** Works only while the monthly package of the plan is in use. */
  readonly needsPackage?: boolean;
  /** The partner's app that belongs to it. */
  readonly app?: string;
}

/** The categories, in the order in which the app lists them. */
export const addonCategories: Readonly<Record<string, Text>> = {
  INTERNET: { ua: 'Інтернет', en: 'Internet' },
  CALLS: { ua: 'Дзвінки та SMS', en: 'Calls and texts' },
  ROAMING: { ua: 'Роумінг', en: 'Roaming' },
  CONTENT: { ua: 'Кіно, книжки, музика', en: 'Films, books, music' },
  CARE: { ua: 'Зручність і безпека', en: 'Comfort and safety' },
  MONEY: { ua: 'Гроші', en: 'Money' },
  YEAR_OF_SERVICE: { ua: 'Термін дії номера', en: 'Validity of the number' },
  OPERATIONSsim: { ua: 'SIM-карта', en: 'SIM card' },
};

const folder = new URL('addons/', import.meta.url);

/** Each file holds the add-ons of one category, which is the file's name. */
export const addons: readonly Addon[] = readdirSync(folder).flatMap((file) => {
  const category = file.replace('.json', '').toUpperCase();
  const written: Omit<Addon, 'category'>[] = JSON.parse(readFileSync(new URL(file, folder), 'utf8'));
  return written.map((addon) => ({ category, ...addon }));
});

const byCode = new Map(addons.map((addon) => [addon.code, addon]));

export function addonOf(code: string): Addon | undefined {
  return byCode.get(code);
}
