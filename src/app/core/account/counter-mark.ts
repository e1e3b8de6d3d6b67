import { AllowanceBucket } from '../tables/counters';

/** The state of a counter before an order, to find out later whether the counter was filled again. */
export interface CounterMark {
  readonly type: string;
  /** Missing if the counter was not known, or not there. */
  readonly state?: string;
}

export function markCounter(type: string, counters: readonly AllowanceBucket[]): CounterMark {
  const counter = find(type, counters);
  return { type, ...(counter && { state: stateOf(counter) }) };
}

/** Whether the counter was filled. If its state was not known before, it is enough that something is left. */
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
