import { Service, inject } from '@angular/core';
import { EMPTY, Observable, catchError, merge, mergeMap } from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { CountersService } from '../../core/account/counters.service';
import { EOkService } from '../../core/account/e-ok.service';
import { SharedService } from '../../core/bus/shared.service';
import { roundNumber } from '../../core/common/numbers';
import { EOkAction, EOkIssue } from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { DashboardCardService } from './dashboard-card.service';
import { PpmService } from './ppm.service';

/**
 * Nobody is asked twice for the same money. Whatever asks for some hears when the active number has got it, from
 * wherever it was paid; what a friend has got does not count.
 */
@Service()
export class PaidIssuesService {
  private readonly blocks = inject(BlockService);
  private readonly card = inject(DashboardCardService);
  private readonly counters = inject(CountersService);
  private readonly diagnostics = inject(EOkService);
  private readonly ppm = inject(PpmService);

  constructor() {
    inject(SharedService)
      .getTopUpValue()
      .pipe(mergeMap((amount) => merge(this.settleCard(amount), this.settleIssues(amount))))
      .subscribe();
  }

  /**
   * Lowers the amount on a card that asks for money to lift a barring. If all is paid, the card counts down.
   */
  private settleCard(amount: number): Observable<unknown> {
    const card = this.diagnostics.dashboardCard;
    if (!card?.barringKey || !card.cost) return EMPTY;
    if (card.cost <= amount) return this.card.updatePPMCacheTime(LinkKey.E_OK_BARRING_AFTER_TOP_UP);
    this.card.setEokDashboardAmount(card, card.cost - amount);
    return EMPTY;
  }

  private settleIssues(amount: number): Observable<unknown> {
    const issues = this.diagnostics.eOkDataValue
      .flatMap(({ items }) => items)
      .filter(({ action }) => action === EOkAction.TOP_UP);
    const isPaid = ({ topUpAmount }: EOkIssue) => amount >= Number(topUpAmount);
    if (!issues.every(isPaid)) this.countIn(amount);
    // issues of the package are updated with the balance
    for (const issue of issues) if (!issue.barringKey && isPaid(issue)) this.ppm.changePPMDBData([issue]);
    return this.blocks.reportAnew().pipe(catchError(() => EMPTY));
  }

  private countIn(amount: number): void {
    const { balance$ } = this.counters;
    balance$.next(roundNumber(balance$.value + amount));
  }
}
