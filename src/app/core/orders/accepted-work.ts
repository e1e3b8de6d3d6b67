import { timeSince } from '../common/dates';
import { MINUTE_MS } from '../common/times';
import { OpenOrder } from '../tables/orders';

/** The operator has said yes, and the order stays open until its effect shows. */
export function isAccepted({ workId }: Pick<OpenOrder, 'workId'>): boolean {
  return workId !== undefined;
}

/** Work of which the operator still says nothing by then has long been done, or forgotten. */
const LONGEST_WORK = 15 * MINUTE_MS;

/**
 * How accepted work stands, for a follower: true when it is done, false when it has failed, null while it goes on.
 * `hasEnded` is what the operator says of the work itself, `isShown` whether its result can be seen already. Some
 * results never show: after `patience` the operator is believed.
 */
export function workState(
  { startedAt }: OpenOrder,
  hasEnded: boolean | null,
  isShown: boolean | null,
  patience: number,
): boolean | null {
  if (hasEnded === false) return false;
  return isShown || timeSince(startedAt) > (hasEnded ? patience : LONGEST_WORK) || null;
}
