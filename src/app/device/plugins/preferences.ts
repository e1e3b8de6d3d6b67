import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

/** The store that the app shares with the home-screen widgets. */
export const PREFERENCES = new InjectionToken('PREFERENCES', {
  factory: () => lazyPlugin(() => import('@capacitor/preferences'), 'Preferences'),
});
