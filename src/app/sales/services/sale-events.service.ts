import { Service, inject } from '@angular/core';
import { MonoTypeOperatorFunction, tap } from 'rxjs';
import { PaymentSchema } from '../../core/tables/customer';
import { ConnectionInitializer, OrderState, ProductOrder } from '../../core/tables/product-order';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { OperationResultEvent } from '../../device/analytics/tables/common-event';
import { NewSaleEvent } from '../../device/analytics/tables/sales-event';
import { AD_ATTRIBUTION } from '../../device/plugins/ad-attribution';
import { NewSaleHelperService } from './new-sale-helper.service';

/** The analytics of a sale: with each event goes who buys what. */
@Service()
export class SaleEventsService {
  private readonly ads = inject(AD_ATTRIBUTION);
  private readonly analytics = inject(AnalyticsService);
  private readonly helper = inject(NewSaleHelperService);

  log(name: string, params: EventParams = {}): void {
    this.analytics.logEvent(name, { ...params, ...this.helper.eventParams });
  }

  /** For the choice of a SIM, a plan or a number, whose events name no tariff. */
  logChoice(name: string, params: EventParams = {}): void {
    const { initializer, simType: index } = this.helper;
    this.analytics.logEvent(name, { ...params, initializer, index });
  }

  /** Where the operator is with an order that was handed over. */
  orderState(order: ProductOrder | null): void {
    if (order && order.state !== OrderState.ACKNOWLEDGED) {
      this.log(NewSaleEvent.ORDER_STATE, { status: order.state ?? '' });
    }
  }

  /** Tells whether an order could be handed over. */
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
    const { initializer, planSchema } = this.helper;
    if (initializer !== ConnectionInitializer.NEW_SALE || planSchema !== PaymentSchema.PRP) return;
    const eventName = OperationResultEvent.ADV_STATUS_SUCCESS;
    this.ads.logEvent({ eventName }).catch(() => undefined);
    this.analytics.logEvent(eventName);
  }
}
