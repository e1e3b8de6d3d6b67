import { Service, inject } from '@angular/core';
import { RefillService } from '../../core/account/refill.service';
import { CounterZoneGroup } from '../../core/tables/counters';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { CountersEvent } from '../../device/analytics/tables/home-event';

/** What taps on the dashboard's blocks do. */
@Service()
export class HomeTapsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly refill = inject(RefillService);

  handleTopUp(): void {
    this.refill.setTopUpState();
  }

  /** Whether the zones can be sorted: one alone has no order. */
  handleOpenCountersSorting(zones: readonly CounterZoneGroup[] | null): boolean {
    if (!zones || zones.length < 2) return false;
    this.analytics.logEvent(CountersEvent.SORT_OPEN);
    return true;
  }
}
