import { Service, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  catchError,
  concat,
  filter,
  first,
  ignoreElements,
  map,
  merge,
  of,
  switchMap,
  tap,
} from 'rxjs';
import { BlockService } from '../../blocks/services/block.service';
import { BalanceService } from '../../core/account/balance.service';
import { CountersService } from '../../core/account/counters.service';
import { EOkService } from '../../core/account/e-ok.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { CardAction, EOkDashboardCard, EOkDelay, EOkState, EOkTitleKey } from '../../core/tables/e-ok';
import { PpmInfo } from '../tables/ppm';
import { AdditionalPPMService } from './additional-ppm.service';
import { DashboardCardService } from './dashboard-card.service';
import { PackageActionsService } from './package-actions.service';
import { UNKNOWN_PACKAGE } from './package-state';
import { PaidIssuesService } from './paid-issues.service';
import { PpmService } from './ppm.service';
import { isPassed } from './service-package.service';

/** Looks for what is wrong with the active number, and serves the card that says what to do about it. */
@Service()
export class NumberCheckService {
  private readonly actions = inject(PackageActionsService);
  private readonly asked = inject(AskedNumberService);
  private readonly balance = inject(BalanceService);
  private readonly blocks = inject(BlockService);
  private readonly card = inject(DashboardCardService);
  private readonly counters = inject(CountersService);
  private readonly diagnostics = inject(EOkService);
  private readonly ppm = inject(PpmService);
  private readonly reconnection = inject(AdditionalPPMService);

  constructor() {
    // created here, as it has to hear of payments for what the checks find
    inject(PaidIssuesService);
  }

  /** Tells how the package stands. Goes on for as long as somebody listens, and never fails. */
  run(): Observable<PpmInfo> {
    const others$ = merge(
      this.blocks.getBlocks().pipe(catchError(() => EMPTY)),
      this.counters.loaded$.pipe(switchMap(() => this.blocks.reportAnew())),
      this.reconnection.getCard$(),
      this.balance.watchBalanceChanged().pipe(
        filter(Boolean),
        tap(() => this.card.updatePPMDashboard()),
      ),
    );
    return merge(this.checkPackage(), others$.pipe(ignoreElements()));
  }

  /** Does what the card of that number offers. Answers once, with whether the home page has to load again. */
  handleCard(card: EOkDashboardCard, isSecondary = false, number = this.asked.current): Observable<boolean> {
    const { additionalPPMAction: action, isRefresh, isPPM, cost, price, barringKey } = card;
    // an order without a question is for the tapped number, even if another one is on view by now
    const isOrder = action === undefined && !isRefresh && isPPM && !cost;
    if (!isOrder && !this.asked.isOnView(number)) return of(false);
    if (action !== undefined) {
      return this.reconnection
        .handleCardAction(action, isSecondary, price)
        .pipe(map(() => isSecondary || action !== CardAction.REFRESH));
    }
    if (isRefresh) {
      if (barringKey) this.blocks.outdate();
      return of(true);
    }
    if (isPPM) {
      return this.actions.eOkDashBoardPPMAction(cost, number, price).pipe(
        // if nothing was ordered, home loads again: the package may not be missing any more
        map((result) => result === null || (result !== true && isPassed(result))),
      );
    }
    this.actions.eOkDashBoardAction(cost);
    return of(false);
  }

  private checkPackage(): Observable<PpmInfo> {
    return this.ppm.get().pipe(
      // the plan could not be loaded
      catchError(() => of(UNKNOWN_PACKAGE)),
      switchMap((info) => {
        if (info === UNKNOWN_PACKAGE || !this.ppm.services) return concat(of(info), this.giveUp());
        this.diagnostics.afterPPMAndUltraResponse();
        return of(info);
      }),
    );
  }

  /**
   * Ends the checks without saying that all is well, as not everything could be loaded. Issues still show.
   */
  giveUp(): Observable<never> {
    const { diagnostics } = this;
    if (!diagnostics.isEOkValueIncludeErrors()) {
      diagnostics.setEOkTitleOnHomePage(EOkTitleKey.GREETINGS, EOkDelay.WITHOUT_DELAY);
      diagnostics.setEOkState(EOkState.OK);
    }
    return diagnostics.getEOkData().pipe(
      first(() => diagnostics.isEOkValueIncludeErrors()),
      tap(() => diagnostics.afterPPMAndUltraResponse()),
      ignoreElements(),
    );
  }
}
