import { Service, inject } from '@angular/core';
import { Observable, defer, of } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { Environment } from '../common/environment';
import { phoneWithCountryCode } from '../common/phone-number';
import { TransporterService } from '../middleware/transporter.service';
import { OtpRecord } from '../session/mw-token';
import { SessionService } from '../session/session.service';
import { ContentType, HttpMethod } from '../tables/http';
import { ContactMediumType } from '../tables/one-time-password';

export interface OtpRequest {
  /** An e-mail address or a number; the number that signed in when absent. */
  receiver?: string;
  receiverTypeKey: ContactMediumType;
  /** What the code confirms: an `OtpPurpose`, or the profile of the operation. */
  typeKey: string;
  langKey?: string;
  msisdn?: string;
  xDevMode?: boolean;
}

/** Asks for codes by SMS or e-mail. */
@Service()
export class OtpService {
  private readonly transporter = inject(TransporterService);
  private readonly session = inject(SessionService);
  private readonly language = inject(LanguageService);

  /** The record of the sent code; its id goes out again with what the subscriber types. */
  generateOtp(otp: OtpRequest, isForOwner = false): Observable<OtpRecord | null> {
    return defer(() => {
      const receiver = otp.receiver || phoneWithCountryCode(this.session.getParentSession());
      if (!receiver) return of(null);
      return this.transporter.of<OtpRecord>(HttpMethod.POST, {
        url: `${Environment.rkUrl}/otp/api/one-time-password`,
        headers: { accept: ContentType.JSON },
        body: {
          receiver,
          receiverTypeKey: otp.receiverTypeKey,
          typeKey: otp.typeKey,
          langKey: otp.langKey || this.language.getLanguage(true),
          model: { msisdn: otp.msisdn },
        },
        isForceMode: true,
        isParentRequest: isForOwner,
        xDevMode: otp.xDevMode,
      });
    });
  }
}
