import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { EMPTY, Observable, map, switchMap } from 'rxjs';
import {
  ConnectionInitializer,
  DocumentSource,
  OrderCharacteristic,
  ProductOrder,
  VerificationFlow,
} from '../../../core/tables/product-order';
import { Routes } from '../../../core/tables/routes';
import { NewSaleSimTypeService } from '../../../sim/services/new-sale-sim-type.service';
import { PersonVerificationHost } from '../../../verification/services/verification-host';
import { PersonDocumentView } from '../../../verification/tables/person';
import { AvailablePlansPresentationService } from '../choose/available-plans-presentation.service';
import { NewSalePresentationService } from '../order/new-sale-presentation.service';
import { orderValues } from '../order/order-values';
import { personOf } from '../order/person-of-order';

const { availablePlans } = Routes.connections.pages;

/**
 * Lets the buyer of a contract prove his identity. The order gets the document, and the middleware adds its
 * data.
 */
@Service()
export class NewSaleVerificationService {
  private readonly navigation = inject(NavController);
  private readonly plans = inject(AvailablePlansPresentationService);
  private readonly sale = inject(NewSalePresentationService);
  private readonly sim = inject(NewSaleSimTypeService);

  /** `leave` is called when the buyer wants to give everything up. */
  hostFor(leave: () => void): PersonVerificationHost {
    const { bankIdConfig, initializer, isBankIdVerificationAvailable, personVerificationWordings } =
      this.sale;
    return {
      flow:
        initializer === ConnectionInitializer.PRP_TO_POP_MIGRATION ? VerificationFlow.NEW_SALE : initializer,
      wordings: personVerificationWordings,
      bankId: isBankIdVerificationAvailable ? bankIdConfig : null,
      eventParams: { initializer, index: this.sim.simType },
      document: this.document,
      readPerson: (source, requestId) => this.readPerson(source, requestId),
      confirm: () => this.orderPlan(),
      leave,
    };
  }

  /** The document. A buyer who has proved his identity before only checks the data. */
  private get document() {
    const values = this.sale.values();
    const person = this.sale.person();
    const bankId = values[OrderCharacteristic.BANK_ID_REQUEST_ID];
    const requestId = bankId ?? values[OrderCharacteristic.DIIA_REQUEST_ID];
    const source = bankId ? DocumentSource.BANK_ID : DocumentSource.DIIA;
    return person && requestId ? { person, requestId, source } : null;
  }

  private readPerson(source: DocumentSource, requestId: string): Observable<PersonDocumentView | null> {
    return this.sale
      .updateOrderByRequestId(requestId, source === DocumentSource.BANK_ID)
      .pipe(map((order) => personOf(orderValues(order))));
  }

  /** Orders the chosen plan. If it is not stored any more, the buyer has to choose again. */
  private orderPlan(): Observable<ProductOrder> {
    return this.plans.getSelectedPlan().pipe(
      switchMap((plan) => {
        if (plan) return this.sale.updateOrderByPlan(plan);
        void this.navigation.navigateRoot(availablePlans.url, { queryParams: { initializer: 'config' } });
        return EMPTY;
      }),
    );
  }
}
