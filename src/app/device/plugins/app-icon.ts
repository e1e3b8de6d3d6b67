import { InjectionToken } from '@angular/core';
import type { AppIconPlugin } from '@capacitor-community/app-icon';
import { nativePlugin } from './lazy-plugin';

/** The icon on the phone's home screen. */
export const APP_ICON = new InjectionToken('APP_ICON', {
  factory: () =>
    nativePlugin<AppIconPlugin>('AppIcon', () => ({
      isSupported: async () => ({ value: false }),
      getName: async () => ({ value: null }),
    })),
});
