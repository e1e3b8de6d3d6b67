import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { RecurrentKey } from '../../core/tables/payment';
import { Routes } from '../../core/tables/routes';
import { SettingKey } from '../../core/tables/setting-key';
import { StorageKey } from '../../core/tables/storage-key';
import { BRIDGE } from '../../device/plugins/bridge';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { slidePageTransition } from '../../kit/transitions/slide-page.transition';
import { AutoPaymentParam, AutoPaymentRule } from '../tables/auto-payment';
import { AutoPaymentDataService } from './auto-payment-data.service';

const { home, autoPayment } = Routes.main.pages;

/** Who may use automatic top-ups, and the ways to their pages; each begins with nothing chosen. */
@Service()
export class AutoPaymentPresentationService {
  private readonly bridge = inject(BRIDGE);
  private readonly catalog = inject(CatalogService);
  private readonly data = inject(AutoPaymentDataService);
  private readonly navigation = inject(NavController);
  private readonly storage = inject(StorageService);
  private readonly toaster = inject(ToasterService);

  get isAutoPaymentAvailable(): boolean {
    const { accountNumber, sessionMarketingCategoryKey: category } = this.data;
    const key =
      this.bridge.platform === 'ios'
        ? SettingKey.AUTO_PAYMENT_AVAILABLE_IOS
        : SettingKey.AUTO_PAYMENT_AVAILABLE_ANDROID;
    const excluded = String(this.catalog.settings()[SettingKey.AUTO_PAYMENT_DISABLED_MC] ?? '');
    const isExcluded = !!category && excluded.includes(category);
    return this.catalog.isFeatureAvailable(key) && !isExcluded && !accountNumber;
  }

  /** The operator is working on automatic top-ups, so a notice shows instead of the rules. */
  get isAutoPaymentTechScreen(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.AUTO_PAYMENT_TECH_SCREEN);
  }

  redirectToHome(): void {
    this.data.resetData();
    void this.navigation.navigateRoot(home.url, {
      animated: true,
      animation: homePageTransition,
      animationDirection: 'back',
    });
  }

  redirectToAutoPayment(): void {
    this.data.resetData();
    void this.navigation.navigateForward(autoPayment.url, { animation: slidePageTransition });
  }

  redirectToAutoPaymentDetails(param: AutoPaymentParam, rule: AutoPaymentRule): void {
    this.data.resetData();
    this.data.selectedAutoPaymentParam = param;
    this.data.selectedAutoPaymentRule = rule;
    void this.navigation.navigateForward(autoPayment.pages.details.url, { animation: slidePageTransition });
  }

  /** Stores the id of the wallet that can be charged again, unless it belongs to somebody else. */
  rememberWallet([first]: readonly AutoPaymentParam[]): void {
    const { id } = first?.paymentMethod ?? {};
    const isOwn = first?.portalAccount?.isOwner !== false;
    if (isOwn && id?.includes(RecurrentKey.RECURRENT_ID)) this.storage.set(StorageKey.DIGITAL_WALLET_ID, id);
    else this.storage.remove(StorageKey.DIGITAL_WALLET_ID);
  }

  initToaster(content: string, type = ToasterType.NEUTRAL): void {
    this.toaster.init({ type, content, isAnimated: true });
  }
}
