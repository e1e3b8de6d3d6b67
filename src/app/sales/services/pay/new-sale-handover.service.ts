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

  /** A contract is handed over before it is paid. */
  get isPrepaid(): boolean {
    return this.store.planSchema !== PaymentSchema.POP;
  }

  /** The payment that the order knows of. */
  get ordered(): string | undefined {
    return this.store.values()[CORRELATOR];
  }

  /** By this the operator finds its money. The payment's own id was written there where the provider had named none. */
  get transaction(): string | undefined {
    const transaction = this.store.values()[TRANSACTION];
    return transaction === this.ordered ? undefined : transaction;
  }

  /** Days later, or on a phone that was cleared, the order still tells which payment is its own. */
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

  /** Fails while the order still waits for another payment: that may have been made, too. */
  complete(payment: NewSalePayment): Observable<NewSalePaymentState> {
    if (!this.isPrepaid) {
      return of(isRefused(this.store.order()) ? NewSalePaymentState.OPEN : this.finish());
    }
    return this.submit(
      this.name(payment).pipe(switchMap(() => this.api.updateOrderByTransactionId(payment.transactionId))),
    );
  }

  /** Hands over an order that knows its money; `named$` tells it first. */
  submit(named$: Observable<unknown> = of(null)): Observable<NewSalePaymentState> {
    // the bank may have thought for long: the order can have ended meanwhile
    return this.api.getOrder().pipe(
      // one that cannot be read may still be handed over
      catchError(() => of(this.store.order())),
      switchMap((order) => {
        if (isHandedOver(order)) return of(this.finish());
        // the money for an order that has come to nothing is the operator's to give back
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
