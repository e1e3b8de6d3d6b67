import { Component, inject, output } from '@angular/core';
import { Observable, switchMap } from 'rxjs';
import { PaymentSchema } from '../../../core/tables/customer';
import { AvailablePlansPresentationService } from '../../services/available-plans-presentation.service';
import { NewSalePresentationService } from '../../services/new-sale-presentation.service';
import { NumberSalePresentationService } from '../../services/number-sale-presentation.service';
import { SaleDetail } from '../../services/sale-view';
import { PhoneConfigComponent } from '../phone-config/phone-config.component';

/** What is done between the chosen number and the payment. Which detail is next is read from the order. */
@Component({
  selector: 'app-info-collection-step',
  imports: [PhoneConfigComponent],
  template: `
    @switch (detail()) {
      @case (details.SUMMARY) {
        <app-phone-config (triggerCompletion)="order()" />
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
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly sale = inject(NewSalePresentationService);

  protected readonly details = SaleDetail;
  protected readonly detail = this.sale.detail;

  /** A prepaid plan is ordered with the number; for a contract the person comes first. */
  protected order(): void {
    const isContract = this.sale.planSchema === PaymentSchema.POP;
    this.orderNumber()
      .pipe(switchMap((order) => (isContract ? [order] : this.orderPlan())))
      // a failure was told of; the summary shows what has to be chosen anew
      .subscribe({ next: () => this.triggerCompletion.emit(), error: () => undefined });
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
