import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, defer, finalize, forkJoin, map, switchMap } from 'rxjs';
import { TokenService } from '../../../core/session/token.service';
import { Routes } from '../../../core/tables/routes';
import { NewSaleTraceStep } from '../../tables/new-sale-trace-step';
import { AvailablePlansPresentationService } from '../choose/available-plans-presentation.service';
import { NumberSalePresentationService } from '../choose/number-sale-presentation.service';
import { NewSaleApiService } from '../order/new-sale-api.service';
import { NewSaleNotificationService } from '../order/new-sale-notification.service';
import { NewSaleStatisticService } from '../order/new-sale-statistic.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { NewSalePaymentMemoryService } from '../pay/new-sale-payment-memory.service';

/** Ends a sale, and leaves nothing of it on the phone. */
@Service()
export class NewSaleEndService {
  private readonly api = inject(NewSaleApiService);
  private readonly navigation = inject(NavController);
  private readonly numbers = inject(NumberSalePresentationService);
  private readonly payment = inject(NewSalePaymentMemoryService);
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly reminders = inject(NewSaleNotificationService);
  private readonly statistic = inject(NewSaleStatisticService);
  private readonly store = inject(NewSaleStoreService);
  private readonly tokens = inject(TokenService);

  /** The buyer is on the way out of the sale. */
  isLeaving = false;

  /**
   * Gives the order up. The sale goes on existing when the operator did not hear of it; nobody is told of that who has not
   * asked for it.
   */
  reject(isAsked = true): Observable<true> {
    return (isAsked ? this.api.rejectOrder() : this.api.rejectUnasked()).pipe(
      this.statistic.traced(NewSaleTraceStep.REJECT_ORDER),
      switchMap(() => this.forget()),
    );
  }

  /** The same for a buyer who is on a page of the sale: there is nothing left to do on it. */
  rejectAndLeave(): Observable<true> {
    return this.reject().pipe(finalize(() => this.leave()));
  }

  forget(): Observable<true> {
    return defer(() => {
      this.reminders.cancelNotification(this.store.externalId).subscribe();
      this.payment.close();
      return forkJoin([
        this.plans.removeSelectedPlan(),
        this.numbers.deletePaidNumber(),
        // last: the others write into it
        this.store.forget(),
      ]);
    }).pipe(map(() => true as const));
  }

  /** Back to where a subscriber or a guest begins. */
  leave(): void {
    void this.goToStart();
  }

  private async goToStart(): Promise<void> {
    const { main, auth } = Routes;
    const page = this.tokens.isParentTokenExist ? main.pages.home : auth.pages.signIn;
    this.isLeaving = true;
    await this.navigation.navigateRoot(page.url, { animationDirection: 'back' });
    this.isLeaving = false;
  }
}
