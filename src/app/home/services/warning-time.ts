import { MINUTE_MS } from '../../core/common/times';

const SOON = 2 * MINUTE_MS;

/** When to tell of the end of an add-on: the day before, at an hour at which nobody sleeps, or at once. */
export function warningTime(end: Date, endsToday: boolean, [start, stop]: readonly [number, number]): Date {
  const now = new Date();
  const day = new Date(end);
  if (!endsToday) day.setDate(day.getDate() - 1);
  if (day.toDateString() === now.toDateString()) return new Date(now.getTime() + SOON);
  const hour = now.getHours();
  const isWithin = start < hour && hour < stop;
  const earliest = isWithin ? hour : start;
  day.setHours(Math.floor(earliest + Math.random() * (stop - earliest)));
  return day;
}
