import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, of, switchMap, tap } from 'rxjs';
import { TopUpWorksService } from '../../core/account/top-up-works.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { ModuleDrawerInjectorService } from '../../kit/drawer/module-drawer-injector.service';
import { askToPayAgain } from '../../payments/services/ask-to-pay-again';
import { NewSaleHelperService } from './new-sale-helper.service';
import { NewSaleModalService } from './new-sale-modal.service';
import { SaleCallsService } from './sale-calls.service';
import { SalePaymentService, SalePaymentState } from './sale-payment.service';
import { SaleQuestionsService } from './sale-questions.service';
import { SaleStoreService } from './sale-store.service';

/** Opens the top-up for a new number: how much and to whom is settled, only the way to pay is the buyer's choice. */
@Service()
export class SalePaymentDrawerService {
  private readonly calls = inject(SaleCallsService);
  private readonly drawers = inject(ModuleDrawerInjectorService);
  private readonly helper = inject(NewSaleHelperService);
  private readonly modals = inject(NewSaleModalService);
  private readonly payment = inject(SalePaymentService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly sale = inject(SaleQuestionsService);
  private readonly store = inject(SaleStoreService);
  private readonly works = inject(TopUpWorksService);

  /**
   * Answers once it is closed; what was paid in it, if anything, is for `SalePaymentService` to find out. Nobody pays for
   * a number that is no longer kept, nor again before it is known what became of the payment before.
   */
  open(): Observable<unknown> {
    if (this.works.isOn) return this.works.explain();
    return this.sale.handleGuardModal().pipe(
      switchMap((isOver) => (isOver ? of(false) : this.isPayable())),
      switchMap((isPayable) => (isPayable ? this.show() : of(null))),
      catchError((failure: unknown) => this.modals.handleWarningModal(failure)),
      catchError(() => of(null)),
    );
  }

  private isPayable(): Observable<boolean> {
    if (this.payment.state() !== SalePaymentState.UNHEARD) {
      return this.calls.cover(() => this.payment.isStillDue());
    }
    return askToPayAgain(this.questions).pipe(tap((isConfirmed) => isConfirmed && this.payment.giveUp()));
  }

  private show(): Observable<unknown> {
    return defer(() => {
      this.payment.expect();
      return this.drawers.initRefill({
        isDismissible: false,
        isAdaptiveHeightAvailable: false,
        bindings: {
          phones: [],
          initializer: this.helper.initializer,
          accountNumber: this.payment.account(),
          newSaleCost: this.store.total || undefined,
        },
      });
    });
  }
}
