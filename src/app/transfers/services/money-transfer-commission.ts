import { readPrice } from '../../core/common/readers';
import { readJson } from '../../core/storage/read-json';

/** What the operator takes for transfers of this size, both ends included. */
interface CommissionRange {
  /** Hryvnias. */
  readonly amount?: readonly unknown[];
  /** Hryvnias, or a share of the amount: "1.5%". */
  readonly commission?: string;
}

/** Hryvnias that a transfer costs on top of its amount; `ranges` is the operator's setting. Of several ranges the last holds. */
export function commissionOf(amount: number, ranges: string): number {
  const known = readJson<readonly CommissionRange[]>(ranges);
  const range = Array.isArray(known) ? known.findLast((range) => includes(range, amount)) : undefined;
  const price = String(range?.commission ?? '');
  const value = parseFloat(price) || 0;
  return price.includes('%') ? (amount * value) / 100 : value;
}

function includes({ amount: ends, commission }: CommissionRange, amount: number): boolean {
  const [from, to] = [readPrice(ends?.[0]), readPrice(ends?.[1])];
  return !!commission && from !== undefined && to !== undefined && from <= amount && amount <= to;
}
