const KOPIYKAS = 100;

/** Hryvnias added up to the kopiyka: parts of them have no exact sum in a computer. */
export function sumOf(...amounts: readonly number[]): number {
  return Math.round(amounts.reduce((sum, amount) => sum + amount, 0) * KOPIYKAS) / KOPIYKAS;
}
