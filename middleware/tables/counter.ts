import type { Text } from './text.ts';

/** An allowance: gigabytes, minutes or messages. One of the kind "SHAPING" is a limit of the speed. */
export interface Counter {
  readonly kind: 'INTERNET' | 'SHAPING' | 'MINUTE' | 'SMS/MMS';
  readonly name: Text;
  readonly zones: readonly ('HOME' | 'REGION' | 'ABROAD' | 'ROAMING')[];
  readonly unit: 'GB' | 'MB' | 'MINUTE' | 'SMS/MMS' | 'Mbps';
  left: number | 'Unlimited';
  readonly of: number | 'Unlimited';
  /** Code of the add-on that it belongs to. */
  readonly addon?: string;
}
