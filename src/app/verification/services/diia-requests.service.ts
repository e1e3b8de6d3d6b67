import { Service, inject } from '@angular/core';
import { readPrice } from '../../core/common/readers';
import { MINUTE_MS } from '../../core/common/times';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { VerificationFlow } from '../../core/tables/product-order';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { isSale } from './verification-host';

/** Minutes that a request is valid if the operator sets none: with 0 it would be repeated endlessly. */
const LIFETIME = 60;

/** The open request of each flow. */
type DiiaRequestIdState = Partial<
  Record<
    VerificationFlow,
    { readonly id: string; readonly expirationDate: string; readonly link?: string } | null
  >
>;

/** Stores the open requests to Diia, as phones often close this app while Diia is in front. */
@Service()
export class DiiaRequestsService {
  private readonly catalog = inject(CatalogService);
  private readonly storage = inject(StorageService);

  /** The flow to which the subscriber returns from Diia. */
  get returnFlow(): VerificationFlow {
    const stored = this.storage.get<string>(StorageKey.DIIA_PERSON_CONFIRMATION_REDIRECTION_FLOW);
    const { NUMBER_REGISTRATION } = VerificationFlow;
    return Object.values(VerificationFlow).find((flow) => flow === stored) ?? NUMBER_REGISTRATION;
  }

  set returnFlow(flow: VerificationFlow) {
    this.storage.set(StorageKey.DIIA_PERSON_CONFIRMATION_REDIRECTION_FLOW, flow);
  }

  /** The id of the flow's request; empty once it has expired. */
  idOf(flow: VerificationFlow): string {
    const request = this.state[flow];
    return request && Date.now() < Date.parse(request.expirationDate) ? request.id : '';
  }

  /** The address at which the document can be shared. */
  linkOf(flow: VerificationFlow): string {
    return (this.idOf(flow) && this.state[flow]?.link) || '';
  }

  keep(flow: VerificationFlow, id: string, link: string): void {
    const minutes = readPrice(this.catalog.settings()[SettingKey.DIIA_EXPIRATION_TIME]) || LIFETIME;
    const expirationDate = new Date(Date.now() + minutes * MINUTE_MS).toISOString();
    this.store({ [flow]: { id, expirationDate, link } });
  }

  forget(flow: VerificationFlow): void {
    this.store({ [flow]: null });
  }

  /** Forgets the requests of a sale that is over. Those of other flows stay. */
  forgetSales(): void {
    for (const flow of Object.values(VerificationFlow).filter(isSale)) {
      if (this.state[flow]) this.forget(flow);
    }
  }

  private get state(): DiiaRequestIdState {
    return this.storage.get<DiiaRequestIdState>(StorageKey.DIIA_REQUEST_ID) ?? {};
  }

  private store(changes: DiiaRequestIdState): void {
    this.storage.set(StorageKey.DIIA_REQUEST_ID, { ...this.state, ...changes });
  }
}
