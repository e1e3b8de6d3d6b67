/*
 * Exchanges a SIM in three steps: it checks the new card, sends a one-time code and places the
 * order with that code through the ledger. `getSelfCareEmail` chooses between two ways: it
 * remembers a contract's number, and while that number is in use, code and order go the business
 * way; otherwise only the number that signed in is served. For a contract's number it therefore
 * has to run before `getOtp`, and `getOtp` before `getChangeSimType`. `SimChangeTextsService`
 * words the failures and keeps the address, the attempts and the life of the code between the
 * steps.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, catchError, defer, map, of, take, tap, throwError } from 'rxjs';
import { OtpService } from '../../core/account/otp.service';
import { Environment } from '../../core/common/environment';
import { readFailure } from '../../core/common/failure-reader';
import { FreshnessService } from '../../core/common/freshness.service';
import { Characteristic, split } from '../../core/common/lists';
import { phoneWithCountryCode } from '../../core/common/phone-number';
import { CallNumberService } from '../../core/middleware/call-number.service';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { MwFailure, MwRequest } from '../../core/middleware/mw-request';
import { TransporterService } from '../../core/middleware/transporter.service';
import { OrderLedgerService } from '../../core/orders/order-ledger.service';
import { RefusedError } from '../../core/orders/refusal.service';
import { OtpRecord } from '../../core/session/mw-token';
import { SessionService } from '../../core/session/session.service';
import { TokenService } from '../../core/session/token.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { PaymentSchema } from '../../core/tables/customer';
import { ChannelId, ContentType, HttpErrorKind, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { ContactMediumType, OtpPurpose } from '../../core/tables/one-time-password';
import { OrderKind } from '../../core/tables/orders';
import { AccessType, RelatedPartyRole } from '../../core/tables/related-party';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SimChangeEvent } from '../../device/analytics/tables/sim-event';
import {
  SIM_CHANGE_REFUSALS,
  SimChangeErrorKey,
  SimChangeRequest,
  SimSerialStep,
  SimStepParams,
} from '../tables/sim-change';
import { SimChangeTextsService } from './sim-change-texts.service';

const LOGICAL_RESOURCE = `${Environment.rkUrl}/resource/api/resourceInventoryManagement/v2/logicalResource`;
/** What a customer's record holds instead of an e-mail address that is missing. */
const NO_EMAIL = 'none';

/**
 * Typed as plain strings so that `includes` accepts whatever role the token holds, also the empty
 * text put in for a missing one.
 */
const administrators: readonly string[] = [
  RelatedPartyRole.HOLDING_ADMINISTRATOR,
  RelatedPartyRole.CONTRACT_ADMINISTRATOR,
  RelatedPartyRole.PA_ADMINISTRATOR,
];

/**
 * The exchange of one plastic SIM for another: of the number that signed in, or of a number of a contract by its
 * administrator. Whatever fails, fails with a `SimChangeError`.
 */
@Service()
export class SimChangeService {
  private readonly analytics = inject(AnalyticsService);
  private readonly callNumber = inject(CallNumberService);
  private readonly catalog = inject(CatalogService);
  private readonly freshness = inject(FreshnessService);
  private readonly ledger = inject(OrderLedgerService);
  private readonly otp = inject(OtpService);
  private readonly session = inject(SessionService);
  private readonly texts = inject(SimChangeTextsService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);
  private readonly transporter = inject(TransporterService);

  /** The number of a contract whose SIM its administrator exchanges, with a code by e-mail. */
  private businessNumber: string | null = null;

  /** An administrator may exchange the SIM of another number of the contract. */
  get isAllowedForPA(): boolean {
    // The setting holds the permitted marketing categories in one text.
    const categories = split(String(this.catalog.settings()[SettingKey.SIM_CHANGE_B2B_MK] ?? ''));
    return (
      this.session.getSegment() === PaymentSchema.POP &&
      this.session.getAccessType() === AccessType.PA &&
      categories.includes(this.session.getSessionMarketingCategoryKey() ?? '') &&
      administrators.includes(this.tokens.parentToken.data?.role ?? '')
    );
  }

  /** The exchange is for `businessNumber`. False as soon as another number is in use. */
  get isPASimChangeFlow(): boolean {
    // Without the check for null, a missing number in use would equal a missing `businessNumber`
    // and open the business way.
    return this.businessNumber !== null && this.businessNumber === this.callNumber.of();
  }

