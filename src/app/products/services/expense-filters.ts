import { ExpenseItem } from '../../core/tables/history';
import { isPaid } from './expense-items';

/** One filter in the drawer. The first two of the list are for paid and for free events. */
export interface ExpensesFilter {
  /** The text of the filter: the word for paid or free, or a category. */
  readonly key: string;
  /** Whether the filter is chosen. */
  readonly value: boolean;
  /** Whether the filter is for paid events or for free ones. */
  readonly paid: boolean;
}

/** The words for paid and free events, as the items carry them. */
export interface PaidWords {
  readonly paid: string;
  readonly free: string;
}

/** The filters of a month: paid, free, and each category once for paid and once for free events. */
export function createFilters(
  ofMonth: readonly ExpenseItem[],
  ofBothMonths: readonly ExpenseItem[],
  { paid, free }: PaidWords,
): ExpensesFilter[] {
  const hasPaid = ofMonth.some(isPaid);
  const categories = new Set(ofMonth.flatMap(({ item }) => item?.name ?? []));
  const chip = (key: string, isForPaid: boolean, value = false) => ({ key, value, paid: isForPaid });
  return [
    chip(paid, true, hasPaid),
    chip(free, false, !hasPaid),
    ...[...categories].flatMap((category) =>
      [true, false]
        .filter((isForPaid) =>
          ofBothMonths.some((item) => item.item?.name === category && isPaid(item) === isForPaid),
        )
        .map((isForPaid) => chip(category, isForPaid)),
    ),
  ];
}

/** The filters to start with: paid events if there are any, else none. */
export function startingKeys([paid]: readonly ExpensesFilter[]): string[] {
  return paid?.value ? [paid.key] : [];
}

export function chosenKeys(filters: readonly ExpensesFilter[]): string[] {
  return filters.filter(({ value }) => value).map(({ key }) => key);
}

/** Whether a category belongs to the chosen state, paid or free. With none or both chosen, all of them do. */
function isFitting(filter: ExpensesFilter, [paid, free]: readonly ExpensesFilter[]): boolean {
  return paid.value === free.value || (filter.paid ? paid.value : free.value);
}

/** Unselects the categories that do not belong to the chosen state any more. */
export function dropUnfitting(filters: readonly ExpensesFilter[]): ExpensesFilter[] {
  return filters.map((filter) => ({ ...filter, value: filter.value && isFitting(filter, filters) }));
}

/** The categories to choose from, each one once. If a filter of a category is chosen, that one is kept. */
export function shownCategories(filters: readonly ExpensesFilter[]): ExpensesFilter[] {
  const fitting = filters.slice(2).filter((filter) => isFitting(filter, filters));
  return [...new Set(fitting.map(({ key }) => key))].map((name) => {
    const chips = fitting.filter(({ key }) => key === name);
    return chips.find(({ value }) => value) ?? chips[0];
  });
}

/** The charges that fit the filters: if a state and a category are chosen, both have to fit. */
export function filterSpending(
  items: readonly ExpenseItem[],
  keys: readonly string[],
): readonly ExpenseItem[] {
  if (!keys.length) return items;
  const ofState = items.filter(({ paidStatus }) => keys.includes(paidStatus));
  const ofCategory = items.filter(({ item }) => item?.name && keys.includes(item.name));
  if (!ofState.length || !ofCategory.length) return ofState.length ? ofState : ofCategory;
  return ofState.filter((item) => ofCategory.includes(item));
}
