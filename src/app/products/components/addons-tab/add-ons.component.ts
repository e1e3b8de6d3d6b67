/*
 * Derives the list of active add-ons from the response that a parent hands in, and sends taps on
 * to other pages. Loading and failure are inputs too, so the class requests nothing itself. A tap
 * on an add-on leads to its details, except for an eSIM add-on while a reservation id is stored:
 * that goes straight to the eSIM page.
 */
import { Component, computed, inject, input } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AddonNavigationService } from '../../../addons/services/addon-navigation.service';
import { ESimMemoryService } from '../../../core/account/e-sim-memory.service';
import { AddonItem } from '../../../core/tables/addon-item';
import { AddonServices } from '../../../core/tables/addon-services';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { StorageKey } from '../../../core/tables/storage-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { AddonsEvent } from '../../../device/analytics/tables/addons-event';
import { ThemeService } from '../../../device/appearance/theme.service';
import { RkBadgeType } from '../../../kit/button/rk-badge-type';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RkLinkCardComponent } from '../../../kit/link-card/rk-link-card.component';
import { AddonBadgeTypePipe } from '../../../shell/addon-details/addon-badge-type.pipe';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { isESimAddon } from '../../../sim/tables/sim-product-code';
import { sortOwnAddons } from '../../services/own-addons';

/** The add-ons that the active number has: those that were suspended, and those in use. */
@Component({
  selector: 'app-add-ons',
  imports: [
    AddonBadgeTypePipe,
    ContentTechErrorComponent,
    RkButtonComponent,
    RkEmptyPageComponent,
    RkLinkCardComponent,
    TranslatePipe,
  ],
  templateUrl: './add-ons.component.html',
  styles: `
    :host {
      display: grid;
      gap: var(--space-12);
      padding: var(--space-16);
    }
    h2 {
      margin-top: var(--space-12);
      font: var(--type-heading);
    }
    h3 {
      color: var(--color-text-muted);
      font: var(--type-body);
    }
  `,
})
export class AddOnsComponent {
  /** The number's add-ons; null while they load. */
  readonly addons = input<AddonServices | null>(null);
  /** The add-ons could not be loaded. */
  readonly isFailed = input(false);

  private readonly analytics = inject(AnalyticsService);
  private readonly details = inject(AddonNavigationService);
  private readonly navigation = inject(NavController);
  private readonly eSim = inject(ESimMemoryService);
  private readonly translate = inject(TranslateService);

  protected readonly isDarkTheme = inject(ThemeService).isDarkTheme;
  protected readonly request = MwProfile.SERVICES;
  protected readonly suspended = RkBadgeType.PRIMARY;
  /**
   * Null add-ons and a response without `myServices` both give an empty list here. Loading and
   * having none can therefore only be told apart by `addons` itself.
   */
  protected readonly active = computed(() => sortOwnAddons(this.addons()?.myServices ?? []));

  protected openCatalogue(): void {
    this.analytics.logEvent(AddonsEvent.BUY_NEW);
    void this.navigation.navigateForward(Routes.main.pages.addons.url);
  }

  protected open(addon: AddonItem): void {
    // the change to an eSIM was begun already, and goes on there
    if (isESimAddon(addon.id) && this.eSim.get(StorageKey.E_SIM_RESERVE_ID)) {
      // Leaves before the analytics call below, so OPEN_DETAILS_ACTIVATED is logged only when
      // details are really opened. An eSIM add-on with a missing or empty stored id takes the
      // normal way.
      void this.navigation.navigateForward(Routes.main.pages.addons.pages.esim.url);
      return;
    }
    this.analytics.logEvent(AddonsEvent.OPEN_DETAILS_ACTIVATED, { addons_name: addon.name, code: addon.id });
    this.details.open(addon);
  }

  /** The badge of an add-on. `endDate` is a text already; the others are translation keys. */
  protected badge({ label, process, endDate }: AddonItem): string {
    // With `||`, an empty label counts as missing and gives way to `process`. For example, label
    // '' with process 'a.b' shows the translation of 'a.b'; if both are empty, `endDate` is
    // returned as it is, without a lookup.
    const key = label || process;
    return key ? this.translate.instant(key) : endDate;
  }
}
