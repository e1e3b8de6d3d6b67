/** A name and its value, as the middleware lists the properties of a record. */
export interface Characteristic<T = unknown> {
  name: string;
  value: T;
}

/** The later of two values with the same name holds. */
export function characteristicToObject<T = unknown>(
  list: readonly Characteristic<T>[] | null | undefined,
): Record<string, T> {
  return Object.fromEntries((list ?? []).map(({ name, value }) => [name, value]));
}

/** A sorted copy, descending unless said otherwise; items without a value come last either way. */
export function sortByKey<T, K extends keyof T>(list: readonly T[], key: K, ascending = false): T[] {
  const direction = ascending ? 1 : -1;
  return [...list].sort((one, other) => {
    const missing = Number(isMissing(one[key])) - Number(isMissing(other[key]));
    return missing || direction * compare(one[key], other[key]);
  });
}

/** Items with one key stand together; the groups come in the order of their first items. */
export function groupByKey<T>(list: readonly T[], keyOf: (item: T) => string): T[][] {
  const groups = new Map<string, T[]>();
  for (const item of list) {
    const group = groups.get(keyOf(item));
    if (group) group.push(item);
    else groups.set(keyOf(item), [item]);
  }
  return [...groups.values()];
}

/** A copy for number pickers: names, then numbers, then the entries without a title. */
export function orderPhones<T, K extends keyof T>(list: readonly T[], key: K): T[] {
  const title = (item: T) => String(item[key] ?? '').toLowerCase();
  const group = (text: string) => (text === '' ? 2 : /^[\d ]/.test(text) ? 1 : 0);
  return [...list].sort((one, other) => {
    const [first, second] = [title(one), title(other)];
    return group(first) - group(second) || compare(first, second);
  });
}

export function split(text: string | null | undefined, separator = ','): string[] {
  return text ? text.split(separator) : [];
}

function isMissing(value: unknown): boolean {
  return value === undefined || value === null || value === '';
}

function compare(one: unknown, other: unknown): number {
  const [first, second] = [one as number, other as number];
  return first < second ? -1 : first > second ? 1 : 0;
}
