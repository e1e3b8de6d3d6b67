/*
 * Shows the plan whose id stands in the address, picked from the full list of available plans, and
 * lets the buyer choose it. One stream feeds both plan and isFailed, and the texts and flags of
 * the page are derived from plan. choose() saves the plan and then goes back to the list, which
 * reads the saved plan as it comes into view. Choosing and going back both ask isOnView first, so
 * that one visit leads to one step back.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { catchError, map, of, startWith, switchMap, tap } from 'rxjs';
import { onBackButton } from '../../../core/common/back-button';
import { goBack } from '../../../core/common/go-back';
import { injectOnView } from '../../../core/common/on-view';
import { injectRetries } from '../../../core/common/retries';
import { ToolbarType } from '../../../core/tables/appearance';
import { PaymentSchema } from '../../../core/tables/customer';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { RkAccordionComponent } from '../../../kit/accordion/rk-accordion.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkIconButtonComponent } from '../../../kit/button/rk-icon-button.component';
import { InfoCircleIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkLabelComponent } from '../../../kit/label/rk-label.component';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { PlanDescriptionComponent } from '../../../shell/plan-description/plan-description.component';
import {
  PlanDetailsCardComponent,
  PlanView,
} from '../../../shell/plan-details-card/plan-details-card.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { NumberPurchaseService } from '../../services/begin/number-purchase.service';
import { AvailablePlansPresentationService } from '../../services/choose/available-plans-presentation.service';
import { ConnectionPlan } from '../../services/choose/connections.service';
import { ContractAdvantagesService } from '../../services/sign/contract-advantages.service';

/** One plan for a new number in full. */
@Component({
  selector: 'app-available-plan-details',
  imports: [
    ContentTechErrorComponent,
    PageComponent,
    PlanDescriptionComponent,
    PlanDetailsCardComponent,
    RkAccordionComponent,
    RkButtonComponent,
    RkIconButtonComponent,
    RkLabelComponent,
    RkStickyWrapperComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './available-plan-details.component.html',
  styleUrl: './available-plan-details.component.scss',
})
export class AvailablePlanDetailsComponent {
  private readonly advantages = inject(ContractAdvantagesService);
  private readonly navigation = inject(NavController);
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly translate = inject(TranslateService);
  /**
   * Read once, so the page stays with a single plan for its whole life. Without an id in the
   * address no plan is found, and the page counts as failed.
   */
  private readonly id = inject(ActivatedRoute).snapshot.queryParams['id'] as string | undefined;

  private readonly isOnView = injectOnView();

  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly request = MwProfile.SWAP_AVAILABLE_PLANS;
  protected readonly view = signal<number>(PlanView.MONTHLY);
  /**
   * Set after each load. A failed request is turned into an empty list, so it ends like a list
   * without this id: plan is null and this is true. Null with false therefore means the first load
   * is still running, and during a retry the value stays true until the new list is there. The
   * error is caught inside switchMap, which keeps the retries subscribed for another try.
   */
  protected readonly isFailed = signal(false);
  /** Null while it is loading. */
  protected readonly plan = toSignal(
    injectRetries().pipe(
      startWith(true),
      switchMap(() => this.plans.getAvailablePlans().pipe(catchError(() => of([])))),
      map((plans) => plans.find(({ id }) => id === this.id) ?? null),
      tap((plan) => this.isFailed.set(!plan)),
    ),
    { initialValue: null },
  );
  /**
   * False while the plan is loading, as a missing schema is not POP.
   */
  protected readonly isContract = computed(() => this.plan()?.paymentSchema === PaymentSchema.POP);
  /**
   * The text of the price. With two prices it says how long the first one holds, else it names the plan's
   * period.
   */
  protected readonly costMessage = computed(() => {
    // The empty object stands in for a plan that is not there yet, and the default gives
    // toLowerCase a text to work on.
    const { discountCost, recurrentText, recurringText = '' } = this.plan() ?? {};
    // Both parts are needed: a discount without its text falls through to the period. There a
    // recurringText of "Month" gives the translated label followed by "month".
    if (discountCost && recurrentText) return recurrentText;
    return `${this.translate.instant('plans.recurring.cost')} ${recurringText.toLowerCase()}`;
  });
  protected readonly promotion = computed(() => this.plan()?.promotionDescription);

  constructor() {
    inject(IconRegistry).registerIcon([InfoCircleIcon]);
    // The device's back button takes the same way as the other calls of goBack(), with the same
    // check and the same target.
    onBackButton(() => this.goBack());
  }

  protected explain(): void {
    this.plans.logEvent(NewSaleEvent.PLANS_CONTRACT_INFO);
    this.advantages.show().subscribe();
  }

  protected choose(plan: ConnectionPlan): void {
    // a second tap while the page slides away would close the list, too
    if (!this.isOnView()) return;
    this.plans.logEvent(NewSaleEvent.PLANS_CHOOSE);
    // Going back waits for the save, because the list reads the selected plan when it enters the
    // view and could otherwise still show the former choice. Saving does not settle the purchase:
    // that is left to confirm() in the list.
    this.plans.saveSelectedPlan(plan).subscribe(() => this.goBack());
  }

  /** Goes back to the list. After a reload that is not there any more, and is opened anew. */
  protected goBack(): void {
    // Asked again here, as the buyer may have left the page while the plan was being saved, and a
    // second step back would then close one page too many.
    if (!this.isOnView()) return;
    // Tells a list that is opened anew which journey it belongs to. With "rules" it leads back to
    // the page of what a connection needs, and with "config" it goes on to the choice of a number.
    const initializer = this.purchase.isUnderWay ? 'config' : 'rules';
    void goBack(this.navigation, `${Routes.connections.pages.availablePlans.url}?initializer=${initializer}`);
  }
}
