/*
 * Offers the plans for a new number and keeps track of the one the buyer picks. Loaded plans are
 * held in memory for a limited time and for one buyer and language; the choice is held in memory
 * and in the database. A choice passes through two stages: saving it only remembers the plan, and
 * submitting it writes name, cost and period to the storage, where the first page of the sale
 * reads them. Whenever the choice is read, it is matched against the current offer, so its price
 * can change between two reads.
 */
import { Service, inject, signal } from '@angular/core';
import { Observable, catchError, defer, map, of, switchMap, tap, timeout } from 'rxjs';
import { PlanMapperService } from '../../../core/account/plan-mapper.service';
import { timeSince } from '../../../core/common/dates';
import { FreshnessService } from '../../../core/common/freshness.service';
import { fillHtml } from '../../../core/common/placeholders';
import { SharedLoad } from '../../../core/common/shared-load';
import { MINUTE_MS } from '../../../core/common/times';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { DbService } from '../../../core/storage/db.service';
import { StorageService } from '../../../core/storage/storage.service';
import { PaymentSchema } from '../../../core/tables/customer';
import { LinkKey } from '../../../core/tables/link-key';
import { ConnectionInitializer, OrderProcessType } from '../../../core/tables/product-order';
import { SettingKey } from '../../../core/tables/setting-key';
import { StorageKey } from '../../../core/tables/storage-key';
import { EventParams } from '../../../device/analytics/analytics.service';
import { LanguageService } from '../../../device/appearance/language.service';
import { NewSaleInitializerService } from '../begin/new-sale-initializer.service';
import { NewSaleEventsService } from '../order/new-sale-events.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { ConnectionPlan, ConnectionsService, periodOf } from './connections.service';

const SELECTED = `${OrderProcessType.NEW_SALE}.selectedPlan`;
/** Milliseconds to wait for the stored choice, and for its present price. */
const PATIENCE = 5000;

/**
 * `buyer` holds the owner and the language together, as the getter `buyer` builds them, so a
 * change of either makes the entry useless.
 */
interface OfferedPlans {
  readonly buyer: string;
  readonly plans: ConnectionPlan[];
  /** When the plans were loaded, in milliseconds. */
  readonly at: number;
}

/** The plans that a new number can be bought with, and the one that the buyer has chosen. */
@Service()
export class AvailablePlansPresentationService {
  private readonly catalog = inject(CatalogService);
  private readonly connections = inject(ConnectionsService);
  private readonly db = inject(DbService);
  private readonly events = inject(NewSaleEventsService);
  private readonly freshness = inject(FreshnessService);
  private readonly initializer = inject(NewSaleInitializerService);
  private readonly language = inject(LanguageService);
  private readonly mapper = inject(PlanMapperService);
  private readonly storage = inject(StorageService);
  private readonly store = inject(NewSaleStoreService);
  private readonly wording = inject(WordingService);

  private readonly loads = new SharedLoad<ConnectionPlan[]>();
  /** The plans that were last loaded. Another buyer, or another language, needs other ones. */
  private loaded?: OfferedPlans;
  /**
   * `renew()` compares this plan by identity, so the object stored here must be the very one that
   * is handed to it.
   */
  private selected?: { readonly buyer: string; readonly plan: ConnectionPlan };

  /** There are prepaid and contract plans to choose from. */
  readonly isFilterAvailable = signal(false);
  /** Names for the analytics of the page that has opened the list. */
  readonly initializers: Readonly<Record<string, string>> = { rules: 'rules', config: 'params' };
  /** The key in `initializers` for the present visit to the list. */
  currentInitializer = '';

  getAvailablePlans(): Observable<ConnectionPlan[]> {
    return defer(() => {
      // The buyer is read once, on subscription. If somebody signs in during the load, the plans
      // are still filed under the buyer they were asked for.
      const { buyer, loaded } = this;
      if (loaded?.buyer === buyer && this.isFresh(loaded)) return of(loaded.plans);
      return this.loads
        .get(buyer, () => this.load())
        .pipe(
          tap((plans) => {
            this.loaded = { buyer, plans, at: Date.now() };
            // With plans of two payment schemas the set has two members and the filter is shown;
            // with prepaid plans alone it has one and the filter is hidden. An answer from memory
            // leaves the signal as the last load set it.
            const schemas = new Set(plans.map(({ paymentSchema }) => paymentSchema));
            this.isFilterAvailable.set(schemas.size > 1);
          }),
        );
    });
  }

  /** The chosen plan, with its present price. */
  getSelectedPlan(): Observable<ConnectionPlan | null> {
    return defer(() => this.findSelected()).pipe(switchMap((plan) => (plan ? this.renew(plan) : of(null))));
  }

  saveSelectedPlan(plan: ConnectionPlan): Observable<ConnectionPlan> {
    return defer(() => {
      // Memory comes first, so the choice holds at once, whether or not the write to the database
      // succeeds. Nothing happens before the caller subscribes.
      this.selected = { buyer: this.buyer, plan };
      // a plan can be chosen even if the phone is full
      this.db.insert(SELECTED, plan).subscribe({ error: () => undefined });
      return of(plan);
    });
  }

  removeSelectedPlan(): Observable<unknown> {
    return defer(() => {
      this.selected = undefined;
      this.storage.remove(StorageKey.NEW_SALE_PLAN_NAME);
      this.storage.remove(StorageKey.NEW_SALE_PLAN_COST);
      this.storage.remove(StorageKey.NEW_SALE_PLAN_PERIOD);
      this.store.planSchema = null;
      // The choice is already gone from memory and storage at this point, so a failed delete is
      // reported as false and not as an error.
      return this.db.delete(SELECTED).pipe(catchError(() => of(false)));
    });
  }

