import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, forkJoin, of } from 'rxjs';
import { DbService } from '../storage/db.service';
import { MwProfile } from '../tables/mw-profile';

const PLAN_ROWS = [
  MwProfile.COUNTERS_DPI,
  MwProfile.COUNTERS_MIN_AND_SMS,
  MwProfile.CURRENT_PLAN,
  MwProfile.SWAP_AVAILABLE_PLANS,
  MwProfile.PPM_INFO,
  MwProfile.SERVICES,
  MwProfile.MARKETING_CATEGORY,
  MwProfile.ROAMING_COUNTRIES,
];

/** The cached answers that a new plan makes old. */
@Service()
export class PlanRowsService {
  private readonly db = inject(DbService);

  /** Lets the next look at any of them ask the server. Never fails. */
  forget(number: string): Observable<unknown> {
    return defer(() => forkJoin(PLAN_ROWS.map((profile) => this.db.delete(`${number}.${profile}`)))).pipe(
      catchError(() => of(null)),
    );
  }
}
