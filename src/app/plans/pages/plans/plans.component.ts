import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import {
  EMPTY,
  Observable,
  catchError,
  filter,
  map,
  merge,
  of,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { Plan } from '../../../core/account/plan';
import { isDiscountedPlan } from '../../../core/account/plan-discount';
import { SharedService } from '../../../core/bus/shared.service';
import { NavigationDataService } from '../../../core/common/navigation-data.service';
import { whileOnView } from '../../../core/common/on-view';
import { sortByOrder } from '../../../core/common/readers';
import { injectRetries } from '../../../core/common/retries';
import { injectReturns } from '../../../core/common/returns';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ToolbarType } from '../../../core/tables/appearance';
import { MwProfile } from '../../../core/tables/mw-profile';
import { PlanKind } from '../../../core/tables/plan';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { OfferEvent } from '../../../device/analytics/tables/bonuses-event';
import { PlanMigrationEvent } from '../../../device/analytics/tables/plans-event';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { BubbleItem, RkBubbleComponent } from '../../../kit/bubble/rk-bubble.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { InfoCircleIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { RkSeparatorComponent } from '../../../kit/layout/rk-separator.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { RkToasterComponent } from '../../../kit/toaster/rk-toaster.component';
import { MigrationResumptionService } from '../../../migration/services/migration-resumption.service';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { PlanCostPipe } from '../../../shell/plan-card/plan-cost.pipe';
import { PlanTemplatePipe } from '../../../shell/plan-card/plan-template.pipe';
import { RkPlanCardComponent } from '../../../shell/plan-card/rk-plan-card.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { DuaPresentationService } from '../../services/dua-presentation.service';
import { MigrationNoticeService, PlansOpening } from '../../services/migration-notice.service';
import { MigrationOffer, MigrationOfferService, PlanGroupType } from '../../services/migration-offer.service';
import { offeredPlanCosts } from '../../services/plan-costs';
import { PlanOpeningService } from '../../services/plan-opening.service';
import { PlanService } from '../../services/plan.service';
import { RtmPlan } from '../../services/rtm-plan';

/** Milliseconds for which the other plans wait for the contracts. */
const PATIENCE = 5000;
const PLACEHOLDERS: readonly Plan[] = [{}, {}, {}];

interface PlanBubble extends BubbleItem {
  readonly type: PlanGroupType;
}

const bubbles = [
  { name: 'plans.bubbles.all-tariffs', type: PlanGroupType.ALL },
  { name: 'plans.bubbles.subscription', type: PlanGroupType.DEFAULT },
  { name: 'plans.bubbles.contract', type: PlanGroupType.MIGRATION },
] as const;

const groupEvents: Readonly<Record<PlanGroupType, PlanMigrationEvent>> = {
  [PlanGroupType.ALL]: PlanMigrationEvent.TARIFFS_COMPARE_EXPLORE_ALL,
  [PlanGroupType.DEFAULT]: PlanMigrationEvent.TARIFFS_COMPARE_EXPLORE_PRP,
  [PlanGroupType.MIGRATION]: PlanMigrationEvent.TARIFFS_COMPARE_EXPLORE_POP,
};

