import type { Text } from './text.ts';

export interface Plan {
  readonly code: string;
  readonly name: Text;
  readonly schema: 'PRP' | 'POP';
  readonly price: number;
  /** For how many days, weeks or months the price is paid. */
  readonly recurring: { readonly unit: 'DAY' | 'WEEK' | 'MONTH'; readonly count: number };
  readonly gigabytes: number | 'Unlimited';
  readonly minutes: number;
  readonly messages: number;
  readonly roamingGigabytes: number;
  /** The price of the change to this plan, which is paid once. */
  readonly transferPrice: number;
  /** A lower price for the first periods. */
  readonly discount?: { readonly price: number; readonly periods: number };
  /** New customers cannot choose this plan. */
  readonly isForOwnCustomers?: boolean;
}
