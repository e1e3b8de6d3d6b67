/*
 * Opens the app's page in the phone's settings. In a browser the call resolves without doing
 * anything, and the plugin is not even loaded.
 */
import { InjectionToken, inject } from '@angular/core';
import { BRIDGE } from './bridge';

export const NATIVE_SETTINGS = new InjectionToken('NATIVE_SETTINGS', {
  factory: () => {
    const { isPhone } = inject(BRIDGE);
    return {
      /** The app's own page in the settings of the phone. */
      async openApp(): Promise<void> {
        if (!isPhone) return;
        const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings');
        // Both targets are given, and the plugin takes the one for its platform. The promise
        // doesn't tell whether the user changed a setting.
        await NativeSettings.open({
          optionAndroid: AndroidSettings.ApplicationDetails,
          optionIOS: IOSSettings.App,
        });
      },
    };
  },
});
