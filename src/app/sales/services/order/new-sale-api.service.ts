import { Service, inject } from '@angular/core';
import {
  MonoTypeOperatorFunction,
  Observable,
  catchError,
  defer,
  map,
  of,
  switchMap,
  tap,
  throwError,
} from 'rxjs';
import { OrderReference, OrderService } from '../../../core/account/order.service';
import { OtpService } from '../../../core/account/otp.service';
import { SignatureUploadService } from '../../../core/account/signature-upload.service';
import { readFailure } from '../../../core/common/failure-reader';
import { DeviceDataService } from '../../../core/middleware/device-data.service';
import { OtpRecord } from '../../../core/session/mw-token';
import { StorageService } from '../../../core/storage/storage.service';
import { ChannelId } from '../../../core/tables/http';
import { ContactMediumType, OtpPurpose } from '../../../core/tables/one-time-password';
import { OrderErrorKey } from '../../../core/tables/order-error-key';
import {
  AssetCharacteristicName,
  ConnectionInitializer,
  OrderCategory,
  OrderCharacteristic,
  OrderItemAction,
  OrderState,
  OrderType,
  ProductOrder,
  SignatureAssetCategory,
  SignatureAssetPrefix,
} from '../../../core/tables/product-order';
import { deviceId } from './device-id';
import { NewSaleCallsService } from './new-sale-calls.service';
import { NewSaleModalService } from './new-sale-modal.service';
import { NewSaleStoreService } from './new-sale-store.service';
import { isRefused } from './order-state';
import { orderEntries, orderValues } from './order-values';
import { SingleRun } from './single-run';

/** The digits with which the numbers of all the operator's SIM cards begin. */
const CARD_PREFIX = '893800';
const CHANNEL = [{ id: ChannelId.CHANNEL_ID }];
const ITEM = { action: OrderItemAction.ADD, type: ConnectionInitializer.NEW_SALE };

type Values = Parameters<typeof orderEntries>[0];

/** This phone has begun an eSIM order before, and it cannot be continued. */
export class UnfinishedESimOrderError extends Error {}

/**
 * Writes the buyer's steps into the order, while a spinner covers the screen. Each answer is stored, and
 * failures are explained before the caller gets them.
 */
@Service()
export class NewSaleApiService {
  private readonly calls = inject(NewSaleCallsService);
  private readonly device = inject(DeviceDataService);
  private readonly modals = inject(NewSaleModalService);
  private readonly orders = inject(OrderService);
  private readonly otp = inject(OtpService);
  private readonly signatures = inject(SignatureUploadService);
  private readonly storage = inject(StorageService);
  private readonly store = inject(NewSaleStoreService);

  private readonly submissions = new SingleRun<ProductOrder>();

  /** The id of the last code. */
  private otpId = '';

  /** Loads the order; null if there is none. Failures are not explained. */
  getOrder(): Observable<ProductOrder | null> {
    return defer(() => {
      const { reference } = this.store;
      return reference
        ? this.orders.getOrder(reference).pipe(
            // null if the order was given up meanwhile
            map((order) => (this.isCurrent(reference) ? this.store.keep(order) : null)),
          )
        : of(null);
    }).pipe(this.logged());
  }

  /** `serial` has the twelve digits that are printed on the card. */
  createOrderBySim(serial: string): Observable<ProductOrder> {
    const card = CARD_PREFIX + serial;
    return this.create((device) => ({
      externalId: `${device}:${card}`,
      productOrderItem: [{ ...ITEM, characteristic: orderEntries({ [OrderCharacteristic.ICCID]: card }) }],
    }));
  }

  /**
   * Creates an order for an eSIM with the code from the e-mail, or goes on with an earlier one of this phone.
   */
  createOrderByESim(code: string): Observable<ProductOrder> {
    const { OTP_ID, OTP_VALUE } = OrderCharacteristic;
    return this.create((externalId) => ({
      externalId,
      characteristic: orderEntries({ [OTP_ID]: this.otpId, [OTP_VALUE]: code }),
      productOrderItem: [ITEM],
    })).pipe(catchError((failure: unknown) => this.resumeESimOrder(failure)));
  }

  /** Sends a code to the e-mail address. */
  generateOtp(email: string): Observable<OtpRecord> {
    const request = {
      receiver: email,
      receiverTypeKey: ContactMediumType.EMAIL,
      typeKey: OtpPurpose.ESIM_SALE,
    };
    return this.calls.run(() =>
      this.otp.generateOtp(request).pipe(
        map((record) => {
          if (!record?.id) throw new Error('No code was sent');
          this.otpId = String(record.id);
          return record;
        }),
        this.logged(),
      ),
    );
  }

