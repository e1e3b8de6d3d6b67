import { Service, inject } from '@angular/core';
import { Observable, defer, finalize, map, take } from 'rxjs';
import { SpinnerService } from '../../core/bus/spinner.service';
import { Environment } from '../../core/common/environment';
import { toAddress } from '../../core/middleware/address';
import { MwRequest } from '../../core/middleware/mw-request';
import { TransporterService } from '../../core/middleware/transporter.service';
import { ContentType, HttpMethod } from '../../core/tables/http';
import { BankIdConfig } from '../tables/bank-id';

/** The address of the bank's sign-in, and the id of the document that it will share. */
export interface BankIdDeepLink {
  readonly documentId: string;
  readonly deeplink: string;
}

const BANK_ID = `${Environment.rkUrl}/bankid/api/v1`;

/** The requests to the middleware about BankID, also for guests. They show the cover spinner. */
@Service()
export class BankIdService {
  private readonly spinner = inject(SpinnerService);
  private readonly transporter = inject(TransporterService);

  getDeepLink({ userId, processType }: BankIdConfig): Observable<BankIdDeepLink> {
    const url = toAddress(`${BANK_ID}/deeplink`, { processType });
    const request = { url, headers: { accept: ContentType.JSON }, body: { userId } };
    return this.ask<Partial<BankIdDeepLink>>(HttpMethod.POST, request).pipe(
      map((answer) => {
        if (!answer?.documentId || !answer.deeplink) throw new Error('BankID was not asked');
        return { documentId: String(answer.documentId), deeplink: answer.deeplink };
      }),
    );
  }

  /** Sends the middleware the code and state that the bank has given. */
  sendCodeState(code: string, state: string): Observable<unknown> {
    const url = `${BANK_ID}/webhook/document`;
    return this.ask(HttpMethod.GET, { url, headers: { accept: ContentType.ALL }, params: { code, state } });
  }

  private ask<T>(method: HttpMethod, request: MwRequest): Observable<T | null> {
    return defer(() => {
      this.spinner.spinner = true;
      return this.transporter.of<T>(method, { ...request, isForceMode: true });
    }).pipe(
      take(1),
      finalize(() => (this.spinner.spinner = false)),
    );
  }
}
