import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { kyivClock } from '../../core/common/kyiv-time';
import { ProfileService } from './profile.service';

const YEAR = 12;

/** How long somebody has been with the operator. */
@Service()
export class UserService {
  private readonly profile = inject(ProfileService);

  /** Whether the number was first used at most this many calendar months ago, counting both ends. */
  checkIsLessMonthsPassedFromActivationDate(months: number): Observable<boolean> {
    return this.profile.getServiceDates().pipe(
      map((dates) => {
        const start = kyivClock(dates?.[0]?.date ?? '');
        const now = kyivClock(new Date());
        const passed = (now.getFullYear() - start.getFullYear()) * YEAR + now.getMonth() - start.getMonth();
        return passed + 1 <= months;
      }),
    );
  }
}
