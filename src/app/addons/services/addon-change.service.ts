import { Service, inject } from '@angular/core';
import { Observable, map, tap } from 'rxjs';
import { EventStatusService } from '../../core/account/event-status.service';
import { StorageService } from '../../core/storage/storage.service';
import { ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { ConfirmationKind, ModalRole } from '../../core/tables/modal-role';
import { ServiceOrderField } from '../../core/tables/service-order';
import { DoubleDataSimService } from '../../sim/services/double-data-sim.service';
import { AddonChange } from '../tables/addon-change';
import { AcceptanceAdditions } from './acceptance-request';
import { AddonsPresentationService } from './addons-presentation.service';
import { ConfirmationService } from './confirmation.service';

const ROAMING_MIRROR_COUNTER = 'ROAMING_MIRROR_COUNTER';

/** How the last drawer of a change was closed. */
export interface AddonChangeResult {
  /** The middleware has accepted the order. */
  readonly isOrdered: boolean;
  /** The page of the eSIM has to open now. */
  readonly isESim: boolean;
}

/** Switches an add-on on or off: checks, the final question, and the order itself. */
@Service()
export class AddonChangeService {
  private readonly addons = inject(AddonsPresentationService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly eventStatus = inject(EventStatusService);
  private readonly secondSim = inject(DoubleDataSimService);
  private readonly storage = inject(StorageService);

  change(change: AddonChange, additions: AcceptanceAdditions): Observable<AddonChangeResult> {
    const { addon, isUltraActivation, isReactivation } = change;
    const isDeactivation = this.addons.buildChangeServiceParams(change).state === ServiceOrderField.REMOVE;
    let isOrdered = false;
    const onAccepted = () => {
      this.storage.remove(ROAMING_MIRROR_COUNTER);
      // the reminder to order this add-on has done its work
      this.addons.removeLocalNotificationService(addon).subscribe();
    };
    const carryOut = (closed$: Observable<unknown> | undefined, product: AddonItem) => {
      this.eventStatus.analyticsParams = { addons_name: addon.name, code: addon.id };
      // somebody else may have switched the add-on on since it was shown
      const isAnew = isActive(product) && !isActive(addon);
      const order = isAnew ? { addon: product, isReactivation: true } : change;
      return this.addons
        .changeService(this.addons.buildChangeServiceParams(order), product, { closed$, onAccepted })
        .pipe(tap((isAccepted) => (isOrdered = isAccepted)));
    };
    // a suspended add-on still has its second SIM card, and needs no new number
    const specificService = isUltraActivation || isReactivation ? undefined : additions.specificService;
    const flags = { ...additions, specificService, isDeactivation };
    const isSecondSim = this.secondSim.isDoubleDataSim(specificService);
    const order = isSecondSim
      ? (closed$: Observable<unknown> | undefined) => this.secondSim.switchOff(addon.id, closed$)
      : carryOut;
    const product = isReactivation ? orderedAnew(addon) : addon;
    return this.confirmation
      .handleAcceptance(product, ConfirmationKind.ADD_ONS, flags, order, (shown: AddonItem) =>
        this.addons.renew(shown),
      )
      .pipe(map((result) => ({ isOrdered, isESim: result?.event === ModalRole.SKIP })));
  }
}

function isActive({ qualificationItemResult }: AddonItem): boolean {
  return qualificationItemResult === ServiceState.ACTIVE;
}

/** Renewing an add-on before its end costs the first price, not the regular one. */
function orderedAnew(addon: AddonItem): AddonItem {
  const { productCharacteristics } = addon;
  return { ...addon, productCharacteristics: { ...productCharacteristics, isAllowedToActivate: true } };
}