  /** Whether a contract's number has an e-mail address for its code. Decides how its SIM is exchanged. */
  getSelfCareEmail(): Observable<boolean> {
    return defer(() => {
      // Taken before the request leaves. If the number in use changes meanwhile, the answer is
      // still remembered for the number it was asked for, and `isPASimChangeFlow` stays false for
      // the new one.
      const number = this.callNumber.of();
      const request: MwRequest = {
        url: `${HTTP_PATHS.CUSTOMER}/self`,
        headers: { profile: MwProfile.SELF_CARE_EMAIL, accept: ContentType.JSON },
        isParentRequest: true,
      };
      const cache = { key: MwProfile.SELF_CARE_EMAIL, expired: this.freshness.minutes() };
      return this.transporter
        .of<readonly { characteristic?: Characteristic<string>[] }[]>(HttpMethod.GET, request, cache)
        .pipe(
          take(1),
          map((customers) => {
            // An empty answer says nothing about the address. The throw ends in `catchError` as
            // false and leaves `businessNumber` untouched.
            if (!customers) throw new Error('Nobody was asked for the address');
            const email = customers[0]?.characteristic?.[0]?.value;
            // Only the first characteristic of the first customer is read. If there is none,
            // `email` is undefined, which differs from `NO_EMAIL` and so counts as having an
            // address.
            const hasEmail = email !== NO_EMAIL;
            this.businessNumber = hasEmail ? number : null;
            this.texts.email = email ?? '';
            return hasEmail;
          }),
          catchError(() => of(false)),
        );
    });
  }

  /** The next exchange is for the number that signed in. */
  forgetSelfCareEmail(): void {
    this.businessNumber = null;
  }

  /** Whether the new card can be used; fails when it cannot. */
  isSimCardAvailable(serialNumber: string): Observable<boolean> {
    // What the answer contains is not looked at: any answer that is not empty means yes. The
    // serial is encoded so that it stays a single segment of the path whatever was typed.
    return this.send(HttpMethod.GET, {
      url: `${LOGICAL_RESOURCE}/${encodeURIComponent(serialNumber)}`,
      headers: { profile: MwProfile.FIND_SIM_CARD, Channel: ChannelId.CHANNEL_ID_WEB },
      isParentRequest: true,
      isForceMode: true,
    }).pipe(
      map(() => true),
      catchError((failure: unknown) => throwError(() => this.texts.handleErrors(failure))),
    );
  }

  getModalParams(step: SimSerialStep): SimStepParams {
    return this.texts.getModalParams(step, this.isPASimChangeFlow);
  }

  /** Sends a code and answers with its record. */
  getOtp(): Observable<OtpRecord> {
    return defer(() => {
      // The refusal goes first, so that a number which is not permitted neither resets the
      // attempts nor causes a request. `expectCode` goes before the sending, so the count and the
      // end of the earlier code are dropped even when no new one comes.
      this.refuseOtherNumbers();
      this.texts.expectCode();
      // The receiver of a business code is a constant of the environment, so `msisdn` has to say
      // which number the code is for.
      const request = this.isPASimChangeFlow
        ? {
            receiver: Environment.businessCodeReceiver,
            receiverTypeKey: ContactMediumType.EMAIL,
            typeKey: OtpPurpose.SIM_CHANGE_B2B,
            msisdn: this.callNumber.of() ?? '',
          }
        : { receiverTypeKey: ContactMediumType.PHONE_NUMBER, typeKey: OtpPurpose.SIM_CHANGE };
      return this.otp.generateOtp(request, true);
    }).pipe(
      take(1),
      map((record) => {
        // A record without an id takes the same way as a failed request: it reaches
        // `handleCodeErrors`, and no life of a code is started.
        if (!record?.id) throw new Error('No code was sent');
        return record;
      }),
      tap(() => {
        // The life is counted from the arrival of the record, so the time the request took is not
        // taken off it.
        this.texts.startCodeLife();
        this.analytics.logEvent(SimChangeEvent.SUCCESSFUL_OTP_GENERATION);
      }),
      catchError((failure: unknown) => throwError(() => this.texts.handleCodeErrors(failure))),
    );
  }

  /** Orders the exchange. */
  getChangeSimType(request: SimChangeRequest): Observable<unknown> {
    return defer(() => {
      // The way and the number are settled once per subscription, so that the ledger records the
      // same number for which the order is then sent.
      const { isPASimChangeFlow: isBusiness } = this;
      const number = (isBusiness ? this.callNumber.of() : this.session.getParentSession()) ?? '';
      const send = () => {
        // Checked when the ledger sends, not only when the code was requested. A number without
        // permission thus ends as a refused order and makes no request.
        this.refuseOtherNumbers();
        return isBusiness ? this.changeSimB2B(request, number) : this.changeSim(request, number);
      };
      return this.ledger.place({
        kind: OrderKind.SIM,
        number,
        name: this.translate.instant('sim-change.name') as string,
        item: request.serialNumber,
        // `defer` turns a throw of `refuseOtherNumbers` into a failure of the stream, so
        // `toRefusal` sees it just like an answer of the operator.
        send: () => defer(send).pipe(catchError((failure: unknown) => throwError(() => toRefusal(failure)))),
      });
    }).pipe(
      map((end) => {
        // This has to come before `handleOrderErrors`, which reckons the attempts left from the
        // counter: with 3 permitted, the first wrong code leaves 3 - 1 = 2.
        if (end.state === 'refused') this.texts.attemptCounter++;
        // The ledger reports an order that failed as an ordinary value. Throwing here turns each
        // end but 'accepted' into an error, so a subscriber cannot take it for success.
        if (end.state !== 'accepted') throw this.texts.handleOrderErrors(end);
        this.analytics.logEvent(SimChangeEvent.SUCCESSFUL_SIM_CHANGE);
        return end;
      }),
    );
  }

