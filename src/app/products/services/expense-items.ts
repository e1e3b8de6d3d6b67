import { groupByKey } from '../../core/common/lists';
import { sameNumber } from '../../core/common/phone-number';
import { HOUR_MINUTES } from '../../core/common/times';
import { ExpenseItem } from '../../core/tables/history';
import { PhonebookContact } from '../../shell/phone-book/phonebook-contact';

const HIDDEN_DIGITS = 3;
const SHORT_NUMBER = 8;

interface DurationWords {
  readonly hours: string;
  readonly minutes: string;
}

/** A duration such as "1 h 5 min", rounded up to whole minutes. */
export function getDuration(seconds: number | undefined, { hours, minutes }: DurationWords): string {
  const total = Math.ceil((seconds ?? 0) / 60);
  const parts = [
    { amount: Math.floor(total / HOUR_MINUTES), unit: hours },
    { amount: total % HOUR_MINUTES, unit: minutes },
  ];
  return parts
    .filter(({ amount }) => amount > 0)
    .map(({ amount, unit }) => `${amount} ${unit}`)
    .join(' ');
}

/** Hides some digits of a number that is not in the phone book. */
export function maskNumber(id: string): string {
  const isNumber = /^[\d !@#$%^&*+/;]+$/.test(id) && id.length > SHORT_NUMBER;
  return isNumber ? `${id.slice(0, -HIDDEN_DIGITS)}XXX` : id;
}

/** Puts the names of the phone book beside the numbers, and masks the others. */
export function nameParties(
  items: readonly ExpenseItem[],
  phonebook: readonly PhonebookContact[] | null,
): readonly ExpenseItem[] {
  const names = new Map<string, string>();
  return items.map((item) => {
    const id = item.relatedParty?.[0]?.id;
    if (!id) return item;
    let phonebookName = names.get(id);
    if (phonebookName === undefined) {
      phonebookName = phonebook?.find(({ phoneNumber }) => sameNumber(phoneNumber, id))?.displayName ?? '';
      names.set(id, phonebookName);
    }
    return { ...item, phonebookName, relatedParty: [{ id: phonebookName ? id : maskNumber(id) }] };
  });
}

/** The sum in hryvnias, with two decimals. */
export function getTotalExpenses(items: readonly ExpenseItem[]): string {
  return items.reduce((total, { amount, cost }) => total + (amount ?? cost?.amount ?? 0), 0).toFixed(2);
}

export function isPaid({ cost }: Pick<ExpenseItem, 'cost'>): boolean {
  return !!cost?.amount;
}

export interface ExpenseDay {
  /** "yyyy-MM-dd" */
  readonly date: string;
  readonly items: readonly ExpenseItem[];
}

/** Groups the charges by day, the latest day first. Within a day they keep their order. */
export function groupByDay(items: readonly ExpenseItem[]): ExpenseDay[] {
  return groupByKey(items, ({ day }) => day)
    .map((ofDay) => ({ date: ofDay[0].day, items: ofDay }))
    .sort((one, other) => other.date.localeCompare(one.date));
}
