import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { BalanceService } from '../../core/account/balance.service';
import { MINUTE_MS } from '../../core/common/times';
import { OrderFollower } from '../../core/orders/order-follower';
import { MONEY_ROWS } from '../../core/tables/cached-rows';
import { OpenOrder } from '../../core/tables/orders';
import { TopUpMoneyService } from '../../payments/services/top-up-money.service';

const ROUNDING = 0.01;

/** What the sender had, and what the transfer costs. Later balances tell by it whether the money went. */
export interface MoneyBefore {
  readonly balance?: number;
  readonly cost: number;
}

/** Finds out by the sender's balance whether the money has gone. */
@Service()
export class MoneyTransferFollowerService implements OrderFollower {
  private readonly balance = inject(BalanceService);
  private readonly money = inject(TopUpMoneyService);

  readonly patience = 2 * MINUTE_MS;
  readonly rows = MONEY_ROWS;

  findOut({ number, details }: OpenOrder): Observable<boolean | null> {
    const { before, amount } = details ?? {};
    return this.balance.getBalanceAmount(number).pipe(
      map((now) => {
        const { balance, cost } = (before ?? {}) as Partial<MoneyBefore>;
        if (!now || !amount || balance === undefined || cost === undefined) return null;
        const spent = balance - now.mma;
        if (spent === 0) return false;
        // any other difference, such as from a call or a top-up, proves nothing
        return (spent >= amount - ROUNDING && spent <= cost + ROUNDING) || null;
      }),
    );
  }

  refresh({ number, subject: receiver }: OpenOrder, isDone: boolean | null): void {
    // the balance was read before the money went: the next one who looks has to get a new one
    if (isDone === null) return;
    this.money.outdateFigures(receiver);
    this.money.refreshFigures(number).subscribe({ error: () => undefined });
  }
}
