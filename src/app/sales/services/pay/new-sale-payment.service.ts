import { Service, computed, inject, signal } from '@angular/core';
import { Observable, catchError, defer, map, of, switchMap, tap, throwError } from 'rxjs';
import { afterDone } from '../../../core/common/after-done';
import { BOOKING_TIME } from '../../../core/orders/open-orders.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { PaymentSchema } from '../../../core/tables/customer';
import { PaymentStatus } from '../../../core/tables/payment';
import { OrderCharacteristic, OrderState } from '../../../core/tables/product-order';
import { SettingKey } from '../../../core/tables/setting-key';
import { OpenPaymentsService, isFresh, isUnheardOf } from '../../../payments/services/open-payments.service';
import { PaymentProcessService, PaymentStage } from '../../../payments/services/payment-process.service';
import { PaymentService } from '../../../payments/services/payment.service';
import { NewSaleTraceStep } from '../../tables/new-sale-trace-step';
import { NewSaleApiService } from '../order/new-sale-api.service';
import { NewSaleEventsService } from '../order/new-sale-events.service';
import { NewSaleNotificationService } from '../order/new-sale-notification.service';
import { NewSaleStatisticService } from '../order/new-sale-statistic.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { isHandedOver, isRefused } from '../order/order-state';
import { SingleRun } from '../order/single-run';
import { NewSalePayment, NewSalePaymentMemoryService } from './new-sale-payment-memory.service';

/** Where the payment for a new number stands. */
export const NewSalePaymentState = {
  /** Nothing is paid: the buyer may pay. */
  DUE: 'due',
  /** Money may have moved, or the order does not know of it yet. Asked again later, never paid again. */
  OPEN: 'open',
  /** There is nobody to ask what has become of it: only the buyer can tell whether money has left the card. */
  UNHEARD: 'unheard',
  PAID: 'paid',
} as const;
export type NewSalePaymentState = (typeof NewSalePaymentState)[keyof typeof NewSalePaymentState];

const { PAYMENT_CORRELATOR_ID: CORRELATOR, PAYMENT_TRANSACTION_ID: TRANSACTION } = OrderCharacteristic;
const RUNNING: readonly PaymentStage[] = [
  PaymentStage.ASKED,
  PaymentStage.AT_PROVIDER,
  PaymentStage.CHECKING,
];

/**
 * The first payment for a new number. A prepaid number is ordered once it is paid, so whatever has succeeded is written
 * into the order at once, whether or not anybody still looks. Only the sale's own payment counts, never another top-up.
 */
@Service()
export class NewSalePaymentService {
  private readonly api = inject(NewSaleApiService);
  private readonly constants = inject(CatalogConstants);
  private readonly events = inject(NewSaleEventsService);
  private readonly memory = inject(NewSalePaymentMemoryService);
  private readonly openPayments = inject(OpenPaymentsService);
  private readonly payments = inject(PaymentService);
  private readonly process = inject(PaymentProcessService);
  private readonly reminders = inject(NewSaleNotificationService);
  private readonly statistic = inject(NewSaleStatisticService);
  private readonly store = inject(NewSaleStoreService);

  private readonly checks = new SingleRun<NewSalePaymentState>();
  /** Its payer has left the provider's page without an answer: it pays nothing, unless he says yes elsewhere after all. */
  private readonly unanswered = signal<string | null>(null);
  private readonly found = signal<{ readonly order: string; readonly state: NewSalePaymentState } | null>(
    null,
  );
  /** As it was found last for this order; null before it was looked for. */
  readonly state = computed(() => {
    const found = this.found();
    return found?.order === this.store.order()?.id ? (found?.state ?? null) : null;
  });

  /** Into which the sale is paid: the new contract's, or the operator's for prepaid numbers. */
  readonly account = computed(() =>
    this.store.planSchema === PaymentSchema.POP
      ? (this.store.values()[OrderCharacteristic.ACCOUNT_NUMBER] ?? '')
      : this.constants.newSaleTechnicalPersonalAccount(),
  );

  constructor() {
    this.memory.news$.subscribe((payment) => {
      const work$ = payment.transactionId ? this.settle() : this.nameInOrder(payment);
      work$.subscribe({ error: () => undefined });
    });
  }

  /** The sale's payment may have moved money, or has: the order must not be given up. */
  isOpen(): boolean {
    const isKnownDue = this.state() === NewSalePaymentState.DUE;
    const values = this.store.values();
    const isOrdered = !!values[TRANSACTION] || (!!values[CORRELATOR] && !isKnownDue);
    const { payment } = this.memory;
    const isUnderWay =
      this.state() === NewSalePaymentState.OPEN || (!!payment && payment.id !== this.unanswered());
    return isOrdered || isUnderWay || this.store.paymentCompletion;
  }

  /** Money has left the card, whatever becomes of the order. */
  hasTakenMoney(): boolean {
    const transaction = this.store.values()[TRANSACTION] ?? this.memory.payment?.transactionId;
    return !!transaction || this.store.paymentCompletion;
  }

