import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

/** The phone's own client: no cross-origin rules, and every header goes out. */
export const NATIVE_HTTP = new InjectionToken('NATIVE_HTTP', {
  factory: () => lazyPlugin(() => import('@capacitor/core'), 'CapacitorHttp'),
});
