/*
 * Reads TV tariffs and subscriptions through the transporter and sends the orders that switch a
 * tariff on or off. The tariff list and the active number's subscriptions go through one private
 * helper, which adds a cache key and lifetime. The lookup for a given number and the order go to
 * the transporter without a cache entry and carry that number as the request's phone. Requests are
 * cut to their first answer, so subscribers see them complete.
 */
import { Service, inject } from '@angular/core';
import { Observable, defer, map, take } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { FreshnessService } from '../../core/common/freshness.service';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { noneIfEmpty } from '../../core/middleware/none-if-empty';
import { TransporterService } from '../../core/middleware/transporter.service';
import { HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import {
  TarnelloTvAction,
  TarnelloTvActionResult,
  TarnelloTvOffering,
  TarnelloTvSubscription,
} from '../tables/tarnello-tv';

const SUBSCRIPTIONS = `${Environment.rkUrl}/subscription/api/subscriptions`;
const SOURCE = 'sweettv';

/** What the operator sells and keeps of TV subscriptions. */
@Service()
export class TarnelloTvService {
  private readonly callNumber = inject(CallNumberService);
  private readonly freshness = inject(FreshnessService);
  private readonly transporter = inject(TransporterService);

  /** All tariffs, the cheapest first. */
  getTarnelloTvOfferings(): Observable<TarnelloTvOffering[] | null> {
    return this.read(MwProfile.TARNELLO_TV_OFFERINGS, `${Environment.rkUrl}/subscription/api/offerings`, {
      sortBy: 'price',
      sortOrder: 'asc',
    });
  }

  /** The subscriptions of the active number, also those that have ended. */
  getTarnelloTvSubscriptions(): Observable<TarnelloTvSubscription[] | null> {
    // Deferred so that the active number is read at subscription; an observable kept across a
    // change of number then asks for the new one.
    return defer(() =>
      this.read<TarnelloTvSubscription>(MwProfile.TARNELLO_TV_SUBSCRIPTIONS, SUBSCRIPTIONS, {
        msisdn: this.msisdn,
      }).pipe(noneIfEmpty([])),
    );
  }

  /** Asks the operator for the subscriptions of any number. Fails if they cannot be loaded. */
  askSubscriptions(number: string): Observable<TarnelloTvSubscription[]> {
    const request = {
      url: SUBSCRIPTIONS,
      params: { msisdn: phoneWithCountryCode(number) },
      headers: {},
      phone: number,
    };
    return this.transporter.of<TarnelloTvSubscription[]>(HttpMethod.GET, request).pipe(
      take(1),
      map((subscriptions) => {
        // An empty list is truthy and passes as "no subscriptions"; a null answer becomes an
        // error, so callers can tell the two apart.
        if (!subscriptions) throw new Error('The subscriptions are not known');
        return subscriptions;
      }),
    );
  }

  setTarnelloTvActions(
    action: TarnelloTvAction,
    serviceId: number,
    number: string,
  ): Observable<TarnelloTvActionResult | null> {
    // The order is built and sent anew for each subscription. ACTIVATE posts to the subscriptions
    // address plus "/activation", any other action to "/deactivation".
    return defer(() => {
      const operation = action === TarnelloTvAction.ACTIVATE ? 'activation' : 'deactivation';
      return this.transporter.of<TarnelloTvActionResult>(HttpMethod.POST, {
        url: `${SUBSCRIPTIONS}/${operation}`,
        headers: {},
        body: { msisdn: phoneWithCountryCode(number), serviceId, source: SOURCE },
        phone: number,
      });
    }).pipe(take(1));
  }

  private get msisdn(): string {
    return phoneWithCountryCode(this.callNumber.of());
  }

  private read<T>(key: MwProfile, url: string, params: Record<string, string>): Observable<T[] | null> {
    // The lifetime is worked out when this method runs, which for the tariffs is before anyone
    // subscribes.
    const cache = { key, expired: this.freshness.minutes() };
    return this.transporter.of<T[]>(HttpMethod.GET, { url, params, headers: {} }, cache).pipe(take(1));
  }
}
