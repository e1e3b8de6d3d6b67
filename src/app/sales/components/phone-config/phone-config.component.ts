/*
 * Sums up the chosen plan, number and eSIM with their prices, and hands the total to the parent
 * when the buyer goes on. Prices are computed signals over the loaded plan, the chosen number and
 * the catalogue, so a new choice changes the total by itself. The component orders nothing:
 * changing the plan or number leads to other pages, and `submit` emits the price that the parent
 * stores once the order has succeeded.
 */
import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, startWith, switchMap } from 'rxjs';
import { fillHtml } from '../../../core/common/placeholders';
import { readPrice } from '../../../core/common/readers';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { PaymentSchema } from '../../../core/tables/customer';
import { ModalRole } from '../../../core/tables/modal-role';
import { OrderCharacteristic } from '../../../core/tables/product-order';
import { Routes } from '../../../core/tables/routes';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { RkActionItemComponent } from '../../../kit/action-item/rk-action-item.component';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { ESimIcon, LoanIcon } from '../../../kit/icons/app-icons';
import { CallsContactsIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { PlansIcon } from '../../../kit/icons/kit-icons';
import { RkStickyWrapperComponent } from '../../../kit/layout/rk-sticky-wrapper.component';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { ProjectOfContractService } from '../../../migration/services/project-of-contract.service';
import { PriceComponent } from '../../../shell/money/price.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { WhatUNeedBlockType } from '../../../shell/step-list/step-list-item';
import { StepListComponent } from '../../../shell/step-list/step-list.component';
import { AvailablePlansPresentationService } from '../../services/choose/available-plans-presentation.service';
import { periodOf } from '../../services/choose/connections.service';
import { NumberSalePresentationService } from '../../services/choose/number-sale-presentation.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';
import { sumOf } from './sum-of';

const { availablePlans, numberSale } = Routes.connections.pages;

/** What the buyer has chosen, and what the connection costs, before anything is signed or paid. */
@Component({
  selector: 'app-phone-config',
  imports: [
    FormatPhonePipe,
    PriceComponent,
    RkActionItemComponent,
    RkButtonComponent,
    RkCardComponent,
    RkStickyWrapperComponent,
    SkeletonComponent,
    StepListComponent,
    TranslatePipe,
  ],
  templateUrl: './phone-config.component.html',
  styleUrl: './phone-config.component.scss',
})
export class PhoneConfigComponent {
  /** The order of the choice is under way. */
  readonly isBusy = input(false, { transform: booleanAttribute });
  /** The buyer agrees to this price in hryvnias. */
  readonly triggerCompletion = output<number>();

  private readonly catalog = inject(CatalogConstants);
  private readonly draft = inject(ProjectOfContractService);
  private readonly navigation = inject(NavController);
  private readonly numbers = inject(NumberSalePresentationService);
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly sale = inject(NewSalePresentationService);

  protected readonly isESimFlow = this.sale.isESimFlow;
  /**
   * Read once at creation, like `isESimFlow`; neither follows a later change while the component
   * lives.
   */
  protected readonly isPrepaid = this.sale.planSchema === PaymentSchema.PRP;
  protected readonly icons = {
    plan: PlansIcon.name,
    number: CallsContactsIcon.name,
    eSim: ESimIcon.name,
  };
  protected readonly contractType = WhatUNeedBlockType.ACTION;
  protected readonly contract = {
    iconName: LoanIcon.name,
    title: 'what-u-need.prp-to-pop-migration.project-of-contract.step-1.title',
    description: 'what-u-need.prp-to-pop-migration.project-of-contract.step-1.description',
  };

  /**
   * Each emission asks for the selected plan again, and `startWith` makes the first request
   * without one. `switchMap` drops the previous subscription, so an older answer cannot replace a
   * newer one.
   */
  private readonly planChanges = new Subject<void>();
  protected readonly plan = toSignal(
    this.planChanges.pipe(
      startWith(undefined),
      switchMap(() => this.plans.getSelectedPlan()),
    ),
  );
  /**
   * The live choice, from which the price is taken. `stored` below serves to tell whether reading
   * has finished.
   */
  protected readonly number = this.numbers.availableNumber;
  /** The chosen number, which is read from the cache after a restart. */
  private readonly stored = toSignal(this.numbers.getAvailableNumber());
  /**
   * `toSignal` yields undefined until its stream emits, so undefined means still loading. Null
   * counts as known: with a plan loaded and null for the number this is true, and the summary need
   * not wait for a number that was never chosen.
   */
  protected readonly isKnown = computed(() => this.plan() !== undefined && this.stored() !== undefined);

  /**
   * The empty object lets the period be computed before the plan has arrived.
   */
  protected readonly planPeriod = computed(() => periodOf(this.plan() ?? {}));
  /**
   * `||` passes over zero as well as missing values: a recurrent cost of 0 with a discount cost of
   * 150 gives 150. With neither, the plan counts as 0.
   */
  protected readonly planCost = computed(() => this.plan()?.recurrentCost || this.plan()?.discountCost || 0);
  /**
   * No number, or one without a cost, adds 0, so the sum never receives undefined.
   */
  protected readonly numberCost = computed(() => {
    const number = this.number();
    return (number && this.numbers.costOf(number)) || 0;
  });
  /**
   * Outside the eSIM flow the catalogue is not asked. A price that cannot be read counts as 0
   * here.
   */
  protected readonly eSimCost = computed(() =>
    this.isESimFlow ? (readPrice(this.catalog.newSaleESimCost()) ?? 0) : 0,
  );
  /**
   * Plan 150, number 100 and eSIM 0 come to 250. This is the value that `submit` emits.
   */
  protected readonly total = computed(() => sumOf(this.planCost(), this.numberCost(), this.eSimCost()));
  /**
   * The wording may be absent, hence the defaults: the title falls back to 'eSIM' and the
   * description starts from an empty text. The address comes from the order's values, so the text
   * follows when they change.
   */
  protected readonly eSimText = computed(() => {
    const { name = '', link = '' } = this.catalog.newSaleESimSummaryDescription() ?? {};
    const email = this.sale.values()[OrderCharacteristic.EMAIL_TO];
    return { title: name || 'eSIM', description: fillHtml(link, { email }) };
  });

  constructor() {
    // The template refers to these icons by name, so each name used in `icons` and `contract` has
    // to be registered here.
    inject(IconRegistry).registerIcon([CallsContactsIcon, ESimIcon, LoanIcon, PlansIcon]);
    this.sale.pageTitle.set('new-sale.phone-config.title');
    this.sale.logEvent(NewSaleEvent.PARAMS_SUMMARY);
  }

  /**
   * Changing the plan needs the buyer's consent in a modal; any other answer, or none, leaves
   * everything as it is. After consent the plan is requested again before the page is left, so
   * that the summary does not keep the plan it had loaded.
   */
  protected changePlan(): void {
    this.sale.logEvent(NewSaleEvent.CONFIG_PLANS_CHANGE);
    this.sale.handleChangePlanModal().subscribe((answer) => {
      if (answer?.event !== ModalRole.SUBMIT) return;
      this.planChanges.next();
      void this.navigation.navigateForward(availablePlans.url, { queryParams: { initializer: 'config' } });
    });
  }

  /**
   * Unlike a change of plan, this asks for no confirmation. The summary follows the new choice
   * through `numbers.availableNumber`.
   */
  protected changeNumber(): void {
    this.sale.logEvent(NewSaleEvent.PARAMS_SUMMARY_CHANGE_NUMBER);
    void this.navigation.navigateForward(numberSale.url);
  }

  protected showContract(): void {
    this.sale.logEvent(NewSaleEvent.CONFIG_CONTRACT);
    this.draft.init().subscribe();
  }

  /**
   * Does not check `isBusy` itself. A second tap emits again, and the parent's `order` ignores it
   * while the first order is running.
   */
  protected submit(): void {
    this.sale.logEvent(NewSaleEvent.CONFIG_NEXT, { title: this.numberCost(), tariff_code: this.plan()?.id });
    this.triggerCompletion.emit(this.total());
  }
}
