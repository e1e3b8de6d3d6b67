const day = 24 * 60 * 60 * 1000;

/** Wall-clock time in Kyiv, kept as if it were UTC, so that days can be counted. */
export function kyivTime(date = new Date()): Date {
  return new Date(`${date.toLocaleString('sv', { timeZone: 'Europe/Kyiv' }).replace(' ', 'T')}Z`);
}

/** When contracts are paid for again. */
export function startOfNextMonth(): string {
  const now = kyivTime();
  return new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() + 1, 1)).toISOString();
}

/** A date so many days from now, or ago. */
export function inDays(days: number): string {
  return new Date(Date.now() + days * day).toISOString();
}
