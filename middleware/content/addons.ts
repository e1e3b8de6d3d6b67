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
  /** Paid once; "plan" is as much as the plan costs. */
  readonly price?: number | 'plan';
  /** Paid when it is switched on, and every month after. */
  readonly monthly?: number;
  /** After so many days it ends by itself; the others stay until they are switched off. */
  readonly days?: number;
  readonly gives?: {
    readonly kind: Counter['kind'];
    readonly amount: Counter['of'];
    readonly zone?: Counter['zones'][number];
  };
  /** Prepaid or postpaid numbers only. */
  readonly for?: Plan['schema'];
  readonly isForUnregistered?: boolean;
  /** What its button says, where nothing is switched on by it. */
  readonly button?: Text;
  /** Codes of what must be switched off first. */
  readonly excludes?: readonly string[];
  readonly isRecommended?: boolean;
  /** The additional balance pays for it, too. */
  readonly isFromExtraMoney?: boolean;
  readonly opensRoaming?: boolean;
  readonly renewsPackage?: boolean;
  /** Works only while the monthly package of the plan is in use. */
  readonly needsPackage?: boolean;
  /** Partner's app that belongs to it. */
  readonly app?: string;
}

/** In the order in which the app lists them. */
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

/** One file for each category; the file on the number itself names the categories. */
export const addons: readonly Addon[] = readdirSync(folder).flatMap((file) => {
  const category = file.replace('.json', '').toUpperCase();
  const written: Omit<Addon, 'category'>[] = JSON.parse(readFileSync(new URL(file, folder), 'utf8'));
  return written.map((addon) => ({ category, ...addon }));
});

const byCode = new Map(addons.map((addon) => [addon.code, addon]));

export function addonOf(code: string): Addon | undefined {
  return byCode.get(code);
}
