import { Service, inject } from '@angular/core';
import { EMPTY, Observable, defer, map, merge, retry, switchMap, take } from 'rxjs';
import { RelatedPartyService } from '../../core/account/related-party.service';
import { SharedService } from '../../core/bus/shared.service';
import { DbService } from '../../core/storage/db.service';
import { ConfirmationProduct } from '../../core/tables/confirmation-step';
import { PatchOp } from '../../core/tables/customer';
import { ConfirmationKind } from '../../core/tables/modal-role';

/** Carries out what was confirmed in the drawer, or hands it to the page that asked. */
@Service()
export class ConfirmedOperationsService {
  private readonly db = inject(DbService);
  private readonly relatedParty = inject(RelatedPartyService);
  private readonly shared = inject(SharedService);

  /** Tells once whether it went well; nothing when there is nothing to do. */
  run(kind: ConfirmationKind | undefined, product: ConfirmationProduct = {}): Observable<boolean> {
    switch (kind) {
      case ConfirmationKind.CLEAR_CACHE:
        return this.handleClearDB();
      case ConfirmationKind.DELETE_NUMBER:
        return this.handleDeletion(product);
      case ConfirmationKind.PLAN:
        return this.handOver(() => this.shared.handleChangePlanEvent());
      case ConfirmationKind.RTM_PLAN:
        return this.handOver(() => this.shared.handleRtmPlanChanging(true));
      case ConfirmationKind.BLOCK_NUMBER:
        return this.handOver(() => this.shared.handleChangeBarringEvent());
      case ConfirmationKind.BONUS:
        return this.handOver(() => this.shared.setExchangeBonuses());
      case ConfirmationKind.ADD_ONS:
        return this.handOver(() => this.shared.setServiceAction(product));
      default:
        return EMPTY;
    }
  }

  /** Without a table no answer could be kept until the next start, so its creation gets a second try. */
  private handleClearDB(): Observable<boolean> {
    return this.db.dropTable().pipe(
      switchMap(() => this.db.createTable().pipe(retry(1))),
      map(() => true),
    );
  }

  private handleDeletion({ id = '' }: ConfirmationProduct): Observable<boolean> {
    return this.relatedParty.setPhoneData(PatchOp.REMOVE, { phone: id }).pipe(map(Boolean));
  }

  /** The page that listens does the work and reports. */
  private handOver(signal: () => void): Observable<boolean> {
    const signalled = defer(() => {
      signal();
      return EMPTY;
    });
    return merge(this.shared.getProcessFinishing(), signalled).pipe(take(1));
  }
}
