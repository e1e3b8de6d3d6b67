/*
 * Opens a store page by the way that fits the platform: a store address on iOS, the update plugin
 * on other phones, and the web page of Google Play elsewhere. Callers get no result, as failures
 * end in a console warning.
 */
import { Service, inject } from '@angular/core';
import { Environment } from '../core/common/environment';
import { APP_LAUNCHER } from './plugins/app-launcher';
import { APP_UPDATE } from './plugins/app-update';
import { BRIDGE } from './plugins/bridge';
import { BROWSER } from './plugins/browser';

/** The pages of apps in the phone's store. */
@Service()
export class MarketService {
  private readonly bridge = inject(BRIDGE);
  private readonly launcher = inject(APP_LAUNCHER);
  private readonly update = inject(APP_UPDATE);
  private readonly browser = inject(BROWSER);

  /** Opens the page of the app with this store id, or of this app. */
  handleMarketOpening(id?: string): void {
    this.open(id).catch((error: unknown) => console.warn('The store did not open', error));
  }

  /**
   * Only a missing id falls back to this app; an empty string is used as it is.
   */
  private async open(id?: string): Promise<void> {
    if (this.bridge.platform === 'ios') {
      // Encoded so that the id stays a single part of the path.
      const page = encodeURIComponent(id ?? Environment.iosStoreId);
      await this.launcher.openUrl({ url: `${Environment.iosStoreUrl}/${page}` });
      return;
    }
    const androidPackageName = id ?? Environment.androidStoreId;
    if (this.bridge.isPhone) {
      await this.update.openAppStore({ androidPackageName });
    } else {
      const page = encodeURIComponent(androidPackageName);
      await this.browser.open({ url: `https://play.google.com/store/apps/details?id=${page}` });
    }
  }
}
