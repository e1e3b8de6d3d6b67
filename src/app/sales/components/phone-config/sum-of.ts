const KOPIYKAS = 100;

/** Adds hryvnias in whole kopiykas, as computers cannot add fractions exactly. */
export function sumOf(...amounts: readonly number[]): number {
  return Math.round(amounts.reduce((sum, amount) => sum + amount, 0) * KOPIYKAS) / KOPIYKAS;
}
