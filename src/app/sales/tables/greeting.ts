import { LinkKey } from '../../core/tables/link-key';

/** What the greeting of a new number shows. */
export interface GreetingParams {
  /** The key of the greeting's wording. */
  readonly initializer: LinkKey;
  /** The number; empty if it has joined a personal account with its contract. */
  readonly phoneNumber: string;
  /** The personal account that the number has joined. */
  readonly accountNumber: string;
  /** The buyer may add the number to the app. */
  readonly isMultiAvailable: boolean;
  /** An eSIM waits to be installed. */
  readonly isESim: boolean;
  /** The address that the eSIM's voucher was sent to. */
  readonly email: string;
  /** The code that installs the eSIM. It must not get into addresses and logs. */
  readonly activationCode: string;
}
