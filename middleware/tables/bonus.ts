import type { Text } from './text.ts';

/** Bonuses that were added or spent. */
export interface BonusChange {
  readonly at: string;
  readonly amount: number;
  readonly name: Text;
  readonly about?: Text;
  /** The code of the gift for which they were spent. */
  readonly gift?: string;
}

/** A code that was got for bonuses. */
export interface PromoCode {
  readonly gift: string;
  readonly code: string;
  /** Until when the code is valid; some codes have no end. */
  readonly until?: string;
}
