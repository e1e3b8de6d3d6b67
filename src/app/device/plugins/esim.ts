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

const browserAnswer: EsimAnswer = { eSim: true, error: 'web' };

/** The activation code is worth a phone number, so it is not logged. */
const EsimWeb: Esim = {
  isEnabled: async () => browserAnswer,
  eSimAdd: async () => browserAnswer,
};

/** Nothing was or will be installed; a phone that only reports no success may still be at it. */
export const isFromBrowser = ({ error }: EsimAnswer): boolean => error === browserAnswer.error;

export const ESIM = new InjectionToken('ESIM', {
  factory: () => nativePlugin<Esim>('EsimPlugin', () => EsimWeb),
});
