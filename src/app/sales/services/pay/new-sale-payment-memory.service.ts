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

/** A payment for the new number, as far as it is not known to have failed. Its id is empty when the answer was lost. */
export interface NewSalePayment extends PaymentReference {
  /** Nothing is paid before the payer has answered on the provider's page. */
  readonly hasPage: boolean;
  /** He has got past its first page, and may have agreed. */
  readonly hasGoneOn: boolean;
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** The buyer has looked: no money has left the card. */
  readonly isGivenUp: boolean;
  readonly isPaid: boolean;
  /** By this the operator finds the money; the provider may name it later than he tells of the success. */
  readonly transactionId: string;
}

const KEY = StorageKey.NEW_SALE_PAYMENTS;
/** Earlier versions knew of one payment alone. */
const OLD_KEYS = [
  StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID,
  StorageKey.NEW_SALE_PAYMENT_TRANSACTION_ID,
  StorageKey.NEW_SALE_PAYMENT_TYPE,
  StorageKey.NEW_SALE_PAYMENT_START,
];

/**
 * Remembers the payments for a new number from the moment in which each leaves, so that nobody pays twice, or for nothing:
 * one whose page was closed can still be confirmed in the bank's own app, long after the next one was asked for.
 */
@Service()
export class NewSalePaymentMemoryService {
  private readonly refusals = inject(RefusalService);
  private readonly storage = inject(StorageService);

  /** The account into which the sale is paid; payments into any other one are not the sale's. Null while none is expected. */
  readonly account = signal<string | null>(null);
  /** A payment has got its id, or has succeeded. */
  readonly news$ = new Subject<NewSalePayment>();
  /** Lets whoever shows what depends on it hear of another one. */
  private readonly changes = signal(0);

  constructor() {
    inject(PaymentWatchService).news$.subscribe((news) => this.hear(news));
  }

  /** In the order in which they began. */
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

  /** The order knows of a payment that this phone has forgotten: whether its payer has agreed, and when, nobody knows. */
  adopt(id: string): void {
    const payment = newPayment(id, PaymentMethodType.NEW_WALLET, true);
    this.write([{ ...payment, hasGoneOn: true, startedAt: Date.now() - BOOKING_TIME }]);
  }

  /** The buyer has looked: no money has left the card. What the bank may still say counts all the same. */
  giveUp(): void {
    this.write(this.payments.filter(({ id }) => id).map((payment) => ({ ...payment, isGivenUp: true })));
  }

  /** The sale is over: whatever the same account gets from now on pays for something else. */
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
        // a card that nobody has entered yet pays nothing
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
    // whoever looks whether money has left looks for the entry alone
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
        // the payment's own id once stood in for a transaction that the provider had not named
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
