/*
 * Loads the plans, and derives the visible list from three signals: offered, selected and schema.
 * A load, a choice or a tap on a bubble sets one of them, and the list follows. The page serves
 * two journeys, told apart by the initializer that the constructor reads: from the rules it
 * confirms and goes back there, otherwise it goes on to the number sale, and the back button
 * leaves the sale. A plan is chosen on the details page, and is read again whenever this page
 * comes into view.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, OnDestroy, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, catchError, startWith, switchMap } from 'rxjs';
import { onBackButton } from '../../../core/common/back-button';
import { goBack } from '../../../core/common/go-back';
import { injectOnView } from '../../../core/common/on-view';
import { sortByOrder } from '../../../core/common/readers';
import { injectRetries } from '../../../core/common/retries';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { ToolbarType } from '../../../core/tables/appearance';
import { PaymentSchema } from '../../../core/tables/customer';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { EventParams } from '../../../device/analytics/analytics.service';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { BubbleItem, RkBubbleComponent } from '../../../kit/bubble/rk-bubble.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { AnswersComponent } from '../../../shell/answers/answers.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { PlanCostPipe } from '../../../shell/plan-card/plan-cost.pipe';
import { PlanTemplatePipe } from '../../../shell/plan-card/plan-template.pipe';
import { RkPlanCardComponent } from '../../../shell/plan-card/rk-plan-card.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { AvailablePlansPresentationService } from '../../services/choose/available-plans-presentation.service';
import { ConnectionPlan } from '../../services/choose/connections.service';
import { NewSaleEndService } from '../../services/finish/new-sale-end.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';

interface SchemaBubble extends BubbleItem {
  /** Undefined for the bubble that shows all plans. */
  readonly schema?: PaymentSchema;
}

/**
 * The details page sends the same word when it has to open this list anew, so the two must stay
 * equal.
 */
const RULES = 'rules';
const SCROLL_DURATION = 100;

