import { Service } from '@angular/core';
import { AddonItem } from '../../addons/tables/addon-item';

const MOST_STARTS = 3;

/** Why the operator has refused; without words when it gave none. */
export interface MoneyTransferRefusal {
  readonly error_description: string;
}

/** What the transfer of balance is about, from the choice of a number to its outcome. */
@Service()
export class MoneyTransferDataService {
  /** The receiver: "0" and nine digits. */
  account = '';
  /** Whole hryvnias. */
  amount = 0;
  addon?: AddonItem;
  /** What has become of the last request. */
  response: unknown = null;
  error: MoneyTransferRefusal | null = null;
  /** Transfers that were started since the number was chosen. */
  requestCount = 0;

  /** Only a wrong code can be made good, and not for ever; `text` is how the operator words one. */
  isRetryAvailable(text: string): boolean {
    const reason = this.error?.error_description;
    return this.requestCount < MOST_STARTS && !!reason && reason === text;
  }

  clearRequestData(): void {
    this.response = null;
    this.error = null;
  }
}
