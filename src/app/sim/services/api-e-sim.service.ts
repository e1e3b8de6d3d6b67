/*
 * Sends the requests that move a number to an eSIM: a code by SMS, an order that reserves the
 * eSIM, the completion of the order item, and a query for the state of the order. The ids tie them
 * together: the id of the code goes into the reservation, which answers with the ids of the order
 * and of its item. The three POST requests run through one helper that turns a null answer into a
 * failure. The service keeps no ids between calls, so its callers have to hold them.
 */
import { Service, inject } from '@angular/core';
import { Observable, catchError, map, retry, take, throwError } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { characteristicToObject, Characteristic } from '../../core/common/lists';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { TransporterService } from '../../core/middleware/transporter.service';
import { SessionService } from '../../core/session/session.service';
import { ChannelId, ContentType, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { LanguageService } from '../../device/appearance/language.service';
import { BRIDGE } from '../../device/plugins/bridge';
import { ESimErrorKey, ESimOrderStatus, ESimReservation, ESimStep } from '../tables/e-sim';

const ORDER_ITEM = `${Environment.rkUrl}/order/api/productOrderingManagement/v4.1/orderItem`;
/**
 * Two repeats after the first try, each five seconds after a failure, so three failing tries spend
 * ten seconds waiting, besides the requests themselves.
 */
const REPEATS = { count: 2, delay: 5000 };

interface ESimOrder {
  readonly id?: string;
  readonly productOrderItem?: readonly {
    readonly id?: string;
    readonly productOrderId?: string;
    readonly state?: string;
    readonly characteristic?: readonly Characteristic<string>[];
  }[];
}

/** The requests for a change to an eSIM. Phone numbers have nine digits here. */
@Service()
export class ApiESimService {
  private readonly bridge = inject(BRIDGE);
  private readonly language = inject(LanguageService);
  private readonly session = inject(SessionService);
  private readonly transporter = inject(TransporterService);

  /** Sends a code by SMS and answers with its id. */
  generateOTP(number: string): Observable<{ id: string }> {
    // Any platform that is not iOS takes the Android type.
    const isIos = this.bridge.platform === 'ios';
    return this.post<{ id: string }>(`${Environment.rkUrl}/otp/api/one-time-password`, {
      receiver: phoneWithCountryCode(number),
      receiverTypeKey: MwProfile.PHONE_NUMBER,
      typeKey: isIos ? MwProfile.GENERATE_OTP_E_SIM_IOS : MwProfile.GENERATE_OTP_E_SIM_ANDROID,
      langKey: this.language.getLanguage(true),
    });
  }

  /**
   * `otpId` is the id that `generateOTP` answered with, and `otp` the code that belongs to it;
   * both travel inside the order.
   */
  reserveESim(number: string, otpId: string, otp: string, email: string): Observable<ESimReservation> {
    const msisdn = phoneWithCountryCode(number);
    const order = {
      priority: 1,
      '@type': 'E-SIM',
      category: this.session.isPOP ? 'pop' : 'prp',
      channel: [{ id: ChannelId.CHANNEL_ID }],
      characteristic: texts({ OTP_ID: otpId, OTP_VALUE: otp }),
      relatedParty: [{ id: msisdn, '@referredType': 'msisdn' }],
      productOrderItem: [
        {
          action: 'add',
          type: 'e-sim',
          characteristic: texts({ msisdn, email_to: email, channel: ChannelId.CHANNEL_ID }),
        },
      ],
    };
    return this.post<ESimOrder>(`${HTTP_PATHS.PRODUCT_ORDER}/autoSubmit`, {
      processing: { maxParallelExecutions: 1 },
      order,
    }).pipe(
      map(({ id, productOrderItem }) => {
        // Without an order id nothing later could ask for the order, so such an answer counts as a
        // failure.
        if (!id) throw new Error('No eSIM was set aside');
        // A missing item does not fail the reservation: `completeID` is then an empty string,
        // which callers must expect.
        return { reserveID: String(id), completeID: String(productOrderItem?.[0]?.id ?? '') };
      }),
    );
  }

  /** Completes the order, the last step of the subscriber. Tried three times before it counts as failed. */
  completeESim(itemId: string): Observable<unknown> {
    // Encoded, so that an id with a slash stays one segment of the path.
    const url = `${ORDER_ITEM}/${encodeURIComponent(itemId)}/task/e-sim-item-complete/complete`;
    // A null answer fails inside `post`, so it is repeated as well. After the last try the cause
    // is dropped for the message `COMPLETE_ERROR`, by which `ESimChangeService` tells an
    // incomplete order from a failed reservation.
    return this.post(url, {}, ContentType.ALL).pipe(
      retry(REPEATS),
      catchError(() => throwError(() => ({ message: ESimErrorKey.COMPLETE_ERROR }))),
    );
  }

  getProductByID(orderId: string): Observable<ESimOrderStatus> {
    const url = `${HTTP_PATHS.PRODUCT_ORDER}/${encodeURIComponent(orderId)}`;
    return this.transporter
      .of<ESimOrder>(HttpMethod.GET, { url, headers: { accept: ContentType.JSON } })
      .pipe(
        take(1),
        map((order) => {
          // A null answer, or one without items, gives an empty list and so ends in the error
          // below.
          const items = order?.productOrderItem ?? [];
          // Compared as text, so an item whose `productOrderId` is the number 42 still belongs to
          // order '42'.
          const item = items.find(({ productOrderId }) => String(productOrderId) === orderId);
          if (!item) throw new Error('The order has no eSIM');
          return {
            completeOrderId: String(items[0].id ?? ''),
            status: item.state ?? '',
            lpaLink: characteristicToObject(item.characteristic)[ESimStep.QR_URL] ?? '',
          };
        }),
      );
  }

  private post<T>(url: string, body: unknown, accept: ContentType = ContentType.JSON): Observable<T> {
    return this.transporter.of<T>(HttpMethod.POST, { url, headers: { accept }, body }).pipe(
      take(1),
      map((answer) => {
        // Only null is refused; an empty object passes. This lets `reserveESim` take the answer
        // apart without a check.
        if (answer === null) throw new Error('Nothing was sent');
        return answer;
      }),
    );
  }
}

/**
 * Turns { OTP_ID: '7' } into [{ name: 'OTP_ID', value: '7', valueType: 'string' }], one entry for
 * each key.
 */
function texts(values: Readonly<Record<string, string>>): (Characteristic<string> & { valueType: string })[] {
  return Object.entries(values).map(([name, value]) => ({ name, value, valueType: 'string' }));
}
