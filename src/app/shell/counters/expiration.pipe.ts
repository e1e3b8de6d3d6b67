import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { parseMoment } from '../../core/common/dates';
import { kyivClock } from '../../core/common/kyiv-time';
import { DAY_MS } from '../../core/common/times';

/** Whether a date is less than so many days ahead, or past: by the clock, or by the calendar in Kyiv. Services inject it too. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'expiration' })
export class ExpirationPipe implements PipeTransform {
  transform(date: Date | string, days = 2, byKyivDay = false): boolean {
    const [end, now] = [date, new Date()].map(byKyivDay ? startOfKyivDay : parseMoment);
    const distance = (end.getTime() - now.getTime()) / DAY_MS;
    // rounded, as the days on which the clocks change have 23 or 25 hours
    return (byKyivDay ? Math.round(distance) : distance) < days;
  }
}

function startOfKyivDay(value: Date | string): Date {
  const clock = kyivClock(value);
  return new Date(clock.getFullYear(), clock.getMonth(), clock.getDate());
}
