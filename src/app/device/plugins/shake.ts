/*
 * Provides the shake detector: the native plugin on a phone, and one built on motion events in a
 * browser, imported when first needed.
 */
import { InjectionToken } from '@angular/core';
import type { CapacitorShakePlugin } from '@capgo/capacitor-shake';
import { nativePlugin } from './lazy-plugin';

/** Tells when the phone is shaken. */
export const SHAKE = new InjectionToken('SHAKE', {
  // The browser's half has addListener only; other operations, such as getPluginVersion, fail
  // there.
  factory: () =>
    nativePlugin<CapacitorShakePlugin>('CapacitorShake', () =>
      import('./browser/shake').then((module) => module.shake),
    ),
});
