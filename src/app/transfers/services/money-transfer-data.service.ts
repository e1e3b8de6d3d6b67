import { Service } from '@angular/core';
import { AddonItem } from '../../core/tables/addon-item';

const MOST_STARTS = 3;

/** A transfer as it was ordered. The fields may change later. */
export interface OrderedTransfer {
  readonly account: string;
  /** Whole hryvnias. */
  readonly amount: number;
}

/** What the transfer of balance is about, from the choice of a number to its outcome. */
@Service()
export class MoneyTransferDataService {
  /** The receiver: "0" and nine digits. */
  account = '';
  /** Whole hryvnias. */
  amount = 0;
  addon?: AddonItem;
  /** The last request of the transfer was accepted. */
  isAccepted = false;
  /** How many transfers were started since the number was chosen. */
  requestCount = 0;
  /** When the last code was sent, in milliseconds. */
  codeSentAt = 0;

  /** After a wrong code the transfer can be started again, but only a few times. */
  get canStartAgain(): boolean {
    return this.requestCount < MOST_STARTS;
  }
}
