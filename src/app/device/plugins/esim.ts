import { InjectionToken } from '@angular/core';
import { nativePlugin } from './lazy-plugin';

export interface EsimAnswer {
  readonly eSim: boolean;
  readonly error?: string;
  /** True when a profile was installed. */
  readonly success?: boolean;
}

/** Installs an eSIM on the phone. */
export interface Esim {
  isEnabled(): Promise<EsimAnswer>;
  /** Fails with an error whose `code` is the name of the phone's reason. */
  eSimAdd(profile: { activationCode: string }): Promise<EsimAnswer>;
}

const browserAnswer: EsimAnswer = { eSim: true, error: 'web' };

/**
 * Stands in for the plugin in a browser. The activation code is not logged, as whoever has it has the phone
 * number.
 */
const EsimWeb: Esim = {
  isEnabled: async () => browserAnswer,
  eSimAdd: async () => browserAnswer,
};

/**
 * Whether the answer came from a browser, which installs nothing. A phone without success may still be
 * installing.
 */
export const isFromBrowser = ({ error }: EsimAnswer): boolean => error === browserAnswer.error;

export const ESIM = new InjectionToken('ESIM', {
  factory: () => nativePlugin<Esim>('EsimPlugin', () => EsimWeb),
});
