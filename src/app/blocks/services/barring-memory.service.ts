import { Service, inject } from '@angular/core';
import { PaidMoneyService } from '../../core/account/paid-money.service';
import { StorageService } from '../../core/storage/storage.service';
import { StorageKey } from '../../core/tables/storage-key';
import { FoundBarring, SeenBarring, isLiftedByMoney, toSeenBarring } from './barring-issue';

/** A barring is listed for a while after it was paid for: what is remembered of it tells that it goes by itself. */
@Service()
export class BarringMemoryService {
  private readonly paidMoney = inject(PaidMoneyService);
  private readonly storage = inject(StorageService);

  /** Whether the barring was paid for, as far as the app knows. */
  isPaid(number: string | null, found: FoundBarring, balance: number): boolean {
    if (!isLiftedByMoney(found)) return false;
    const key = keyOf(number);
    const earlier = this.storage.get<SeenBarring>(key);
    const seen = toSeenBarring(found, balance, earlier, this.paidMoney.findLast(number));
    this.storage.set(key, seen);
    return seen.paidAt !== undefined;
  }

  /** Called when the operator lists no barring any more. */
  forget(number: string | null): void {
    this.storage.remove(keyOf(number));
  }
}

function keyOf(number: string | null): string {
  return `${number}.${StorageKey.SEEN_BARRING}`;
}
