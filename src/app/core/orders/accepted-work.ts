import { timeSince } from '../common/dates';
import { MINUTE_MS } from '../common/times';
import { OpenOrder, OrderKind } from '../tables/orders';

/** The operator has said yes, and the order stays open until its effect shows. */
export function isAccepted({ workId }: Pick<OpenOrder, 'workId'>): boolean {
  return workId !== undefined;
}

/** Work of which the operator still says nothing by then has long been done, or forgotten. */
export const LONGEST_WORK = 15 * MINUTE_MS;
/** So long nobody is asked to order it once more who cannot learn how it has ended. */
export const UNDER_WAY_TIME = 2 * MINUTE_MS;

/**
 * How accepted work stands that has not failed: true when it is over, null while it goes on. `isShown` is whether its
 * effect can be seen. The operator's answers are behind each other, and some effects never show: `patience` is for how
 * long after its end it counts as not yet to be seen.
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
 * Whether the operator is surely at it, or may still be. After that, work without a name and what got lost can be ordered
 * once more; whoever does so is asked.
 */
export function isUnderWay({ kind, workId, startedAt }: OpenOrder): boolean {
  // a change of plan takes him long
  return kind === OrderKind.PLAN || !!workId || timeSince(startedAt) < UNDER_WAY_TIME;
}

/** Another plan comes with a package of its own. */
export function bringsPackage(kind: OrderKind): boolean {
  return kind === OrderKind.PACKAGE || kind === OrderKind.PLAN;
}
