/*
 * Provides the Capacitor network plugin, loaded with the first call.
 */
import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

export const NETWORK = new InjectionToken('NETWORK', {
  factory: () => lazyPlugin(() => import('@capacitor/network'), 'Network'),
});
