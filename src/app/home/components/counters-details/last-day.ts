import { formatDay, parseMoment } from '../../../core/common/dates';
import { convertLocalTimeToKyiv } from '../../../core/common/kyiv-time';
import { AllowanceBucket } from '../../../core/tables/counters';

const YEAR = 365 * 86_400_000;

/** The day on which an allowance ends, such as "19.04"; nothing for one that lasts for years. */
export function lastDay({ validFor, timezone }: Pick<AllowanceBucket, 'validFor' | 'timezone'>): string {
  const end = parseMoment(validFor?.endDateTime ?? '');
  const isNear = end.getTime() < Date.now() + YEAR;
  return isNear ? formatDay(timezone ? convertLocalTimeToKyiv(end) : end).slice(0, 5) : '';
}
