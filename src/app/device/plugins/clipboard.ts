/*
 * Provides the Capacitor clipboard, whose code is loaded when an operation is first called.
 */
import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

export const CLIPBOARD = new InjectionToken('CLIPBOARD', {
  factory: () => lazyPlugin(() => import('@capacitor/clipboard'), 'Clipboard'),
});
