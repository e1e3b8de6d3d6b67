import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

/** Hands an address to the phone, which opens the app that it belongs to. */
export const APP_LAUNCHER = new InjectionToken('APP_LAUNCHER', {
  factory: () => lazyPlugin(() => import('@capacitor/app-launcher'), 'AppLauncher'),
});
