/*
 * Provides the Capacitor device plugin, loaded with the first call.
 */
import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

export const DEVICE = new InjectionToken('DEVICE', {
  factory: () => lazyPlugin(() => import('@capacitor/device'), 'Device'),
});
