import { Service, inject } from '@angular/core';
import { Observable, map, switchMap } from 'rxjs';
import type { DeviceInfo } from '@capacitor/device';
import { formatMoment } from '../../core/common/dates';
import { getCacheToNextDayTime } from '../../core/common/kyiv-time';
import { Environment } from '../../core/common/environment';
import { toCamelCase } from '../../core/common/texts';
import { TransporterService } from '../../core/middleware/transporter.service';
import { StorageService } from '../../core/storage/storage.service';
import { CHANNEL_NAME, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { StorageKey } from '../../core/tables/storage-key';
import { AnalyticsService } from './analytics.service';

/** An analytics event that the operator's marketing wants to hear of. */
export interface EvamEvent {
  readonly eventCode: string;
  readonly eventName: string;
  readonly eventTitle?: string;
}

export interface PayloadItem {
  readonly name: string;
  readonly value: unknown;
}

/** Sends events to the operator's marketing. */
@Service()
export class EvamService {
  private readonly transporter = inject(TransporterService);
  private readonly storage = inject(StorageService);
  private readonly analytics = inject(AnalyticsService);

  getEventsList(): Observable<EvamEvent[] | undefined> {
    const profile = MwProfile.EVAM_EVENTS;
    const request = {
      url: `${Environment.rkUrl}/entity/api/functions/${profile}`,
      headers: { profile },
      isParentRequest: true,
    };
    return this.transporter
      .of<{ events?: EvamEvent[] }>(HttpMethod.GET, request, {
        key: profile,
        expired: getCacheToNextDayTime(),
      })
      .pipe(map((answer) => answer?.events));
  }

  sendEvent(
    { eventCode, eventName, eventTitle }: EvamEvent,
    payload: readonly PayloadItem[],
  ): Observable<unknown> {
    const timestamp = localTimestamp();
    // the marketing expects every one of these fields: those that the phone does not tell are sent empty
    const {
      operatingSystem = '',
      osVersion = '',
      webViewVersion = '',
      manufacturer = '',
      model = '',
    } = this.storage.get<Partial<DeviceInfo>>(StorageKey.DEVICE_INFO) ?? {};
    const send = (uuid: string) =>
      this.transporter.of(HttpMethod.POST, {
        url: `${Environment.rkUrl}/event-streaming-campaing/tmf-api/event-streaming-campaing/api/v1/events`,
        headers: { accept: 'application/json' },
        body: {
          requestId: crypto.randomUUID(),
          eventCode,
          eventName,
          channel: 'MyTL',
          timestamp,
          payload: [
            { name: 'dateTime', value: timestamp },
            { name: 'channel', value: CHANNEL_NAME },
            { name: 'operatingSystem', value: operatingSystem },
            { name: 'osVersion', value: osVersion },
            { name: 'version', value: Environment.version },
            { name: 'rkWebviewVersion', value: webViewVersion },
            { name: 'rkDeviceManufacturer', value: manufacturer },
            { name: 'rkDeviceModel', value: model },
            { name: 'uuid', value: uuid },
            ...payload,
            { name: 'title', value: eventTitle || toCamelCase(eventCode) },
          ],
        },
      });
    return this.analytics.getStatisticId().pipe(switchMap(send));
  }
}

/** The phone's own time, which the operator expects with a "Z" behind it. */
function localTimestamp(): string {
  return `${formatMoment(new Date()).slice(0, 'yyyy-MM-ddTHH:mm:ss'.length)}Z`;
}
