import { Service, inject } from '@angular/core';
import { split } from '../../core/common/lists';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { ServiceGroup, ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { SettingKey } from '../../core/tables/setting-key';

/** Blocks the internet abroad, so it is not listed among the add-ons for a journey. */
const ROAMING_INTERNET_STOP = 'POPGPRSBARROAM';

/** Knows the add-ons for travelling, and what stops the internet abroad. */
@Service()
export class AddonRoamingService {
  private readonly catalog = inject(CatalogService);
  private readonly session = inject(SessionService);

  /** Whether the add-on ends the block of the internet abroad. */
  isRoamingInternetAddon(code: string): boolean {
    return this.codes(SettingKey.DEACTIVATE_ROAMING_INTERNET_BARRING).includes(code);
  }

  get roamingInternetBarringCodeBySegment(): string {
    const [prepaid = '', postpaid = ''] = this.codes(SettingKey.ROAMING_INTERNET_BARRING_CODES);
    return this.session.isPOP ? postpaid : prepaid;
  }

  /** The active add-ons for travelling, without those whose codes are in `excludedCodes`. */
  getActiveRoamingAddons({ myServices }: AddonServices, excludedCodes = ''): AddonItem[] {
    return myServices.filter(
      ({ id, category, qualificationItemResult }) =>
        category?.type === ServiceGroup.ROAMING &&
        qualificationItemResult === ServiceState.ACTIVE &&
        id !== ROAMING_INTERNET_STOP &&
        !excludedCodes.includes(id),
    );
  }

  private codes(key: SettingKey): string[] {
    return split(String(this.catalog.settings()[key] ?? ''));
  }
}
