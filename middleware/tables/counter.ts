import type { Text } from './text.ts';

/** An allowance of gigabytes, minutes or messages. The kind "SHAPING" slows the internet down. */
export interface Counter {
  readonly kind: 'INTERNET' | 'SHAPING' | 'MINUTE' | 'SMS/MMS';
  readonly name: Text;
  readonly zones: readonly ('HOME' | 'REGION' | 'ABROAD' | 'ROAMING')[];
  readonly unit: 'GB' | 'MB' | 'MINUTE' | 'SMS/MMS' | 'Mbps';
  left: number | 'Unlimited';
  readonly of: number | 'Unlimited';
  /** The code of the add-on that has brought the allowance. */
  readonly addon?: string;
}