/** The plan of the number beside those that it may have instead. */
@Component({
  selector: 'app-plans',
  imports: [
    ContentTechErrorComponent,
    PageComponent,
    PlanCostPipe,
    PlanTemplatePipe,
    RkBubbleComponent,
    RkEmptyPageComponent,
    RkLabelComponent,
    RkNotifyCardComponent,
    RkPlanCardComponent,
    RkSeparatorComponent,
    RkSkeletonComponent,
    RkToasterComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './plans.component.html',
  styleUrl: './plans.component.scss',
})
export class PlansComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogConstants);
  private readonly offer = inject(DuaPresentationService);
  private readonly opening = inject(PlanOpeningService);
  private readonly plans = inject(PlanService);
  private readonly migration = inject(MigrationOfferService);
  private readonly shared = inject(SharedService);
  private readonly translate = inject(TranslateService);

  protected readonly notices = inject(MigrationNoticeService);
  protected readonly resumption = inject(MigrationResumptionService);

  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly groups = PlanGroupType;
  protected readonly kinds = PlanKind;
  protected readonly requests = {
    current: MwProfile.CURRENT_PLAN,
    available: MwProfile.SWAP_AVAILABLE_PLANS,
  };
  protected readonly changeNotification = this.catalog.changePlanNotification;
  protected readonly noPlans = this.catalog.noAvailablePlans;

  protected readonly plan = signal<Plan | null>(null);
  protected readonly available = signal<readonly Plan[]>(PLACEHOLDERS);
  protected readonly rtmPlan = signal<RtmPlan | null>(null);
  protected readonly isPlanFailed = signal(false);
  protected readonly areAvailableFailed = signal(false);
  protected readonly isChanging = this.plans.isPlanChanging;
  protected readonly rtmCosts = computed(() => {
    const rtmPlan = this.rtmPlan();
    return rtmPlan && offeredPlanCosts(rtmPlan);
  });
  protected readonly isDiscounted = computed(() => isDiscountedPlan(this.plan()));
  private readonly contracts = signal<MigrationOffer | null>(null);
  private readonly isLate = toSignal(timer(PATIENCE).pipe(map(() => true)));
  private readonly chosenGroup = signal<PlanGroupType | null>(null);
  /** The group of plans to show. Null means all, also if there are no groups to choose from. */
  protected readonly group = computed(() => (this.hasBubbles() ? this.chosenGroup() : null));
  protected readonly bubbles = computed<PlanBubble[]>(() => {
    const group = this.group() ?? PlanGroupType.ALL;
    return bubbles.map(({ name, type }) => ({
      name: this.translate.instant(name),
      type,
      isActive: type === group,
    }));
  });
  protected readonly hasBubbles = computed(() => {
    const blockers = this.contracts()?.blockers;
    if (!blockers || blockers.isExperience || blockers.isPlan) return false;
    return !(blockers.isGrace || blockers.isBilling) || !!this.notices.notice();
  });
  protected readonly areBubblesAwaited = computed(() => !this.contracts() && this.migration.isPossible);
  /** Tells that the plan of a new contract is on its way. */
  protected readonly migrationNotification = this.resumption.followNotification(this.plan);
  /** All plans but the one that is offered to this number alone: it has a card of its own. */
  protected readonly list = computed(() => {
    const contracts = this.contracts();
    // placeholders until the contracts are there, as they would move the other plans under the finger
    if (!contracts && !this.isLate()) return PLACEHOLDERS;
    const all = [...this.available(), ...(contracts?.plans ?? [])];
    const group = this.group();
    return sortByOrder(all, ({ priority }) => priority).filter(
      ({ id, groupType = PlanGroupType.DEFAULT }) =>
        (!id || id !== this.rtmPlan()?.plan.id) && (!group || groupType === group),
    );
  });

  constructor() {
    inject(IconRegistry).registerIcon([InfoCircleIcon]);
    const opening = inject(NavigationDataService).take<PlansOpening>(Routes.main.pages.plans.url);
    if (opening?.prpToPopMigration) this.chosenGroup.set(PlanGroupType.MIGRATION);
    this.resumption.followOrder();
    const retries = injectRetries();
    const loads = merge(this.plans.refreshPlan, retries, injectReturns()).pipe(
      startWith(true),
      takeUntilDestroyed(),
    );
    loads.pipe(switchMap(() => this.loadPlan())).subscribe();
    loads
      .pipe(
        switchMap(() => this.loadAvailable()),
        switchMap(() => this.shared.getRedirectUrlData()),
        whileOnView(),
        filter((target) => target?.name === DeepLinkPath.TARIFF_DETAILS),
        // if the plans fail to load, the link is tried again with the next load
        switchMap((target) => this.opening.find(target?.value ?? '').pipe(catchError(() => EMPTY))),
      )
      .subscribe((plan) => this.openLinked(plan));
    merge(loads, this.plans.refreshRtmPlan$.pipe(tap(() => this.rtmPlan.set(null))))
      .pipe(
        switchMap(() => this.plans.getRTMAvailablePlan().pipe(catchError(() => EMPTY))),
        takeUntilDestroyed(),
      )
      .subscribe((rtmPlan) => {
        this.rtmPlan.set(rtmPlan);
        if (rtmPlan) this.offer.logRtmOfferEvent(OfferEvent.EXIST);
      });
  }

  protected open(plan: Plan | null | undefined, kind: PlanKind): void {
    // a placeholder leads nowhere
    if (plan?.id) this.opening.open(plan, kind);
  }

  protected filter({ type }: PlanBubble): void {
    this.chosenGroup.set(type === PlanGroupType.ALL ? null : type);
    this.analytics.logEvent(groupEvents[type]);
  }

  private loadPlan(): Observable<unknown> {
    return this.plans.getCurrentPlan().pipe(
      catchError(() => of(null)),
      tap((plan) => {
        if (plan) this.plan.set(plan);
        // a plan that is on screen stays there; the error shows only without one
        this.isPlanFailed.set(!this.plan());
      }),
      switchMap(() => this.migration.getOffer(this.plan()?.id)),
      tap((offer) => {
        this.contracts.set(offer);
        this.notices.follow(offer.blockers);
      }),
    );
  }

  private loadAvailable(): Observable<unknown> {
    return this.plans.getAvailablePlans().pipe(
      catchError(() => of(this.available())),
      tap((plans) => {
        this.available.set(plans);
        this.areAvailableFailed.set(plans === PLACEHOLDERS);
      }),
    );
  }

  /** Opens the plan that a link names. */
  private openLinked(plan: Plan | null): void {
    this.shared.setRedirectUrlData(null);
    const current = this.plan()?.id;
    // other plans have to wait, and the page says why
    if (plan?.id !== current && this.resumption.isPlanAwaited(current)) return;
    if (!plan) this.opening.explainMissingPlan();
    else if (plan.isRTM) this.open(plan, PlanKind.RTM);
    else this.open(plan, plan.id === current ? PlanKind.CURRENT : PlanKind.AVAILABLE);
  }
}
