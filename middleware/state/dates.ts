const day = 24 * 60 * 60 * 1000;

/** A date so many days from now, or ago. */
export function inDays(days: number): string {
  return new Date(Date.now() + days * day).toISOString();
}
