import { Service, inject } from '@angular/core';
import { SessionService } from '../../core/session/session.service';
import { VerificationFlow } from '../../core/tables/product-order';
import { Routes } from '../../core/tables/routes';
import { NavigatorService } from '../../device/links/navigator.service';
import { VerificationMethod } from '../tables/person';
import { DiiaRequestsService } from './diia-requests.service';

const { personRegistration } = Routes.main.pages;
const { prpToPopMigration } = Routes.connections.pages;

/** Leads the subscriber back from Diia to the flow that needs the document. */
@Service()
export class DiiaReturnService {
  private readonly navigator = inject(NavigatorService);
  private readonly requests = inject(DiiaRequestsService);
  private readonly session = inject(SessionService);

  /**
   * Any web page can open this link, so it only leads to a flow that waits for a document. A sale needs no
   * link: it is still where it was left, also for a guest.
   */
  async follow(): Promise<void> {
    const flow = this.requests.returnFlow;
    const isMigration = flow === VerificationFlow.PRP_TO_POP_MIGRATION;
    if (!isMigration && flow !== VerificationFlow.NUMBER_REGISTRATION) return;
    if (!this.requests.idOf(flow)) return;
    await this.navigator.whenReady();
    // both flows are about the owner's number, and another one may be in use
    if (!this.session.isParentSession) return;
    await this.navigator.openFromHome(
      isMigration
        ? { url: prpToPopMigration.url, queryParams: { data: VerificationMethod.DIIA } }
        : { url: personRegistration.url },
    );
  }
}
