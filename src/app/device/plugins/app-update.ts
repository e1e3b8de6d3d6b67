import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

/** Updates from the store, without leaving the app where the store can do that. */
export const APP_UPDATE = new InjectionToken('APP_UPDATE', {
  factory: () => lazyPlugin(() => import('@capawesome/capacitor-app-update'), 'AppUpdate'),
});