  /** The buyer has confirmed the selected plan. */
  submitSelectedPlan(): void {
    // Without a selected plan the values below are undefined and the schema becomes null.
    const plan: ConnectionPlan = this.selected?.plan ?? {};
    const { name, recurrentCost, discountCost, paymentSchema } = plan;
    this.storage.set(StorageKey.NEW_SALE_PLAN_NAME, name);
    // The first price counts: of 100 now and 200 later, 100 is stored. If the first is 0 or
    // undefined, the later one is taken.
    this.storage.set(StorageKey.NEW_SALE_PLAN_COST, recurrentCost || discountCost);
    this.storage.set(StorageKey.NEW_SALE_PLAN_PERIOD, periodOf(plan));
    this.store.planSchema = paymentSchema ?? null;
  }

  logEvent(name: string, params: EventParams = {}): void {
    // An empty or unknown `currentInitializer` falls back to 'config', which is logged as
    // 'params'. The step is added last and so replaces a `step` in the given params.
    const step = this.initializers[this.currentInitializer] ?? this.initializers['config'];
    this.events.logChoice(name, { ...params, step });
  }

  private findSelected(): Observable<ConnectionPlan | null> {
    const { buyer } = this;
    // Memory wins over the database, where a write may have failed or still be running. A plan
    // found in the database is put into memory, since `renew()` gives back what is selected there.
    if (this.selected?.buyer === buyer) return of(this.selected.plan);
    return this.db.find<ConnectionPlan>(SELECTED).pipe(
      map((entry) => entry?.data ?? null),
      tap((plan) => plan && (this.selected = { buyer, plan })),
    );
  }

  /** The plan as it is offered now. If the plans cannot be loaded, it stays as it is. */
  private renew(plan: ConnectionPlan): Observable<ConnectionPlan | null> {
    // A plan that is no longer offered stays as it was chosen, as does one whose offer fails to
    // load or takes longer than `PATIENCE`.
    return this.getAvailablePlans().pipe(
      timeout(PATIENCE),
      map((plans) => plans.find(({ id }) => id === plan.id) ?? plan),
      catchError(() => of(plan)),
      map((renewed) => {
        // the buyer may have changed the choice meanwhile
        if (this.selected?.plan === plan) this.selected = { ...this.selected, plan: renewed };
        // The present choice is returned, not the renewed plan. If the buyer picks B while A is
        // being renewed, B comes out; if the choice is removed meanwhile, null does.
        return this.selected?.plan ?? null;
      }),
    );
  }

  /**
   * An empty list is never fresh, so the next call asks again. With 10 minutes allowed, plans are
   * used again until just before 10 minutes have passed.
   */
  private isFresh({ plans, at }: OfferedPlans): boolean {
    return plans.length > 0 && timeSince(at) < this.freshness.minutes() * MINUTE_MS;
  }

  private get buyer(): string {
    return `${this.initializer.owner}.${this.language.getLanguage()}`;
  }

  /**
   * The order matters: `getMappedMigrationPlans()` drops plans not flagged for a new sale and sets
   * the first and later costs, which `offer()` then needs for the promotion texts.
   */
  private load(): Observable<ConnectionPlan[]> {
    return this.connections.getAvailablePlans(OrderProcessType.NEW_SALE).pipe(
      switchMap((plans) => this.mapper.getAvailablePlansTemplates(plans)),
      map((plans) => this.offer(this.connections.getMappedMigrationPlans(plans, 'isAllowedForNewSale'))),
    );
  }

  private offer(plans: ConnectionPlan[]): ConnectionPlan[] {
    const isPrepaidOnly = this.initializer.initializer === ConnectionInitializer.NEW_SALE_PRP;
    // Without the setting this is an empty text, and no plan is promoted.
    const promoted = String(this.catalog.settings()[SettingKey.PROMOTION_PLAN_CODES] ?? '');
    return this.mapper
      .getWeeklyDiscountInfo(plans)
      .filter(({ paymentSchema }) => !isPrepaidOnly || paymentSchema === PaymentSchema.PRP)
      .map((plan) => {
        // The id has to be checked before the search, because every text includes the empty one: a
        // plan with an empty id would otherwise count as promoted even without the setting.
        const isPromoted =
          plan.paymentSchema === PaymentSchema.PRP && !!plan.id && promoted.includes(plan.id);
        return isPromoted ? this.promote(plan) : plan;
      });
  }

  /**
   * Returns a copy with the texts of the promotion; the prices stay. As `recurrentText` is
   * replaced, `periodOf()` gives the promotion's text for a plan with a later cost, and that is
   * what a submitted choice stores.
   */
  private promote(plan: ConnectionPlan): ConnectionPlan {
    const textOf = (key: LinkKey) => this.wording.getWording(key).link;
    const { name: header, link } = this.wording.getWording(
      LinkKey.NEW_SALE_AVAILABLE_PLANS_PROMO_DESCRIPTION,
    );
    // The names follow the cost fields: for a plan at 100 first and 200 later, `recurentFee` is
    // 100 and `discountFee` is 200.
    const content = fillHtml(link, { discountFee: plan.discountCost, recurentFee: plan.recurrentCost });
    return {
      ...plan,
      badgeContent: textOf(LinkKey.NEW_SALE_AVAILABLE_PLANS_PROMO_BADGE),
      recurrentText: textOf(LinkKey.NEW_SALE_AVAILABLE_PLANS_PROMO_RECURRENT_TEXT),
      discountText: textOf(LinkKey.NEW_SALE_AVAILABLE_PLANS_PROMO_DISCOUNT_TEXT),
      promotionDescription: { header, paragraph: { title: '', content, order: 1 } },
    };
  }
}
