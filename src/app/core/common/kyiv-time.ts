import { formatDay, parseMoment } from './dates';
import { DAY_MS, HOUR_MINUTES, HOUR_MS, MINUTE_MS } from './times';

const SUMMER_OFFSET = 3;
const WINTER_OFFSET = 2;
const ZONE = /(?:Z|[+-]\d\d:?\d\d)$/;

/** Whether the phone's own clock reads as the one in Kyiv does. Asking for the name of its zone costs a cheap phone 40 ms. */
export function isKyivTimezone(moment = new Date()): boolean {
  return moment.getTimezoneOffset() === -HOUR_MINUTES * kyivOffset(moment);
}

/** The offset that a date is shown with on a phone that keeps another time. */
export function kyivTimezone(moment = new Date()): string {
  return `+0${kyivOffset(moment)}00`;
}

/** A local date whose clock reads as the one in Kyiv does at that moment. */
export function convertLocalTimeToKyiv(moment = new Date()): Date {
  const kyiv = new Date(moment.getTime() + kyivOffset(moment) * HOUR_MS);
  return new Date(
    kyiv.getUTCFullYear(),
    kyiv.getUTCMonth(),
    kyiv.getUTCDate(),
    kyiv.getUTCHours(),
    kyiv.getUTCMinutes(),
    kyiv.getUTCSeconds(),
    kyiv.getUTCMilliseconds(),
  );
}

/**
 * A date of the operator's by the clock in Kyiv; where he names no time zone, he means that clock already.
 */
export function kyivClock(value: Date | string): Date {
  const moment = parseMoment(value);
  const isWrittenInKyiv = typeof value === 'string' && !ZONE.test(value);
  return isWrittenInKyiv || isKyivTimezone(moment) ? moment : convertLocalTimeToKyiv(moment);
}

/**
 * A date of the operator's by the clock in Kyiv: "dd.MM.yyyy", "HH:mm" or both; empty where he sends none.
 * Angular's own formatter would make the first download bigger.
 */
export function formatInKyiv(value: Date | string, format = 'dd.MM.yyyy'): string {
  const clock = kyivClock(value);
  if (Number.isNaN(clock.getTime())) return '';
  const [hours, minutes] = [clock.getHours(), clock.getMinutes()].map((part) =>
    String(part).padStart(2, '0'),
  );
  return format.replace('dd.MM.yyyy', formatDay(clock)).replace('HH:mm', `${hours}:${minutes}`);
}

/** "dd.MM.yyyy" */
export function getNextMonthFirstDay(): string {
  const now = kyivClock(new Date());
  return formatDay(new Date(now.getFullYear(), now.getMonth() + 1, 1));
}

/** The moment when it is that time in Kyiv, so many days after the given day. */
export function momentInKyiv(day: Date | string, days: number, hour = 0, minute = 0): Date {
  const clock = kyivClock(day);
  const written = Date.UTC(clock.getFullYear(), clock.getMonth(), clock.getDate() + days, hour, minute);
  // one hour in summer, the other in winter: only by night is it not sure which of them is meant
  return new Date(written - kyivOffset(new Date(written - SUMMER_OFFSET * HOUR_MS)) * HOUR_MS);
}

/** Whole minutes until that time tomorrow. */
export function getCacheToNextDayTime(hour = 9, minute = 0): number {
  return Math.floor((momentInKyiv(new Date(), 1, hour, minute).getTime() - Date.now()) / MINUTE_MS);
}

/** When a cached row ends: at midnight some days from now, or some minutes from now. */
export function getCacheDateTime({ days, minutes }: { days?: number; minutes?: number }): string {
  if (days != null) return momentInKyiv(new Date(), days).toISOString();
  return minutes == null ? '' : new Date(Date.now() + minutes * MINUTE_MS).toISOString();
}

function kyivOffset(moment: Date): number {
  const [year, march, october] = [moment.getUTCFullYear(), 2, 9];
  const isSummer = moment >= clockChange(year, march) && moment < clockChange(year, october);
  return isSummer ? SUMMER_OFFSET : WINTER_OFFSET;
}

/** Clocks change on the last Sunday of a month: all over Europe in the moment in which it is one in Greenwich. */
function clockChange(year: number, month: number): Date {
  const lastDay = new Date(Date.UTC(year, month + 1, 0, 1));
  return new Date(lastDay.getTime() - lastDay.getUTCDay() * DAY_MS);
}