  updateOrderByNumber({ id }: { readonly id: string }): Observable<ProductOrder> {
    return this.change((order) => this.reserved(order, { [OrderCharacteristic.PHONE_NUMBER]: id }));
  }

  updateOrderByRequestId(
    requestId: string,
    name: typeof OrderCharacteristic.DIIA_REQUEST_ID | typeof OrderCharacteristic.BANK_ID_REQUEST_ID,
  ): Observable<ProductOrder> {
    return this.change((order) => this.reserved(order, { [name]: requestId }));
  }

  updateOrderByPlan({
    id,
    paymentSchema,
  }: {
    id?: string;
    paymentSchema?: string;
  }): Observable<ProductOrder> {
    const { NEW_SALE_RATE_PLAN, NEW_SALE_PAYMENT_SCHEMA } = OrderCharacteristic;
    const values = { [NEW_SALE_RATE_PLAN]: id, [NEW_SALE_PAYMENT_SCHEMA]: paymentSchema };
    return this.calls.run(() => this.patchItem(values));
  }

  updateOrderByEmail(email: string): Observable<ProductOrder> {
    return this.change(() => ({ characteristic: orderEntries({ [OrderCharacteristic.EMAIL_TO]: email }) }));
  }

  /** Signs the contract with a picture, given as a data address. */
  uploadSign(dataUrl: string): Observable<ProductOrder> {
    const { EMAIL_TO, NEW_SALE_SIGN_PATH } = OrderCharacteristic;
    return this.calls.run(() =>
      this.saved().pipe(
        switchMap((order) =>
          this.uploadFor(order, dataUrl).pipe(
            switchMap((key) =>
              this.patch(order, {
                characteristic: orderEntries({
                  [EMAIL_TO]: orderValues(order)[EMAIL_TO],
                  [NEW_SALE_SIGN_PATH]: key,
                }),
              }),
            ),
          ),
        ),
      ),
    );
  }

  /** Writes the payment into the order. Nobody waits for it, and a failure is not explained. */
  updateOrderByTransactionId(id: string): Observable<ProductOrder> {
    return this.patchItem({ [OrderCharacteristic.PAYMENT_TRANSACTION_ID]: id });
  }

  updateOrderByCorrelatorId(id: string): Observable<ProductOrder> {
    return this.patchItem({ [OrderCharacteristic.PAYMENT_CORRELATOR_ID]: id });
  }

  /** Hands the order over to the operator, once. */
  submitOrder(): Observable<ProductOrder> {
    return this.calls.run(() => this.submitPaidOrder());
  }

  /** Like `submitOrder`, without a spinner or messages, as the payment tells how it goes on. */
  submitPaidOrder(): Observable<ProductOrder> {
    return this.submissions.get(() => this.saved().pipe(switchMap((order) => this.submit(order))));
  }

  /** Gives the order up, if there is one, so that others can buy the number. */
  rejectOrder(): Observable<unknown> {
    return this.calls.run(() => this.rejectUnasked());
  }

  /** Like `rejectOrder`, without a spinner or messages, as the buyer has not asked for it. */
  rejectUnasked(): Observable<unknown> {
    return defer(() => {
      const { reference } = this.store;
      return reference
        ? this.orders.rejectOrder(reference).pipe(
            this.logged(),
            catchError((failure: unknown) => this.unlessOrder(isRefused, failure)),
          )
        : of(null);
    });
  }

  private create(orderOf: (device: string) => ProductOrder): Observable<ProductOrder> {
    return this.calls.run(() =>
      this.device.whenKnown().pipe(
        switchMap(() =>
          this.orders.createOrder({
            category: OrderCategory.MY_TL,
            '@type': OrderType.NEW_SALE,
            priority: 1,
            channel: CHANNEL,
            ...orderOf(deviceId(this.storage)),
          }),
        ),
        map((order) => this.store.keep(order)),
      ),
    );
  }

  private resumeESimOrder(failure: unknown): Observable<ProductOrder> {
    const { errorKey, body } = readFailure(failure);
    const { orderId, orderExternalId } = (body['params'] ?? {}) as Record<string, unknown>;
    if (!errorKey.includes(OrderErrorKey.ESIM_ORDER_IN_PROGRESS)) return throwError(() => failure);
    // without its id, the earlier order cannot be loaded
    if (!orderId) return this.modals.handleWarningModal(failure);
    this.store.adopt({ orderId: String(orderId), externalId: String(orderExternalId ?? '') });
    return this.calls
      .cover(() => this.getOrder())
      .pipe(
        catchError((failure: unknown) => this.modals.handleWarningModal(failure)),
        map((order) => {
          if (order && this.canGoOn(order)) return order;
          throw new UnfinishedESimOrderError();
        }),
      );
  }

