/** What the operator knows about one phone number. */
export interface Subscriber {
  /** Nine digits, without the country code. */
  readonly number: string;
  name: string;
  readonly puk: string;
  /** Prepaid or postpaid. */
  schema: 'PRP' | 'POP';
  category: { readonly key: string; readonly name: string };
  role: Role;
  mainMoney: number;
  extraMoney: number;
  counters: Counter[];
  /** Names of the barrings that lie on the number. */
  barrings: string[];
  /** The other numbers that this subscriber manages from the app. */
  linked: LinkedNumber[];
  /** SHA3-256 of the PIN of the app, when one is set. */
  pin?: string;
  /** Pictures by key, as base64 text. */
  readonly pictures: Record<string, string>;
  /** Reference of the push token by device. */
  readonly pushTokens: Record<string, string>;
}

export type Role =
  | 'Holding Administrator'
  | 'Contract Administrator'
  | 'PA Administrator'
  | 'Number Administrator'
  | 'User'
  | 'No access to My Tarnello';

export interface LinkedNumber {
  readonly number: string;
  text: string;
  imageUrl: string;
  readonly access: 'MA' | 'PA' | 'CORP';
}

/** An allowance of the plan: gigabytes, minutes or messages. */
export interface Counter {
  readonly kind: 'INTERNET' | 'SHAPING' | 'MINUTE' | 'SMS/MMS';
  readonly name: string;
  readonly zones: readonly ('HOME' | 'ABROAD' | 'ROAMING')[];
  readonly unit: 'GB' | 'MB' | 'MINUTE' | 'SMS/MMS';
  left: number | 'Unlimited';
  readonly of: number | 'Unlimited';
}

/** The last nine digits, however the number is written. */
export function national(number: string): string {
  return number.replace(/\D/g, '').slice(-9);
}

/** The number as it travels between the app and the middleware. */
export function international(number: string): string {
  return `380${national(number)}`;
}
