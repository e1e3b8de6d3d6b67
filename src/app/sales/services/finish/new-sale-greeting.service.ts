import { Service, inject } from '@angular/core';
import { Observable, defer, of, switchMap } from 'rxjs';
import { SessionService } from '../../../core/session/session.service';
import { TokenService } from '../../../core/session/token.service';
import { PaymentSchema } from '../../../core/tables/customer';
import { LinkKey } from '../../../core/tables/link-key';
import { ConnectionInitializer, OrderCharacteristic, OrderState } from '../../../core/tables/product-order';
import { GreetingParams } from '../../tables/greeting';
import { NewSaleInitializerService } from '../begin/new-sale-initializer.service';
import { NewSaleStoreService } from '../order/new-sale-store.service';
import { CompletedOrdersService } from './completed-orders.service';
import { NewSaleEndService } from './new-sale-end.service';

const wordings: Partial<Record<ConnectionInitializer, LinkKey>> = {
  [ConnectionInitializer.NEW_SALE_PA]: LinkKey.NEW_SALE_GREETING_PA,
  [ConnectionInitializer.NEW_SALE_PRP]: LinkKey.NEW_SALE_GREETING_PRP,
  [ConnectionInitializer.NEW_SALE_ALL_PRP]: LinkKey.NEW_SALE_GREETING_PRP,
};

/** Welcomes the number of a finished order, and ends its sale. */
@Service()
export class NewSaleGreetingService {
  private readonly buyer = inject(NewSaleInitializerService);
  private readonly completed = inject(CompletedOrdersService);
  private readonly end = inject(NewSaleEndService);
  private readonly session = inject(SessionService);
  private readonly store = inject(NewSaleStoreService);
  private readonly tokens = inject(TokenService);

  /** What the greeting shows. To be read when it opens, as the data are deleted with the end of the sale. */
  get greetingParams(): GreetingParams {
    const { initializer } = this.buyer;
    const values = this.store.values();
    const isForAccount = initializer === ConnectionInitializer.NEW_SALE_PA;
    const isContract = this.store.planSchema === PaymentSchema.POP;
    return {
      initializer: wordings[initializer] ?? LinkKey.NEW_SALE_GREETING,
      phoneNumber: isForAccount && isContract ? '' : this.store.phoneNumber,
      accountNumber: (isForAccount && values[OrderCharacteristic.ACCOUNT_NUMBER]) || '',
      isMultiAvailable: isForAccount ? !isContract : initializer !== ConnectionInitializer.NEW_SALE,
      isESim: this.store.isESimFlow,
      email: values[OrderCharacteristic.EMAIL_TO] ?? '',
      activationCode: values[OrderCharacteristic.ESIM_LPA] ?? '',
    };
  }

  /**
   * Ends the sale: with a SIM card when the greeting shows, with an eSIM once that is installed or left for
   * later. Until then the sale leads back to the greeting.
   */
  finish(): Observable<unknown> {
    return defer(() => {
      const order = this.store.order();
      if (order?.state !== OrderState.COMPLETED) return of(null);
      const isListed = this.tokens.isParentTokenExist && this.session.isPOP;
      return (isListed ? this.completed.add(order) : of(null)).pipe(switchMap(() => this.end.forget()));
    });
  }
}