/** The plans that a new number can be bought with. What was chosen in a plan's details stands at the top. */
@Component({
  selector: 'app-available-plans',
  imports: [
    AnswersComponent,
    ContentTechErrorComponent,
    NgTemplateOutlet,
    PageComponent,
    PlanCostPipe,
    PlanTemplatePipe,
    RkBubbleComponent,
    RkEmptyPageComponent,
    RkLabelComponent,
    RkMotionDirective,
    RkPlanCardComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './available-plans.component.html',
  styleUrl: './available-plans.component.scss',
})
export class AvailablePlansComponent implements OnDestroy {
  private readonly end = inject(NewSaleEndService);
  private readonly navigation = inject(NavController);
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly sale = inject(NewSalePresentationService);
  private readonly translate = inject(TranslateService);
  private readonly isOnView = injectOnView();
  /**
   * A required query throws when it is read before the view exists, so it is used from
   * ionViewWillEnter() on and not in the constructor.
   */
  private readonly page = viewChild.required(PageComponent);

  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly request = MwProfile.SWAP_AVAILABLE_PLANS;
  protected readonly filtering = AppAnimations.filterAnimation;
  protected readonly noPlans = inject(CatalogConstants).noAvailablePlans;
  protected readonly placeholders = Array.from({ length: 5 });
  protected readonly isFilterAvailable = this.plans.isFilterAvailable;
  /**
   * The names are translated once, as the page is created. The first bubble starts active to match
   * schema, which starts undefined.
   */
  protected readonly bubbles: readonly SchemaBubble[] = [
    { name: this.translate.instant('plans.bubbles.all-tariffs'), isActive: true },
    { name: this.translate.instant('plans.bubbles.subscription'), schema: PaymentSchema.PRP },
    { name: this.translate.instant('plans.bubbles.contract'), schema: PaymentSchema.POP },
  ];
  /** The list was opened from the page that tells what a connection needs, and leads back there. */
  protected readonly isFromRules: boolean;

  protected readonly isFailed = signal(false);
  protected readonly selected = signal<ConnectionPlan | null>(null);
  private readonly schema = signal<PaymentSchema | undefined>(undefined);
  /** Undefined while they are loading. */
  protected readonly offered = signal<readonly ConnectionPlan[] | undefined>(undefined);
  /**
   * The selected plan is left out, as it stands apart at the top. With A (POP), B (PRP) and C
   * (POP), A selected and POP as the filter, only C remains. Plans that are still loading count as
   * an empty list here, so only offered can tell loading from having no plans.
   */
  protected readonly list = computed(() =>
    sortByOrder(this.offered() ?? [], ({ priority }) => priority).filter(
      ({ id, paymentSchema }) =>
        id !== this.selected()?.id && (!this.schema() || paymentSchema === this.schema()),
    ),
  );

  constructor() {
    const { initializer } = inject(ActivatedRoute).snapshot.queryParams;
    // Without the parameter, the value that the service already holds stays in force.
    if (initializer) this.plans.currentInitializer = String(initializer);
    // Has to follow the line above, which may have just stored a new initializer. The result then
    // holds for the life of the page.
    this.isFromRules = this.plans.currentInitializer === RULES;
    this.plans.logEvent(NewSaleEvent.PLANS_OPEN);
    // startWith begins the first load without waiting for a retry. switchMap drops a load that is
    // still running when a retry comes, so a late answer cannot replace a newer one.
    injectRetries()
      .pipe(
        startWith(true),
        switchMap(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe((plans) => this.offered.set(plans));
    onBackButton(() => (this.isFromRules ? this.goBack() : this.close()));
  }

  /**
   * Ionic calls this on each entry, also on the way back from the details, when the page is still
   * on the stack and its constructor does not run again.
   */
  ionViewWillEnter(): void {
    this.plans.getSelectedPlan().subscribe((plan) => {
      // Null is set as well, so a choice that is gone from the service also disappears here.
      this.selected.set(plan);
      if (plan) this.page().scrollToTop(SCROLL_DURATION);
    });
  }

  /**
   * Clears the journey, so that a list opened later without a parameter does not take over this
   * one's way back.
   */
  ngOnDestroy(): void {
    this.plans.currentInitializer = '';
  }

  /**
   * Changes only what list shows. A selected plan of another schema stays selected.
   */
  protected filter({ schema }: SchemaBubble): void {
    this.schema.set(schema);
    this.plans.logEvent(NewSaleEvent.PLANS_FILTER, { title: schema ?? 'all' });
  }

  protected open(plan: ConnectionPlan): void {
    this.plans.logEvent(NewSaleEvent.PLAN_DETAILS, this.paramsOf(plan));
    // Only the id travels in the address. The details page looks the plan up in the list again, so
    // it can also be opened without this page.
    void this.navigation.navigateForward(Routes.connections.pages.availablePlans.pages.details.url, {
      queryParams: { id: plan.id },
    });
  }

  protected confirm(plan: ConnectionPlan): void {
    // a second tap while the page slides away must not count
    if (!this.isOnView()) return;
    // The service gets no plan here and submits what it holds itself. The parameter only fills the
    // event, so the caller has to pass the selected plan.
    this.plans.submitSelectedPlan();
    this.plans.logEvent(NewSaleEvent.PLANS_CONFIRM, this.paramsOf(plan));
    if (this.isFromRules) this.goBack();
    else {
      // The number sale becomes the root of the stack, so a step back from it does not return to
      // this list. The animation still shows it as a step ahead.
      void this.navigation.navigateRoot(Routes.connections.pages.numberSale.url, {
        animationDirection: 'forward',
      });
    }
  }

  protected goBack(): void {
    if (this.isOnView()) void goBack(this.navigation, Routes.connections.pages.whatUNeed.url);
  }

  protected reset(): void {
    this.plans.logEvent(NewSaleEvent.PLANS_CLEAR);
    // The selection is cleared only after the removal is done. The plan then returns to its place
    // by priority, if the filter lets it through.
    this.plans.removeSelectedPlan().subscribe(() => this.selected.set(null));
  }

  /** Leaves the sale, and asks what to do with an order if there is one. */
  protected close(): void {
    // Without an order there is nothing to ask about, so the sale is left at once.
    if (!this.sale.order()) return this.end.leave();
    this.sale.handleCloseModal().subscribe({
      // A true answer means that nothing is left to do here, while a false one leaves the sale
      // from this page.
      next: (isOver) => isOver || this.end.leave(),
      // After a failure the buyer stays on this page, and the handler keeps RxJS from reporting an
      // unhandled error.
      error: () => undefined,
    });
  }

  private load(): Observable<readonly ConnectionPlan[]> {
    // Cleared at the start of each try, so the failure is not shown while a retry is loading.
    this.isFailed.set(false);
    return this.plans.getAvailablePlans().pipe(
      catchError(() => {
        this.isFailed.set(true);
        // Completes without a value, so offered keeps what it had: undefined after a failed first
        // load, or the earlier plans after a later one. As the error ends here, the outer stream
        // lives on and can take the next retry.
        return EMPTY;
      }),
    );
  }

  private paramsOf({ id, paymentSchema }: ConnectionPlan): EventParams {
    return { tariff_code: id, tariff_class: paymentSchema };
  }
}
