import { InjectionToken } from '@angular/core';
import { lazyPlugin } from './lazy-plugin';

/** The keychain or keystore of the phone. */
export const SECURE_STORAGE = new InjectionToken('SECURE_STORAGE', {
  factory: () => lazyPlugin(() => import('@aparajita/capacitor-secure-storage'), 'SecureStorage'),
});
