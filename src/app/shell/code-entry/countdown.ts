import { Observable, interval, map, startWith, takeWhile, tap } from 'rxjs';
import { isAhead } from '../../core/common/dates';
import { SECOND_MS } from '../../core/common/times';

/** The time left, by the clock: timers stop while the subscriber reads the SMS in another app. */
export function secondsLeft(time: number): Observable<number> {
  let end = Date.now() + time;
  return interval(SECOND_MS).pipe(
    startWith(0),
    tap(() => {
      if (isAhead(end - time)) end = Date.now() + time;
    }),
    map(() => Math.max(0, Math.round((end - Date.now()) / SECOND_MS) * SECOND_MS)),
    takeWhile((remaining) => remaining > 0, true),
  );
}

/** Milliseconds as "01:59". */
export function clockOf(remaining: number): string {
  const seconds = Math.ceil(remaining / SECOND_MS);
  return [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

/** For buttons that can be used again after a while: "Resend sms{{value}}". */
export function clockText(remaining: number | undefined): { value: string } {
  return { value: remaining ? `: ${clockOf(remaining)}` : '' };
}
