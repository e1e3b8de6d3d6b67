import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

/** The app itself: opened by a link, put aside, taken up again, left. */
export const APP = new InjectionToken('APP', {
  factory: () => lazyPlugin(() => import('@capacitor/app'), 'App'),
});
