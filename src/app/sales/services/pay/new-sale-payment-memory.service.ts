import { Service, inject, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { isAhead } from '../../../core/common/dates';
import { RefusalService } from '../../../core/orders/refusal.service';
import { StorageService } from '../../../core/storage/storage.service';
import { PaymentMethodType, PaymentStatus } from '../../../core/tables/payment';
import { StorageKey } from '../../../core/tables/storage-key';
import { PaymentNews, PaymentWatchService } from '../../../payments/services/payment-watch.service';

/** The last payment for the new number, as far as it is not known to have failed. */
export interface NewSalePayment {
  /** Empty when the provider's answer was lost. */
  readonly id: string;
  readonly purchaseType: PaymentMethodType;
  /** Nothing is paid before the payer has answered on the provider's page. */
  readonly hasPage: boolean;
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** There once it has succeeded. */
  readonly transactionId: string;
}

const KEYS = [
  StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID,
  StorageKey.NEW_SALE_PAYMENT_TRANSACTION_ID,
  StorageKey.NEW_SALE_PAYMENT_TYPE,
  StorageKey.NEW_SALE_PAYMENT_START,
];

/** Remembers the payment for a new number from the moment in which it leaves, so that nobody pays twice. */
@Service()
export class NewSalePaymentMemoryService {
  private readonly refusals = inject(RefusalService);
  private readonly storage = inject(StorageService);

  /** The account into which the sale is paid; payments into any other one are not the sale's. Null while none is expected. */
  readonly account = signal<string | null>(null);
  /** The payment has got its id, or has succeeded. */
  readonly news$ = new Subject<NewSalePayment>();
  /** Lets whoever shows what depends on it hear of another one. */
  private readonly changes = signal(0);

  constructor() {
    inject(PaymentWatchService).news$.subscribe((news) => this.hear(news));
  }

  get payment(): NewSalePayment | null {
    this.changes();
    const id = this.storage.get<string>(StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID) ?? '';
    const start = this.storage.get<Pick<NewSalePayment, 'hasPage' | 'startedAt'>>(
      StorageKey.NEW_SALE_PAYMENT_START,
    );
    if (!id && !start) return null;
    const isWrong = !!start && isAhead(start.startedAt);
    const startedAt = isWrong ? Date.now() : (start?.startedAt ?? 0);
    if (isWrong) this.storage.set(StorageKey.NEW_SALE_PAYMENT_START, { ...start, startedAt });
    return {
      id,
      purchaseType: this.storage.get(StorageKey.NEW_SALE_PAYMENT_TYPE) ?? PaymentMethodType.NEW_WALLET,
      hasPage: start?.hasPage ?? true,
      startedAt,
      transactionId: this.storage.get(StorageKey.NEW_SALE_PAYMENT_TRANSACTION_ID) ?? '',
    };
  }

  /** The order knows of a payment that this phone has forgotten. */
  adopt(id: string): void {
    this.storage.set(StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID, id);
    this.changes.update((count) => count + 1);
  }

  /** It has failed. */
  forget(): void {
    for (const key of KEYS) this.storage.remove(key);
    this.changes.update((count) => count + 1);
  }

  /** The sale is over: whatever the same account gets from now on pays for something else. */
  close(): void {
    this.account.set(null);
    this.forget();
  }

  private hear(news: PaymentNews): void {
    if (news.type === 'read') return this.settle(news);
    const { receiver, isAccountPayment, purchaseType } = news.order;
    if (!isAccountPayment || receiver !== this.account()) return;
    switch (news.type) {
      case 'asked':
        this.forget();
        // a card that nobody has entered yet pays nothing
        if (purchaseType !== PaymentMethodType.NEW_WALLET) this.start('', purchaseType, false);
        return;
      case 'named':
        this.start(news.id, purchaseType, news.hasPage);
        return this.tell();
      case 'unnamed':
        if (news.failure && this.refusals.isRefusal(news.failure)) this.forget();
    }
  }

  private settle({ id, record }: Extract<PaymentNews, { type: 'read' }>): void {
    if (!id || id !== this.payment?.id) return;
    if (record.status === PaymentStatus.FAILURE) return this.forget();
    if (record.status !== PaymentStatus.SUCCESS) return;
    this.storage.set(StorageKey.NEW_SALE_PAYMENT_TRANSACTION_ID, record.transactionId || id);
    this.tell();
  }

  private start(id: string, purchaseType: PaymentMethodType, hasPage: boolean): void {
    this.storage.set(StorageKey.NEW_SALE_PAYMENT_TYPE, purchaseType);
    this.storage.set(StorageKey.NEW_SALE_PAYMENT_START, { hasPage, startedAt: Date.now() });
    this.adopt(id);
  }

  private tell(): void {
    if (this.payment) this.news$.next(this.payment);
  }
}
