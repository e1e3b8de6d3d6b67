import { InjectionToken } from '@angular/core';
import { nativePlugin } from './lazy-plugin';

export interface EsimAnswer {
  readonly eSim: boolean;
  readonly error?: string;
  /** A profile was installed. */
  readonly success?: boolean;
}

/** Installs an eSIM on the phone. */
export interface Esim {
  isEnabled(): Promise<EsimAnswer>;
  /** Fails with an error whose `code` is the name of the phone's reason. */
  eSimAdd(profile: { activationCode: string }): Promise<EsimAnswer>;
}

/** The activation code is worth a phone number, so it is not logged. */
const EsimWeb: Esim = {
  isEnabled: async () => ({ eSim: true, error: 'web' }),
  eSimAdd: async () => ({ eSim: true, error: 'web' }),
};

export const ESIM = new InjectionToken('ESIM', {
  factory: () => nativePlugin<Esim>('EsimPlugin', () => EsimWeb),
});
