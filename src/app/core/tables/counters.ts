/** Where an allowance can be used. */
export const CounterZone = { HOME: 'home', ROAMING: 'roaming', ABROAD: 'abroad', REGION: 'region' } as const;
export type CounterZone = (typeof CounterZone)[keyof typeof CounterZone];

export enum CounterCategory {
  SHAPING = 'SHAPING',
  INTERNET = 'INTERNET',
  BALANCE = 'BALANCE',
  MINUTE = 'MINUTE',
  ROAMING = 'ROAMING',
  SMS = 'SMS/MMS',
}

/** The main and the additional money. */
export const BalanceBucket = { MMA: 'MMA', AMA: 'AMA' } as const;
export type BalanceBucket = (typeof BalanceBucket)[keyof typeof BalanceBucket];

/** How an amount without limit is written, and from which amount data counts as unlimited. */
export const CounterUnlimited = { UNLIMITED: 'Unlimited', UNLIMITED_VALUE: 100_000 } as const;

export enum CounterTitleKey {
  INTERNET = 'allowances.counters.title.internet',
  CALLS = 'allowances.counters.title.minute',
  SMS = 'allowances.counters.title.sms/mms',
}

export const CounterUnit = { GB: 'GB', MB: 'MB', MINUTE: 'MINUTE', SMS: 'SMS/MMS' } as const;
export type CounterUnit = (typeof CounterUnit)[keyof typeof CounterUnit];

export interface CounterAmount {
  /** A number, also written as text, or "Unlimited". */
  readonly amount: number | string;
  readonly units: string;
}

/** Money or an allowance of a number, as the middleware keeps it. */
export interface AllowanceBucket {
  /** The name by which add-ons refer to the counter. */
  readonly bucketType: string;
  readonly categoryType: string;
  /** One `CounterZone`, or another text; money has none. */
  readonly zone?: string;
  readonly priority?: number;
  readonly isPrimary?: boolean;
  readonly remainingValue: CounterAmount;
  readonly maximumAmount?: number;
  /** What is left, in percent. */
  readonly unusedPercent?: number;
  readonly displayMaximum?: boolean;
  readonly validFor?: { readonly endDateTime?: string };
  /** Title of a data counter; the others have a `description`. */
  readonly name?: string;
  readonly description?: string;
  readonly direction?: readonly string[];
}

/** The counters of one category in one zone. The figures are those of the first of them. */
export interface CounterCategoryGroup extends Pick<
  AllowanceBucket,
  'bucketType' | 'maximumAmount' | 'remainingValue' | 'displayMaximum'
> {
  readonly categoryType: string;
  readonly categoryIcon?: string;
  readonly items: readonly AllowanceBucket[];
  readonly percentage?: number;
}

export interface CounterZoneGroup {
  readonly zone: string;
  readonly zoneIcon?: string;
  readonly counters: readonly CounterCategoryGroup[];
}

/** A limit of the internet speed; active or not. */
export interface Shaping extends Partial<AllowanceBucket> {
  readonly isShapingActive: boolean;
}

/** All money and allowances of a number. */
export interface Allowances {
  readonly mainBalance: AllowanceBucket | null;
  readonly additionalBalance: AllowanceBucket | null;
  readonly shaping: Shaping;
  /** First those for home, then those for calls abroad; within a zone data, minutes, messages. */
  readonly counters: readonly AllowanceBucket[];
  /** The counters, grouped by zone for the screens. */
  readonly zones: readonly CounterZoneGroup[];
}
