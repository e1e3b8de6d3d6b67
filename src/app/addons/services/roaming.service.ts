/*
 * Loads the roaming countries, picks the popular and the recently searched ones out of them, and
 * opens the page of one. No list is held here: callers load the countries first and hand them to
 * the other methods. The recent ones are stored as flag URLs only, so they can be shown only
 * together with a loaded list. The chosen country reaches its page through the shared bus, not
 * through the route.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, defer, map, take } from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';
import { Environment } from '../../core/common/environment';
import { FreshnessService } from '../../core/common/freshness.service';
import { readOrder, sortByOrder } from '../../core/common/readers';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { DbService } from '../../core/storage/db.service';
import { PaymentSchema } from '../../core/tables/customer';
import { HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { RoamingCountry } from '../../core/tables/roaming-country';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { RoamingEvent } from '../../device/analytics/tables/addons-event';
import { EntityDetailsType } from '../../device/analytics/tables/common-event';

/**
 * The highest `order` that still counts as popular, not a number of countries: with the orders 1,
 * 2, 3, 3 and 4, the first four are popular.
 */
const LAST_POPULAR = 3;
const RECENT_COUNT = 3;

/** The countries in which the phone can be used, and what it costs there. */
@Service()
export class RoamingService {
  private readonly analytics = inject(AnalyticsService);
  private readonly db = inject(DbService);
  private readonly freshness = inject(FreshnessService);
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionService);
  private readonly shared = inject(SharedService);
  private readonly transporter = inject(TransporterService);

  /** The countries, sorted by name; null if they could not be loaded. */
  getCountries(): Observable<RoamingCountry[] | null> {
    // Payment method and tariff plan are read on subscription, so an observable that is kept and
    // subscribed later asks with the values of that moment.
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

  /** The countries that were last searched for, the latest first. */
  getRecentCountries(countries: readonly RoamingCountry[]): Observable<RoamingCountry[]> {
    // A stored flag that no loaded country has is dropped, as `flatMap` flattens the empty array
    // away. The result can therefore be shorter than what is stored.
    return this.db
      .find<string[]>(this.recentCountriesKey)
      .pipe(
        map((recent) =>
          (recent?.data ?? []).flatMap((flag) => countries.find(({ flagUrl }) => flagUrl === flag) ?? []),
        ),
      );
  }

  /** Adds a country to those that were searched for. One that is there already keeps its place. */
  setRecentCountry({ flagUrl }: RoamingCountry, recent: readonly RoamingCountry[]): void {
    // Builds on the list that is passed, not on the stored one, so `recent` must be complete. If
    // it is B, C, D, then A gives A, B, C and D falls out, while C changes nothing.
    const flags = recent.map((country) => country.flagUrl);
    if (flags.includes(flagUrl)) return;
    this.db
      .insert(this.recentCountriesKey, [flagUrl, ...flags].slice(0, RECENT_COUNT))
      .subscribe({ error: (error: unknown) => console.warn('The country is not remembered', error) });
  }

  open(country: RoamingCountry): void {
    const { name: title, key: code } = country;
    this.analytics.logEvent(RoamingEvent.SELECTED_COUNTRY, { country_id: code });
    this.analytics.logEntityDetailsEvent({ title, code, type: EntityDetailsType.COUNTRY });
    // Published before the navigation starts, since the route is the same for all countries and
    // names none.
    this.shared.roamingCountry$.next(country);
    void this.navigation.navigateForward(Routes.main.pages.addons.pages.destination.pages.country.url);
  }

  /**
   * Computed at each access, so reads and writes follow a change of the session.
   */
  private get recentCountriesKey(): string {
    return `${this.session.getSession()}.recentCountries`;
  }
}
