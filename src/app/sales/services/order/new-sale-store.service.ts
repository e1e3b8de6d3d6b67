import { Service, computed, inject, signal } from '@angular/core';
import { Observable, catchError, defer, map, of, tap } from 'rxjs';
import { OrderReference } from '../../../core/account/order.service';
import { DAY_MINUTES } from '../../../core/common/times';
import { DbService } from '../../../core/storage/db.service';
import { StorageService } from '../../../core/storage/storage.service';
import { PaymentSchema } from '../../../core/tables/customer';
import {
  OrderCharacteristic,
  OrderState,
  OrderType,
  OrderValues,
  ProductOrder,
} from '../../../core/tables/product-order';
import { StorageKey } from '../../../core/tables/storage-key';
import { DiiaRequestsService } from '../../../verification/services/diia-requests.service';
import { deviceId } from './device-id';
import { orderValues, withoutPapers } from './order-values';

const E_SIM = 'E-SIM';

/** The storage keys of a sale. They are removed when it has ended. */
export const SALE_KEYS: readonly StorageKey[] = [
  StorageKey.NEW_SALE_EXTERNAL_ID,
  StorageKey.NEW_SALE_ORDER_ID,
  StorageKey.NEW_SALE_PLAN_NAME,
  StorageKey.NEW_SALE_PLAN_COST,
  StorageKey.NEW_SALE_PLAN_PERIOD,
  StorageKey.NEW_SALE_PLAN_SCHEMA,
  StorageKey.NEW_SALE_SUMMARY,
  StorageKey.NEW_SALE_PHONE,
  StorageKey.NEW_SALE_PAYMENT,
  StorageKey.NEW_SALE_PAYMENTS,
  StorageKey.NEW_SALE_PAYMENT_CORRELATOR_ID,
  StorageKey.NEW_SALE_PAYMENT_TRANSACTION_ID,
  StorageKey.NEW_SALE_PAYMENT_TYPE,
  StorageKey.NEW_SALE_PAYMENT_START,
  StorageKey.NEW_SALE_IS_ESIM_FLOW,
  StorageKey.NEW_SALE_END,
];

interface SaleEnd {
  readonly orderId?: string;
  readonly state: OrderState;
}

/**
 * The order for a new number that was begun on this phone. It is the state of the sale: all pages and steps
 * read from it how far the buyer has come. The storage only keeps what the order does not hold yet.
 */
@Service()
export class NewSaleStoreService {
  private readonly db = inject(DbService);
  private readonly requests = inject(DiiaRequestsService);
  private readonly storage = inject(StorageService);

  private readonly current = signal<ProductOrder | null>(null);
  /** Grows with every change, so that signals can follow the storage, which has none of its own. */
  private readonly changes = signal(0);

  readonly order = this.current.asReadonly();
  /**
   * The address that was typed for the contract, but not sent. It is still there after a look at another
   * page.
   */
  readonly typedEmail = signal('');
  /** The values of the order, by name. An account counts only once the contract is signed. */
  readonly values = computed<OrderValues>(() => {
    const values = orderValues(this.order());
    if (values[OrderCharacteristic.NEW_SALE_SIGN_PATH]) return values;
    return Object.fromEntries(
      Object.entries(values).filter(([name]) => name !== OrderCharacteristic.ACCOUNT_NUMBER),
    );
  });

  /** The ids of the order. They are kept when the cache is cleared, and after a sign-out. */
  get reference(): OrderReference | null {
    const orderId = this.read<string>(StorageKey.NEW_SALE_ORDER_ID);
    return orderId && this.externalId ? { orderId, externalId: this.externalId } : null;
  }

  get externalId(): string {
    return this.read<string>(StorageKey.NEW_SALE_EXTERNAL_ID) ?? '';
  }

  /** Whether the plan is prepaid or postpaid; null until one is chosen. */
  get planSchema(): PaymentSchema | null {
    const ordered = this.values()[OrderCharacteristic.NEW_SALE_PAYMENT_SCHEMA];
    const known = this.read<string>(StorageKey.NEW_SALE_PLAN_SCHEMA) || ordered;
    return Object.values(PaymentSchema).find((schema) => schema === known) ?? null;
  }

  /** Removes the price, as another plan costs another amount, which the buyer has to see first. */
  set planSchema(schema: PaymentSchema | null) {
    this.storage.remove(StorageKey.NEW_SALE_SUMMARY);
    this.write(StorageKey.NEW_SALE_PLAN_SCHEMA, schema);
  }

  /** The price of the connection in hryvnias; 0 if it is not known. */
  get total(): number {
    return Number(this.read(StorageKey.NEW_SALE_SUMMARY)) || 0;
  }

  set total(hryvnias: number) {
    this.write(StorageKey.NEW_SALE_SUMMARY, hryvnias);
  }

