import { LinkKey } from '../../core/tables/link-key';

/** What a new number is welcomed with. */
export interface GreetingParams {
  /** The wording's key. */
  readonly initializer: LinkKey;
  readonly phoneNumber: string;
  /** The personal account that the number has joined. */
  readonly accountNumber: string;
  /** The buyer may add the number to the app. */
  readonly isMultiAvailable: boolean;
}
