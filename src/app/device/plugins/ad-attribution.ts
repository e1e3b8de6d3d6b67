import { InjectionToken, inject } from '@angular/core';
import { Environment } from '../../core/common/environment';
import { BRIDGE } from './bridge';

/** Tells the advertising service that something happened, by its name alone. */
export const AD_ATTRIBUTION = new InjectionToken('AD_ATTRIBUTION', {
  factory: () => {
    const isUsed = inject(BRIDGE).isPhone && !!Environment.adAttributionKey;
    let started: Promise<unknown> | undefined;
    return {
      async logEvent(event: { readonly eventName: string }): Promise<void> {
        if (!isUsed) return;
        const { AppsFlyer } = await import('appsflyer-capacitor-plugin');
        started ??= AppsFlyer.initSDK({
          devKey: Environment.adAttributionKey,
          appID: Environment.iosStoreId,
        });
        await started;
        await AppsFlyer.logEvent(event);
      },
    };
  },
});
