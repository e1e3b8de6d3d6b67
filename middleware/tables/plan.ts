import type { Text } from './text.ts';

export interface Plan {
  readonly code: string;
  readonly name: Text;
  readonly schema: 'PRP' | 'POP';
  readonly price: number;
  /** The price is paid once for so many days, or monthly. */
  readonly recurring: { readonly unit: 'DAY' | 'WEEK' | 'MONTH'; readonly count: number };
  readonly gigabytes: number | 'Unlimited';
  readonly minutes: number;
  readonly messages: number;
  readonly roamingGigabytes: number;
  /** Paid once by whoever changes to it. */
  readonly transferPrice: number;
  /** Less is paid for so many periods. */
  readonly discount?: { readonly price: number; readonly periods: number };
  /** One that new customers can't choose. */
  readonly isForOwnCustomers?: boolean;
}
