import { timeSince } from '../common/dates';
import { MINUTE_MS } from '../common/times';
import { OpenOrder, OrderKind } from '../tables/orders';

/** The operator has accepted the order, which stays open until its effect shows. */
export function isAccepted({ workId }: Pick<OpenOrder, 'workId'>): boolean {
  return workId !== undefined;
}

/** Milliseconds after which accepted work counts as done, even if the operator still says nothing. */
export const LONGEST_WORK = 15 * MINUTE_MS;
/** Milliseconds for which the same cannot be ordered again, if the end of the first order is not known. */
export const UNDER_WAY_TIME = 2 * MINUTE_MS;

/**
 * Whether accepted work is over: true, or null while it goes on. `isShown` is whether its effect can be seen.
 * Some effects show late or never: `patience` is how long after the end of the work they are waited for.
 */
export function workState(
  { startedAt, endedAt }: Pick<OpenOrder, 'startedAt' | 'endedAt'>,
  isShown: boolean | null,
  patience: number,
): true | null {
  const isOver = endedAt === undefined ? timeSince(startedAt) > LONGEST_WORK : timeSince(endedAt) > patience;
  return isShown || isOver || null;
}

/**
 * Whether the operator is working on the order, or may be. After that, an order without an id, or without an
 * answer, can be sent again after a question.
 */
export function isUnderWay({ kind, workId, startedAt }: OpenOrder): boolean {
  // a change of plan takes the operator long
  return kind === OrderKind.PLAN || !!workId || timeSince(startedAt) < UNDER_WAY_TIME;
}

/** Whether an order brings a monthly package. Another plan has one of its own. */
export function bringsPackage(kind: OrderKind): boolean {
  return kind === OrderKind.PACKAGE || kind === OrderKind.PLAN;
}
