import { Service, inject } from '@angular/core';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { NewSaleSimTypeService } from '../../sim/services/new-sale-sim-type.service';

/** Reports the events of a top-up, each with the part of the app that has asked for it. */
@Service()
export class TopUpEventsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly sim = inject(NewSaleSimTypeService);

  private initializer = '';
  private properties: EventParams = {};

  /** Called when a top-up opens. */
  start(initializer: string, properties: EventParams = {}): void {
    this.initializer = initializer;
    this.properties = properties;
  }

  log(event: string, params: EventParams = {}): void {
    const { initializer, properties } = this;
    this.analytics.logEvent(event, { initializer, index: this.sim.simType, ...properties, ...params });
  }
}
