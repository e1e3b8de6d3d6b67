import { Service, inject } from '@angular/core';
import { Observable, Subject, map } from 'rxjs';
import { OrderFollower } from '../../core/orders/order-follower';
import { MONEY_ROWS } from '../../core/tables/cached-rows';
import { MwProfile } from '../../core/tables/mw-profile';
import { OpenOrder } from '../../core/tables/orders';
import { BonusesBefore } from '../tables/bonus';
import { BonusService } from './bonus.service';

/** Finds out by the balance whether bonuses were exchanged. */
@Service()
export class BonusExchangeFollowerService implements OrderFollower {
  private readonly bonuses = inject(BonusService);
  private readonly exchanged = new Subject<OpenOrder>();

  /** Emits every gift that was received, even if nobody waits for it any more. */
  readonly exchanged$ = this.exchanged.asObservable();

  readonly patience = 120_000;
  /**
   * The rows that an exchange can change: many gifts are gigabytes and minutes. The balance of the bonuses is
   * not among them, as `refresh` takes care of it.
   */
  readonly rows = [MwProfile.PROMO_CODES, MwProfile.BONUS_HISTORY, ...MONEY_ROWS];

  findOut(order: OpenOrder): Observable<boolean | null> {
    return this.bonuses
      .ask(order.number)
      .pipe(map((bonuses) => (bonuses ? isSpent(beforeOf(order), bonuses.balance) : null)));
  }

  refresh(order: OpenOrder, isDone: boolean | null): void {
    if (isDone) this.exchanged.next(order);
    const isCounted = isDone && beforeOf(order)?.balance !== undefined;
    if (isCounted) this.bonuses.writeOff(order.number).subscribe();
    else this.bonuses.askAnew(order.number);
  }
}

/** Whether the bonuses were spent; null if the balance has changed in another way, too. */
export function isSpent({ balance, cost }: Partial<BonusesBefore> = {}, left: number): boolean | null {
  if (balance === undefined || cost === undefined) return null;
  if (left <= balance - cost) return true;
  return left === balance ? false : null;
}

function beforeOf({ details }: OpenOrder): BonusesBefore | undefined {
  return details?.before as BonusesBefore | undefined;
}
