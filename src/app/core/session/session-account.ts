/** What the owner's own number is called, as a translation key. Every other name was typed by people: it is no key. */
export const OWN_NUMBER = 'my-numbers.my-number';

/** Prepaid or postpaid. */
export const segment = { PRP: 'PRP', POP: 'POP' } as const;
export type Segment = (typeof segment)[keyof typeof segment];

/** A number of the account, as the screens hand it over; their display fields travel along. */
export interface SessionAccount {
  /** The number, however it is written; `msisdn` when absent. */
  id?: string;
  msisdn?: string;
  /** The access role that the number has in the account. */
  role?: string;
  accountNumber?: string;
  text?: string;
  avatar?: string;
  [field: string]: unknown;
}
