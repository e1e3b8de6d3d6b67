/** Hryvnias. */
const MAX_AMOUNT = 14_999;

/** What is wrong with a typed amount, as a translation key; nothing for one that can be paid, or that is still to come. */
export function amountError(amount: string): string {
  if (!amount) return '';
  if (/\D/.test(amount)) return 'refill.no-symbols';
  if (Number(amount) === 0) return 'refill.enter-amount';
  return Number(amount) > MAX_AMOUNT ? 'refill.max-refill' : '';
}
