import { Service, inject } from '@angular/core';
import { Observable, Subject, defer, filter, map, of, switchMap, tap } from 'rxjs';
import { DuaService } from '../../bonuses/services/dua.service';
import { Plan, PlanProduct } from '../../core/account/plan';
import { PlanMapperService, PlanQualification } from '../../core/account/plan-mapper.service';
import { CachedRowWriterService } from '../../core/common/cached-row-writer.service';
import { Environment } from '../../core/common/environment';
import { FreshnessService } from '../../core/common/freshness.service';
import { SharedLoad } from '../../core/common/shared-load';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { Segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { rowOf } from '../../core/tables/cached-rows';
import { CHANNEL_NAME, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { PlanChangeService } from './plan-change.service';
import { RtmPlan } from './rtm-plan';

/**
 * The plan of a number, the plans that it may have instead, and the way to them. Every stream of a plan delivers once:
 * listen to `refreshPlan` to learn when to ask again.
 */
@Service()
export class PlanService {
  private readonly callNumber = inject(CallNumberService);
  private readonly catalog = inject(CatalogService);
  private readonly changes = inject(PlanChangeService);
  private readonly freshness = inject(FreshnessService);
  private readonly mapper = inject(PlanMapperService);
  private readonly offers = inject(DuaService);
  private readonly rows = inject(CachedRowWriterService);
  private readonly session = inject(SessionService);
  private readonly storage = inject(StorageService);
  private readonly transporter = inject(TransporterService);

  private readonly plainPlans = new SharedLoad<Plan | null>();
  private readonly currentPlans = new SharedLoad<Plan | null>();
  private readonly availablePlans = new SharedLoad<Plan[]>();

  /** The last plan that was offered to one number alone. */
  rtmPlan: RtmPlan | null = null;
  /** The offered plan was accepted or declined, so screens that show it have to load again. */
  readonly refreshRtmPlan$ = new Subject<true>();
  /** The number in use has another plan now. */
  readonly refreshPlan: Observable<true> = this.changes.changed$.pipe(
    filter((number) => number === this.session.getSession()),
    map(() => true),
  );

  private lastSeen: { readonly number: string; readonly plan: Plan } | null = null;

  constructor() {
    this.changes.changed$.subscribe(() => {
      this.lastSeen = null;
      for (const loads of [this.plainPlans, this.currentPlans, this.availablePlans]) loads.outdate();
    });
  }

  /**
   * The last known plan of the number in use, to be shown until `getCurrentPlan` has loaded it. Its texts may
   * be missing.
   */
  get lastPlan(): Plan | null {
    return this.lastSeen?.number === this.callNumber.of() ? this.lastSeen.plan : null;
  }

  /** The plan of the number in use with its template; another number's comes without one. */
  getCurrentPlan(phone?: string): Observable<Plan | null> {
    if (phone) return this.askCurrentPlan(phone);
    return this.currentPlans.getForCurrent(
      () => this.callNumber.of(),
      (number) => this.loadCurrentPlan(number),
    );
  }

  /** The plan of the number in use, without its texts, which need a request of their own. */
  getPlainPlan(): Observable<Plan | null> {
    return this.plainPlans.getForCurrent(
      () => this.callNumber.of(),
      (number) => this.loadPlainPlan(number),
    );
  }

  /** The plan that the operator names now, even if an ordered one shows. Null if he cannot be asked. */
  askOperator(number: string): Observable<Plan | null> {
    return this.rows
      .askOperator(rowOf(number, MwProfile.CURRENT_PLAN), () => this.askProduct(number))
      .pipe(map((product) => this.mapper.getMappedPlan(true, product)));
  }

  /** The plans that the number in use may change to. */
  getAvailablePlans(): Observable<Plan[]> {
    return this.availablePlans.getForCurrent(
      () => this.callNumber.of(),
      (number) => this.loadAvailablePlans(number),
    );
  }

  /**
   * The plan, if its price is still the one shown. Null if it cannot be ordered any more. Fails if the
   * operator has to be asked and does not answer.
   */
  renew(shown: Plan): Observable<Plan | null> {
    return defer(() => {
      const number = this.callNumber.of() ?? '';
      const row = rowOf(number, MwProfile.SWAP_AVAILABLE_PLANS);
      return this.rows.askIfOld(row, () => this.askAvailablePlans(number, this.session.getSegment(number)));
    }).pipe(
      map((plans) => {
        if (!plans) throw new Error('The plans are not known');
        return this.compare(shown, plans);
      }),
    );
  }

  /** Like `renew`, for the plan that is offered to this number alone. */
  renewOffered(shown: Plan): Observable<Plan | null> {
    return this.offers.renewRTMAvailablePlan().pipe(
      map((product) => this.mapper.getMappedPlan(false, product)),
      map((plan) => this.compare(shown, plan ? [plan] : [])),
    );
  }

  /** The plan that is offered to the number in use alone. */
  getRTMAvailablePlan(): Observable<RtmPlan | null> {
    return this.offers.getRTMAvailablePlan().pipe(
      switchMap((product) => this.mapper.getPlanTemplate(this.mapper.getMappedPlan(false, product))),
      map((plan) => plan && { plan, elements: this.offers.planElements }),
      tap((plan) => (this.rtmPlan = plan ?? this.rtmPlan)),
    );
  }

  /** A change is under way for the number in use. */
  readonly isPlanChanging = this.changes.isChanging;

  /** Answers whether the middleware has accepted the order; the change itself is followed from here on. */
  changePlan(plan: Plan, closed$?: Observable<unknown>): Observable<boolean> {
    return this.changes.changePlan(plan, closed$);
  }

  /** An order of another plan may be under way, as its answer was lost. */
  isChangeUnclear(): boolean {
    return this.changes.isUnclear();
  }

  /** Loads the plan again, after a change that was not ordered as another plan. */
  reloadPlan(number = this.session.getSession() ?? ''): void {
    this.changes.askAnew(number);
  }

  private compare(shown: Plan, plans: readonly Plan[]): Plan | null {
    const now = plans.find(({ id }) => id === shown.id);
    if (JSON.stringify(now?.productPrice) === JSON.stringify(shown.productPrice)) return shown;
    // the pages below the question show the old price, too
    this.changes.changed$.next(this.session.getSession() ?? '');
    return now ? { ...shown, ...now } : null;
  }

  private loadCurrentPlan(number: string): Observable<Plan | null> {
    return this.plainPlans
      .get(number, () => this.loadPlainPlan(number))
      .pipe(
        switchMap((plan) => this.mapper.getPlanTemplate(plan)),
        tap((plan) => plan && this.remember(plan, number)),
      );
  }

  private loadPlainPlan(number: string): Observable<Plan | null> {
    return this.askCurrentPlan(number).pipe(tap((plan) => plan && this.keep(plan, number)));
  }

  private askCurrentPlan(phone?: string): Observable<Plan | null> {
    return defer(() => {
      const number = this.callNumber.of({ phone });
      return this.askProduct(phone).pipe(
        switchMap((product) => this.changes.withOrdered(product, number)),
        map((product) => this.mapper.getMappedPlan(true, product)),
      );
    });
  }

  private askProduct(phone?: string): Observable<PlanProduct | null> {
    const profile = MwProfile.CURRENT_PLAN;
    // without the settings, an answer without the reduced price would go into the cache
    return this.catalog.whenLoaded().pipe(
      switchMap(() => {
        const isDiscountWanted = this.catalog.isFeatureAvailable(SettingKey.PRICE_WITH_DISCOUNT);
        const request = {
          url: `${Environment.rkUrl}/product/api/product`,
          params: isDiscountWanted ? { fields: 'priceWithDiscount' } : {},
          headers: { profile, 'Channel.id': CHANNEL_NAME },
          phone,
        };
        const cache = { key: profile, expired: this.freshness.minutes() };
        const row = rowOf(this.callNumber.of(request), profile);
        return this.transporter.of<PlanProduct>(HttpMethod.GET, request, cache).pipe(
          map((product) => {
            if (!product || product.id) return product;
            // an answer without a plan must not stay in the cache, or another try would find it there
            this.rows.distrust(row);
            return null;
          }),
        );
      }),
    );
  }

  private keep(plan: Plan, number: string): void {
    if (plan.paymentSchema) this.session.setSegment(plan.paymentSchema, number);
    if (plan.id) this.session.setTariffPlan(plan.id, number);
    this.remember(plan, number);
    // the storage keeps only the plan of the active number, not of one that is just looked at
    if (this.session.getSession() !== number) return;
    this.storage.set(StorageKey.CURRENT_PLAN, plan.id);
    this.storage.set(StorageKey.CURRENT_PLAN_COST, plan.recurrentCost);
  }

  private remember(plan: Plan, number: string): void {
    if (this.callNumber.of() !== number) return;
    const { id, template, templateDescription } = this.lastPlan ?? {};
    // keeps the texts that were loaded for the same plan
    this.lastSeen = { number, plan: id === plan.id ? { template, templateDescription, ...plan } : plan };
  }

  private loadAvailablePlans(number: string): Observable<Plan[]> {
    return this.segmentOf(number).pipe(
      switchMap((paymentSchema) => this.askAvailablePlans(number, paymentSchema)),
      switchMap((plans) => this.mapper.getAvailablePlansTemplates(plans)),
    );
  }

  /** Whether the number is prepaid. It is known once the current plan was loaded. */
  private segmentOf(number: string): Observable<Segment | null> {
    const known = this.session.getSegment(number);
    return known ? of(known) : this.getCurrentPlan().pipe(map(() => this.session.getSegment(number)));
  }

  private askAvailablePlans(phone: string, paymentSchema: Segment | null): Observable<Plan[]> {
    const profile = MwProfile.SWAP_AVAILABLE_PLANS;
    const request = {
      url: HTTP_PATHS.AVAILABLE_PLANS,
      params: { processType: 'RATE-PLAN-SWAP', paymentSchema },
      headers: { profile },
      phone,
    };
    const cache = { key: profile, expired: this.freshness.minutes() };
    return this.transporter.of<PlanQualification[]>(HttpMethod.GET, request, cache).pipe(
      map((answer) => {
        if (!answer) throw new Error('The plans could not be asked for');
        return this.mapper.getMappedAvailablePlans(answer);
      }),
    );
  }
}
