import { AccessType } from '../tables/related-party';

/** A number of the account. */
export interface RelatedPartyEntry {
  /**
   * The phone number with its country code; without it for an active number that the account does not list.
   */
  readonly id: string;
  /** What its owner calls it. */
  readonly text?: string;
  readonly imageUrl?: string;
  readonly role?: AccessType | '';
  /** A data URL, for screens that draw the list. */
  readonly avatar?: string;
}

/** The number that signed in, and the numbers that it may look at. */
export interface RelatedPartyRecord {
  readonly id: string;
  readonly relatedParty?: readonly RelatedPartyEntry[] | null;
  readonly [field: string]: unknown;
}

/** What is to be done with a number of the account. */
export interface PhoneDataParams {
  /** The phone number, however it is written. */
  readonly phone: string;
  readonly name?: string;
  /** A new number is proved by an SMS code or by its PUK. */
  readonly otp?: string | false;
  readonly puk?: string | false;
  readonly type?: 'otp' | 'puk';
}
