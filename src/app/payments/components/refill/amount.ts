/** Hryvnias of the largest top-up. */
const MAX_AMOUNT = 14_999;

/**
 * The translation key of what is wrong with a typed amount. Empty for one that is right, or still missing.
 */
export function amountError(amount: string): string {
  if (!amount) return '';
  if (/\D/.test(amount)) return 'refill.no-symbols';
  if (Number(amount) === 0) return 'refill.enter-amount';
  return Number(amount) > MAX_AMOUNT ? 'refill.max-refill' : '';
}
