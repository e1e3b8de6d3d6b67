import { Service, inject } from '@angular/core';
import { EMPTY, Observable, map, switchMap, take } from 'rxjs';
import { CatalogService } from '../../core/settings/catalog.service';
import { SettingKey } from '../../core/tables/setting-key';
import { SentEvent } from './analytics.service';
import { EvamEvent, EvamService } from './evam.service';
import { EventParamKey } from './tables/analytics-property';

/** What the marketing calls the parameters that it takes. */
const payloadNames = new Map<string, string>([
  [EventParamKey.TITLE, 'serviceName'],
  [EventParamKey.ADDON_NAME, 'serviceName'],
  [EventParamKey.PLAN_CODE, 'currentTPCode'],
  [EventParamKey.CODE, 'serviceCode'],
  [EventParamKey.TYPE, 'serviceType'],
  [EventParamKey.INITIALIZER, 'initializer'],
  [EventParamKey.COUNT, 'amount'],
]);

/** Passes on the analytics events that the operator's marketing asked for. */
@Service()
export class EvamFacadeService {
  private readonly evam = inject(EvamService);
  private readonly catalog = inject(CatalogService);
  private readonly eventListMap = new Map<string, EvamEvent>();

  private get isEnabled(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.EVAM_FEATURE_FLAG);
  }

  getEventsList(): Observable<ReadonlyMap<string, EvamEvent>> {
    return this.catalog.whenLoaded().pipe(
      switchMap(() => (this.isEnabled ? this.evam.getEventsList() : EMPTY)),
      take(1),
      map((events) => {
        for (const event of events ?? []) this.eventListMap.set(event.eventCode, event);
        return this.eventListMap;
      }),
    );
  }

  handleEvent({ key, params }: SentEvent): Observable<unknown> {
    const event = this.eventListMap.get(key);
    if (!event || !this.isEnabled) return EMPTY;
    const payload = Object.entries(params).flatMap(([param, value]) => {
      const name = payloadNames.get(param);
      return name ? [{ name, value }] : [];
    });
    return this.evam.sendEvent(event, payload);
  }
}
