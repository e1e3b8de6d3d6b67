import { Service, inject } from '@angular/core';
import { BehaviorSubject, Observable, Subject, defer, of, switchMap } from 'rxjs';
import { ModalRole } from '../../core/tables/modal-role';
import { EventStatusPart } from '../../device/analytics/tables/common-event';
import { MoneyTransferEvent } from '../../device/analytics/tables/payments-event';
import { DrawerDismissEvent, DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { MoneyTransferPage } from '../tables/money-transfer';
import { MoneyTransferAnalyticsService } from './money-transfer-analytics.service';

/** Opens and closes the drawer in which balance is transferred, and changes its pages. */
@Service()
export class MoneyTransferDrawerService {
  private readonly analytics = inject(MoneyTransferAnalyticsService);
  private readonly drawers = inject(DrawerService);

  private readonly page$ = new BehaviorSubject<MoneyTransferPage | null>(null);

  /** The open drawer. */
  current: DrawerRef | null = null;
  /** Ends whatever waits for an answer when the drawer closes. */
  readonly closed$ = new Subject<void>();

  observeOnPage(): Observable<MoneyTransferPage | null> {
    return this.page$.asObservable();
  }

  /** Shows the page. The first one opens the drawer, and answers what it was closed with. */
  navigateForward(page: MoneyTransferPage): Observable<DrawerDismissResult | undefined> {
    return defer(() => {
      this.page$.next(page);
      if (page !== MoneyTransferPage.AMOUNT) return of(undefined);
      return defer(() => import('../components/money-transfer-drawer/money-transfer-drawer.component')).pipe(
        switchMap(({ MoneyTransferDrawerComponent }) =>
          this.drawers.init(MoneyTransferDrawerComponent, {
            isAdaptiveHeightAvailable: true,
            isDismissible: false,
            isBackdropDismissible: false,
          }),
        ),
      );
    });
  }

  dismissMoneyTransfer(
    event?: MoneyTransferEvent,
    role: DrawerDismissEvent | ModalRole = DrawerDismissEvent.CLOSE_DISMISS,
    status?: EventStatusPart,
  ): void {
    if (event) this.analytics.logEvent(event, { action: String(role), status });
    this.current?.dismiss({ event: role });
  }
}
