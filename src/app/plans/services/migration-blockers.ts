import { DAY_MS } from '../../core/common/times';

/** Why a number cannot move to a contract now. */
export interface MigrationBlockers {
  readonly isGrace: boolean;
  readonly isBilling: boolean;
  readonly isExperience: boolean;
  readonly isPlan: boolean;
}

/** The days on which the operator bills: some of the month, and so many at its end. */
export interface BillingPeriod {
  readonly days: readonly number[];
  readonly lastDays: number;
}

/** Reads the setting. Its last number says how many days before the end of the month count, too. */
export function readBillingPeriod(setting: string): BillingPeriod {
  const numbers = setting
    .split(',')
    .filter((part) => part.trim())
    .map(Number)
    .filter(Number.isFinite);
  return { days: numbers.slice(0, -1), lastDays: Math.abs(numbers.at(-1) ?? 0) };
}

export function isBillingDay({ days, lastDays }: BillingPeriod, date: Date): boolean {
  return days.includes(date.getDate()) || isAtEnd(lastDays, date);
}

/** The first day after the billing, at this time of day. */
export function afterBilling({ days, lastDays }: BillingPeriod, date: Date): Date {
  const end = new Date(date);
  // begins with the 1st, as the next month may have no 31st
  end.setDate(1);
  if (isAtEnd(lastDays, date)) end.setMonth(end.getMonth() + 1);
  end.setDate(Math.max(0, ...days) + 1);
  return end;
}

/** Whether the number has not been in use for longer than this many days. */
export function isTooNew(activation: string | undefined, days: number | undefined, now: number): boolean {
  const start = Date.parse(activation ?? '');
  if (days === undefined || Number.isNaN(start)) return false;
  return Math.floor((now - start) / DAY_MS) <= days;
}

function isAtEnd(lastDays: number, date: Date): boolean {
  const length = new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate();
  return lastDays > 0 && date.getDate() > length - lastDays;
}
