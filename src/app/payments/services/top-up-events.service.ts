import { Service, inject } from '@angular/core';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { NewSaleSimTypeService } from '../../sim/services/new-sale-sim-type.service';

/** Counts what happens in the top-up: with every event goes who has asked for it. */
@Service()
export class TopUpEventsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly sim = inject(NewSaleSimTypeService);

  private initializer = '';
  private properties: EventParams = {};

  /** A top-up opens. */
  start(initializer: string, properties: EventParams = {}): void {
    this.initializer = initializer;
    this.properties = properties;
  }

  log(event: string, params: EventParams = {}): void {
    const { initializer, properties } = this;
    this.analytics.logEvent(event, { initializer, index: this.sim.simType, ...properties, ...params });
  }
}
