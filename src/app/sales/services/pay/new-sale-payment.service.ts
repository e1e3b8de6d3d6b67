import { Service, computed, inject, signal } from '@angular/core';
import { Observable, catchError, defer, forkJoin, map, of, switchMap, tap } from 'rxjs';
import { BOOKING_TIME } from '../../../core/orders/open-orders.service';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { OrderCharacteristic, OrderState } from '../../../core/tables/product-order';
import { OpenPaymentsService } from '../../../payments/services/open-payments.service';
import { PaymentFinding, PaymentInquiryService } from '../../../payments/services/payment-inquiry.service';
import { PaymentProcessService, PaymentStage } from '../../../payments/services/payment-process.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { isHandedOver } from '../order/order-state';
import { SingleRun } from '../order/single-run';
import { NewSaleHandoverService } from './new-sale-handover.service';
import { NewSalePayment, NewSalePaymentMemoryService } from './new-sale-payment-memory.service';
import { NewSalePaymentState, stateBy, stateByAll } from './new-sale-payment-state';

const RUNNING: readonly PaymentStage[] = [
  PaymentStage.ASKED,
  PaymentStage.AT_PROVIDER,
  PaymentStage.CHECKING,
];

/**
 * The first payment for a new number. A prepaid number is ordered only once it is paid for, so a successful
 * payment is written into the order at once, even if no page is open. Other top-ups do not count.
 */
@Service()
export class NewSalePaymentService {
  private readonly constants = inject(CatalogConstants);
  private readonly handover = inject(NewSaleHandoverService);
  private readonly inquiry = inject(PaymentInquiryService);
  private readonly memory = inject(NewSalePaymentMemoryService);
  private readonly openPayments = inject(OpenPaymentsService);
  private readonly process = inject(PaymentProcessService);
  private readonly store = inject(NewSaleStoreService);

  private readonly checks = new SingleRun<NewSalePaymentState>();
  /**
   * The ids of payments that have failed. They can still succeed if the payer agrees in his bank's own app.
   */
  private readonly unpaid = signal<readonly string[]>([]);
  private readonly found = signal<{ readonly order: string; readonly state: NewSalePaymentState } | null>(
    null,
  );
  /** The state that was last found for this order; null before the first look. */
  readonly state = computed(() => {
    const found = this.found();
    return found?.order === this.store.order()?.id ? (found?.state ?? null) : null;
  });

  /** The account to pay into: the contract's or, for prepaid numbers, one of the operator's. */
  readonly account = computed(() =>
    this.handover.isPrepaid
      ? this.constants.newSaleTechnicalPersonalAccount()
      : (this.store.values()[OrderCharacteristic.ACCOUNT_NUMBER] ?? ''),
  );

  constructor() {
    this.memory.news$.subscribe((payment) => {
      const work$ = payment.isPaid ? this.settle() : this.handover.name(payment);
      work$.subscribe({ error: () => undefined });
    });
  }

  /** A payment has succeeded, or may have, so the order must not be given up. */
  isOpen(): boolean {
    const { ordered, transaction } = this.handover;
    const isOrdered = !!transaction || (!!ordered && this.state() !== NewSalePaymentState.DUE);
    const isUnderWay =
      this.state() === NewSalePaymentState.OPEN ||
      this.memory.payments.some(({ id, isGivenUp }) => !isGivenUp && !this.unpaid().includes(id));
    return isOrdered || isUnderWay || this.store.paymentCompletion;
  }

  /** Money has left the card, even if the order fails. */
  hasTakenMoney(): boolean {
    const isPaid = this.memory.payments.some((payment) => payment.isPaid);
    return isPaid || !!this.handover.transaction || this.store.paymentCompletion;
  }

  /** The number is paid for, as far as is known without a request. */
  isPaid(): boolean {
    const order = this.store.order();
    const isOrdered = this.handover.isPrepaid ? isHandedOver(order) : order?.state === OrderState.COMPLETED;
    return this.store.paymentCompletion || isOrdered;
  }

