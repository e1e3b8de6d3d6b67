const day = 24 * 60 * 60 * 1000;

/** The time in Kyiv as if it were UTC, which makes it easy to count days. */
export function kyivTime(date = new Date()): Date {
  return new Date(`${date.toLocaleString('sv', { timeZone: 'Europe/Kyiv' }).replace(' ', 'T')}Z`);
}

/** The time of the next payment for a contract: midnight in Kyiv. */
export function startOfNextMonth(): string {
  const now = kyivTime();
  const midnight = Date.UTC(now.getUTCFullYear(), now.getUTCMonth() + 1, 1);
  const offset = kyivTime(new Date(midnight)).getTime() - midnight;
  return new Date(midnight - offset).toISOString();
}

/** The date in so many days. A negative number means the past. */
export function inDays(days: number): string {
  return new Date(Date.now() + days * day).toISOString();
}