  /** That is known without asking. */
  isPaid(): boolean {
    const order = this.store.order();
    // a contract is handed over before it is paid
    const isOrdered = this.isPrepaid ? isHandedOver(order) : order?.state === OrderState.COMPLETED;
    return this.store.paymentCompletion || isOrdered;
  }

  /** Milliseconds until there is something new to be found out, if that is known. */
  get waitingTime(): number | null {
    const { payment } = this.memory;
    return payment && !payment.id ? Math.max(0, payment.startedAt + BOOKING_TIME - Date.now()) : null;
  }

  /** From now on a payment into the sale's account is the sale's. */
  expect(): void {
    this.memory.account.set(this.account());
  }

  /** The buyer has looked: no money has left the card. */
  giveUp(): void {
    this.memory.forget();
    this.release();
    this.tell(NewSalePaymentState.DUE);
  }

  /** What the sale has told of, or has asked about, the top-ups need not. */
  release(): void {
    const payment = this.openPayments.find(this.account(), true);
    if (payment) this.openPayments.remove(payment);
  }

  /**
   * Looks once more before money leaves: what was left without an answer may have been paid since. Fails when nobody can
   * tell.
   */
  isStillDue(): Observable<boolean> {
    const { payment } = this.memory;
    if (!payment?.id) return of(true);
    return this.payments.readPayment(payment, false).pipe(
      map(({ status }) => status === PaymentStatus.INIT || status === PaymentStatus.FAILURE),
      catchError((failure: unknown) => (isUnheardOf(failure) ? of(true) : throwError(() => failure))),
    );
  }

  /** Asks what has become of the payment, and brings what is paid into the order. Never fails. */
  settle(): Observable<NewSalePaymentState> {
    return this.checks.get(() =>
      defer(() => this.find()).pipe(
        catchError(() => of(NewSalePaymentState.OPEN)),
        tap((state) => this.tell(state)),
      ),
    );
  }

  private tell(state: NewSalePaymentState): void {
    this.found.set({ order: this.store.order()?.id ?? '', state });
  }

  private find(): Observable<NewSalePaymentState> {
    const values = this.store.values();
    const ordered = values[CORRELATOR];
    if (this.isPaid()) return of(NewSalePaymentState.PAID);
    if (this.isPrepaid && values[TRANSACTION]) return this.submit(of(null));
    if (!this.memory.payment && ordered) this.memory.adopt(ordered);
    const { payment } = this.memory;
    if (payment?.transactionId) return this.complete(payment);
    if (RUNNING.includes(this.process.stage())) return of(NewSalePaymentState.OPEN);
    if (!payment) return of(this.isForgotten ? NewSalePaymentState.UNHEARD : NewSalePaymentState.DUE);
    if (!payment.id) return of(this.waitingTime ? NewSalePaymentState.OPEN : NewSalePaymentState.UNHEARD);
    return this.ask(payment);
  }

  private ask(payment: NewSalePayment): Observable<NewSalePaymentState> {
    return this.payments.readPayment(payment, false).pipe(
      // the provider has never heard of it, unless it is slow to
      catchError((failure: unknown) => {
        const isOver = !isFresh(payment) && isUnheardOf(failure);
        return of({ status: isOver ? PaymentStatus.FAILURE : PaymentStatus.PENDING, transactionId: '' });
      }),
      switchMap(({ status, transactionId }) => {
        const isLeft = status === PaymentStatus.INIT && payment.hasPage;
        if (status === PaymentStatus.SUCCESS) {
          return this.complete({ ...payment, transactionId: transactionId || payment.id });
        }
        if (isLeft) this.unanswered.set(payment.id);
        if (status === PaymentStatus.FAILURE) this.memory.forget();
        return of(
          isLeft || status === PaymentStatus.FAILURE ? NewSalePaymentState.DUE : NewSalePaymentState.OPEN,
        );
      }),
    );
  }

  private complete(payment: NewSalePayment): Observable<NewSalePaymentState> {
    if (!this.isPrepaid) {
      return of(isRefused(this.store.order()) ? NewSalePaymentState.OPEN : this.finish());
    }
    return this.submit(
      this.nameInOrder(payment).pipe(
        switchMap(() => this.api.updateOrderByTransactionId(payment.transactionId)),
      ),
    );
  }

  private submit(named$: Observable<unknown>): Observable<NewSalePaymentState> {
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

  /** Days later, or on a phone that was cleared, the order still tells which payment is its own. */
  private nameInOrder({ id }: NewSalePayment): Observable<unknown> {
    return defer(() => {
      if (!this.isPrepaid || this.store.values()[CORRELATOR] === id) return of(null);
      return this.api
        .updateOrderByCorrelatorId(id)
        .pipe(
          afterDone(() =>
            this.reminders.handleNotification(this.store.externalId, SettingKey.NEW_SALE_PUSH_PAYMENT_DELAY),
          ),
        );
    });
  }

  /** A phone that was cleared knows of no payment, and the order of a contract names none. */
  private get isForgotten(): boolean {
    return !this.isPrepaid && isHandedOver(this.store.order()) && !this.store.isPriceSeen;
  }

  private get isPrepaid(): boolean {
    return this.store.planSchema !== PaymentSchema.POP;
  }
}
