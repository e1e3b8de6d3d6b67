import { Service, inject, injectAsync } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, catchError, defer, from, of, switchMap, take, tap, timeout } from 'rxjs';
import { SplashElement, SplashService } from '../../core/account/splash.service';
import { StatisticService } from '../../core/account/statistic.service';
import { SharedService } from '../../core/bus/shared.service';
import { afterDone } from '../../core/common/after-done';
import { MwAuthService } from '../../core/middleware/mw-auth.service';
import { TokenService } from '../../core/session/token.service';
import { ChannelId } from '../../core/tables/http';
import { ProcessStatus } from '../../core/tables/process';
import { Routes } from '../../core/tables/routes';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { NumberPurchaseService } from '../../sales/services/number-purchase.service';
import { LocalDataService } from './local-data.service';
import { LogoutService } from './logout.service';

/**
 * Who wants out waits 3 s at most for all that the server is told: the end of the token matters, the statistic less. Only
 * an order for a new number takes longer.
 */
const PATIENCE = { STATISTIC: 1000, SALE: 3000, REVOCATION: 2000 } as const;
/** By then the splash, behind which the home page signs out, has given way in any case. */
const SPLASH_END = 3000;

/** Ends sessions: that of this phone, or all others. `AuthService` brings it in when it is needed. */
@Service()
export class SessionEndService {
  private readonly localData = inject(LocalDataService);
  private readonly mwAuth = inject(MwAuthService);
  private readonly navigation = inject(NavController);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly revocation = inject(LogoutService);
  private readonly sales = injectAsync(() =>
    import('../../sales/services/sale-session.service').then((file) => file.SaleSessionService),
  );
  private readonly shared = inject(SharedService);
  private readonly splash = inject(SplashService);
  private readonly statistic = inject(StatisticService);
  private readonly tokens = inject(TokenService);
  private readonly widgets = inject(WidgetsService);

  /** Ends the session on the server, as far as it can be reached, and on this phone in any case. */
  logout(isNavigating = false): Observable<void> {
    return this.endOnServer().pipe(
      switchMap(() => {
        this.endSplashLater();
        return this.localData.wipe();
      }),
      tap(() => {
        this.endPlanChange();
        // what a guest may see needs a token too; without one now, the next call asks again
        this.mwAuth.post().subscribe({ error: () => undefined });
        if (isNavigating) void this.navigation.navigateRoot(Routes.auth.pages.signIn.url);
      }),
    );
  }

  /** Ends the owner's sessions on all other devices; fails when they may still be open. */
  handleKillAll(): Observable<unknown> {
    return this.revocation.handleRevoke(false).pipe(
      afterDone(() => {
        // the widgets' token has died with the others
        this.tokens.removeWidgetToken();
        return this.widgets.login();
      }),
      afterDone(() => this.report(StatisticOperation.END_SESSION)),
    );
  }

  private endOnServer(): Observable<unknown> {
    return defer(() => {
      // whose session the server has ended cannot give up an order any more
      if (!this.tokens.isParentTokenExist) return this.purchase.isUnderWay ? this.hideSale() : of(null);
      return patiently(this.report(StatisticOperation.LOGOUT), PATIENCE.STATISTIC).pipe(
        switchMap(() => (this.purchase.isUnderWay ? this.endSale() : of(null))),
        // the server may just have said that it is over already
        switchMap(() =>
          this.tokens.isParentTokenExist
            ? patiently(this.revocation.handleRevoke(), PATIENCE.REVOCATION)
            : of(null),
        ),
      );
    });
  }

  private endSale(): Observable<unknown> {
    const end$ = defer(() => from(this.sales())).pipe(switchMap((sales) => sales.beforeLogout()));
    return patiently(end$, PATIENCE.SALE);
  }

  /** What the next user of the phone must not see of a sale may still be in the memory. */
  private hideSale(): Observable<unknown> {
    const release$ = defer(() => from(this.sales())).pipe(tap((sales) => sales.release()));
    return patiently(release$, PATIENCE.SALE);
  }

  private report(operationId: StatisticOperation): Observable<boolean> {
    return this.statistic.set([
      { operationId, pageId: ChannelId.CHANNEL_ID, serviceCode: '', status: '', imei: '', uuid: '' },
    ]);
  }

  private endPlanChange(): void {
    this.shared
      .getChangePlanStatus()
      .pipe(take(1))
      .subscribe((status) => {
        if (status === ProcessStatus.STARTED) this.shared.handleChangePlanStatus(ProcessStatus.FINISHED);
      });
  }

  private endSplashLater(): void {
    setTimeout(() => {
      this.splash.setAnimationPhase({ phase: 'start', element: SplashElement.LOGO_FOR_TRANSLATE });
      this.splash.setSplashAnimationState(false);
    }, SPLASH_END);
  }
}

/** Answers in time and never fails. A call that has left arrives all the same. */
function patiently(call: Observable<unknown>, limit: number): Observable<unknown> {
  return call.pipe(
    timeout(limit),
    catchError(() => of(null)),
  );
}
