import { Service, inject } from '@angular/core';
import { Observable, defer } from 'rxjs';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { EventStatusPart, OperationResultEvent } from '../../device/analytics/tables/common-event';
import { afterDone } from '../common/after-done';
import { Environment } from '../common/environment';
import { TransporterService } from '../middleware/transporter.service';
import { HttpMethod } from '../tables/http';
import { MwProfile } from '../tables/mw-profile';
import { ProcessStatus } from '../tables/process';
import { StatisticRecord, StatisticService } from './statistic.service';

export interface EventStatus {
  status?: ProcessStatus;
}

/** What became of an operation that the middleware runs in the background. */
@Service()
export class EventStatusService {
  private readonly transporter = inject(TransporterService);
  private readonly analytics = inject(AnalyticsService);
  private readonly statistic = inject(StatisticService);

  /** Go with the next status event. */
  analyticsParams: EventParams | null = null;

  /** Asks once and reports the answer to analytics and, with a record, to the operator's statistic. */
  getEventStatus(
    eventId: string | number,
    kind: OperationResultEvent,
    record?: StatisticRecord,
  ): Observable<EventStatus | null> {
    return defer(() => {
      const params = this.analyticsParams;
      this.analyticsParams = null;
      const profile = MwProfile.EVENT_STATUS;
      const url = `${Environment.rkUrl}/entity/api/functions/${profile}`;
      const request = { url, params: { eventId: String(eventId) }, headers: { profile } };
      return this.transporter.of<EventStatus>(HttpMethod.GET, request).pipe(
        afterDone((answer) => {
          if (!answer) return;
          this.log(kind, answer, params);
          return record && this.statistic.set([{ ...record, status: answer.status }]);
        }),
      );
    });
  }

  private log(kind: OperationResultEvent, { status }: EventStatus, params: EventParams | null): void {
    const { EVENT_STATUS, FAILED, SUCCESSFUL } = EventStatusPart;
    const result = status === ProcessStatus.FAILED ? FAILED : SUCCESSFUL;
    this.analytics.logEvent(`${EVENT_STATUS}${kind}_${result}`, params ? { ...params, status } : {});
  }
}
