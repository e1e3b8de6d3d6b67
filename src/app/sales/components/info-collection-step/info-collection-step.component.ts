import { Component, computed, effect, inject, output, signal, untracked } from '@angular/core';
import { Observable, finalize, switchMap } from 'rxjs';
import { PaymentSchema } from '../../../core/tables/customer';
import { LateComponent } from '../../../shell/late/late.component';
import { loadPersonVerification } from '../../../verification/services/person-verification';
import { AvailablePlansPresentationService } from '../../services/choose/available-plans-presentation.service';
import { NumberSalePresentationService } from '../../services/choose/number-sale-presentation.service';
import { NewSalePresentationService } from '../../services/order/new-sale-presentation.service';
import { NewSaleDetail } from '../../services/order/new-sale-view';
import { NewSaleVerificationService } from '../../services/sign/new-sale-verification.service';
import { ContractStepComponent } from '../contract-step/contract-step.component';
import { PhoneConfigComponent } from '../phone-config/phone-config.component';

/** What is done between the chosen number and the payment. Which detail is next is read from the order. */
@Component({
  selector: 'app-info-collection-step',
  imports: [ContractStepComponent, LateComponent, PhoneConfigComponent],
  template: `
    @switch (detail()) {
      @case (details.SUMMARY) {
        <app-phone-config [isBusy]="isOrdering()" (triggerCompletion)="order($event)" />
      }
      @case (details.PERSON) {
        <app-late name="verification" [load]="loadVerification" [inputs]="{ host: host() }" />
      }
      @default {
        <app-contract-step (triggerCompletion)="triggerCompletion.emit()" />
      }
    }
  `,
  styles: `
    :host,
    :host > * {
      display: flex;
      flex: 1;
      flex-direction: column;
    }
  `,
})
export class InfoCollectionStepComponent {
  /** A detail was ordered: the page looks where to go on. */
  readonly triggerCompletion = output();
  /** The buyer wants to give everything up. */
  readonly triggerRejection = output();

  private readonly numbers = inject(NumberSalePresentationService);
  private readonly persons = inject(NewSaleVerificationService);
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly sale = inject(NewSalePresentationService);

  protected readonly details = NewSaleDetail;
  protected readonly detail = this.sale.detail;
  protected readonly isOrdering = signal(false);
  /** One for each visit: what it reads from the order must not change under the buyer's hands. */
  protected readonly host = computed(() => {
    this.detail();
    return untracked(() => this.persons.hostFor(() => this.triggerRejection.emit()));
  });

  protected readonly loadVerification = loadPersonVerification;

  constructor() {
    effect(() => {
      if (this.detail() === NewSaleDetail.PERSON) this.sale.pageTitle.set('new-sale.verification.title');
    });
  }

  /**
   * A prepaid plan is ordered with the number; for a contract the person comes first. The price holds once the operator has
   * taken the choice: until then the order may still name an earlier one.
   */
  protected order(total: number): void {
    if (this.isOrdering()) return;
    this.isOrdering.set(true);
    const isContract = this.sale.planSchema === PaymentSchema.POP;
    this.orderNumber()
      .pipe(
        switchMap((order) => (isContract ? [order] : this.orderPlan())),
        finalize(() => this.isOrdering.set(false)),
      )
      // a failure was told of; the summary shows what has to be chosen anew
      .subscribe({
        next: () => {
          this.sale.total = total;
          this.triggerCompletion.emit();
        },
        error: () => undefined,
      });
  }

  private orderNumber(): Observable<unknown> {
    return this.numbers
      .getAvailableNumber()
      .pipe(switchMap((number) => (number ? this.sale.updateOrderByNumber(number) : [])));
  }

  private orderPlan(): Observable<unknown> {
    return this.plans
      .getSelectedPlan()
      .pipe(switchMap((plan) => (plan ? this.sale.updateOrderByPlan(plan) : [])));
  }
}
