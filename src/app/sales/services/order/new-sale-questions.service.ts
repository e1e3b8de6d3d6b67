import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, forkJoin, map, of, switchMap, timeout } from 'rxjs';
import { CatalogService } from '../../../core/settings/catalog.service';
import { ModalRole } from '../../../core/tables/modal-role';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { DrawerDismissResult } from '../../../kit/drawer/drawer-options';
import { AvailablePlansPresentationService } from '../choose/available-plans-presentation.service';
import { NumberSalePresentationService } from '../choose/number-sale-presentation.service';
import { NewSaleEndService } from '../finish/new-sale-end.service';
import { NewSalePaymentState } from '../pay/new-sale-payment-state';
import { NewSalePaymentService } from '../pay/new-sale-payment.service';
import { NewSaleCallsService } from './new-sale-calls.service';
import { NewSaleEventsService } from './new-sale-events.service';
import { NewSaleModalService } from './new-sale-modal.service';
import { NewSaleOrderService } from './new-sale-order.service';
import { NewSaleStoreService } from './new-sale-store.service';

/** Milliseconds for which a sign-in waits until the order is given up. */
const PATIENCE = 3000;

/** The questions of a sale, and what follows from the answers. */
@Service()
export class NewSaleQuestionsService {
  private readonly calls = inject(NewSaleCallsService);
  private readonly catalog = inject(CatalogService);
  private readonly end = inject(NewSaleEndService);
  private readonly events = inject(NewSaleEventsService);
  private readonly modals = inject(NewSaleModalService);
  private readonly numbers = inject(NumberSalePresentationService);
  private readonly orders = inject(NewSaleOrderService);
  private readonly payment = inject(NewSalePaymentService);
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly store = inject(NewSaleStoreService);

  /** Asks whether to give up the sale. True once that is done, and the buyer is led away. */
  handleCloseModal(): Observable<true | null> {
    return defer(() => {
      this.events.log(NewSaleEvent.ALERT_INIT);
      return this.modals.handleCloseModal();
    }).pipe(
      switchMap((answer) => {
        const isConfirmed = answer?.event === ModalRole.SUBMIT;
        this.events.log(isConfirmed ? NewSaleEvent.ALERT_OK : NewSaleEvent.ALERT_NO);
        return isConfirmed ? this.giveUp() : of(null);
      }),
    );
  }

  /** Gives the order up, unless it was paid meanwhile on a page of the bank that was left open. */
  private giveUp(): Observable<true | null> {
    return this.calls
      .run(() => this.payment.look())
      .pipe(
        switchMap((state) =>
          state === NewSalePaymentState.DUE
            ? this.end.rejectAndLeave()
            : this.payment.settle().pipe(map(() => null)),
        ),
      );
  }

  /**
   * Asks whether to sign in, although there is an order for a new number, which is then given up. If the
   * operator does not receive that, he deletes the order later, and the sign-in goes on.
   */
  handleLoginModal(): Observable<true | null> {
    return defer(() => {
      this.events.log(NewSaleEvent.LOGIN_INIT);
      return this.modals.handleLoginModal();
    }).pipe(
      switchMap((answer) => {
        const isConfirmed = answer?.event === ModalRole.SUBMIT;
        this.events.log(isConfirmed ? NewSaleEvent.LOGIN_OK : NewSaleEvent.LOGIN_CANCEL);
        return isConfirmed ? this.giveUpQuietly() : of(null);
      }),
    );
  }

  private giveUpQuietly(): Observable<true> {
    return this.calls
      .cover(() => this.end.reject(false).pipe(timeout(PATIENCE)))
      .pipe(catchError(() => of(true as const)));
  }

  /** Asks whether to choose another plan. The number is removed, too, as its price depends on the plan. */
  handleChangePlanModal(): Observable<DrawerDismissResult | undefined> {
    return defer(() => {
      this.events.log(NewSaleEvent.CHANGE_PLAN_MODAL);
      return this.modals.handleChangePlanModal();
    }).pipe(
      switchMap((answer) => {
        const isConfirmed = answer?.event === ModalRole.SUBMIT;
        this.events.log(isConfirmed ? NewSaleEvent.CHANGE_PLAN_MODAL_OK : NewSaleEvent.CHANGE_PLAN_MODAL_NO);
        if (!isConfirmed) return of(answer);
        return forkJoin([this.plans.removeSelectedPlan(), this.numbers.deletePaidNumber()]).pipe(
          map(() => answer),
        );
      }),
    );
  }

  /** Tells the buyer if the reservation of the number has ended. Null if it has not. */
  handleGuardModal(): Observable<true | null> {
    // the settings say how long a number is reserved
    return this.catalog
      .whenLoaded()
      .pipe(switchMap(() => (this.orders.isExpired(this.store.order()) ? this.endExpired() : of(null))));
  }

  endExpired(): Observable<true> {
    this.events.log(NewSaleEvent.EXPIRED_INIT);
    return this.modals.handleExpireModal().pipe(
      switchMap(() => this.end.rejectAndLeave()),
      map((isOver) => {
        this.events.log(NewSaleEvent.EXPIRED_OK);
        return isOver;
      }),
    );
  }
}
