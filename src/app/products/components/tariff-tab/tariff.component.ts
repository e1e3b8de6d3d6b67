/*
 * Prepares the current plan for display: its costs, a notice, and whether the card starts with the
 * monthly or the daily view. TariffState is provided here and shared with TariffBoostComponent, so
 * both work on the same plan and package status. The view is a linked signal: it can be switched
 * by hand, but goes back to its default when the package becomes active or inactive. Navigation is
 * left to TariffWaysService.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { AddonItem } from '../../../core/tables/addon-item';
import { MwProfile } from '../../../core/tables/mw-profile';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { TariffsEvent } from '../../../device/analytics/tables/plans-event';
import { ProductsTabEvent } from '../../../device/analytics/tables/products-event';
import { RkDashboardCardComponent } from '../../../kit/dashboard-card/rk-dashboard-card.component';
import { CompareIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkNotifyCardComponent } from '../../../kit/notify-card/rk-notify-card.component';
import { RkToasterComponent } from '../../../kit/toaster/rk-toaster.component';
import { planCosts } from '../../../plans/services/plan-costs';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PlanDescriptionComponent } from '../../../shell/plan-description/plan-description.component';
import {
  PlanDetailsCardComponent,
  PlanView,
} from '../../../shell/plan-details-card/plan-details-card.component';
import { TariffState } from '../../services/tariff-state';
import { TariffWaysService } from '../../services/tariff-ways.service';
import { TariffBoostComponent } from './tariff-boost.component';

/** The plan of the active number, what to do about it, and what goes well with it. */
@Component({
  selector: 'app-tariff',
  imports: [
    ContentTechErrorComponent,
    PlanDescriptionComponent,
    PlanDetailsCardComponent,
    RkDashboardCardComponent,
    RkIconComponent,
    RkNotifyCardComponent,
    RkToasterComponent,
    TariffBoostComponent,
    TranslatePipe,
  ],
  providers: [TariffState],
  templateUrl: './tariff.component.html',
  styleUrl: './tariff.component.scss',
})
export class TariffComponent {
  /** The recommended add-ons; null while they load. */
  readonly recommendedServices = input<readonly AddonItem[] | null>(null);

  private readonly analytics = inject(AnalyticsService);
  private readonly translate = inject(TranslateService);
  private readonly ways = inject(TariffWaysService);

  /**
   * One instance for each plan tab. TariffBoostComponent injects it too and depends on this
   * component to provide it.
   */
  protected readonly state = inject(TariffState);
  protected readonly request = MwProfile.CURRENT_PLAN;
  /**
   * Kept as a signal and not read here, so that a notification arriving later still reaches
   * `notice`.
   */
  private readonly changeNotification = inject(CatalogConstants).changePlanNotification;
  /**
   * A migration notice takes precedence over the general one. If neither exists the result is '',
   * never null or undefined.
   */
  protected readonly notice = computed(
    () => this.state.migrationNotice() || (this.changeNotification() ?? ''),
  );
  /** The card first shows the days without a package if the number has none. */
  protected readonly view = linkedSignal<number>(() =>
    this.state.isPackageActive() ? PlanView.MONTHLY : PlanView.DAILY,
  );
  /**
   * Recomputed when the plan changes. Without a plan an empty object is passed, so `planCosts`
   * runs even before loading ends. The labels come from `instant`, which does not wait for
   * translations and returns the key if a text is not there yet.
   */
  protected readonly costs = computed(() =>
    planCosts(
      this.state.plan() ?? {},
      { isCurrent: true, isPostpaid: false },
      {
        cost: this.translate.instant('plans.recurring.cost'),
        usualCost: this.translate.instant('plans.discount.basic-cost'),
        reducedCost: this.translate.instant('plans.discount.discount-cost'),
      },
    ),
  );

  constructor() {
    inject(IconRegistry).registerIcon([CompareIcon]);
    // Logged once for each creation of the tab, not each time the page is entered again.
    this.analytics.logEvent(ProductsTabEvent.PLAN_TAB);
  }

  /**
   * Public, unlike the other methods, and so within reach of ProductsComponent, which holds this
   * component as a view child. The plan's id is read at the time of the call and may be undefined.
   */
  onNavigateToPlans(isCompared = false): void {
    this.ways.openPlans(this.state.plan()?.id, isCompared);
  }

  /**
   * Only records which detail was opened; it changes no state.
   */
  protected logDetails(title: string): void {
    this.analytics.logEvent(TariffsEvent.TARIFF_DETAILS, { title });
  }
}
