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

/** Nobody who wants in waits longer until the operator has heard that the order is given up. */
const PATIENCE = 3000;

/** What the buyer is asked on the way, and what follows from each answer. */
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

  /** Whether to give everything up. True once that is done; the buyer is led away then. */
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

  /** Who has paid meanwhile, by a page of the bank that was left open, gets the number after all. */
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
   * Whether to sign in although a number waits to be bought. After a yes the order is given up; the operator, if he does not
   * hear of it, keeps it until its time is over, and the buyer is kept from nothing.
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

  /** Whether to choose another plan. The number goes with the plan: its price depends on it. */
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

  /** Tells a buyer who comes back too late that the number is gone. Null while there is time. */
  handleGuardModal(): Observable<true | null> {
    // for how long a number is kept is the operator's to say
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
