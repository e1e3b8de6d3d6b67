import { Service, inject } from '@angular/core';
import { Observable, defer, map, take } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { FreshnessService } from '../../core/common/freshness.service';
import { readOrder, sortByOrder } from '../../core/common/readers';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { PaymentSchema } from '../../core/tables/customer';
import { HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { RoamingCountry } from '../tables/roaming-country';

const LAST_POPULAR = 3;

/** The countries in which the phone can be used, and what it costs there. */
@Service()
export class RoamingService {
  private readonly freshness = inject(FreshnessService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);

  /** By their names; null when nothing could be asked. */
  getCountries(): Observable<RoamingCountry[] | null> {
    return defer(() => {
      const profile = MwProfile.ROAMING_COUNTRIES;
      const request = {
        url: `${Environment.rkUrl}/entity/api/functions/${profile}`,
        params: {
          paymentMethod: this.session.isPOP ? PaymentSchema.POP : PaymentSchema.PRP,
          tariffPlanCode: this.session.getTariffPlan() ?? '',
        },
        headers: { profile },
      };
      const cache = { key: profile, expired: this.freshness.minutes() };
      return this.transporter.of<{ roamingCountries?: RoamingCountry[] }>(HttpMethod.GET, request, cache);
    }).pipe(
      take(1),
      map(
        (answer) =>
          answer &&
          [...(answer.roamingCountries ?? [])].sort((one, other) => one.name.localeCompare(other.name)),
      ),
    );
  }

  getPopularCountries(countries: readonly RoamingCountry[]): RoamingCountry[] {
    const popular = countries.filter(({ order }) => readOrder(order) <= LAST_POPULAR);
    return sortByOrder(popular, ({ order }) => order);
  }
}
