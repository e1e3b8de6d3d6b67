import { DateParams, dateParams } from '../../core/common/dates';
import { kyivClock } from '../../core/common/kyiv-time';

const BILLS = 12;

/** Bills exist for months that have ended; reports for this month and the last, if the number is that old. */
export function monthsToSend(isBill: boolean, isNewNumber: boolean): DateParams[] {
  const now = kyivClock(new Date());
  const [latest, length] = isBill ? [1, BILLS] : [0, isNewNumber ? 1 : 2];
  return Array.from({ length }, (_, index) =>
    dateParams(new Date(now.getFullYear(), now.getMonth() - latest - index, 1)),
  );
}
