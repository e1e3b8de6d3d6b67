import { Service, inject } from '@angular/core';
import { Observable, defer, map } from 'rxjs';
import { FreshnessService } from '../../core/common/freshness.service';
import { formatInKyiv } from '../../core/common/kyiv-time';
import { Characteristic, characteristicToObject } from '../../core/common/lists';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';

/** What a contract number has agreed to on top of the contract. */
export interface Agreement {
  /** A flag: whether there is such an agreement. */
  readonly additionalAgreementEnabled?: unknown;
  readonly additionalAgreementName?: string;
  /** "dd.MM.yyyy" */
  readonly additionalAgreementEndDate: string | null;
}

type Answer = { readonly characteristic?: Characteristic<string>[] }[];

@Service()
export class AgreementService {
  private readonly freshness = inject(FreshnessService);
  private readonly transporter = inject(TransporterService);

  /** The agreement of the number; null if it has none. */
  get(): Observable<Agreement | null> {
    return defer(() => {
      const profile = MwProfile.AGREEMENT;
      const request = { url: `${HTTP_PATHS.CUSTOMER}/self`, headers: { profile } };
      const cache = { key: profile, expired: this.freshness.minutes(), canBeEmpty: true } as const;
      return this.transporter.of<Answer>(HttpMethod.GET, request, cache);
    }).pipe(map((answer) => (answer?.[0] ? toAgreement(answer[0]) : null)));
  }
}

function toAgreement({ characteristic }: Answer[number]): Agreement {
  const { additionalAgreementEndDate: end, ...agreement } = characteristicToObject(characteristic);
  return { ...agreement, additionalAgreementEndDate: end ? readDay(end) : null };
}

/** Writes the day as the app does. A text that is no date stays as it is. */
export function readDay(text: string): string {
  return formatInKyiv(text) || text;
}
