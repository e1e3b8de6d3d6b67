import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, map, of } from 'rxjs';
import { OperationPurpose } from '../tables/process';
import { ReverseTimerService } from './reverse-timer.service';

/** Countdowns as texts for buttons and cards. */
@Service()
export class TimerService {
  private readonly reverseTimer = inject(ReverseTimerService);
  private readonly translate = inject(TranslateService);

  /** One text a second and 0 at the end. The prefix names three texts: "-hours", "-minutes", "-seconds". */
  startTimer(duration: number, prefix: string, key: OperationPurpose): Observable<string | 0> {
    if (duration <= 0) return of('');
    return this.reverseTimer
      .reverseTimer(duration, key)
      .pipe(map((remaining) => (remaining === 0 ? 0 : this.toText(remaining, prefix))));
  }

  private toText(remaining: number, prefix: string): string {
    const clock = new Date(remaining);
    const [hours, minutes, seconds] = [clock.getUTCHours(), clock.getUTCMinutes(), clock.getUTCSeconds()];
    const unit = hours > 0 ? 'hours' : minutes > 0 ? 'minutes' : 'seconds';
    return this.translate.instant(`${prefix}-${unit}`, { hours, minutes, seconds });
  }
}
