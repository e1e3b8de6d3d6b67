import { Service, inject } from '@angular/core';
import { Observable, map, tap } from 'rxjs';
import { Environment } from '../common/environment';
import { readFailure } from '../common/failure-reader';
import { getFormatPhone, phoneWithCountryCode } from '../common/phone-number';
import { ErrorToasterService } from '../middleware/error-toaster.service';
import { HTTP_PATHS } from '../middleware/http-paths';
import { TransporterService } from '../middleware/transporter.service';
import { OtpRecord } from '../session/mw-token';
import { WordingService } from '../settings/wording.service';
import { CustomerPatchPath, PatchOp } from '../tables/customer';
import { ContentType, HttpMethod } from '../tables/http';
import { LinkKey } from '../tables/link-key';
import { MwProfile } from '../tables/mw-profile';
import { ContactMediumType } from '../tables/one-time-password';
import { OtpService } from './otp.service';
import { PhoneDataParams, RelatedPartyRecord } from './related-party';

const PATCH_URL = `${Environment.rkUrl}/customer/api/customerManagement/v3.1/customer/self`;

/** What the middleware does with the numbers of an account. */
@Service()
export class RelatedPartyApiService {
  private readonly errors = inject(ErrorToasterService);
  private readonly otp = inject(OtpService);
  private readonly transporter = inject(TransporterService);
  private readonly wording = inject(WordingService);

  /** The id of the last SMS code. It is also sent together with a PUK. */
  private codeId = '';

  /** Reads the account. Without `minutes`, no stored answer is used. */
  read(minutes?: number): Observable<RelatedPartyRecord | null> {
    const request = {
      url: `${HTTP_PATHS.CUSTOMER}/self`,
      headers: { Profile: MwProfile.RELATED_PARTY },
      isParentRequest: true,
      xDevMode: true,
    };
    const cache = minutes === undefined ? undefined : { key: MwProfile.RELATED_PARTY, expired: minutes };
    return this.transporter.of(HttpMethod.GET, request, cache);
  }

  /** Sends a code to the number that shall join the account. */
  sendCode(number: string): Observable<OtpRecord | null> {
    const request = {
      receiver: phoneWithCountryCode(number),
      receiverTypeKey: ContactMediumType.PHONE_NUMBER,
      typeKey: 'ADD-RELATED-PARTY',
      xDevMode: true,
    };
    return this.otp.generateOtp(request, true).pipe(
      tap({
        next: (record) => (this.codeId = String(record?.id ?? '')),
        error: (failure: unknown) => this.explain(failure, LinkKey.MW_SERVER_ERROR),
      }),
    );
  }

  patch(op: PatchOp, { phone, name, otp, puk }: PhoneDataParams): Observable<RelatedPartyRecord> {
    const isNew = op === PatchOp.ADD;
    const query = `?otp.value=${encode(otp)}&otp.id=${encode(this.codeId)}&puk=${encode(puk)}`;
    const path = isNew
      ? CustomerPatchPath.RELATED_PHONE
      : CustomerPatchPath.RELATED_PARTY + getFormatPhone(phone);
    const value = { id: phoneWithCountryCode(phone), text: name?.trim() ?? '', imageUrl: '' };
    const request = {
      url: PATCH_URL + (isNew ? query : ''),
      headers: {
        'Content-Type': ContentType.JSON_PATCH,
        Accept: ContentType.JSON,
        Profile: isNew ? MwProfile.ADD_RELATED_PARTY : MwProfile.RELATED_PARTY,
      },
      body: [op === PatchOp.REMOVE ? { op, path } : { op, path, value }],
      isParentRequest: true,
      xDevMode: true,
    };
    return this.transporter.of<RelatedPartyRecord>(HttpMethod.PATCH, request).pipe(
      map((reply) => {
        if (!reply) throw Object.assign(new Error('The account was not changed'), { isUnsent: true });
        return reply;
      }),
      tap({
        error: (failure: unknown) => {
          // the caller finds out whether the number was removed, and tells the subscriber
          if (op === PatchOp.REMOVE) return;
          // the middleware answers a wrong code in this way
          const isWrongCode = isNew && readFailure(failure).status === 500;
          this.explain(failure, isWrongCode ? LinkKey.MA_LOGIN_ERROR : LinkKey.MW_SERVER_ERROR);
        },
      }),
    );
  }

  /** Explains the failure, unless that was done already. */
  private explain(failure: unknown, key: LinkKey): void {
    this.errors.explain(failure, this.wording.getWording(key).link);
  }
}

function encode(value: string | false | undefined): string {
  return encodeURIComponent(value || '');
}
