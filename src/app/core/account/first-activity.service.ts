/*
 * Sends one activity record per number and remembers it in the database under a marker that runs
 * out. The marker is looked up first, then the uuid is fetched and the record posted, and only a
 * confirmed post writes a new marker. A post that fails or is not confirmed therefore leaves the
 * number due, and the next call tries again.
 */
import { Service, inject } from '@angular/core';
import { Observable, defer, filter, map, switchMap } from 'rxjs';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { Environment } from '../common/environment';
import { getCacheDateTime } from '../common/kyiv-time';
import { SessionService } from '../session/session.service';
import { DbService } from '../storage/db.service';
import { StorageService } from '../storage/storage.service';
import { ChannelId } from '../tables/http';
import { StatisticOperation } from '../tables/statistic-operation';
import { StorageKey } from '../tables/storage-key';
import { StatisticRecord, StatisticService } from './statistic.service';

/** What the phone told of itself at the start. */
interface DeviceInfo {
  platform?: string;
  osVersion?: string;
  manufacturer?: string;
  model?: string;
}

/** Tells the operator once a day that a number is in use. */
@Service()
export class FirstActivityService {
  private readonly analytics = inject(AnalyticsService);
  private readonly db = inject(DbService);
  private readonly session = inject(SessionService);
  private readonly statistic = inject(StatisticService);
  private readonly storage = inject(StorageService);

  /** Delivers once the operator was told; says nothing when that was done today already. */
  send(): Observable<true> {
    return defer(() => {
      // The session is part of the marker, so a second number on the same phone is reported
      // separately.
      const marker = `${this.session.getSession()}.FIRST-ACTIVITY`;
      return this.db.find<true>(marker).pipe(
        filter((sent) => !sent || Date.parse(sent.expireTime) <= Date.now()),
        switchMap(() => this.analytics.getUuid()),
        switchMap((uuid) => this.statistic.set([this.record(uuid)])),
        filter((isSent) => isSent),
        switchMap(() => this.db.insert(marker, true, undefined, getCacheDateTime({ days: 1 }))),
        map((): true => true),
      );
    });
  }

  /**
   * Device details travel in fields named for other things: platform and system version in
   * serviceCode, maker and model in status, the app version in imei. Trimming covers a missing
   * half: platform "iOS" without a version gives "iOS", and no stored details give empty strings.
   */
  private record(uuid: string): StatisticRecord {
    const device = this.storage.get<DeviceInfo>(StorageKey.DEVICE_INFO) ?? {};
    return {
      pageId: ChannelId.CHANNEL_ID,
      operationId: StatisticOperation.FIRST_ACTIVITY,
      serviceCode: `${device.platform ?? ''} ${device.osVersion ?? ''}`.trim(),
      status: `${device.manufacturer ?? ''} ${device.model ?? ''}`.trim(),
      imei: Environment.version,
      uuid,
    };
  }
}
