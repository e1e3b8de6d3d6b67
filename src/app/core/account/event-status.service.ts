import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, timeout } from 'rxjs';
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

/** Milliseconds to wait for news of an order that is accepted already. */
const PATIENCE = 5000;

/** What became of an operation that the middleware runs in the background. */
@Service()
export class EventStatusService {
  private readonly transporter = inject(TransporterService);
  private readonly analytics = inject(AnalyticsService);
  private readonly statistic = inject(StatisticService);

  /** Parameters that are added to the next event about a result. */
  analyticsParams: EventParams | null = null;

  /** Asks once and reports the answer to analytics and, with a record, to the operator's statistic. */
  getEventStatus(
    eventId: string | number,
    kind: OperationResultEvent,
    record?: StatisticRecord,
    phone?: string,
  ): Observable<EventStatus | null> {
    return defer(() => {
      const params = this.analyticsParams;
      this.analyticsParams = null;
      const profile = MwProfile.EVENT_STATUS;
      const url = `${Environment.rkUrl}/entity/api/functions/${profile}`;
      const request = { url, params: { eventId: String(eventId) }, headers: { profile }, phone };
      return this.transporter.of<EventStatus>(HttpMethod.GET, request).pipe(
        afterDone((answer) => {
          if (!answer) return;
          this.log(kind, answer, params);
          return record && this.statistic.set([{ ...record, status: answer.status }]);
        }),
      );
    });
  }

  /**
   * What became of an order that the middleware has accepted. It is accepted whatever happens to this question, so
   * the answer never fails: an order of which nothing can be learnt has been started.
   */
  follow(
    eventId: string | number | undefined,
    kind: OperationResultEvent,
    record?: StatisticRecord,
    phone?: string,
  ): Observable<EventStatus> {
    const started: EventStatus = { status: ProcessStatus.STARTED };
    if (!eventId) return of(started);
    return this.getEventStatus(eventId, kind, record, phone).pipe(
      timeout(PATIENCE),
      catchError(() => of(null)),
      map((answer) => answer ?? started),
    );
  }

  /** Whether it has ended well; null while it goes on, and when nothing can be learnt. Never fails. */
  hasEnded(eventId: string | number, kind: OperationResultEvent, phone: string): Observable<boolean | null> {
    return this.getEventStatus(eventId, kind, undefined, phone).pipe(
      map((answer) => {
        const { status = ProcessStatus.STARTED } = answer ?? {};
        return status === ProcessStatus.STARTED ? null : status !== ProcessStatus.FAILED;
      }),
      catchError(() => of(null)),
    );
  }

  private log(kind: OperationResultEvent, { status }: EventStatus, params: EventParams | null): void {
    const { EVENT_STATUS, FAILED, SUCCESSFUL } = EventStatusPart;
    const result = status === ProcessStatus.FAILED ? FAILED : SUCCESSFUL;
    this.analytics.logEvent(`${EVENT_STATUS}${kind}_${result}`, params ? { ...params, status } : {});
  }
}
