import { Service, inject, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { isAhead } from '../../../core/common/dates';
import { BOOKING_TIME } from '../../../core/orders/open-orders.service';
import { RefusalService } from '../../../core/orders/refusal.service';
import { StorageService } from '../../../core/storage/storage.service';
import { PaymentMethodType, PaymentStatus } from '../../../core/tables/payment';
import { StorageKey } from '../../../core/tables/storage-key';
import { PaymentNews, PaymentWatchService } from '../../../payments/services/payment-watch.service';
import { PaymentReference } from '../../../payments/services/payment.service';

/**
 * A payment for the new number that has not failed, as far as is known. Its id is empty if the answer was
 * lost.
 */
export interface NewSalePayment extends PaymentReference {
  /** The payment has a page of the provider, and nothing is paid before it is answered. */
  readonly hasPage: boolean;
  /** The payer has gone on from the first page, and may have agreed. */
  readonly hasGoneOn: boolean;
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** The buyer has said that no money has left the card. */
  readonly isGivenUp: boolean;
  readonly isPaid: boolean;
  /** The id by which the operator finds the money. The provider may send it later than the success. */
  readonly transactionId: string;
}

const KEY = StorageKey.NEW_SALE_PAYMENTS;
/** The storage keys of earlier versions, which stored only one payment. */
const OLD_KEYS = [
  StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID,
  StorageKey.NEW_SALE_PAYMENT_TRANSACTION_ID,
  StorageKey.NEW_SALE_PAYMENT_TYPE,
  StorageKey.NEW_SALE_PAYMENT_START,
];

/**
 * Stores the payments for a new number as soon as each one leaves, so that nobody pays twice. Even if its
 * page was closed, a payment can be confirmed much later in the bank's own app.
 */
@Service()
export class NewSalePaymentMemoryService {
  private readonly refusals = inject(RefusalService);
  private readonly storage = inject(StorageService);

  /**
   * The account that the sale is paid into. Payments into others are not for the sale. Null if none is
   * expected.
   */
  readonly account = signal<string | null>(null);
  /** Emits a payment that has got its id, or has succeeded. */
  readonly news$ = new Subject<NewSalePayment>();
  /** Grows with every change, so that signals can follow the storage, which has none of its own. */
  private readonly changes = signal(0);

  constructor() {
    inject(PaymentWatchService).news$.subscribe((news) => this.hear(news));
  }

  /** The payments, in the order in which they began. */
  get payments(): readonly NewSalePayment[] {
    this.changes();
    const payments = this.storage.get<readonly NewSalePayment[]>(KEY) ?? this.paymentOfEarlierVersions;
    if (!payments.some(({ startedAt }) => isAhead(startedAt))) return payments;
    const now = Date.now();
    const current = payments.map((payment) =>
      isAhead(payment.startedAt) ? { ...payment, startedAt: now } : payment,
    );
    this.storage.set(KEY, current);
    return current;
  }

  /** Adds a payment that is written in the order, but not stored on this phone. Its state is not known. */
  adopt(id: string): void {
    const payment = newPayment(id, PaymentMethodType.NEW_WALLET, true);
    this.write([{ ...payment, hasGoneOn: true, startedAt: Date.now() - BOOKING_TIME }]);
  }

  /**
   * The buyer has said that no money has left the card. If the bank still confirms a payment, that counts.
   */
  giveUp(): void {
    this.write(this.payments.filter(({ id }) => id).map((payment) => ({ ...payment, isGivenUp: true })));
  }

  /** Called at the end of the sale: later payments into the same account are for something else. */
  close(): void {
    this.account.set(null);
    this.write([]);
  }

  private hear(news: PaymentNews): void {
    if (news.type === 'read') return this.settle(news);
    if (news.type === 'gone-on') return this.change(news.id, { hasGoneOn: true, isGivenUp: false });
    const { receiver, isAccountPayment, purchaseType } = news.order;
    if (!isAccountPayment || receiver !== this.account()) return;
    const others = this.payments.filter(({ id }) => id);
    switch (news.type) {
      case 'asked':
        // with a new card, nothing can be paid before its data are entered
        if (purchaseType === PaymentMethodType.NEW_WALLET) return;
        return this.write([...others, newPayment('', purchaseType, false)]);
      case 'named':
        this.write([...others, newPayment(news.id, purchaseType, news.hasPage)]);
        return this.tell(news.id);
      case 'unnamed':
        if (news.failure && this.refusals.isRefusal(news.failure)) this.write(others);
    }
  }

  private settle({ id, record }: Extract<PaymentNews, { type: 'read' }>): void {
    if (!this.find(id)) return;
    if (record.status === PaymentStatus.FAILURE) {
      return this.write(this.payments.filter((payment) => payment.id !== id));
    }
    if (record.status !== PaymentStatus.SUCCESS) return;
    this.change(id, { isPaid: true, transactionId: record.transactionId ?? '' });
    this.tell(id);
  }

  private change(id: string, changes: Partial<NewSalePayment>): void {
    if (!this.find(id)) return;
    this.write(this.payments.map((payment) => (payment.id === id ? { ...payment, ...changes } : payment)));
  }

  private tell(id: string): void {
    const payment = this.find(id);
    if (payment) this.news$.next(payment);
  }

  private find(id: string): NewSalePayment | undefined {
    return this.payments.find((payment) => payment.id === id);
  }

  private write(payments: readonly NewSalePayment[]): void {
    for (const key of OLD_KEYS) this.storage.remove(key);
    // other parts of the app only look whether this entry is there
    if (payments.length) this.storage.set(KEY, payments);
    else this.storage.remove(KEY);
    this.changes.update((count) => count + 1);
  }

  private get paymentOfEarlierVersions(): readonly NewSalePayment[] {
    const id = this.storage.get<string>(StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID) ?? '';
    const start = this.storage.get<Pick<NewSalePayment, 'hasPage' | 'startedAt'>>(
      StorageKey.NEW_SALE_PAYMENT_START,
    );
    if (!id && !start) return [];
    const purchaseType = this.storage.get<PaymentMethodType>(StorageKey.NEW_SALE_PAYMENT_TYPE);
    const transactionId = this.storage.get<string>(StorageKey.NEW_SALE_PAYMENT_TRANSACTION_ID) ?? '';
    return [
      {
        ...newPayment(id, purchaseType ?? PaymentMethodType.NEW_WALLET, start?.hasPage ?? true),
        startedAt: start?.startedAt ?? 0,
        isPaid: !!transactionId,
        // earlier versions stored the payment's own id if there was no transaction
        transactionId: transactionId === id ? '' : transactionId,
      },
    ];
  }
}

function newPayment(id: string, purchaseType: PaymentMethodType, hasPage: boolean): NewSalePayment {
  return {
    id,
    purchaseType,
    hasPage,
    hasGoneOn: false,
    startedAt: Date.now(),
    isGivenUp: false,
    isPaid: false,
    transactionId: '',
  };
}
