import { Observable, interval, map, startWith, takeWhile } from 'rxjs';

const SECOND = 1000;

/** Milliseconds that are left, by the clock: timers rest while the subscriber reads the SMS in another app. */
export function secondsLeft(time: number): Observable<number> {
  const end = Date.now() + time;
  return interval(SECOND).pipe(
    startWith(0),
    map(() => Math.max(0, Math.round((end - Date.now()) / SECOND) * SECOND)),
    takeWhile((remaining) => remaining > 0, true),
  );
}

/** For buttons that can be used again after a while: "Resend sms{{value}}". */
export function clockText(remaining: number | undefined): { value: string } {
  return { value: remaining ? `: ${new Date(remaining).toISOString().slice(14, 19)}` : '' };
}
