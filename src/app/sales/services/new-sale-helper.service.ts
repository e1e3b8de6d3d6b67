import { Service, inject } from '@angular/core';
import { readPrice } from '../../core/common/readers';
import { CatalogService } from '../../core/settings/catalog.service';
import { PaymentSchema } from '../../core/tables/customer';
import { ConnectionInitializer, SimType } from '../../core/tables/product-order';
import { SettingKey } from '../../core/tables/setting-key';
import { NewSaleInitializerService } from './new-sale-initializer.service';
import { NewSaleSimTypeService } from './new-sale-sim-type.service';
import { SaleStoreService } from './sale-store.service';

const HOUR = 3_600_000;

/** What every part of a sale asks: who buys what, and whether the number is still reserved. */
@Service()
export class NewSaleHelperService {
  private readonly buyer = inject(NewSaleInitializerService);
  private readonly catalog = inject(CatalogService);
  private readonly sim = inject(NewSaleSimTypeService);
  private readonly store = inject(SaleStoreService);

  get initializer(): ConnectionInitializer {
    return this.buyer.initializer;
  }

  get planSchema(): PaymentSchema | null {
    return this.store.planSchema;
  }

  get simType(): SimType {
    return this.sim.simType;
  }

  /** With every event of the sale goes who buys what. */
  get eventParams() {
    return { initializer: this.initializer, tariff_class: this.planSchema, index: this.simType };
  }

  /** The number that was chosen on that date is no longer kept for the buyer. */
  getOrderExpirationState(orderDate: string | undefined): boolean {
    const hours = readPrice(this.catalog.settings()[SettingKey.LIMIT_RESERVATION]);
    return hours !== undefined && Date.now() - Date.parse(orderDate ?? '') >= hours * HOUR;
  }
}
