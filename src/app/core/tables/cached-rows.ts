import { BalanceHistoryType } from './history';
import { MwProfile } from './mw-profile';

/** Names of a number's cached answers that tell where its money went. */
export const HISTORY_ROWS: readonly string[] = Object.values(BalanceHistoryType);

/** Names of the cached answers that tell how much money and which allowances a number has. */
export const FIGURE_ROWS: readonly string[] = [MwProfile.COUNTERS_DPI, MwProfile.COUNTERS_MIN_AND_SMS];

/** Names of the cached answers that a payment or a charge makes old. */
export const MONEY_ROWS: readonly string[] = [...FIGURE_ROWS, ...HISTORY_ROWS];

/** Names of the cached answers that another plan makes old. */
export const PLAN_ROWS: readonly string[] = [
  ...MONEY_ROWS,
  MwProfile.CURRENT_PLAN,
  MwProfile.SWAP_AVAILABLE_PLANS,
  MwProfile.PPM_INFO,
  MwProfile.SERVICES,
  MwProfile.MARKETING_CATEGORY,
  MwProfile.ROAMING_COUNTRIES,
];

/** The full name, as the cache knows it. */
export function rowOf(number: string | null, name: string): string {
  return `${number ?? ''}.${name}`;
}

export function rowsOf(number: string | null, names: readonly string[]): string[] {
  return names.map((name) => rowOf(number, name));
}
