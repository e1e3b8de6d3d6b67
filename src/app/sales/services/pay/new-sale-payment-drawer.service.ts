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

/**
 * Opens the top-up for a new number. The amount and the receiver are fixed, and the buyer only chooses how to
 * pay.
 */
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
   * Opens the drawer, and ends when it is closed; `NewSalePaymentService` then finds out what was paid. It
   * does not open if the order has ended, or if an earlier payment may have succeeded.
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

  /** Whether the order can still be paid for. If it has ended, the buyer is told and led away. */
  private isOrderOpen(): Observable<boolean> {
    return this.orders.getOrderToPay().pipe(
      switchMap((order) => (order ? this.sale.handleGuardModal() : of(true))),
      // the order that was just loaded may show a payment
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

  /** Asked at the last tap, as an earlier payment may have been confirmed in the bank's own app meanwhile. */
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
      // the drawer may close before the bank has answered
    }).pipe(finalize(() => this.follower.follow()));
  }
}
