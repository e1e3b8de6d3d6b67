import { Service, inject } from '@angular/core';
import { SessionService } from '../../core/session/session.service';
import { VerificationFlow } from '../../core/tables/product-order';
import { Routes } from '../../core/tables/routes';
import { NavigatorService } from '../../device/links/navigator.service';
import { VerificationMethod } from '../tables/person';
import { DiiaRequestsService } from './diia-requests.service';

const { personRegistration } = Routes.main.pages;
const { prpToPopMigration } = Routes.connections.pages;

/** Takes the subscriber back from Diia to what the document is for. */
@Service()
export class DiiaReturnService {
  private readonly navigator = inject(NavigatorService);
  private readonly requests = inject(DiiaRequestsService);
  private readonly session = inject(SessionService);

  /**
   * Any page of the web can open this link: it leads only to where a document is waited for. A sale stands where it was
   * left, also a guest's.
   */
  async follow(): Promise<void> {
    const flow = this.requests.returnFlow;
    const isMigration = flow === VerificationFlow.PRP_TO_POP_MIGRATION;
    if (!isMigration && flow !== VerificationFlow.NUMBER_REGISTRATION) return;
    if (!this.requests.idOf(flow)) return;
    await this.navigator.whenReady();
    // both are about the owner's number
    if (!this.session.isParentSession) return;
    await this.navigator.openFromHome(
      isMigration
        ? { url: prpToPopMigration.url, queryParams: { data: VerificationMethod.DIIA } }
        : { url: personRegistration.url },
    );
  }
}
