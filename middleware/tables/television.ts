import type { Text } from './text.ts';

/** A TV tariff, paid for by the month. */
export interface TelevisionTariff {
  readonly id: string;
  readonly name: string;
  readonly price: number;
  /** For how many days a new subscriber pays nothing. */
  readonly trial?: number;
  readonly label?: Text;
  readonly channels: number;
  readonly films: number;
  readonly screens: number;
  readonly hasLibrary?: boolean;
}

export type TelevisionState = 'TRIAL' | 'ACTIVE' | 'SUSPENDED' | 'DEACTIVATED';

export interface TelevisionSubscription {
  readonly tariff: string;
  state: TelevisionState;
  /** The end of the period that is paid for, or free. */
  end: string;
}
