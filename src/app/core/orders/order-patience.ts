import { timeSince } from '../common/dates';
import { MINUTE_MS } from '../common/times';
import { OpenOrder } from '../tables/orders';
import { LONGEST_WORK, isAccepted } from './accepted-work';
import { OrderFollower } from './order-follower';

/** So often the operator is asked what became of an order. */
export const INTERVAL = 20_000;
/** And so often once it should long have had an end: a bank may think for half an hour. */
const LATE_INTERVAL = 6 * INTERVAL;
/** An order whose feature cannot be asked may be worked on for so long. */
const WORK_PATIENCE = 10 * MINUTE_MS;

export function patienceOf(follower: OrderFollower | null): number {
  return follower?.patience ?? WORK_PATIENCE;
}

export function isOverdue({ startedAt }: OpenOrder, follower: OrderFollower | null): boolean {
  return timeSince(startedAt) > patienceOf(follower);
}

/** The first look after its time counts most, also where the phone has slept until then. */
export function isDue(order: OpenOrder, follower: OrderFollower | null, lookedAt: number): boolean {
  const wasInTime = lookedAt - order.startedAt <= patienceOf(follower);
  return !!order.workId || wasInTime || timeSince(lookedAt) >= LATE_INTERVAL;
}

/** What the operator works on may take him longer, whether or not his yes has come: he does not show it meanwhile. */
export function mayBeWorkedOn(order: OpenOrder, follower: OrderFollower | null): boolean {
  return !isAccepted(order) && !!follower?.hasEnded && timeSince(order.startedAt) < LONGEST_WORK;
}
