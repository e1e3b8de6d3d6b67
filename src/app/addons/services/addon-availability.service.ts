/*
 * Drops from a list of add-ons those whose code is barred for the current session.
 * checkIndividualAvailability() gathers the barred codes from the SIM rules, a catalog setting and
 * the registration check, then filters the list, with TV judged item by item. It works
 * synchronously on what the injected services hold at that moment, so refresh() has to complete
 * first for its answers to count.
 */
import { Service, inject } from '@angular/core';
import { Observable, catchError, forkJoin, map, of } from 'rxjs';
import { split } from '../../core/common/lists';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { PaymentSchema } from '../../core/tables/customer';
import { AccessType } from '../../core/tables/related-party';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { ESimService } from '../../sim/services/e-sim.service';
import { SimChangeService } from '../../sim/services/sim-change.service';
import { SimChangeProductCode } from '../../sim/tables/sim-product-code';
import { TarnelloTvServiceName } from '../tables/tarnello-tv';
import { TarnelloTvSubscriptionsService } from './tarnello-tv-subscriptions.service';

const { PRP, POP, PRP_E_SIM, POP_E_SIM } = SimChangeProductCode;
const eSims: readonly string[] = [PRP_E_SIM, POP_E_SIM];
const plasticSims: readonly string[] = [PRP, POP];
const allSims = [...plasticSims, ...eSims];

const REGISTRATION = 'PRPDIIASIM';
const REGISTERED = 'REGISTERED';

/** Leaves out the add-ons that the subscriber cannot use here. */
@Service()
export class AddonAvailabilityService {
  private readonly catalog = inject(CatalogService);
  private readonly eSim = inject(ESimService);
  private readonly session = inject(SessionService);
  private readonly simChange = inject(SimChangeService);
  private readonly storage = inject(StorageService);
  private readonly tv = inject(TarnelloTvSubscriptionsService);

  /**
   * Loads what decides which add-ons are shown. If the phone or the TV service does not answer, there is no
   * eSIM or TV.
   */
  refresh(): Observable<void> {
    // Without this, one failed request would make forkJoin fail as a whole. The answers are
    // dropped here; the checks below read isESimAvailable, isTarnelloTvAvailable and
    // isTarnelloTvActive from the services instead.
    const none = catchError(() => of(null));
    return forkJoin([this.eSim.isEnabled().pipe(none), this.tv.getTarnelloTvSubscriptions().pipe(none)]).pipe(
      map(() => undefined),
    );
  }

  checkIndividualAvailability(addons: readonly AddonItem[]): AddonItem[] {
    // A code may come from several sources; the set makes repeats harmless.
    const hidden = new Set([
      ...this.hiddenSims(),
      ...split(this.setting(SettingKey.DISABLED_SERVICES)),
      ...(this.isRegistrationPossible() ? [] : [REGISTRATION]),
    ]);
    return addons.filter((addon) => !hidden.has(addon.id) && !this.isHiddenTv(addon));
  }

  /**
   * Answers with the SIM codes to hide: none, the eSIMs, or all four. With isAllowedForPA the
   * category and the setting decide; otherwise only a parent session that was not opened with a
   * PUK sees any SIM.
   */
  private hiddenSims(): readonly string[] {
    const isBusinessNumber =
      this.session.getSegment() === PaymentSchema.POP && this.session.getAccessType() === AccessType.PA;
    // Only the text 'false' switches eSIMs off. A missing setting reads as '' and leaves them on.
    const isSwitchedOff = this.setting(SettingKey.E_SIM_SHOW_IN_APP) === 'false';
    const withoutESim = !this.eSim.isESimAvailable || isBusinessNumber || isSwitchedOff ? eSims : [];
    if (this.simChange.isAllowedForPA) {
      if (!this.isOpenToCategory()) return allSims;
      return isSwitchedOff ? allSims : withoutESim;
    }
    const isOwnerHere = this.session.isParentSession && !this.storage.get(StorageKey.LOGIN_WITH_PUK);
    return isOwnerHere ? withoutESim : allSims;
  }

  /** Contracts may exchange a SIM only in the marketing categories that the operator lists, if any. */
  private isOpenToCategory(): boolean {
    // An empty list sets no limit, and sessions without isParenPOP are not checked against it.
    const categories = split(this.setting(SettingKey.SIM_CHANGE_MARKETING_CATEGORIES));
    if (!this.session.isParenPOP || !categories.length) return true;
    return categories.includes(this.session.getSessionMarketingCategoryKey() ?? '');
  }

  /** Whether to leave out TV: numbers that have it are not offered it again. */
  private isHiddenTv({ id, qualificationItemResult }: AddonItem): boolean {
    if (id !== TarnelloTvServiceName.TARNELLO_TV) return false;
    if (!this.tv.isTarnelloTvAvailable) return true;
    // Only the QUALIFIED offer goes. An item in another state, such as ACTIVE, stays in the list.
    return this.tv.isTarnelloTvActive && qualificationItemResult === ServiceState.QUALIFIED;
  }

  /**
   * All three conditions must hold, or the registration code is hidden. Any stored value other
   * than REGISTERED counts as not registered.
   */
  private isRegistrationPossible(): boolean {
    return (
      this.session.isParentSession &&
      this.catalog.isFeatureAvailable(SettingKey.SERVICE_DIIA_TURN_ON) &&
      this.storage.get(StorageKey.IS_NUMBER_REGISTERED) !== REGISTERED
    );
  }

  /**
   * Turns every setting into text, so a boolean false also equals 'false', and null or undefined
   * becomes ''.
   */
  private setting(key: SettingKey): string {
    return String(this.catalog.settings()[key] ?? '');
  }
}
