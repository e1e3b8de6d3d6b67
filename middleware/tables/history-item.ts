import type { Text } from './text.ts';

/** An entry in the history of a number: a call, a payment and the like. */
export interface HistoryItem {
  /** Kyiv time, without a zone: "2026-03-05T14:22:00". */
  readonly at: string;
  readonly type: 'CALL' | 'SMS' | 'INTERNET' | 'SERVICE' | 'OTHER';
  readonly name: Text;
  readonly category: Text;
  readonly amount: number;
  /** How much of the amount was paid from the additional balance. */
  readonly extraAmount?: number;
  readonly seconds?: number;
  /** The number at the other end. */
  readonly party?: string;
}
