import { Component, booleanAttribute, computed, inject, input, linkedSignal, output } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Plan } from '../../core/account/plan';
import { isDiscountedPlan } from '../../core/account/plan-discount';
import { segment } from '../../core/session/session-account';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { PlanSource, ProductDescriptionKind } from '../../core/tables/plan';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { TariffsEvent } from '../../device/analytics/tables/plans-event';
import { RkBadgeComponent } from '../../kit/button/rk-badge.component';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import { RkCardComponent } from '../../kit/card/rk-card.component';
import { InfoCircleIcon } from '../../kit/icons/common-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { RkIconComponent } from '../../kit/icons/rk-icon.component';
import { RkSegmentComponent } from '../../kit/segment/rk-segment.component';
import { AmountPipe } from '../money/amount.pipe';
import { SkeletonComponent } from '../skeleton/skeleton.component';
import { TemplateListComponent } from '../template-list/template-list.component';

/** Shows a plan with its monthly package, or as it is on days without one. */
export const PlanView = { MONTHLY: 0, DAILY: 1 } as const;

interface PriceLine {
  readonly text?: string;
  readonly amount?: number | null;
  readonly look: 'plain' | 'main' | 'former';
}

/** One plan in full: what it gives, by month and by day, and what it costs. The screen words the prices. */
@Component({
  selector: 'app-plan-details-card',
  imports: [
    AmountPipe,
    RkBadgeComponent,
    RkButtonComponent,
    RkCardComponent,
    RkIconComponent,
    RkSegmentComponent,
    SkeletonComponent,
    TemplateListComponent,
    TranslatePipe,
  ],
  templateUrl: './plan-details-card.component.html',
  styleUrl: './plan-details-card.component.scss',
})
export class PlanDetailsCardComponent {
  /** Without an id the plan is still loading. */
  readonly plan = input<Plan | null>();
  /** The plan is a new one, which the number can change to. */
  readonly isActivate = input(false, { transform: booleanAttribute });
  /** The plan is a personal offer to this number: its prices stand in another order. */
  readonly isRTM = input(false, { transform: booleanAttribute });
  readonly isButtonHidden = input(false, { transform: booleanAttribute });
  readonly recurrentCostMessage = input<string>();
  readonly recurrentCost = input<number | null>();
  readonly discountCostMessage = input<string>();
  readonly discountCost = input<number | null>();
  readonly transferCostMessage = input<string>();
  readonly transferCost = input<number | null>();
  /** May hold markup. */
  readonly info = input<string>();
  /** If false, the card first shows the days without a package. */
  readonly isMonthlyPackageAvailable = input<boolean>();

  readonly changePlan = output();
  /** One of `PlanView`. Fires for every tap on the switch. */
  readonly triggerSelectedSegment = output<number>();

  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogConstants);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly translate = inject(TranslateService);

  protected readonly view = linkedSignal<number>(() =>
    this.isMonthlyPackageAvailable() === false ? PlanView.DAILY : PlanView.MONTHLY,
  );
  protected readonly isDaily = computed(() => this.view() === PlanView.DAILY);
  protected readonly dailyInfo = this.catalog.dailyPlanInfo;
  /** Only prepaid plans have days without a package. */
  protected readonly hasSwitch = computed(
    () => !this.session.isPOP && this.plan()?.paymentSchema !== segment.POP,
  );
  /** The titles of the switch. A plan paid by the day gets other words, or both titles would be the same. */
  protected readonly segments = computed(() => {
    const say = (key: string): string => this.translate.instant(key);
    const [usual, daily] = [this.plan()?.recurringText ?? '', say('plans.recurring.DAY.default')];
    return usual === daily ? [say('plans.with-package'), say('plans.without-package')] : [usual, daily];
  });
  protected readonly template = computed(() => {
    const kind = this.isDaily() ? ProductDescriptionKind.DAILY_PLAN : ProductDescriptionKind.MONTHLY_PLAN;
    const templates = this.plan()?.template?.data?.templates;
    return templates?.filter(({ type }) => String(type).toUpperCase().includes(kind));
  });
  protected readonly prices = computed(() => (this.isRTM() ? this.offerPrices() : this.usualPrices()));

  constructor() {
    inject(IconRegistry).registerIcon([InfoCircleIcon]);
  }

  protected select(view: number): void {
    const isCompared = this.isActivate() && this.router.url.includes(Routes.main.pages.plans.url);
    const [monthly, daily] = isCompared
      ? [TariffsEvent.MONTHLY_PLAN_AVAILABLE, TariffsEvent.DAILY_PLAN_AVAILABLE]
      : [TariffsEvent.MONTHLY_PLAN_CURRENT, TariffsEvent.DAILY_PLAN_CURRENT];
    this.view.set(view);
    this.triggerSelectedSegment.emit(view);
    this.analytics.logEvent(view === PlanView.DAILY ? daily : monthly, {
      tariff_code: this.plan()?.id,
      tariff_type: this.plan()?.isRTM ? PlanSource.RTM : PlanSource.DEFAULT,
    });
  }

  private usualPrices(): PriceLine[] {
    const isDiscounted = isDiscountedPlan(this.plan());
    const discount: PriceLine = {
      text: this.discountCostMessage(),
      amount: this.discountCost(),
      look: 'main',
    };
    return [
      ...this.whole({ ...this.recurrent(), look: isDiscounted ? 'former' : 'plain' }),
      ...(isDiscounted ? [discount] : []),
      ...this.whole(this.transfer()),
    ];
  }

  private offerPrices(): PriceLine[] {
    const look = this.recurrentCost() ? 'main' : 'plain';
    return [{ ...this.transfer(), look }, ...this.whole(this.recurrent())];
  }

  private recurrent(): PriceLine {
    return { text: this.recurrentCostMessage(), amount: this.recurrentCost(), look: 'plain' };
  }

  private transfer(): PriceLine {
    return { text: this.transferCostMessage(), amount: this.transferCost(), look: 'plain' };
  }

  /** Leaves a line out unless it has both a price and its text. */
  private whole(line: PriceLine): PriceLine[] {
    return line.text && line.amount ? [line] : [];
  }
}
