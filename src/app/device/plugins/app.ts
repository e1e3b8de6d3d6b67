import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

/** Tells when the app is opened by a link, put into the background or brought back, and can close it. */
export const APP = new InjectionToken('APP', {
  factory: () => lazyPlugin(() => import('@capacitor/app'), 'App'),
});
