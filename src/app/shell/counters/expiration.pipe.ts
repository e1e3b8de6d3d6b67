import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { parseMoment } from '../../core/common/dates';
import { convertLocalTimeToKyiv, isKyivTimezone } from '../../core/common/kyiv-time';

const DAY = 86_400_000;

/** Whether a date is less than so many days ahead, or past: by the clock, or by the calendar in Kyiv. Services inject it too. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'expiration' })
export class ExpirationPipe implements PipeTransform {
  transform(date: Date | string, days = 2, byKyivDay = false): boolean {
    const [end, now] = [parseMoment(date), new Date()].map((moment) =>
      byKyivDay ? startOfKyivDay(moment) : moment,
    );
    const distance = (end.getTime() - now.getTime()) / DAY;
    // the days on which the clocks change are an hour longer or shorter
    return (byKyivDay ? Math.round(distance) : distance) < days;
  }
}

function startOfKyivDay(moment: Date): Date {
  const day = isKyivTimezone() ? new Date(moment) : convertLocalTimeToKyiv(moment);
  day.setHours(0, 0, 0, 0);
  return day;
}
