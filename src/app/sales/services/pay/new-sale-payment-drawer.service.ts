import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, finalize, map, of, switchMap, tap } from 'rxjs';
import { TopUpWorksService } from '../../../core/account/top-up-works.service';
import { QuestionDrawerService } from '../../../core/common/question-drawer.service';
import { ModuleDrawerInjectorService } from '../../../kit/drawer/module-drawer-injector.service';
import { askToPayAgain } from '../../../payments/services/ask-to-pay-again';
import { NewSaleInitializerService } from '../begin/new-sale-initializer.service';
import { NewSaleCallsService } from '../order/new-sale-calls.service';
import { NewSaleModalService } from '../order/new-sale-modal.service';
import { NewSaleOrderService } from '../order/new-sale-order.service';
import { NewSaleQuestionsService } from '../order/new-sale-questions.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { NewSalePaymentFollowerService } from './new-sale-payment-follower.service';
import { NewSalePaymentState } from './new-sale-payment-state';
import { NewSalePaymentService } from './new-sale-payment.service';

/** Opens the top-up for a new number: how much and to whom is settled, only the way to pay is the buyer's choice. */
@Service()
export class NewSalePaymentDrawerService {
  private readonly buyer = inject(NewSaleInitializerService);
  private readonly calls = inject(NewSaleCallsService);
  private readonly drawers = inject(ModuleDrawerInjectorService);
  private readonly follower = inject(NewSalePaymentFollowerService);
  private readonly modals = inject(NewSaleModalService);
  private readonly orders = inject(NewSaleOrderService);
  private readonly payment = inject(NewSalePaymentService);
  private readonly questions = inject(QuestionDrawerService);
  private readonly sale = inject(NewSaleQuestionsService);
  private readonly store = inject(NewSaleStoreService);
  private readonly works = inject(TopUpWorksService);

  /**
   * Answers once it is closed; what was paid in it, if anything, is for `NewSalePaymentService` to find out. Nobody pays for
   * an order that has ended meanwhile, nor again before it is known what became of the payment before.
   */
  open(): Observable<unknown> {
    if (this.works.isOn) return this.works.explain();
    return this.isOrderOpen().pipe(
      switchMap((isOpen) => (isOpen ? this.isPayable() : of(false))),
      switchMap((isPayable) => (isPayable ? this.show() : of(null))),
      catchError((failure: unknown) => this.modals.handleWarningModal(failure)),
      catchError(() => of(null)),
    );
  }

  /** Whoever learns here that the order is over is led away, too. */
  private isOrderOpen(): Observable<boolean> {
    return this.orders.getOrderToPay().pipe(
      switchMap((order) => (order ? this.sale.handleGuardModal() : of(true))),
      // the order may tell more by now
      map((isOver) => !isOver && !this.payment.isPaid()),
    );
  }

  private isPayable(): Observable<boolean> {
    return this.calls
      .cover(() => this.payment.look())
      .pipe(
        switchMap((state) => {
          if (state !== NewSalePaymentState.UNHEARD) return of(state === NewSalePaymentState.DUE);
          return askToPayAgain(this.questions).pipe(
            tap((isConfirmed) => isConfirmed && this.payment.giveUp()),
          );
        }),
      );
  }

  /** The drawer may stand open for long: an earlier payment can have been confirmed in the bank's own app meanwhile. */
  private isStillDue(): Observable<boolean> {
    return this.isOrderOpen().pipe(
      switchMap((isOpen) => (isOpen ? this.payment.look() : of(NewSalePaymentState.PAID))),
      map((state) => state === NewSalePaymentState.DUE || state === NewSalePaymentState.UNHEARD),
      catchError(() => of(false)),
    );
  }

  private show(): Observable<unknown> {
    return defer(() => {
      this.payment.expect();
      return this.drawers.initRefill({
        isDismissible: false,
        isAdaptiveHeightAvailable: false,
        bindings: {
          phones: [],
          initializer: this.buyer.initializer,
          accountNumber: this.payment.account(),
          newSaleCost: this.store.total || undefined,
          isStillDue: () => this.isStillDue(),
        },
      });
      // the buyer may leave before the bank has answered
    }).pipe(finalize(() => this.follower.follow()));
  }
}
