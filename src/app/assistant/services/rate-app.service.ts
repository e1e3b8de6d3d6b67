import { Service, inject } from '@angular/core';
import { Observable, defer, map, of, tap } from 'rxjs';
import { formatMoment } from '../../core/common/dates';
import { FreshnessService } from '../../core/common/freshness.service';
import { Characteristic, characteristicToObject } from '../../core/common/lists';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { readFlag } from '../../core/common/readers';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { PatchOp } from '../../core/tables/customer';
import { ContentType, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { RateAppAnswer, RateAppEntry } from '../tables/rate-app';

interface CustomerRecord {
  readonly characteristic?: Characteristic<string>[];
}

const profile = MwProfile.RATE_APP;

/** Reads and stores at the operator what the owner thinks of the app. */
@Service()
export class RateAppService {
  private readonly freshness = inject(FreshnessService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);

  /** Whether the owner may be asked to rate the app; null if nobody has signed in. */
  get(): Observable<boolean | null> {
    return defer(() => {
      if (!this.session.getParentSession()) return of(null);
      const request = { url: this.address, headers: { profile, accept: ContentType.JSON } };
      const cache = { key: profile, expired: this.freshness.minutes() };
      return this.transporter
        .of<readonly CustomerRecord[]>(HttpMethod.GET, request, cache)
        .pipe(map((records) => mayAsk(records?.[0])));
    });
  }

  /** Stores the owner's answer. Fails if that was not possible. */
  set(entries: readonly RateAppEntry[]): Observable<unknown> {
    return defer(() => {
      const body = entries.map(({ name, value }) => ({
        op: PatchOp.REPLACE,
        path: '/characteristic/-',
        value: { name: `${profile}:${name}`, value: value ?? now() },
      }));
      const headers = { profile, accept: ContentType.JSON, 'Content-Type': ContentType.JSON_PATCH };
      return this.transporter.of(HttpMethod.PATCH, { url: this.address, headers, body });
    }).pipe(
      tap((answer) => {
        if (answer === null) throw new Error('The opinion of the app was not sent');
      }),
    );
  }

  /** Stores that the owner does not like the app. The reason may be empty. */
  dislike(description: string): Observable<unknown> {
    return this.set([
      { name: RateAppAnswer.DISLIKE, value: null },
      { name: RateAppAnswer.DESCRIPTION, value: description },
    ]);
  }

  private get address(): string {
    return `${HTTP_PATHS.CUSTOMER}/${phoneWithCountryCode(this.session.getParentSession())}`;
  }
}

function mayAsk(record?: CustomerRecord): boolean {
  return readFlag(characteristicToObject(record?.characteristic)['shouldBeShown']);
}

/** The time without milliseconds, and with a "Z" for UTC, as the operator expects it. */
function now(): string {
  return formatMoment(new Date()).replace(/\.\d+/, '').replace('+00:00', 'Z');
}
