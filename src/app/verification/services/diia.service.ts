import { Service, inject } from '@angular/core';
import { Observable, map, take, throwError } from 'rxjs';
import { OtpService } from '../../core/account/otp.service';
import { Environment } from '../../core/common/environment';
import { Characteristic } from '../../core/common/lists';
import { toAddress } from '../../core/middleware/address';
import { HTTP_PATHS } from '../../core/middleware/http-paths';
import { MwRequest } from '../../core/middleware/mw-request';
import { TransporterService } from '../../core/middleware/transporter.service';
import { OtpRecord } from '../../core/session/mw-token';
import { StorageService } from '../../core/storage/storage.service';
import { ContentType, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { ContactMediumType, OtpPurpose } from '../../core/tables/one-time-password';
import { DocumentSource } from '../../core/tables/product-order';
import { RefreshKey } from '../../core/tables/storage-key';
import { BRIDGE } from '../../device/plugins/bridge';
import { PersonDocumentView } from '../tables/person';
import { mapDocument } from './person-document';

/** The address at which the subscriber shares a document, and the id under which it can be read later. */
export interface DiiaDeepLink {
  readonly requestId: string;
  readonly deeplink: string;
}

/** What the operator knows of a number's owner. */
export interface CustomerRecord {
  readonly status?: string;
  readonly characteristic?: readonly Characteristic[];
}

const DIIA = `${Environment.rkUrl}/diia/api`;
const JSON_ONLY = { accept: ContentType.JSON };
const JSON_BOTH = { ...JSON_ONLY, 'Content-Type': ContentType.JSON };
/** For how many minutes the status of a registration is kept, if the operator sets nothing else. */
const STATUS_LIFE = 2;

/** What the middleware is asked about persons: documents that were shared, and numbers registered with them. */
@Service()
export class DiiaService {
  private readonly otp = inject(OtpService);
  private readonly platform = inject(BRIDGE).platform;
  private readonly storage = inject(StorageService);
  private readonly transporter = inject(TransporterService);

  /** The record of the owner's number; undefined if there is none. `isAnew` ignores the cache. */
  checkCustomerRegistration(isAnew = false): Observable<CustomerRecord | undefined> {
    const profile = MwProfile.MSISDN_REGISTRATION;
    const expired = isAnew ? 0 : Number(this.storage.get(RefreshKey.REFRESH_GLOBAL)) || STATUS_LIFE;
    const request = {
      url: `${HTTP_PATHS.CUSTOMER}/self`,
      headers: { profile, ...JSON_ONLY },
      isParentRequest: true,
    };
    return this.transporter
      .of<CustomerRecord[]>(HttpMethod.GET, request, { key: profile, expired })
      .pipe(map((records) => records?.[0]));
  }

  /** The person whose document was shared; null while there is no document that can be used. */
  getCustomerRegistrationDocument(
    documentId: string,
    documentSource: DocumentSource = DocumentSource.DIIA,
  ): Observable<PersonDocumentView | null> {
    const request = {
      url: toAddress(`${HTTP_PATHS.CUSTOMER}/self`, { documentId, documentSource }),
      headers: { profile: MwProfile.REGISTRATION_DOCUMENT, ...JSON_ONLY },
      isForceMode: true,
    };
    return this.transporter
      .of<CustomerRecord[]>(HttpMethod.GET, request)
      .pipe(map((records) => mapDocument(records?.[0]?.characteristic)));
  }

  /** Requests a document for the order of a sale. Works for guests too. */
  getDiiaDeepLinkForAnon(externalId: string): Observable<DiiaDeepLink> {
    if (!externalId) return throwError(() => new Error('There is no order to verify a person for'));
    const url = `${DIIA}/users/${encodeURIComponent(externalId)}/deeplink`;
    return this.ask({ url, headers: JSON_ONLY, isForceMode: true });
  }

  /** Requests a document for the number in use. The code from an SMS is needed to register it. */
  getDiiaDeepLink(code?: { readonly id: string; readonly otp: string }): Observable<DiiaDeepLink> {
    const url = `${DIIA}/${code ? 'otp-deeplink' : 'deeplink'}`;
    return this.ask({ url, headers: JSON_BOTH, body: code ?? {} });
  }

  /** Sends a code by SMS to the number that has signed in. */
  getOTP(): Observable<OtpRecord> {
    const typeKey = this.platform === 'android' ? OtpPurpose.DIIA_ANDROID : OtpPurpose.DIIA_IOS;
    return this.otp.generateOtp({ receiverTypeKey: ContactMediumType.PHONE_NUMBER, typeKey }, true).pipe(
      map((record) => {
        if (!record?.id) throw new Error('No code was sent');
        return record;
      }),
    );
  }

  /** Registers the owner's number, even if another one is in use. Fails if the answer names no new record. */
  createCustomerRegistrationRequest(documentId: string, buildingId?: string): Observable<void> {
    const characteristic = [
      { name: 'documentId', value: documentId },
      ...(buildingId ? [{ name: 'buildingId', value: buildingId }] : []),
    ];
    return this.transporter
      .of<{ id?: string | number }>(HttpMethod.POST, {
        url: HTTP_PATHS.CUSTOMER,
        headers: { profile: MwProfile.MSISDN_REGISTRATION, ...JSON_BOTH },
        body: { name: 'TMF requires', characteristic },
        isParentRequest: true,
      })
      .pipe(
        map((record) => {
          if (!record?.id) throw new Error('The number was not registered');
        }),
      );
  }

  deleteDocumentByID(requestId: string): Observable<unknown> {
    const url = `${DIIA}/document-request/${encodeURIComponent(requestId)}`;
    return this.transporter.of(HttpMethod.DELETE, { url, headers: {} });
  }

  private ask(request: MwRequest): Observable<DiiaDeepLink> {
    return this.transporter.of<Partial<DiiaDeepLink>>(HttpMethod.POST, request).pipe(
      take(1),
      map((answer) => {
        if (!answer?.requestId || !answer.deeplink) throw new Error('Diia was not asked');
        return { requestId: String(answer.requestId), deeplink: answer.deeplink };
      }),
    );
  }
}
