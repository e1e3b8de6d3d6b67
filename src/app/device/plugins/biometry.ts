import { InjectionToken, inject } from '@angular/core';
import type { AuthenticateOptions } from '@aparajita/capacitor-biometric-auth';
import { BRIDGE } from './bridge';
import { guardedPlugin, lazyPlugin } from './lazy-plugin';

/** The phone's finger or face check. */
export interface Biometry {
  /** `biometryType` and `code` are the plugin's own names; `code` says why it is not available. */
  checkBiometry(): Promise<{ isAvailable: boolean; biometryType: number; code: string }>;
  /** Fails with an error whose `code` is the plugin's name for the reason. */
  authenticate(options: AuthenticateOptions): Promise<void>;
}

export const BIOMETRY = new InjectionToken('BIOMETRY', {
  factory: (): Biometry => {
    const bridge = inject(BRIDGE);
    if (!bridge.isPhone) return lazyPlugin(() => import('./browser/biometry'), 'biometry');
    return guardedPlugin(
      bridge.isPluginAvailable('BiometricAuthNative'),
      () => import('@aparajita/capacitor-biometric-auth'),
      'BiometricAuth',
    );
  },
});
