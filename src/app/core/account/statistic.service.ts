import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of } from 'rxjs';
import { Environment } from '../common/environment';
import { HOUR_MS } from '../common/times';
import { TransporterService } from '../middleware/transporter.service';
import { ChannelId, HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';

/** One operation for the operator's statistic. */
export interface StatisticRecord {
  /** Where it happened. */
  pageId?: string;
  /** What happened: a `StatisticOperation`. */
  operationId?: string;
  /** The product or object concerned. */
  serviceCode?: string;
  status?: string;
  /** The app's version. */
  imei?: string;
  /** A further detail, such as an order id or an amount. */
  uuid?: string;
}

/** Tells the operator what was done in the app. */
@Service()
export class StatisticService {
  private readonly transporter = inject(TransporterService);

  /** Answers whether the records arrived and never fails, so that it cannot spoil what it reports. */
  set(records: readonly StatisticRecord[], phone?: string): Observable<boolean> {
    return defer(() => {
      const profile = MwProfile.STATISTIC;
      const now = new Date();
      const url = `${Environment.rkUrl}/interaction/api/partyInteractionManagement/v1/partyInteraction?profile=${profile}`;
      const body = {
        interactionDate: { startDateTime: localClock(now), endDateTime: localClock(now) },
        channel: [{ id: ChannelId.CHANNEL_ID }],
        items: records.map((record) => ({ ...record, operationDate: now.toISOString() })),
      };
      return this.transporter.of(HttpMethod.POST, { url, headers: { profile }, body, phone });
    }).pipe(
      map((answer) => answer !== null),
      catchError(() => of(false)),
    );
  }
}

/** The phone's local time, written as if it were UTC: this is what the statistic expects. */
function localClock(moment: Date): string {
  const hours = Math.trunc(-moment.getTimezoneOffset() / 60);
  return new Date(moment.getTime() + hours * HOUR_MS).toISOString();
}
