/*
 * Creates a Diia request for a flow and withdraws it again. Creating picks the endpoint by flow,
 * stores the id and address of the request, and then hands the address to the caller; withdrawing
 * reads that stored id to find the document to delete. Sales differ in both directions: they ask
 * by the stored order id instead of a code, and their document is not deleted here.
 */
import { Service, inject } from '@angular/core';
import { EMPTY, Observable, defer, map, merge } from 'rxjs';
import { afterDone } from '../../core/common/after-done';
import { StorageService } from '../../core/storage/storage.service';
import { VerificationFlow } from '../../core/tables/product-order';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { DiiaRequestsService } from './diia-requests.service';
import { DiiaDeepLink, DiiaService } from './diia.service';
import { RegistrationSideWorkService } from './registration-side-work.service';
import { isSale } from './verification-host';

/** Requests a document from Diia, and can take the request back. */
@Service()
export class DiiaLinkService {
  private readonly diia = inject(DiiaService);
  private readonly requests = inject(DiiaRequestsService);
  private readonly sideWork = inject(RegistrationSideWorkService);
  private readonly storage = inject(StorageService);

  /** Requests a document and stores that. Answers the address that opens Diia. */
  create(flow: VerificationFlow, code?: { readonly id: string; readonly otp: string }): Observable<string> {
    // Deferred, so that the order id is read from storage and the request made for each
    // subscription, not when create is called.
    return defer(() => this.ask(flow, code)).pipe(
      map(({ requestId, deeplink }) => {
        // Stored before the address is passed on, so the request can already be found again when
        // the caller opens Diia and this app goes to the background.
        this.requests.keep(flow, requestId, deeplink);
        return deeplink;
      }),
      afterDone(() => (flow === VerificationFlow.NUMBER_REGISTRATION ? this.announce() : undefined)),
    );
  }

  /** Forgets the request, and deletes its document. A sale's document stays with its order. */
  withdraw(flow: VerificationFlow): Observable<unknown> {
    // The id has to be read first, since it is looked up in the very entry that the next line
    // removes.
    const id = this.requests.idOf(flow);
    this.requests.forget(flow);
    // Without an id, or for a sale, this completes without emitting, so callers must not wait for
    // a value. The stored request is gone by then, as forgetting happens in the call itself and
    // not on subscription.
    return id && !isSale(flow) ? this.diia.deleteDocumentByID(id) : EMPTY;
  }

  private announce(): Observable<unknown> {
    // The two side jobs run next to each other; neither waits for the other to complete.
    return merge(
      this.sideWork.setStatistic(StatisticOperation.DIIA_OTP_CORRECT),
      this.sideWork.markAddon(true),
    );
  }

  private ask(
    flow: VerificationFlow,
    code?: { readonly id: string; readonly otp: string },
  ): Observable<DiiaDeepLink> {
    // A code matters only outside sales. If one is passed for a sale, it is dropped.
    if (!isSale(flow)) return this.diia.getDiiaDeepLink(code);
    return this.diia.getDiiaDeepLinkForAnon(this.storage.get<string>(StorageKey.NEW_SALE_EXTERNAL_ID) ?? '');
  }
}
