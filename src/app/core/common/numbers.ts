const NOTIFICATION_IDS = { first: 10_001, count: 90_000 };

/** An id for a local notification. */
export function generateNotificationId(): number {
  return NOTIFICATION_IDS.first + Math.floor(Math.random() * NOTIFICATION_IDS.count);
}

/** Two decimals, halves rounded up; the tiny addition lets 1.005 count as the half that it looks like. */
export function roundNumber(value: number): number {
  return Math.round((value + Number.EPSILON) * 100) / 100;
}

/**
 * An amount within a text: whole hryvnias, or with both digits of the kopecks; "12 500" is read at a glance, and never
 * breaks across two lines.
 */
export function writeAmount(value: number, hasKopecks = !Number.isInteger(value)): string {
  return groupThousands(hasKopecks ? value.toFixed(2) : String(value)).replaceAll(' ', '\u00a0');
}

/** "14999" becomes "14 999", as people type it. */
export function groupThousands(amount: string): string {
  return amount.replace(/\B(?=(\d{3})+(?!\d))/g, ' ');
}
