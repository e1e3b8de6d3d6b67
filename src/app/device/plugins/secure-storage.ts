/*
 * Provides storage for secrets on phones that have the native plugin. Where it is missing, every
 * operation rejects, and the package isn't loaded.
 */
import { InjectionToken, inject } from '@angular/core';
import { BRIDGE } from './bridge';
import { guardedPlugin } from './lazy-plugin';

/** The keychain or keystore of the phone. */
export const SECURE_STORAGE = new InjectionToken('SECURE_STORAGE', {
  // The bridge is asked once, when the token is first injected, and the answer holds for as long
  // as the injector lives.
  factory: () =>
    guardedPlugin(
      inject(BRIDGE).isPluginAvailable('SecureStorage'),
      () => import('@aparajita/capacitor-secure-storage'),
      'SecureStorage',
    ),
});
