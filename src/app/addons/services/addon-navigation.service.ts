import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { getAddonDetailsUrl } from '../../core/common/addon-details-url';
import { NavigationDataService } from '../../core/common/navigation-data.service';
import { AddonItem } from '../../core/tables/addon-item';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EntityDetailsType } from '../../device/analytics/tables/common-event';

/** Opens the page of an add-on. */
@Service()
export class AddonNavigationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly navigationData = inject(NavigationDataService);

  /** Opens the page with this add-on. After a reload the page finds it by the code in its address. */
  open(addon: AddonItem): void {
    const { id: code, name: title } = addon;
    const url = getAddonDetailsUrl(code);
    this.analytics.logEntityDetailsEvent({ title, code, type: EntityDetailsType.ADDONS });
    this.navigationData.set(url, addon);
    void this.navigation.navigateForward(url, { queryParams: { code } });
  }
}
