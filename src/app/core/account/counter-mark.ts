import { AllowanceBucket } from '../tables/counters';

/** How a counter of a number stood; by this one tells later whether it was filled anew. */
export interface CounterMark {
  readonly type: string;
  /** Nothing where it was not known, or not there. */
  readonly state?: string;
}

export function markCounter(type: string, counters: readonly AllowanceBucket[]): CounterMark {
  const counter = find(type, counters);
  return { type, ...(counter && { state: stateOf(counter) }) };
}

/** One that was not known before must not be used up. */
export function hasMoved({ type, state }: CounterMark, counters: readonly AllowanceBucket[]): boolean {
  const counter = find(type, counters);
  if (!counter) return false;
  return state === undefined ? Number(counter.remainingValue.amount) !== 0 : stateOf(counter) !== state;
}

function find(type: string, counters: readonly AllowanceBucket[]): AllowanceBucket | undefined {
  return counters.find(({ bucketType }) => bucketType === type);
}

function stateOf({ remainingValue, validFor }: AllowanceBucket): string {
  return `${remainingValue.amount} ${remainingValue.units} ${validFor?.endDateTime ?? ''}`;
}
