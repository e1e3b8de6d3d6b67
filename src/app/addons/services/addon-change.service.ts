import { Service, inject } from '@angular/core';
import { Observable, map, tap } from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { StorageService } from '../../core/storage/storage.service';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { ServiceOrderField } from '../../core/tables/service-order';
import { AddonChange } from '../tables/addon-change';
import { AcceptanceAdditions } from './acceptance-request';
import { AddonsPresentationService } from './addons-presentation.service';
import { ConfirmationService } from './confirmation.service';

const ROAMING_MIRROR_COUNTER = 'ROAMING_MIRROR_COUNTER';

/** How the last drawer of a change was closed. */
export interface AddonChangeResult {
  /** The middleware has accepted the order. */
  readonly isOrdered: boolean;
  /** The page of the eSIM takes over. */
  readonly isESim: boolean;
}

/** Switches an add-on on or off: checks, the final question, and the order itself. */
@Service()
export class AddonChangeService {
  private readonly addons = inject(AddonsPresentationService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly eventStatus = inject(EventStatusService);
  private readonly storage = inject(StorageService);

  change(change: AddonChange, additions: AcceptanceAdditions): Observable<AddonChangeResult> {
    const { addon } = change;
    const params = this.addons.buildChangeServiceParams(change);
    const isDeactivation = params.state === ServiceOrderField.REMOVE;
    let isOrdered = false;
    const carryOut = () => {
      this.eventStatus.analyticsParams = { addons_name: addon.name, code: addon.id };
      return this.addons.changeService(params).pipe(
        tap(() => {
          isOrdered = true;
          this.storage.remove(ROAMING_MIRROR_COUNTER);
          // what it reminded of has been dealt with
          this.addons.removeLocalNotificationService(addon).subscribe();
        }),
        map(() => true),
      );
    };
    return this.confirmation
      .handleAcceptance(addon, ConfirmationKind.ADD_ONS, { ...additions, isDeactivation }, carryOut)
      .pipe(map((result) => ({ isOrdered, isESim: result?.event === ModalRole.SKIP })));
  }
}
