/*
 * Builds and sends the requests that carry a contract from its creation to its account number. The
 * later calls name the order by its id, and the name that `uploadSign` answers goes into the
 * update as `signPath`. Calls about the order itself go through `withOrders`, which fetches the
 * order service on demand. All requests but `getOrder` also pass `counted`, which logs their
 * failures.
 */
import { Injector, Service, inject } from '@angular/core';
import { Observable, defer, map, switchMap, take, tap } from 'rxjs';
import type { OrderService } from '../../core/account/order.service';
import { readFailure } from '../../core/common/failure-reader';
import { Characteristic, characteristicToObject } from '../../core/common/lists';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { PaymentSchema } from '../../core/tables/customer';
import { ChannelId, ContentType, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import {
  CharacteristicValueType,
  ConnectionInitializer,
  DocumentSource,
  OrderCategory,
  OrderCharacteristic,
  OrderEntry,
  OrderItemAction,
  OrderType,
  ProductOrder,
} from '../../core/tables/product-order';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';

/**
 * What `updateMigrationOrder` needs from the steps before it. The picture has to be uploaded
 * first, as `signPath` is known only from that answer.
 */
export interface SignedContract {
  readonly orderId: string;
  /** The name under which the operator keeps the picture of the signature. */
  readonly signPath: string;
  readonly email: string;
  /** The code from the SMS that confirms the signature, and its id. */
  readonly otpId: string;
  readonly otpValue: string;
}

interface AccountRecord {
  readonly account?: { readonly id?: string | number } | readonly { readonly id?: string | number }[];
  readonly characteristic?: readonly Characteristic[];
}

/**
 * The orders that move a prepaid number to a contract. They use the code of the sale, which is loaded with
 * the first one.
 */
@Service()
export class MigrationOrderService {
  private readonly analytics = inject(AnalyticsService);
  private readonly injector = inject(Injector);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);

  createMigrationOrder(planId: string, requestId: string, source: DocumentSource): Observable<ProductOrder> {
    const { DOCUMENT_SOURCE, MSISDN, RATE_PLAN_CODE, REQUEST_ID } = OrderCharacteristic;
    // Built when the method is called, not on subscription, so the number is that of the session
    // at the time of the call.
    const order: ProductOrder = {
      category: OrderCategory.B2C,
      '@type': OrderType.MIGRATION,
      channel: [{ id: ChannelId.CHANNEL_ID }],
      productOrderItem: [{ action: OrderItemAction.ADD, type: ConnectionInitializer.PRP_TO_POP_MIGRATION }],
      characteristic: [
        entry(MSISDN, phoneWithCountryCode(this.session.getParentSession())),
        entry(REQUEST_ID, requestId),
        entry(DOCUMENT_SOURCE, source),
        entry(RATE_PLAN_CODE, planId),
      ],
    };
    // `counted` is outermost, so that a failure to load the order service is logged like a refusal
    // of the order.
    return this.counted(this.withOrders((orders) => orders.createOrder(order)));
  }

  /** Uploads the picture of the signature, and answers its name. */
  uploadSign(orderId: string, picture: string): Observable<string> {
    // The picture is a data URL, and only the part after the comma is sent:
    // 'data:image/png;base64,AAAA' gives 'AAAA'. Text without a comma gives an empty string, which
    // is still passed on.
    const upload$ = defer(() => import('../../core/account/signature-upload.service')).pipe(
      switchMap(({ SignatureUploadService }) =>
        this.injector.get(SignatureUploadService).uploadMigrationSign(orderId, picture.split(',')[1] ?? ''),
      ),
    );
    return this.counted(upload$).pipe(map(({ key }) => key));
  }

  updateMigrationOrder({
    orderId,
    signPath,
    email,
    otpId,
    otpValue,
  }: SignedContract): Observable<ProductOrder> {
    const { EMAIL_TO, MY_TL_PRP_TO_POP_SIGN_PATH, SIGNATURE_OTP_ID, SIGNATURE_OTP_VALUE } =
      OrderCharacteristic;
    // Only the details of the signature are sent; the number, the plan and the request were given
    // when the order was created.
    const characteristic = [
      entry(MY_TL_PRP_TO_POP_SIGN_PATH, signPath),
      entry(EMAIL_TO, email),
      entry(SIGNATURE_OTP_ID, otpId),
      entry(SIGNATURE_OTP_VALUE, otpValue),
    ];
    return this.counted(this.withOrders((orders) => orders.updateOrder(orderId, { characteristic })));
  }

  /**
   * Sends nothing but the id, so the signature and its code have to be in the order already, by
   * way of `updateMigrationOrder`.
   */
  submitOrder(orderId: string): Observable<ProductOrder> {
    return this.counted(this.withOrders((orders) => orders.submitOrder({ orderId })));
  }

  /**
   * Not `counted`, so a failure is not logged here. `MigrationProgressService` turns it into a
   * progress instead, and takes an order that is not found as failed.
   */
  getOrder(orderId: string): Observable<ProductOrder> {
    return this.withOrders((orders) => orders.getOrder({ orderId }));
  }

  /** The number of the contract's account; empty until the operator has opened it. */
  getAccountNumber(orderId: string): Observable<string> {
    const request = {
      url: `${HTTP_PATHS.CUSTOMER}/${phoneWithCountryCode(this.session.getParentSession())}`,
      params: { orderId },
      headers: { profile: MwProfile.MIGRATION_ACCOUNT, accept: ContentType.JSON },
      isParentRequest: true,
    };
    // Asks once and completes with the first answer. There is no polling here: a caller that gets
    // an empty string has to ask again later.
    return this.counted(this.transporter.of<AccountRecord[]>(HttpMethod.GET, request)).pipe(
      take(1),
      map((records) => {
        // Only the first record counts. A missing or empty list falls back to an empty object,
        // which ends in an empty string instead of an error.
        const { account, characteristic } = records?.[0] ?? {};
        // The id of an account with any other payment schema is not answered, even if the record
        // has one.
        const isContract = characteristicToObject(characteristic)['paymentSchema'] === PaymentSchema.POP;
        // The account comes as one object or as a list, and `flat` makes a list of both: `{ id: 7
        // }` and `[{ id: 7 }, { id: 8 }]` both end as '7'. Without an account the list holds
        // `undefined`, and the answer is empty.
        const [first] = [account].flat();
        return isContract && first?.id ? String(first.id) : '';
      }),
    );
  }

  /** Reports every failed call to the analytics, even if the failure is handled. */
  counted<T>(call: Observable<T>): Observable<T> {
    // `tap` only watches, so the failure still reaches the subscriber unchanged. It has to stand
    // before any operator that handles the error, or nothing would be logged.
    return call.pipe(
      tap({
        error: (failure: unknown) => {
          const { errorKey: error_code } = readFailure(failure);
          this.analytics.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_ERROR, { error_code });
        },
      }),
    );
  }

  /**
   * The file is imported on subscription, and `call` runs once the service is there. The import of
   * `OrderService` at the top must stay type-only, as a normal one would load the file together
   * with this one.
   */
  private withOrders<T>(call: (orders: OrderService) => Observable<T>): Observable<T> {
    return defer(() => import('../../core/account/order.service')).pipe(
      switchMap((file) => call(this.injector.get(file.OrderService))),
    );
  }
}

/**
 * Marks the value as a string, so callers have to pass text.
 */
function entry(name: OrderCharacteristic, value: string): OrderEntry {
  return { name, value, valueType: CharacteristicValueType.STRING };
}
