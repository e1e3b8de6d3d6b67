import { MINUTE_MS } from './times';

/** Written out, as asking the browser for them takes a cheap phone a tenth of a second each time. */
const MONTHS = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
];

/** The pieces of a date that screens put together. */
export interface DateParams {
  /** Two digits. */
  date: string;
  /** The English name of the month, short and full; `full` names its translation. */
  short: string;
  full: string;
  year: string;
  /** 1 to 12. */
  index: string;
  /** "dd.MM.yyyy" */
  fullDate: string;
  newDate: Date;
}

/** The moment that the middleware means: a date without a time is that day here, wherever the phone is. */
export function parseMoment(value: Date | string | number): Date {
  if (typeof value !== 'string') return new Date(value);
  const isDay = /^\d{4}-\d\d-\d\d$/.test(value);
  return new Date(isDay ? `${value}T00:00` : value.replace(/([+-]\d\d)(\d\d)$/, '$1:$2'));
}

/** Local midnight of a "dd.MM.yyyy" text; what follows after a blank is left out. */
export function parseDay(text: string): Date {
  const [day, month, year] = text.trim().split(' ')[0].split('.').map(Number);
  return new Date(year, month - 1, day);
}

export function formatDay(date: Date): string {
  return `${twoDigits(date.getDate())}.${twoDigits(date.getMonth() + 1)}.${date.getFullYear()}`;
}

/** The phone's own clock with its distance from Greenwich, such as 2026-12-19T15:07:09.123+02:00. */
export function formatMoment(moment: Date): string {
  const offset = -moment.getTimezoneOffset();
  const clock = new Date(moment.getTime() + offset * MINUTE_MS).toISOString().slice(0, -1);
  const [hours, minutes] = [Math.floor(Math.abs(offset) / 60), Math.abs(offset) % 60].map(twoDigits);
  return `${clock}${offset < 0 ? '-' : '+'}${hours}:${minutes}`;
}

export function dateParams(newDate: Date): DateParams {
  const month = MONTHS[newDate.getMonth()];
  return {
    date: twoDigits(newDate.getDate()),
    short: month.slice(0, 3),
    full: month,
    year: String(newDate.getFullYear()),
    index: String(newDate.getMonth() + 1),
    fullDate: formatDay(newDate),
    newDate,
  };
}

/**
 * The clock was put back after it had written this. Where something waits since then, it waits from now on, and the
 * present is stored instead: else it would wait for as long as the clock was wrong, or not at all. Phones put theirs right
 * by seconds all the time.
 */
export function isAhead(moment: number): boolean {
  return moment > Date.now() + MINUTE_MS;
}

/** Milliseconds since then; without end when a clock that ran ahead has written it. */
export function timeSince(moment: number): number {
  return isAhead(moment) ? Infinity : Math.max(Date.now() - moment, 0);
}

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}
