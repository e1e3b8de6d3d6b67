import { Service } from '@angular/core';
import { AddonItem } from '../../core/tables/addon-item';

const MOST_STARTS = 3;

/** What was ordered, whatever is typed meanwhile. */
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
  /** The last request was accepted. */
  isAccepted = false;
  /** Transfers that were started since the number was chosen. */
  requestCount = 0;
  /** When the operator has sent the code for the last one, in milliseconds. */
  codeSentAt = 0;

  /** Only a wrong code can be made good, and not for ever. */
  get canStartAgain(): boolean {
    return this.requestCount < MOST_STARTS;
  }
}
