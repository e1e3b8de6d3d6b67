import { ExpenseItem } from '../../core/tables/history';
import { isPaid } from './expense-items';

/** A chip of the filters drawer. The list begins with the one for paid and the one for free events. */
export interface ExpensesFilter {
  /** The text of the chip: the word for paid or free, or a category. */
  readonly key: string;
  /** Whether it is chosen. */
  readonly value: boolean;
  /** Whether it stands for paid events or for free ones. */
  readonly paid: boolean;
}

/** The words for paid and free events, as the items carry them. */
export interface PaidWords {
  readonly paid: string;
  readonly free: string;
}

/** The chips for a month: both states, then its categories, each as paid, as free or as both, as either month has it. */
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

/** A month with paid events shows these first, another one shows everything. */
export function startingKeys([paid]: readonly ExpensesFilter[]): string[] {
  return paid?.value ? [paid.key] : [];
}

export function chosenKeys(filters: readonly ExpensesFilter[]): string[] {
  return filters.filter(({ value }) => value).map(({ key }) => key);
}

/** Whether a chip goes with the chosen state; without one, or with both, all of them do. */
function isFitting(filter: ExpensesFilter, [paid, free]: readonly ExpensesFilter[]): boolean {
  return paid.value === free.value || (filter.paid ? paid.value : free.value);
}

/** Lets go of the categories of a state that is not chosen any more. */
export function dropUnfitting(filters: readonly ExpensesFilter[]): ExpensesFilter[] {
  return filters.map((filter) => ({ ...filter, value: filter.value && isFitting(filter, filters) }));
}

/** The categories to choose from, each once: with the chip that was chosen, if one was. */
export function shownCategories(filters: readonly ExpensesFilter[]): ExpensesFilter[] {
  const fitting = filters.slice(2).filter((filter) => isFitting(filter, filters));
  return [...new Set(fitting.map(({ key }) => key))].map((name) => {
    const chips = fitting.filter(({ key }) => key === name);
    return chips.find(({ value }) => value) ?? chips[0];
  });
}

/** With a state and a category chosen, both must fit. */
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
