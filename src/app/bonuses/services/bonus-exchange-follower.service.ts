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

  /** Tells of every gift that was got, also when nobody waits for it any more. */
  readonly exchanged$ = this.exchanged.asObservable();

  readonly patience = 120_000;
  /**
   * Many gifts are gigabytes and minutes. The balance of the bonuses has its own care: what is left of it is known before
   * the operator has counted.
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

/** Null when the balance has changed by something else as well. */
export function isSpent({ balance, cost }: Partial<BonusesBefore> = {}, left: number): boolean | null {
  if (balance === undefined || cost === undefined) return null;
  if (left <= balance - cost) return true;
  return left === balance ? false : null;
}

function beforeOf({ details }: OpenOrder): BonusesBefore | undefined {
  return details?.before as BonusesBefore | undefined;
}
