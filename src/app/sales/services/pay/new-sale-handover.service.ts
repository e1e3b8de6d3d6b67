import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, switchMap } from 'rxjs';
import { afterDone } from '../../../core/common/after-done';
import { PaymentSchema } from '../../../core/tables/customer';
import { OrderCharacteristic } from '../../../core/tables/product-order';
import { SettingKey } from '../../../core/tables/setting-key';
import { NewSaleTraceStep } from '../../tables/new-sale-trace-step';
import { NewSaleApiService } from '../order/new-sale-api.service';
import { NewSaleEventsService } from '../order/new-sale-events.service';
import { NewSaleNotificationService } from '../order/new-sale-notification.service';
import { NewSaleStatisticService } from '../order/new-sale-statistic.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { isHandedOver, isRefused } from '../order/order-state';
import { NewSalePayment } from './new-sale-payment-memory.service';
import { NewSalePaymentState } from './new-sale-payment-state';

const { PAYMENT_CORRELATOR_ID: CORRELATOR, PAYMENT_TRANSACTION_ID: TRANSACTION } = OrderCharacteristic;

/** Writes the payment into the order of a new number, and hands a prepaid one over once it is paid. */
@Service()
export class NewSaleHandoverService {
  private readonly api = inject(NewSaleApiService);
  private readonly events = inject(NewSaleEventsService);
  private readonly reminders = inject(NewSaleNotificationService);
  private readonly statistic = inject(NewSaleStatisticService);
  private readonly store = inject(NewSaleStoreService);

  /** Prepaid numbers are paid for before the order is handed over, contracts after it. */
  get isPrepaid(): boolean {
    return this.store.planSchema !== PaymentSchema.POP;
  }

  /** The id of the payment that is written in the order. */
  get ordered(): string | undefined {
    return this.store.values()[CORRELATOR];
  }

  /**
   * The transaction by which the operator finds the money. Orders of earlier versions may have the payment's
   * id there.
   */
  get transaction(): string | undefined {
    const transaction = this.store.values()[TRANSACTION];
    return transaction === this.ordered ? undefined : transaction;
  }

  /**
   * Writes the payment into the order, where it can be found days later, or if the phone has lost its data.
   */
  name({ id }: NewSalePayment): Observable<unknown> {
    return defer(() => {
      if (!this.isPrepaid || this.ordered === id) return of(null);
      return this.api
        .updateOrderByCorrelatorId(id)
        .pipe(
          afterDone(() =>
            this.reminders.handleNotification(this.store.externalId, SettingKey.NEW_SALE_PUSH_PAYMENT_DELAY),
          ),
        );
    });
  }

  /**
   * Completes the order with this payment. Fails if the order has another one, which may have been paid, too.
   */
  complete(payment: NewSalePayment): Observable<NewSalePaymentState> {
    if (!this.isPrepaid) {
      return of(isRefused(this.store.order()) ? NewSalePaymentState.OPEN : this.finish());
    }
    return this.submit(
      this.name(payment).pipe(switchMap(() => this.api.updateOrderByTransactionId(payment.transactionId))),
    );
  }

  /** Hands the order over. Before that, `named$` writes the payment into it. */
  submit(named$: Observable<unknown> = of(null)): Observable<NewSalePaymentState> {
    // loaded again, as the order may have ended while the bank was thinking
    return this.api.getOrder().pipe(
      // if the order cannot be loaded, it may still be possible to hand it over
      catchError(() => of(this.store.order())),
      switchMap((order) => {
        if (isHandedOver(order)) return of(this.finish());
        // the order has failed, and the operator has to return the money
        if (!order || isRefused(order)) return of(NewSalePaymentState.OPEN);
        return named$.pipe(
          switchMap(() => this.api.submitPaidOrder()),
          this.events.submitted(),
          this.statistic.traced(NewSaleTraceStep.SUBMIT_ORDER),
          map((order) => (isHandedOver(order) ? this.finish() : NewSalePaymentState.OPEN)),
        );
      }),
    );
  }

  private finish(): NewSalePaymentState {
    this.store.paymentCompletion = true;
    this.events.paid();
    const reminder = this.isPrepaid
      ? SettingKey.NEW_SALE_PUSH_UNBLOCK_DELAY_PRP
      : SettingKey.NEW_SALE_PUSH_UNBLOCK_DELAY;
    this.reminders.replaceNotification(this.store.externalId, reminder).subscribe();
    return NewSalePaymentState.PAID;
  }
}
