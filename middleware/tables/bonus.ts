import type { Text } from './text.ts';

/** Bonuses that came or went. */
export interface BonusChange {
  readonly at: string;
  readonly amount: number;
  readonly name: Text;
  readonly about?: Text;
  /** Code of the gift that they were exchanged for. */
  readonly gift?: string;
}

/** A code that was got for bonuses. */
export interface PromoCode {
  readonly gift: string;
  readonly code: string;
  /** Some can be used for ever. */
  readonly until?: string;
}