  /** The buyer has seen the price, and gone on. */
  get isPriceSeen(): boolean {
    return this.read(StorageKey.NEW_SALE_SUMMARY) !== null;
  }

  /** The chosen number. */
  get phoneNumber(): string {
    const ordered = this.values()[OrderCharacteristic.PHONE_NUMBER];
    return this.read<string>(StorageKey.NEW_SALE_PHONE) || ordered || '';
  }

  /** Removes the price, as another number may cost another amount. */
  set phoneNumber(id: string) {
    this.storage.remove(StorageKey.NEW_SALE_SUMMARY);
    this.write(StorageKey.NEW_SALE_PHONE, id);
  }

  get isESimFlow(): boolean {
    return !!this.read(StorageKey.NEW_SALE_IS_ESIM_FLOW) || this.isESimOrder(this.order());
  }

  set isESimFlow(isESim: boolean) {
    this.write(StorageKey.NEW_SALE_IS_ESIM_FLOW, isESim);
  }

  /** The first payment has succeeded. */
  get paymentCompletion(): boolean {
    return !!this.read(StorageKey.NEW_SALE_PAYMENT);
  }

  set paymentCompletion(isPaid: boolean) {
    this.write(StorageKey.NEW_SALE_PAYMENT, isPaid);
  }

  /** How the order has ended, if the buyer was told so. */
  get end(): OrderState | null {
    const end = this.read<SaleEnd>(StorageKey.NEW_SALE_END);
    return end?.orderId === this.reference?.orderId ? (end?.state ?? null) : null;
  }

  set end(state: OrderState | null) {
    this.write(StorageKey.NEW_SALE_END, { orderId: this.reference?.orderId, state });
  }

  /** The order from the cache; null if it is not there, or belongs to an earlier sale. */
  restore(): Observable<ProductOrder | null> {
    return defer(() => {
      const known = this.order();
      if (known?.id && known.id === this.reference?.orderId) return of(known);
      return this.db.find<ProductOrder>(this.row).pipe(
        map((entry) => (entry?.data?.id === this.reference?.orderId ? (entry?.data ?? null) : null)),
        tap((order) => order && this.current.set(order)),
      );
    });
  }

  /** Stores the order as the middleware has answered it. */
  keep(answer: ProductOrder): ProductOrder {
    if (!answer.id) return answer;
    const isSigned = !!orderValues(answer)[OrderCharacteristic.NEW_SALE_SIGN_PATH];
    const order = isSigned ? withoutPapers(answer) : answer;
    if (isSigned) this.storage.remove(StorageKey.NEW_SALE_PROJECT_OF_CONTRACT);
    this.storage.set(StorageKey.NEW_SALE_ORDER_ID, order.id);
    if (order.externalId) this.storage.set(StorageKey.NEW_SALE_EXTERNAL_ID, order.externalId);
    // stored on its own as well, for callers that only read the storage
    if (this.isESimOrder(order)) this.storage.set(StorageKey.NEW_SALE_IS_ESIM_FLOW, true);
    this.current.set(order);
    this.changes.update((count) => count + 1);
    if (order.state === OrderState.COMPLETED) this.end = order.state;
    this.db.insert(this.row, order, DAY_MINUTES).subscribe({ error: () => undefined });
    return order;
  }

  /** Stores the ids of an order that is not in the cache. */
  adopt({ orderId, externalId = '' }: OrderReference): void {
    this.current.set(null);
    this.storage.set(StorageKey.NEW_SALE_ORDER_ID, orderId);
    this.write(StorageKey.NEW_SALE_EXTERNAL_ID, externalId);
  }

  /** Removes everything about the sale. */
  forget(): Observable<unknown> {
    return defer(() => {
      for (const key of SALE_KEYS) this.storage.remove(key);
      return this.release();
    });
  }

  /** Removes the data of the buyer, as somebody else may use the phone now. The order's ids stay. */
  release(): Observable<unknown> {
    return defer(() => {
      this.storage.remove(StorageKey.NEW_SALE_PROJECT_OF_CONTRACT);
      this.requests.forgetSales();
      this.typedEmail.set('');
      this.current.set(null);
      this.changes.update((count) => count + 1);
      return this.db.delete(this.row).pipe(catchError(() => of(false)));
    });
  }

  private isESimOrder(order: ProductOrder | null): boolean {
    return orderValues(order)[OrderCharacteristic.SIM_TYPE] === E_SIM;
  }

  /** The key of the cached order. It belongs to the phone, not to a number, as guests can buy, too. */
  private get row(): string {
    return `${deviceId(this.storage)}.${OrderType.NEW_SALE}`;
  }

  private read<T>(key: StorageKey): T | null {
    this.changes();
    return this.storage.get<T>(key);
  }

  private write(key: StorageKey, value: unknown): void {
    this.storage.set(key, value);
    this.changes.update((count) => count + 1);
  }
}
