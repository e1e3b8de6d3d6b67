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

  /** The buyer is being led away from the pages of the sale. */
  isLeaving = false;

  /** Gives the order up. If that fails, the sale stays as it is. With `isAsked` the failure is explained. */
  reject(isAsked = true): Observable<true> {
    return (isAsked ? this.api.rejectOrder() : this.api.rejectUnasked()).pipe(
      this.statistic.traced(NewSaleTraceStep.REJECT_ORDER),
      switchMap(() => this.forget()),
    );
  }

  /** Like `reject`, and leaves the page, on which there is nothing left to do. */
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
        // last, as the calls above still write into the store
        this.store.forget(),
      ]);
    }).pipe(map(() => true as const));
  }

  /** Leads a subscriber to home, and a guest to the sign-in. */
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