  /**
   * Whether the buyer can go on with the order. One that may have been paid cannot be given up, even if the
   * phone has lost its data.
   */
  private canGoOn(order: ProductOrder): boolean {
    const { NEW_SALE_RATE_PLAN, PAYMENT_CORRELATOR_ID, PAYMENT_TRANSACTION_ID } = OrderCharacteristic;
    const values = orderValues(order);
    const isHandedOver = order.state !== OrderState.ACKNOWLEDGED;
    const isPriced = !!values[NEW_SALE_RATE_PLAN] && this.store.total > 0;
    return isHandedOver || isPriced || !!(values[PAYMENT_CORRELATOR_ID] ?? values[PAYMENT_TRANSACTION_ID]);
  }

  private isCurrent({ orderId }: OrderReference): boolean {
    return this.store.reference?.orderId === orderId;
  }

  private change(changesOf: (order: ProductOrder) => ProductOrder): Observable<ProductOrder> {
    return this.calls.run(() => this.saved().pipe(switchMap((order) => this.patch(order, changesOf(order)))));
  }

  private patchItem(values: Values): Observable<ProductOrder> {
    const characteristic = orderEntries(values);
    return this.saved().pipe(
      switchMap((order) => {
        const id = order.productOrderItem?.[0]?.id;
        return this.patch(order, { productOrderItem: [{ id, ...ITEM, characteristic }] });
      }),
    );
  }

  private patch({ id = '', externalId }: ProductOrder, changes: ProductOrder): Observable<ProductOrder> {
    return this.orders.updateOrder(id, { externalId, ...changes }).pipe(
      this.logged(),
      map((answer) => this.store.keep(answer)),
    );
  }

  /** The stored order. It is loaded if the cache was cleared during the sale. */
  private saved(): Observable<ProductOrder> {
    return this.store.restore().pipe(
      switchMap((order) => (order ? of(order) : this.getOrder())),
      map((order) => {
        if (!order?.id) throw new Error('There is no order');
        return order;
      }),
    );
  }

  /** After a failure, looks whether the order shows the change all the same. Else it fails with the same. */
  private unlessOrder(isDone: (order: ProductOrder) => boolean, failure: unknown): Observable<ProductOrder> {
    return this.getOrder().pipe(
      catchError(() => of(null)),
      switchMap((order) => (order && isDone(order) ? of(order) : throwError(() => failure))),
    );
  }

  private submit(order: ProductOrder): Observable<ProductOrder> {
    const { id: orderId = '', externalId } = order;
    const additionalBody = { exclusiveCharacteristicName: 'string', maxParallelExecutions: 1 };
    return this.orders.submitOrder({ orderId, externalId, additionalBody }).pipe(
      this.logged(),
      map(({ state = OrderState.IN_PROGRESS }) => this.store.keep({ ...order, state })),
      catchError((failure: unknown) =>
        this.unlessOrder(({ state }) => state !== OrderState.ACKNOWLEDGED, failure),
      ),
    );
  }

  private uploadFor({ id = '', externalId = '' }: ProductOrder, dataUrl: string): Observable<string> {
    const { ORDER_ID, EXTERNAL_ID } = AssetCharacteristicName;
    const characteristic = Object.entries({ [ORDER_ID]: id, [EXTERNAL_ID]: externalId }).map(
      ([name, value]) => ({ name, value, valueType: 'string' }),
    );
    return this.signatures
      .uploadSign({
        content: dataUrl.slice(dataUrl.indexOf(',') + 1),
        characteristic,
        params: { prefix: SignatureAssetPrefix.NEW_SALE, category: SignatureAssetCategory.NEW_SALE },
      })
      .pipe(
        this.logged(),
        map(({ key }) => key),
      );
  }

  /** Reports every failure to the operator, but for that of a new order. */
  private logged<T>(): MonoTypeOperatorFunction<T> {
    return tap({ error: (failure: unknown) => this.calls.logFailure(failure) });
  }

  private reserved({ id }: ProductOrder, values: Values): ProductOrder {
    return {
      id,
      '@type': OrderType.NEW_SALE,
      priority: '1',
      channel: CHANNEL,
      state: OrderState.ACKNOWLEDGED,
      characteristic: orderEntries(values),
    };
  }
}
