/** The middleware writes flags as true and as "true". */
export function readFlag(value: unknown): boolean {
  return value === true || value === 'true';
}

/** An amount that comes as a number or as text; nothing when it is neither. */
export function readPrice(value: unknown): number | undefined {
  const isWritten = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '');
  const amount = isWritten ? Number(value) : NaN;
  return Number.isFinite(amount) ? amount : undefined;
}

/** A place in a list; what has none comes last. */
export function readOrder(value: unknown): number {
  return readPrice(value) ?? Infinity;
}

/** A copy of the list in the order that the items name; equals keep their places. */
export function sortByOrder<T>(list: readonly T[], orderOf: (item: T) => unknown): T[] {
  return [...list].sort((one, other) => {
    const [first, second] = [readOrder(orderOf(one)), readOrder(orderOf(other))];
    return first === second ? 0 : first - second;
  });
}