  /** Refuses other numbers: without a code by e-mail, only the SIM of the owner's number can be exchanged. */
  private refuseOtherNumbers(): void {
    if (this.isPASimChangeFlow || this.callNumber.of() === this.session.getParentSession()) return;
    // Shaped like an answer of the server, so that `readFailure` finds the key and the wording is
    // the same as when the operator refuses access.
    const refusal: MwFailure = {
      status: HttpErrorKind.ERROR_403,
      error: JSON.stringify({ error: SimChangeErrorKey.ACCESS_DENIED }),
    };
    throw refusal;
  }

  private changeSim(
    { serialNumber, otpID, otpValue }: SimChangeRequest,
    number: string,
  ): Observable<Record<string, never>> {
    // The order names the number with its country code, so 671111111 becomes 380671111111, while
    // `phone` below keeps the short form. The code belongs to the order as a whole, card and
    // number to its single item.
    const msisdn = phoneWithCountryCode(number);
    return this.send(HttpMethod.POST, {
      url: `${HTTP_PATHS.PRODUCT_ORDER}/autoSubmit`,
      headers: {},
      body: {
        processing: { maxParallelExecutions: 1 },
        order: {
          priority: 1,
          '@type': 'REPLACE-SIM-CARD',
          category: 'sim',
          externalId: '',
          characteristic: toTexts({ OTP_ID: otpID, OTP_VALUE: otpValue }),
          productOrderItem: [
            {
              action: 'add',
              type: 'replace-sim-card',
              characteristic: toTexts({ ICCID: serialNumber, MSISDN: msisdn }),
            },
          ],
        },
      },
      phone: number,
    });
  }

  private changeSimB2B(
    { serialNumber, otpID, otpValue }: SimChangeRequest,
    phone: string,
  ): Observable<Record<string, never>> {
    // Here the exchange is the activation of a service, not a product order, and the code travels
    // as 'otp.id' and 'otp.value' beside the card. The `tap` at the end only logs a failure, which
    // goes on unchanged to `toRefusal`.
    return this.send(HttpMethod.POST, {
      url: HTTP_PATHS.SERVICE_ACTIVATION,
      headers: { profile: 'SIM-CHANGE' },
      body: {
        state: 'active',
        serviceSpecification: { id: OtpPurpose.SIM_CHANGE_B2B },
        relatedParty: [{ id: phoneWithCountryCode(phone), '@referredType': 'MSISDN' }],
        serviceCharacteristic: [
          { name: 'iccid', value: serialNumber },
          ...Object.entries({ id: otpID, value: otpValue }).map(([part, value]) => ({
            name: ['otp', part].join('.'),
            value,
          })),
        ],
      },
      phone,
    }).pipe(tap({ error: () => this.analytics.logEvent(SimChangeEvent.ERROR_SIM_CHANGE) }));
  }

  private send(method: HttpMethod, request: MwRequest): Observable<Record<string, never>> {
    return this.transporter.of<unknown>(method, request).pipe(
      take(1),
      map((answer) => {
        // An empty answer must not pass for success. The content of any other is dropped, since
        // callers need only know that there was one.
        if (!answer) throw new RefusedError('Nothing was sent');
        return {};
      }),
    );
  }
}

/** If the operator names a reason, he has refused the order, whatever the status is. */
function toRefusal(failure: unknown): unknown {
  const { errorKey } = readFailure(failure);
  // The wrong code is named apart because `handleErrors` also treats it before it consults the
  // listed refusals.
  const isKnown = SIM_CHANGE_REFUSALS.has(errorKey) || errorKey === SimChangeErrorKey.OTP_CHECK_FAILED;
  // The fields of the failure, such as its status, are copied onto the new error, so that the
  // reason can still be read from it when the error is worded. A failure without a known reason
  // stays as it is, and the ledger has to judge it.
  return isKnown ? Object.assign(new RefusedError(errorKey), failure) : failure;
}

/**
 * Each value becomes text, so the number 5 is sent as '5'. A missing value would be sent as the
 * word 'undefined', so callers must pass complete values.
 */
function toTexts(values: Readonly<Record<string, unknown>>) {
  return Object.entries(values).map(([name, value]) => ({ name, value: String(value), valueType: 'string' }));
}
