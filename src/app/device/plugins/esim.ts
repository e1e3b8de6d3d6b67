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

/** Stands in for the plugin in a browser. It logs no activation code, as that is worth a phone number. */
const EsimWeb: Esim = {
  isEnabled: async () => browserAnswer,
  eSimAdd: async () => browserAnswer,
};

/** Whether a browser has answered, which installs nothing. A phone may still be installing. */
export const isFromBrowser = ({ error }: EsimAnswer): boolean => error === browserAnswer.error;

export const ESIM = new InjectionToken('ESIM', {
  factory: () => nativePlugin<Esim>('EsimPlugin', () => EsimWeb),
});