  /** Milliseconds after which the state of a lost payment can be found out; null if there is none. */
  get waitingTime(): number | null {
    const lost = this.memory.payments.find(({ id }) => !id);
    return lost ? Math.max(0, lost.startedAt + BOOKING_TIME - Date.now()) : null;
  }

  /** Called before the drawer opens. From now on, payments into the sale's account are for the sale. */
  expect(): void {
    const account = this.account();
    this.memory.account.set(account);
    // all prepaid numbers share one account, so payments for an earlier number must be left out
    this.openPayments.setOthersAside(
      account,
      this.memory.payments.map(({ id }) => id),
    );
  }

  /** The buyer has said that no money has left the card. */
  giveUp(): void {
    this.memory.giveUp();
    this.release();
    this.tell(NewSalePaymentState.DUE);
  }

  /** Lets the top-ups forget the payments that the sale has told of, or has asked about. */
  release(): void {
    this.openPayments.release(this.account(), true);
  }

  /**
   * Asks once more before the buyer pays, as a payment without an answer may have succeeded. Fails if nobody
   * can tell.
   */
  look(): Observable<NewSalePaymentState> {
    return this.ask().pipe(
      map((found) => {
        for (const { finding } of found)
          if (finding.state === 'open' && finding.failure) throw finding.failure;
        return this.stateByAll(found);
      }),
    );
  }

  /** Finds out the state of the payments, and writes a successful one into the order. Never fails. */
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
    const { isPrepaid, ordered, transaction } = this.handover;
    if (this.isPaid()) return of(NewSalePaymentState.PAID);
    if (isPrepaid && transaction) return this.handover.submit();
    if (!this.memory.payments.length && ordered) this.memory.adopt(ordered);
    if (this.paid && this.paid.id === ordered) return this.handover.complete(this.paid);
    if (!this.paid && RUNNING.includes(this.process.stage())) return of(NewSalePaymentState.OPEN);
    // the payment in the order may have succeeded, too, and then no other one can be used
    return this.ask().pipe(
      switchMap((found) => {
        if (this.paid) return this.handover.complete(this.paid);
        const state = this.stateByAll(found);
        // without the transaction's id the operator cannot find the money
        return of(state === NewSalePaymentState.PAID ? NewSalePaymentState.OPEN : state);
      }),
    );
  }

  /** The payment to complete the order with. If two have succeeded, it is the one that the order contains. */
  private get paid(): NewSalePayment | undefined {
    const { isPrepaid, ordered } = this.handover;
    const paid = this.memory.payments.filter(
      ({ isPaid, transactionId }) => isPaid && (!isPrepaid || transactionId),
    );
    return paid.find(({ id }) => id === ordered) ?? paid[0];
  }

  private ask(): Observable<readonly FoundPayment[]> {
    const { payments } = this.memory;
    const asked = payments.map((payment) =>
      (payment.transactionId ? of<PaymentFinding>({ state: 'paid' }) : this.inquiry.ask(payment)).pipe(
        map((finding) => ({ id: payment.id, finding, state: stateBy(payment, finding) })),
      ),
    );
    return (asked.length ? forkJoin(asked) : of([])).pipe(
      tap((found) =>
        this.unpaid.set(found.filter(({ state }) => state === NewSalePaymentState.DUE).map(({ id }) => id)),
      ),
    );
  }

  private stateByAll(found: readonly FoundPayment[]): NewSalePaymentState {
    // the phone has lost its data, and the order of a contract does not contain a payment
    const isForgotten = !found.length && !this.store.isPriceSeen && !this.handover.isPrepaid;
    return isForgotten && isHandedOver(this.store.order())
      ? NewSalePaymentState.UNHEARD
      : stateByAll(found.map(({ state }) => state));
  }
}

interface FoundPayment {
  readonly id: string;
  readonly finding: PaymentFinding;
  readonly state: NewSalePaymentState;
}
