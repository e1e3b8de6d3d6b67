import { Service, inject } from '@angular/core';
import { MonoTypeOperatorFunction, tap } from 'rxjs';
import { PaymentSchema } from '../../../core/tables/customer';
import { ConnectionInitializer, OrderState, ProductOrder } from '../../../core/tables/product-order';
import { AnalyticsService, EventParams } from '../../../device/analytics/analytics.service';
import { OperationResultEvent } from '../../../device/analytics/tables/common-event';
import { NewSaleEvent } from '../../../device/analytics/tables/sales-event';
import { AD_ATTRIBUTION } from '../../../device/plugins/ad-attribution';
import { NewSaleSimTypeService } from '../../../sim/services/new-sale-sim-type.service';
import { NewSaleInitializerService } from '../begin/new-sale-initializer.service';
import { NewSaleStoreService } from './new-sale-store.service';

/** The analytics of a sale: with each event goes who buys what. */
@Service()
export class NewSaleEventsService {
  private readonly ads = inject(AD_ATTRIBUTION);
  private readonly analytics = inject(AnalyticsService);
  private readonly buyer = inject(NewSaleInitializerService);
  private readonly sim = inject(NewSaleSimTypeService);
  private readonly store = inject(NewSaleStoreService);

  log(name: string, params: EventParams = {}): void {
    this.logChoice(name, { ...params, tariff_class: this.store.planSchema });
  }

  /** Events about the choice of a SIM, a plan or a number, which do not name the tariff. */
  logChoice(name: string, params: EventParams = {}): void {
    const { initializer } = this.buyer;
    this.analytics.logEvent(name, { ...params, initializer, index: this.sim.simType });
  }

  /** Reports the state of an order that was handed over. */
  orderState(order: ProductOrder | null): void {
    if (order && order.state !== OrderState.ACKNOWLEDGED) {
      this.log(NewSaleEvent.ORDER_STATE, { status: order.state ?? '' });
    }
  }

  /** Reports whether the order could be handed over. */
  submitted<T>(): MonoTypeOperatorFunction<T> {
    return tap({
      next: () => this.log(NewSaleEvent.PROCESSING_SUBMIT_OK),
      error: () => {
        this.log(NewSaleEvent.PROCESSING_SUBMIT_FAILED);
        this.log(NewSaleEvent.PROCESSING_SUBMIT_FAILED_OK);
      },
    });
  }

  paid(): void {
    this.log(NewSaleEvent.ALMOST_DONE_ACTIVATION);
    const isGuests = this.buyer.initializer === ConnectionInitializer.NEW_SALE;
    if (!isGuests || this.store.planSchema !== PaymentSchema.PRP) return;
    const eventName = OperationResultEvent.ADV_STATUS_SUCCESS;
    this.ads.logEvent({ eventName }).catch(() => undefined);
    this.analytics.logEvent(eventName);
  }
}
