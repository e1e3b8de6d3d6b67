import { kyivClock } from '../../core/common/kyiv-time';
import { MINUTE_MS } from '../../core/common/times';

const SOON = 2 * MINUTE_MS;

/** When to tell of an add-on that ends then in Kyiv: the day before, at an hour at which nobody sleeps, or at once. */
export function warningTime(end: Date, endsToday: boolean, [start, stop]: readonly [number, number]): Date {
  const now = new Date();
  const day = new Date(end);
  if (!endsToday) day.setDate(day.getDate() - 1);
  if (day.toDateString() === kyivClock(now).toDateString()) return new Date(now.getTime() + SOON);
  const hour = now.getHours();
  const isWithin = start < hour && hour < stop;
  const earliest = isWithin ? hour : start;
  day.setHours(Math.floor(earliest + Math.random() * (stop - earliest)));
  return day;
}
