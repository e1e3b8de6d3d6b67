/*
 * Forwards the events of the transfer to the general analytics with their empty parameters
 * removed.
 */
import { Service, inject } from '@angular/core';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { MoneyTransferEvent } from '../../device/analytics/tables/payments-event';

@Service()
export class MoneyTransferAnalyticsService {
  private readonly analytics = inject(AnalyticsService);

  /** Parameters without a value are left out. */
  logEvent(
    name: MoneyTransferEvent,
    params: Readonly<Record<string, string | number | undefined>> = {},
  ): void {
    // Tests for truth, so 0 and an empty text are dropped along with undefined.
    const given = Object.entries(params).filter(([, value]) => value);
    this.analytics.logEvent(name, Object.fromEntries(given) as EventParams);
  }
}
