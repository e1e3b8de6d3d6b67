import { Service, inject } from '@angular/core';
import { Observable, map, of, take } from 'rxjs';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvPlan } from '../../addons/tables/tarnello-tv';
import { BalanceService } from '../../core/account/balance.service';
import { parseMoment } from '../../core/common/dates';
import { roundNumber } from '../../core/common/numbers';
import { readPrice } from '../../core/common/readers';

/** Whether the money of the number is enough for a TV tariff. */
@Service()
export class TarnelloTvMoneyService {
  private readonly balance = inject(BalanceService);
  private readonly subscriptions = inject(TarnelloTvSubscriptionsService);

  /**
   * Hryvnias that are missing to switch the tariff on. Null if none are, or its period is paid for already.
   */
  findMissing(tariff: TarnelloTvPlan): Observable<number | null> {
    return tariff.isTrial || this.isStillPaid(tariff) ? of(null) : this.findMissingForPeriod(tariff);
  }

  /** Hryvnias that are missing for another period; null if the balance is enough. */
  findMissingForPeriod({ price }: TarnelloTvPlan): Observable<number | null> {
    return this.balance.getBalanceInfo({ price }).pipe(
      take(1),
      map((balance) => {
        if (!Number.isFinite(balance)) throw new Error('The balance is not known');
        const missing = roundNumber((readPrice(price.value) ?? 0) - balance);
        return missing > 0 ? missing : null;
      }),
    );
  }

  private isStillPaid({ id }: TarnelloTvPlan): boolean {
    const { end } = this.subscriptions.findSubscription(id) ?? {};
    return !!end && parseMoment(end).getTime() > Date.now();
  }
}
