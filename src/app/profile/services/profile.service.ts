import { Service, inject } from '@angular/core';
import { Observable, defer, map, take } from 'rxjs';
import { FreshnessService } from '../../core/common/freshness.service';
import { Characteristic, characteristicToObject } from '../../core/common/lists';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { Segment, segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';

export const ServiceDateTitle = { ACTIVATION_DATE: 'activationDate', ACTIVE_TILL: 'activeTill' } as const;
export type ServiceDateTitle = (typeof ServiceDateTitle)[keyof typeof ServiceDateTitle];

/** An important date of a number. */
export interface ServiceDate {
  /** The icon that opens an explanation. */
  readonly icon: string | null;
  /** The date as the operator writes it; absent if it is not known. */
  readonly date?: string;
  readonly title: ServiceDateTitle;
}

/** What the operator keeps about a number. */
@Service()
export class ProfileService {
  private readonly freshness = inject(FreshnessService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);

  /** Since when the number is in use, and how long it can be. Null when nothing could be asked. */
  getServiceDates(paymentMethod?: Segment): Observable<ServiceDate[] | null> {
    return defer(() => {
      const profile = MwProfile.SERVICE_DATES;
      const request = {
        url: `${HTTP_PATHS.CUSTOMER}/self`,
        params: { paymentMethod: paymentMethod ?? this.session.getSegment() ?? segment.PRP },
        headers: { profile },
      };
      const cache = { key: profile, expired: this.freshness.minutes() };
      return this.transporter.of<{ characteristic?: Characteristic<string>[] }>(
        HttpMethod.GET,
        request,
        cache,
      );
    }).pipe(
      take(1),
      map((answer) => {
        if (!answer) return null;
        const { ACTIVATION_DATE, ACTIVE_TILL } = ServiceDateTitle;
        const dates = characteristicToObject(answer.characteristic);
        return [
          { icon: null, date: dates[ACTIVATION_DATE], title: ACTIVATION_DATE },
          { icon: 'info_circle', date: dates[ACTIVE_TILL], title: ACTIVE_TILL },
        ];
      }),
    );
  }

  /**
   * The codes that unlock the SIM card of the number, by their names; null when nothing could be asked. They also open
   * the account, so they are never kept on the phone.
   */
  getPukByMSISDN(): Observable<Record<string, string> | null> {
    const request = { url: `${HTTP_PATHS.CUSTOMER}/self`, headers: { profile: MwProfile.PUK } };
    return this.transporter
      .of<{ characteristic?: Characteristic<string>[] }>(HttpMethod.GET, request)
      .pipe(map((answer) => answer && characteristicToObject(answer.characteristic)));
  }
}
