import { lastSecond } from '../../../core/account/counters.service';
import { formatDay } from '../../../core/common/dates';
import { convertLocalTimeToKyiv } from '../../../core/common/kyiv-time';
import { DAY_MS } from '../../../core/common/times';
import { AllowanceBucket } from '../../../core/tables/counters';

const YEAR = 365 * DAY_MS;

/** The day in Kyiv on which an allowance ends, such as "19.04"; nothing for one that lasts for years. */
export function lastDay(counter: Pick<AllowanceBucket, 'validFor'> | undefined): string {
  const end = lastSecond(counter?.validFor?.endDateTime ?? '');
  const isNear = end.getTime() < Date.now() + YEAR;
  return isNear ? formatDay(convertLocalTimeToKyiv(end)).slice(0, 5) : '';
}
