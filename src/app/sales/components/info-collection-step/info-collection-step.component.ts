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

/** The details between the chosen number and the payment. The order decides which one comes next. */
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
  /** The choice was ordered, so the page has to find the next step. */
  readonly triggerCompletion = output();
  /** The buyer wants to give up the whole sale. */
  readonly triggerRejection = output();

  private readonly numbers = inject(NumberSalePresentationService);
  private readonly persons = inject(NewSaleVerificationService);
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly sale = inject(NewSalePresentationService);

  protected readonly details = NewSaleDetail;
  protected readonly detail = this.sale.detail;
  protected readonly isOrdering = signal(false);
  /** Created anew for each visit, as its values must not change while the buyer uses them. */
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
   * Orders the plan and the number. For a contract the plan waits until the person is known. The price is
   * stored only after the order, which may still contain an earlier choice.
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
      // the failure was explained, and the summary shows what has to be chosen again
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
