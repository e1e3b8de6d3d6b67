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
 * The first payment for a new number. A prepaid number is ordered once it is paid, so whatever has succeeded is written
 * into the order at once, whether or not anybody still looks. Only the sale's own payments count, never another top-up.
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
  /** Those that pay nothing, unless their payer says yes elsewhere after all. */
  private readonly unpaid = signal<readonly string[]>([]);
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

  /** The sale's payment may have moved money, or has: the order must not be given up. */
  isOpen(): boolean {
    const { ordered, transaction } = this.handover;
    const isOrdered = !!transaction || (!!ordered && this.state() !== NewSalePaymentState.DUE);
    const isUnderWay =
      this.state() === NewSalePaymentState.OPEN ||
      this.memory.payments.some(({ id, isGivenUp }) => !isGivenUp && !this.unpaid().includes(id));
    return isOrdered || isUnderWay || this.store.paymentCompletion;
  }

  /** Money has left the card, whatever becomes of the order. */
  hasTakenMoney(): boolean {
    const isPaid = this.memory.payments.some((payment) => payment.isPaid);
    return isPaid || !!this.handover.transaction || this.store.paymentCompletion;
  }

  /** That is known without asking. */
  isPaid(): boolean {
    const order = this.store.order();
    const isOrdered = this.handover.isPrepaid ? isHandedOver(order) : order?.state === OrderState.COMPLETED;
    return this.store.paymentCompletion || isOrdered;
  }

  /** Milliseconds until there is something new to be found out, if that is known. */
  get waitingTime(): number | null {
    const lost = this.memory.payments.find(({ id }) => !id);
    return lost ? Math.max(0, lost.startedAt + BOOKING_TIME - Date.now()) : null;
  }

  /** From now on a payment into the sale's account is the sale's. */
  expect(): void {
    const account = this.account();
    this.memory.account.set(account);
    // all prepaid numbers are paid into the same one: money for an earlier purchase is not for this one
    this.openPayments.setOthersAside(
      account,
      this.memory.payments.map(({ id }) => id),
    );
  }

  /** The buyer has looked: no money has left the card. */
  giveUp(): void {
    this.memory.giveUp();
    this.release();
    this.tell(NewSalePaymentState.DUE);
  }

  /** What the sale has told of, or has asked about, the top-ups need not. */
  release(): void {
    this.openPayments.release(this.account(), true);
  }

  /**
   * Looks once more before money leaves: what was left without an answer may have been paid since. Fails when nobody can
   * tell.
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

  /** Asks what has become of the payments, and brings what is paid into the order. Never fails. */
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
    // what the order knows of may have been paid, too: then it takes no other
    return this.ask().pipe(
      switchMap((found) => {
        if (this.paid) return this.handover.complete(this.paid);
        const state = this.stateByAll(found);
        // without its transaction the operator does not find the money
        return of(state === NewSalePaymentState.PAID ? NewSalePaymentState.OPEN : state);
      }),
    );
  }

  /** The payment for which the order can be carried out: that of which it knows already, if there are two. */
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
    // a phone that was cleared knows of no payment, and the order of a contract names none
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
