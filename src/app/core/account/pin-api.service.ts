import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { sha3_256 } from '@noble/hashes/sha3.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { MonoTypeOperatorFunction, Observable, map, tap } from 'rxjs';
import { NetworkService } from '../../device/network.service';
import { BRIDGE } from '../../device/plugins/bridge';
import { readFailure } from '../common/failure-reader';
import { Characteristic, characteristicToObject } from '../common/lists';
import { phoneWithCountryCode } from '../common/phone-number';
import { readFlag } from '../common/readers';
import { ErrorToasterService } from '../middleware/error-toaster.service';
import { HTTP_PATHS } from '../middleware/http-paths';
import { MwRequest } from '../middleware/mw-request';
import { TransporterService } from '../middleware/transporter.service';
import { OtpRecord } from '../session/mw-token';
import { SessionService } from '../session/session.service';
import { WordingService } from '../settings/wording.service';
import { PatchOp } from '../tables/customer';
import { ContentType, HttpMethod } from '../tables/http';
import { LinkKey } from '../tables/link-key';
import { MwProfile } from '../tables/mw-profile';
import { ContactMediumType, OtpPurpose } from '../tables/one-time-password';
import { OtpService } from './otp.service';

interface Customer {
  characteristic?: Characteristic<string>[];
}

export interface PinValidation extends Customer {
  /** A PIN is set. */
  pinIsPresent: boolean;
  /** The PIN that was checked is the one that is set. */
  pinIsMatch: boolean;
}

export interface PinValues {
  /** The current PIN, or the one that is set for the first time; empty when it was forgotten. */
  pin?: string;
  newPin?: string;
}

/** Keeps the PIN of the app with the operator, who knows only its digest. */
@Service()
export class PinApiService {
  private readonly errors = inject(ErrorToasterService);
  private readonly network = inject(NetworkService);
  private readonly transporter = inject(TransporterService);
  private readonly translate = inject(TranslateService);
  private readonly session = inject(SessionService);
  private readonly otp = inject(OtpService);
  private readonly wording = inject(WordingService);
  private readonly platform = inject(BRIDGE).platform;

  /** The code that allows the next change. */
  private otpId = '';

  /** Whether a PIN is set; when checking also whether it is this one. */
  getPinValidation(isChecking = false, pin = ''): Observable<PinValidation> {
    const request = this.request({
      params: { currentPin: isChecking ? digest(pin) : '' },
      headers: { profile: isChecking ? MwProfile.CHECK_PIN : MwProfile.GET_PIN },
      xDevMode: true,
    });
    return this.transporter.of<Customer[]>(HttpMethod.GET, request).pipe(
      map((customers) => {
        // an empty answer must not pass for "there is no PIN"
        if (!Array.isArray(customers)) throw new Error('It is not known whether a PIN is set');
        const customer = customers[0] ?? {};
        const { pinIsPresent, pinIsMatch } = characteristicToObject(customer.characteristic);
        return { ...customer, pinIsPresent: readFlag(pinIsPresent), pinIsMatch: readFlag(pinIsMatch) };
      }),
      // the gate asks by itself, and goes on without an answer
      this.explainFailure(!isChecking),
    );
  }

  getOTP(): Observable<OtpRecord | null> {
    const typeKey = this.platform === 'android' ? OtpPurpose.PIN_ANDROID : OtpPurpose.PIN_IOS;
    return this.otp.generateOtp({ receiverTypeKey: ContactMediumType.PHONE_NUMBER, typeKey }, true).pipe(
      tap((record) => (this.otpId = String(record?.id ?? ''))),
      this.explainFailure(),
    );
  }

  handlePinOperation(op: PatchOp, code: string, { pin = '', newPin = '' }: PinValues): Observable<Customer> {
    const value = pin && digest(newPin || pin);
    const request = this.request({
      headers: { profile: MwProfile.GET_PIN, 'Content-Type': ContentType.JSON_PATCH },
      body: [{ op, path: '/characteristic/-', value: { name: MwProfile.GET_PIN, value } }],
    });
    const url = request.url + this.permission(op, pin, code);
    return this.transporter.of<Customer>(HttpMethod.PATCH, { ...request, url }).pipe(
      map((answer) => {
        if (!answer) throw new Error('The change of the PIN was not sent');
        this.otpId = '';
        return answer;
      }),
      this.explainFailure(),
    );
  }

  private request(details: Omit<MwRequest, 'url'>): MwRequest {
    const owner = phoneWithCountryCode(this.session.getParentSession());
    return {
      ...details,
      url: `${HTTP_PATHS.CUSTOMER}/${owner}`,
      headers: { accept: ContentType.JSON, ...details.headers },
      isParentRequest: true,
    };
  }

  /** The current PIN or a code allows a change. */
  private permission(op: PatchOp, pin: string, code: string): string {
    if (op !== PatchOp.ADD && pin) return `?currentPin=${digest(pin)}`;
    return this.otpId ? `?otpId=${encodeURIComponent(this.otpId)}&otpValue=${encodeURIComponent(code)}` : '';
  }

  private explainFailure<T>(isInBackground = false): MonoTypeOperatorFunction<T> {
    return tap({
      error: (failure: unknown) => {
        const { status, errorKey, body } = readFailure(failure);
        const general = this.network.isNetworkConnected
          ? this.text(LinkKey.MW_SERVER_ERROR)
          : this.translate.instant('disconnected');
        if (status === 400)
          this.errors.explain(
            failure,
            this.wording.findText(errorKey) ?? this.text(LinkKey.PIN_MISMATCH_ERROR),
          );
        else if (status === 403) this.errors.explain(failure, String(body['message'] || general));
        // 401 ends the session, which has a page of its own
        else if (status !== 401 && !isInBackground) this.errors.explain(failure, general);
      },
    });
  }

  private text(key: LinkKey): string {
    return this.wording.getWording(key).link;
  }
}

function digest(pin: string): string {
  return bytesToHex(sha3_256(utf8ToBytes(pin)));
}
