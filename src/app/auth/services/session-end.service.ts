import { DOCUMENT, Service, inject, injectAsync } from '@angular/core';
import { Observable, catchError, defer, from, of, switchMap, timeout } from 'rxjs';
import { StatisticService } from '../../core/account/statistic.service';
import { afterDone } from '../../core/common/after-done';
import { TokenService } from '../../core/session/token.service';
import { StorageService } from '../../core/storage/storage.service';
import { ChannelId } from '../../core/tables/http';
import { Routes } from '../../core/tables/routes';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { NewStartService } from '../../device/new-start.service';
import { WidgetsService } from '../../device/widgets/widgets.service';
import { NumberPurchaseService } from '../../sales/services/begin/number-purchase.service';
import { LocalDataService } from './local-data.service';
import { LogoutService } from './logout.service';

/**
 * How long a sign-out waits for the server, in milliseconds: 3 s at most, unless there is a sale to end. The
 * end of the token matters more than the statistic.
 */
const PATIENCE = { STATISTIC: 1000, SALE: 3000, REVOCATION: 2000 } as const;

/** Ends sessions: that of this phone, or all others. `AuthService` brings it in when it is needed. */
@Service()
export class SessionEndService {
  private readonly document = inject(DOCUMENT);
  private readonly localData = inject(LocalDataService);
  private readonly newStart = inject(NewStartService);
  private readonly purchase = inject(NumberPurchaseService);
  private readonly revocation = inject(LogoutService);
  private readonly sales = injectAsync(() =>
    import('../../sales/services/begin/new-sale-session.service').then((file) => file.NewSaleSessionService),
  );
  private readonly statistic = inject(StatisticService);
  private readonly storage = inject(StorageService);
  private readonly tokens = inject(TokenService);
  private readonly widgets = inject(WidgetsService);

  /**
   * Ends the session on the server, as far as it can be reached, and on this phone in any case. The app starts anew with
   * that page, so nothing that was begun goes on for the next subscriber; the new run tells a reason that is still to be
   * told.
   */
  logout(page: string = Routes.auth.pages.signIn.url, reason = ''): Observable<void> {
    return defer(() => {
      // nothing that opens now, such as a bank's page, can be used any more
      this.document.body.inert = true;
      return this.endOnServer();
    }).pipe(
      switchMap(() => this.localData.wipe()),
      switchMap(() => {
        if (reason) this.storage.set(StorageKey.END_OF_SESSION_REASON, reason);
        return this.newStart.begin(page);
      }),
    );
  }

  /** Ends the owner's sessions on all other devices; fails when they may still be open. */
  handleKillAll(): Observable<unknown> {
    return this.revocation.handleRevoke(false).pipe(
      afterDone(() => {
        // the widgets had a token of their own, which has ended with the other sessions
        this.tokens.removeWidgetToken();
        return this.widgets.login();
      }),
      afterDone(() => this.report(StatisticOperation.END_SESSION)),
    );
  }

  private endOnServer(): Observable<unknown> {
    return defer(() => {
      // the server itself has ended this session: nothing is left to tell it
      if (!this.tokens.isParentTokenExist) return of(null);
      return patiently(this.report(StatisticOperation.LOGOUT), PATIENCE.STATISTIC).pipe(
        switchMap(() => (this.purchase.isUnderWay ? this.endSale() : of(null))),
        // an answer since then may have said that the session is over already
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

  private report(operationId: StatisticOperation): Observable<boolean> {
    return this.statistic.set([
      { operationId, pageId: ChannelId.CHANNEL_ID, serviceCode: '', status: '', imei: '', uuid: '' },
    ]);
  }
}

/** Ends within this time and never fails. A request that has left the phone still arrives. */
function patiently(call: Observable<unknown>, limit: number): Observable<unknown> {
  return call.pipe(
    timeout(limit),
    catchError(() => of(null)),
  );
}
