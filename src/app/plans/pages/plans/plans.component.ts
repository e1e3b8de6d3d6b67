import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, Observable, catchError, filter, map, merge, of, startWith, switchMap, tap } from 'rxjs';
import { Plan } from '../../../core/account/plan';
import { isDiscountedPlan } from '../../../core/account/plan-discount';
import { SharedService } from '../../../core/bus/shared.service';
import { whileOnView } from '../../../core/common/on-view';
import { sortByOrder } from '../../../core/common/readers';
import { injectRetries } from '../../../core/common/retries';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ToolbarType } from '../../../core/tables/appearance';
import { MwProfile } from '../../../core/tables/mw-profile';
import { PlanKind } from '../../../core/tables/plan';
import { OfferEvent } from '../../../device/analytics/tables/bonuses-event';
import { DeepLinkPath } from '../../../device/links/tables/deep-link-path';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { RkSeparatorComponent } from '../../../kit/layout/rk-separator.component';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { PlanCostPipe } from '../../../shell/plan-card/plan-cost.pipe';
import { PlanTemplatePipe } from '../../../shell/plan-card/plan-template.pipe';
import { RkPlanCardComponent } from '../../../shell/plan-card/rk-plan-card.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { DuaPresentationService } from '../../services/dua-presentation.service';
import { offeredPlanCosts } from '../../services/plan-costs';
import { PlanOpeningService } from '../../services/plan-opening.service';
import { PlanService } from '../../services/plan.service';
import { RtmPlan } from '../../services/rtm-plan';

const PLACEHOLDERS: readonly Plan[] = [{}, {}, {}];

/** The plan of the number beside those that it may have instead. */
@Component({
  selector: 'app-plans',
  imports: [
    ContentTechErrorComponent,
    PageComponent,
    PlanCostPipe,
    PlanTemplatePipe,
    RkEmptyPageComponent,
    RkLabelComponent,
    RkNotifyCardComponent,
    RkPlanCardComponent,
    RkSeparatorComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './plans.component.html',
  styleUrl: './plans.component.scss',
})
export class PlansComponent {
  private readonly catalog = inject(CatalogConstants);
  private readonly offer = inject(DuaPresentationService);
  private readonly opening = inject(PlanOpeningService);
  private readonly plans = inject(PlanService);
  private readonly shared = inject(SharedService);

  protected readonly toolbar = ToolbarType.ACTIONS;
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
  /** The offered plan has a card of its own. */
  protected readonly list = computed(() =>
    sortByOrder(this.available(), ({ priority }) => priority).filter(
      ({ id }) => !id || id !== this.rtmPlan()?.plan.id,
    ),
  );

  constructor() {
    const retries = injectRetries();
    const loads = merge(this.plans.refreshPlan, retries).pipe(startWith(true), takeUntilDestroyed());
    loads.pipe(switchMap(() => this.loadPlan())).subscribe();
    loads
      .pipe(
        switchMap(() => this.loadAvailable()),
        switchMap(() => this.shared.getRedirectUrlData()),
        whileOnView(),
        filter((target) => target?.name === DeepLinkPath.TARIFF_DETAILS),
        // what could not be loaded is looked for again with the next try
        switchMap((target) => this.opening.find(target?.value ?? '').pipe(catchError(() => EMPTY))),
      )
      .subscribe((plan) => this.openLinked(plan));
    merge(loads, this.plans.refreshRtmPlan$)
      .pipe(
        switchMap(() => this.plans.getRTMAvailablePlan().pipe(catchError(() => of(null)))),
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

  private loadPlan(): Observable<unknown> {
    return this.plans.getCurrentPlan().pipe(
      catchError(() => of(null)),
      tap((plan) => {
        this.plan.set(plan);
        this.isPlanFailed.set(!plan);
      }),
    );
  }

  private loadAvailable(): Observable<unknown> {
    return this.plans.getAvailablePlans().pipe(
      map((plans) => ({ plans, isFailed: false })),
      catchError(() => of({ plans: PLACEHOLDERS, isFailed: true })),
      tap(({ plans, isFailed }) => {
        this.available.set(plans);
        this.areAvailableFailed.set(isFailed);
      }),
    );
  }

  /** A link names the plan that it wants to show. */
  private openLinked(plan: Plan | null): void {
    this.shared.setRedirectUrlData(null);
    if (!plan) this.opening.explainMissingPlan();
    else if (plan.isRTM) this.open(plan, PlanKind.RTM);
    else this.open(plan, plan.id === this.plan()?.id ? PlanKind.CURRENT : PlanKind.AVAILABLE);
  }
}
