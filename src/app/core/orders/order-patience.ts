import { timeSince } from '../common/dates';
import { MINUTE_MS } from '../common/times';
import { OpenOrder } from '../tables/orders';
import { LONGEST_WORK, isAccepted } from './accepted-work';
import { OrderFollower } from './order-follower';

/** Milliseconds between two questions about an order. */
export const INTERVAL = 20_000;
/**
 * Milliseconds between two questions about an order that takes longer than it should: a bank may need half an
 * hour.
 */
const LATE_INTERVAL = 6 * INTERVAL;
/** Milliseconds that an order may take if its feature's files cannot be loaded. */
const WORK_PATIENCE = 10 * MINUTE_MS;

export function patienceOf(follower: OrderFollower | null): number {
  return follower?.patience ?? WORK_PATIENCE;
}

export function isOverdue({ startedAt }: OpenOrder, follower: OrderFollower | null): boolean {
  return timeSince(startedAt) > patienceOf(follower);
}

/** Whether to ask now. After the expected time it is asked less often, but the first time at once. */
export function isDue(order: OpenOrder, follower: OrderFollower | null, lookedAt: number): boolean {
  const wasInTime = lookedAt - order.startedAt <= patienceOf(follower);
  return !!order.workId || wasInTime || timeSince(lookedAt) >= LATE_INTERVAL;
}

/**
 * The order got no answer, but the operator may still be working on it. Until that is done he does not show
 * it.
 */
export function mayBeWorkedOn(order: OpenOrder, follower: OrderFollower | null): boolean {
  return !isAccepted(order) && !!follower?.hasEnded && timeSince(order.startedAt) < LONGEST_WORK;
}
