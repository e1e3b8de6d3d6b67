/*
 * Works out which contract plans a prepaid number can have, or what holds it back. `getOffer`
 * first checks `isPossible`, then loads the plans and the blockers side by side, and a single
 * blocker is enough to withhold the plans. The result is either plans with no blocker set,
 * blockers without plans, or `NONE` when a contract is out of the question or the needed data
 * could not be loaded.
 */
import { Service, inject } from '@angular/core';
import { Observable, catchError, forkJoin, map, of, switchMap, tap } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { Plan } from '../../core/account/plan';
import { PlanMapperService } from '../../core/account/plan-mapper.service';
import { kyivClock } from '../../core/common/kyiv-time';
import { split } from '../../core/common/lists';
import { readPrice } from '../../core/common/readers';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { OrderProcessType } from '../../core/tables/product-order';
import { SettingKey, SettingValue } from '../../core/tables/setting-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { ProfileService } from '../../profile/services/profile.service';
import { ConnectionPlan, ConnectionsService } from '../../sales/services/choose/connections.service';
import { MigrationBlockers, isBillingDay, isTooNew, readBillingPeriod } from './migration-blockers';

/** Contract plans beside those that a prepaid number may simply change to. */
export const PlanGroupType = { MIGRATION: 'migration', DEFAULT: 'default', ALL: 'all' } as const;
export type PlanGroupType = (typeof PlanGroupType)[keyof typeof PlanGroupType];

/**
 * Relies on the mark that `toContract` sets; null or a plan without a group gives false.
 */
export function isContract(plan: Plan | null): boolean {
  return plan?.['groupType'] === PlanGroupType.MIGRATION;
}

/** Marks a plan as a contract. It is paid afterwards, even if the operator does not say so. */
function toContract(plan: ConnectionPlan): ConnectionPlan {
  // Both fields follow the spread, so they win over what the plan brought along.
  return { ...plan, paymentSchema: segment.POP, groupType: PlanGroupType.MIGRATION };
}

export interface MigrationOffer {
  readonly plans: readonly ConnectionPlan[];
  /** Null where a contract is not offered at all. */
  readonly blockers: MigrationBlockers | null;
}

/**
 * Null is not the same as four false blockers, which mean that a contract can be had now.
 */
const NONE: MigrationOffer = { plans: [], blockers: null };

/**
 * A renamed blocker fails to compile here, but one added to `MigrationBlockers` has to be added by
 * hand to be logged.
 */
const blockerEvents: readonly [keyof MigrationBlockers, PlanMigrationEvent][] = [
  ['isGrace', PlanMigrationEvent.TARIFFS_COMPARE_EXPLORE_BLOCKED],
  ['isBilling', PlanMigrationEvent.TARIFFS_COMPARE_EXPLORE_REMIND],
  ['isExperience', PlanMigrationEvent.TARIFFS_COMPARE_EXPLORE_30DAYS],
  ['isPlan', PlanMigrationEvent.TARIFFS_COMPARE_EXPLORE_TARIFF_BAN],
];

/** The contracts that the owner's prepaid number can have, or why it cannot have one now. */
@Service()
export class MigrationOfferService {
  private readonly analytics = inject(AnalyticsService);
  private readonly blocks = inject(BlockService);
  private readonly catalog = inject(CatalogService);
  private readonly connections = inject(ConnectionsService);
  private readonly mapper = inject(PlanMapperService);
  private readonly profile = inject(ProfileService);
  private readonly session = inject(SessionService);

  /** Whether to ask for contracts at all: only the owner's own prepaid number can change to one. */
  get isPossible(): boolean {
    const isEnabled = this.setting(SettingKey.PRP_TO_POP_MIGRATION_IS_ENABLE).trim() === SettingValue.TRUE;
    return isEnabled && this.session.isParentSession && !this.session.isPOP;
  }

  /** Never fails: the other plans show all the same. */
  getOffer(currentPlan: string | undefined): Observable<MigrationOffer> {
    if (!this.isPossible) return of(NONE);
    // loaded together with the blockers, as most numbers can have a contract
    const plans$ = this.getMigrationAvailablePlans().pipe(catchError(() => of(null)));
    // forkJoin fails as soon as one source does. The plans therefore catch their own error, so a
    // blocked number still learns its reason when they cannot be loaded. If the blockers fail, the
    // answer is `NONE`, as nothing then tells whether the number may change.
    return forkJoin([this.getBlockers(currentPlan), plans$]).pipe(
      map(([blockers, plans]) => {
        if (Object.values(blockers).some(Boolean)) return { plans: [], blockers };
        // An empty list is truthy and stays an offer with its blockers; only the null of a failed
        // load becomes `NONE`.
        return plans ? { plans, blockers } : NONE;
      }),
      catchError(() => of(NONE)),
    );
  }

  /** The plans of the contracts, with their templates. */
  getMigrationAvailablePlans(): Observable<ConnectionPlan[]> {
    // The plans are marked as contracts last, so the marks hold on whatever the template mapper
    // returns.
    return this.connections.getAvailablePlans(OrderProcessType.PRP_TO_POP_MIGRATION).pipe(
      map((plans) => this.connections.getMappedMigrationPlans(plans)),
      switchMap((plans) => this.mapper.getAvailablePlansTemplates(plans)),
      map((plans) => plans.map(toContract)),
    );
  }

  private getBlockers(currentPlan: string | undefined): Observable<MigrationBlockers> {
    return forkJoin([this.blocks.getBlocks(), this.profile.getServiceDates()]).pipe(
      map(([blocks, dates]) => {
        const listed = split(this.setting(SettingKey.PRP_TO_POP_MIGRATION_BLOCKING_CODES));
        // Only the first entry of the list counts. Without a number of days `isTooNew` answers
        // false.
        const [days] = split(this.setting(SettingKey.PRP_TO_POP_MIGRATION_NUMBER_STANDING));
        const excluded = split(this.setting(SettingKey.PRP_TO_POP_MIGRATION_UNAVAILABLE_PLANS));
        const period = readBillingPeriod(this.setting(SettingKey.PRP_TO_POP_MIGRATION_BILLING_PERIOD));
        // Grace barring counts only if one of its service codes is listed in the setting. The
        // billing day goes by the clock in Kyiv, while the age is a plain difference between two
        // moments: with a setting of 30, a number used for 30 and a half days is still too new,
        // and one used for 31 is not. An unknown current plan never blocks.
        return {
          isGrace:
            !!blocks?.graceBarring &&
            !!blocks.graceBarrings?.some(({ serviceCode }) => listed.includes(serviceCode)),
          isBilling: isBillingDay(period, kyivClock(new Date())),
          isExperience: isTooNew(dates?.[0]?.date, readPrice(days), Date.now()),
          isPlan: !!currentPlan && excluded.includes(currentPlan),
        };
      }),
      tap((blockers) => {
        // Several blockers can hold at once, and each is logged. As a side effect in the stream,
        // this happens anew with every subscription.
        for (const [name, event] of blockerEvents) if (blockers[name]) this.analytics.logEvent(event);
      }),
    );
  }

  private setting(key: SettingKey): string {
    return String(this.catalog.settings()[key] ?? '');
  }
}
