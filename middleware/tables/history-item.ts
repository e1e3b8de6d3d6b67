import type { Text } from './text.ts';

/** Something that a number has done, paid for or been paid. */
export interface HistoryItem {
  /** Kyiv time, without a zone: "2026-03-05T14:22:00". */
  readonly at: string;
  readonly type: 'CALL' | 'SMS' | 'INTERNET' | 'SERVICE' | 'OTHER';
  readonly name: Text;
  readonly category: Text;
  readonly amount: number;
  /** How much of it the additional balance has paid. */
  readonly extraAmount?: number;
  readonly seconds?: number;
  /** The number at the other end. */
  readonly party?: string;
}
