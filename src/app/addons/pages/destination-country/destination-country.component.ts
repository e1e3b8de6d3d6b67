import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedService } from '../../../core/bus/shared.service';
import { groupByKey } from '../../../core/common/lists';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { CatalogService } from '../../../core/settings/catalog.service';
import { WordingService } from '../../../core/settings/wording.service';
import { AddonItem } from '../../../core/tables/addon-item';
import { AddonServices } from '../../../core/tables/addon-services';
import { ToolbarType } from '../../../core/tables/appearance';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { RoamingEvent } from '../../../device/analytics/tables/addons-event';
import { ThemeService } from '../../../device/appearance/theme.service';
import { RkCardComponent } from '../../../kit/card/rk-card.component';
import { DataIcon } from '../../../kit/icons/app-icons';
import { CallIcon, HomeIcon, InfoCircleIcon, SmsIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkLinkCardComponent } from '../../../kit/link-card/rk-link-card.component';
import { RkToasterComponent } from '../../../kit/toaster/rk-toaster.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { DestinationTariffComponent } from '../../components/destination-tariff/destination-tariff.component';
import { AddonNavigationService } from '../../services/addon-navigation.service';
import { AddonsPresentationService } from '../../services/addons-presentation.service';

const tariffRows = [
  {
    service: 'internetService',
    icon: 'data',
    title: 'products.add-ons.roaming.country.tariff.data',
    unit: 'mbyte',
  },
  {
    service: 'callService',
    icon: 'call',
    title: 'products.add-ons.roaming.country.tariff.calls',
    unit: 'minute',
  },
  { service: 'smsService', icon: 'sms', title: 'products.add-ons.roaming.country.tariff.sms', unit: 'ITEM' },
] as const;

/** What the phone costs in one country, what makes it cheaper, and who helps there. */
@Component({
  selector: 'app-destination-country',
  imports: [
    ContentTechErrorComponent,
    DestinationTariffComponent,
    PageComponent,
    RkCardComponent,
    RkIconComponent,
    RkLinkCardComponent,
    RkToasterComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './destination-country.component.html',
  styleUrl: './destination-country.component.scss',
})
export class DestinationCountryComponent {
  private readonly addons = inject(AddonsPresentationService);
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly details = inject(AddonNavigationService);
  private readonly navigation = inject(NavController);
  private readonly wording = inject(WordingService);

  protected readonly constants = inject(CatalogConstants);
  protected readonly isDarkTheme = inject(ThemeService).isDarkTheme;
  protected readonly profile = MwProfile.SERVICES;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  protected readonly country = toSignal(inject(SharedService).roamingCountry$, { requireSync: true });
  protected readonly services = signal<AddonServices | null>(null);
  protected readonly isFailed = signal(false);

  protected readonly notice = computed(() => this.catalog.links()[this.country()?.link ?? '']?.link);
  protected readonly tariffs = computed(() =>
    tariffRows.flatMap(({ service, icon, title, unit }) => {
      const tariff = this.country()?.[service];
      if (!Number(tariff?.unit)) return [];
      const description = tariff?.text && this.wording.findText(tariff.text);
      return {
        ...tariff,
        icon,
        title,
        unit,
        value: tariff?.unit,
        description,
      };
    }),
  );
  protected readonly activeAddons = computed(() => this.pick(this.services()?.myServices));
  protected readonly recommendedAddons = computed(() => this.pick(this.services()?.productOffering));

  constructor() {
    inject(IconRegistry).registerIcon([CallIcon, DataIcon, HomeIcon, InfoCircleIcon, SmsIcon]);
    this.addons.changed$.pipe(takeUntilDestroyed()).subscribe(() => this.getServices());
  }

  ionViewWillEnter(): void {
    if (this.country()) this.getServices();
    // after a reload the chosen country is not known any more
    else void this.navigation.navigateRoot(Routes.main.pages.addons.pages.destination.url);
  }

  protected getServices(): void {
    this.isFailed.set(false);
    this.addons.getServices().subscribe({
      next: (services) => (services ? this.services.set(services) : this.isFailed.set(!this.services())),
      error: () => this.isFailed.set(!this.services()),
    });
  }

  protected openRecommended(addon: AddonItem): void {
    this.analytics.logEvent(RoamingEvent.DETAILS_RECOMMENDED, { addons_name: addon.name });
    this.details.open(addon);
  }

  protected openActive(addon: AddonItem): void {
    this.details.open(addon);
  }

  protected onClickEmbassyPhone(phoneNumber: string): void {
    this.analytics.logEvent(RoamingEvent.PHONE_EMBASSY, { phoneNumber });
  }

  protected onClickSupportPhone(phoneNumber: string): void {
    this.analytics.logEvent(RoamingEvent.PHONE_SUPPORT, { phoneNumber: phoneNumber.replace(/\s/g, '') });
  }

  /** The add-ons in the order of the country's codes, without those whose texts are the same. */
  private pick(addons: readonly AddonItem[] = []): AddonItem[] {
    const codes = this.country()?.serviceCodes ?? [];
    const picked = codes.flatMap((code) => addons.filter(({ id }) => id === code));
    return groupByKey(picked, ({ templateId, id }) => templateId || id).map(([first]) => first);
  }
}
