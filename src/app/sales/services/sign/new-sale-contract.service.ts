import { Service, inject } from '@angular/core';
import { Observable, defer, endWith, filter, map, of, switchMap, take, takeWhile } from 'rxjs';
import { readPrice } from '../../../core/common/readers';
import { SharedLoad } from '../../../core/common/shared-load';
import { CatalogService } from '../../../core/settings/catalog.service';
import { OrderCharacteristic, OrderState, ProductOrder } from '../../../core/tables/product-order';
import { SettingKey } from '../../../core/tables/setting-key';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { NewSaleTraceStep } from '../../tables/new-sale-trace-step';
import { NewSaleEndService } from '../finish/new-sale-end.service';
import { NewSaleApiService } from '../order/new-sale-api.service';
import { NewSaleEventsService } from '../order/new-sale-events.service';
import { NewSaleModalService } from '../order/new-sale-modal.service';
import { NewSaleNotificationService } from '../order/new-sale-notification.service';
import { NewSaleOrderService } from '../order/new-sale-order.service';
import { NewSaleStatisticService } from '../order/new-sale-statistic.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { isRefused } from '../order/order-state';
import { SingleRun } from '../order/single-run';

/** Hands over a signed contract, and waits until its account is open. */
@Service()
export class NewSaleContractService {
  private readonly api = inject(NewSaleApiService);
  private readonly catalog = inject(CatalogService);
  private readonly end = inject(NewSaleEndService);
  private readonly events = inject(NewSaleEventsService);
  private readonly modals = inject(NewSaleModalService);
  private readonly orders = inject(NewSaleOrderService);
  private readonly reminders = inject(NewSaleNotificationService);
  private readonly statistic = inject(NewSaleStatisticService);
  private readonly store = inject(NewSaleStoreService);

  private readonly submissions = new SingleRun<ProductOrder>();
  private readonly waits = new SharedLoad<boolean>();

  /** Seconds in which all texts of the wait are shown. */
  get processingTime(): number {
    return this.setting(SettingKey.NEW_SALE_PROCESSING_TIMER, 120);
  }

  /**
   * Hands the contract over, and waits for its account. False if that takes too long: the buyer is told and
   * led away. Fails if the contract cannot be handed over. It goes on when the page is left.
   */
  complete(): Observable<boolean> {
    return this.waits.get('', () =>
      defer(() =>
        this.store.order()?.state === OrderState.ACKNOWLEDGED ? this.submit() : of(this.store.order()),
      ).pipe(
        switchMap((order) => {
          if (isRefused(order)) return this.orders.tellEnd().pipe(map(() => false));
          return this.hasAccount ? of(true) : this.waitForAccount();
        }),
      ),
    );
  }

  private submit(): Observable<ProductOrder> {
    return this.submissions.get(() =>
      this.api
        .submitOrder()
        .pipe(this.statistic.traced(NewSaleTraceStep.SUBMIT_ORDER), this.events.submitted()),
    );
  }

  /** Waits for the account. Each visit to the page begins a new wait. */
  private waitForAccount(): Observable<boolean> {
    return this.orders.watch().pipe(
      take(this.setting(SettingKey.NEW_SALE_ORDER_RETRY_COUNT, 5)),
      takeWhile(() => !this.hasAccount && !!this.store.externalId, true),
      filter(() => this.hasAccount),
      map(() => true),
      endWith(false),
      take(1),
      switchMap((isThere) => (isThere || !this.store.externalId ? of(isThere) : this.tellOfWait())),
    );
  }

  private tellOfWait(): Observable<boolean> {
    this.events.log(NewSaleEvent.PA_CREATE);
    return this.modals.handleWaitingAccountNumberModal().pipe(
      map(() => {
        this.events.log(NewSaleEvent.PA_CREATE_OK);
        this.reminders
          .handleNotification(this.store.externalId, SettingKey.NEW_SALE_PUSH_ACCOUNT_DELAY)
          .subscribe();
        this.end.leave();
        return false;
      }),
    );
  }

  private get hasAccount(): boolean {
    return !!this.store.values()[OrderCharacteristic.ACCOUNT_NUMBER];
  }

  private setting(key: SettingKey, fallback: number): number {
    return readPrice(this.catalog.settings()[key]) ?? fallback;
  }
}
