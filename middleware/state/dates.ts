const day = 24 * 60 * 60 * 1000;

/** Wall-clock time in Kyiv, kept as if it were UTC, so that days can be counted. */
export function kyivTime(date = new Date()): Date {
  return new Date(`${date.toLocaleString('sv', { timeZone: 'Europe/Kyiv' }).replace(' ', 'T')}Z`);
}

/** When contracts are paid for again: at midnight in Kyiv. */
export function startOfNextMonth(): string {
  const now = kyivTime();
  const midnight = Date.UTC(now.getUTCFullYear(), now.getUTCMonth() + 1, 1);
  const offset = kyivTime(new Date(midnight)).getTime() - midnight;
  return new Date(midnight - offset).toISOString();
}

/** A date so many days from now, or ago. */
export function inDays(days: number): string {
  return new Date(Date.now() + days * day).toISOString();
}
