import { LinkKey } from '../../core/tables/link-key';

/** With what a new number is welcomed. */
export interface GreetingParams {
  /** The key of the greeting's wording. */
  readonly initializer: LinkKey;
  /** Empty for a number that has joined a personal account with its contract. */
  readonly phoneNumber: string;
  /** The personal account that the number has joined. */
  readonly accountNumber: string;
  /** The buyer may add the number to the app. */
  readonly isMultiAvailable: boolean;
  /** An eSIM waits to be installed. */
  readonly isESim: boolean;
  /** To which the voucher of the eSIM was sent. */
  readonly email: string;
  /** Installs the eSIM. Belongs into no address and no log. */
  readonly activationCode: string;
}
