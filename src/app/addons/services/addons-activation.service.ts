import { Service, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { isUnderWay } from '../../core/orders/accepted-work';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { SessionService } from '../../core/session/session.service';
import { ServiceCode, ServiceState } from '../../core/tables/addon';
import { OpenOrder, OrderKind } from '../../core/tables/orders';
import { ServiceActionState, ServiceOrderField } from '../../core/tables/service-order';
import { QualificationAnswer, QualificationItem } from '../tables/qualification';
import { AddonRoamingService } from './addon-roaming.service';
import { AddonRowService } from './addon-row.service';

/** Minutes for which a change shows as under way, before the middleware is asked again. */
const MINUTES = 2;

const KINDS: readonly OrderKind[] = [OrderKind.ADDON, OrderKind.DOUBLE_SIM, OrderKind.PACKAGE];

/** Shows a change of an add-on as under way, for as long as the middleware needs for it. */
@Service()
export class AddonsActivationService {
  private readonly openOrders = inject(OpenOrdersService);
  private readonly roaming = inject(AddonRoamingService);
  private readonly row = inject(AddonRowService);
  private readonly session = inject(SessionService);

  getActivationProcess(state: string | undefined): ServiceActionState {
    return state === ServiceOrderField.ADD ? ServiceActionState.ACTIVATION : ServiceActionState.DEACTIVATION;
  }

  /** Marks the add-on in the stored catalogue of the number; "disable" removes the mark. */
  setActivationProcess(
    process = ServiceActionState.STATIC,
    code: string,
    number?: string | null,
  ): Observable<QualificationAnswer | null> {
    return this.row.change((answer) => this.mark(answer, process, code), MINUTES, number);
  }

  /** An order of this add-on may be under way, even if its answer has not come. */
  isOrdered(code: string | undefined): boolean {
    const number = this.session.getSession();
    return this.openOrders.list().some((order) => codeOf(order) === code && isFor(order, number));
  }

  /**
   * The catalogue with the open orders marked, also after a restart. Without the mark an add-on could be
   * ordered twice.
   */
  withOpenOrders(answer: QualificationAnswer, number: string | null): QualificationAnswer {
    return this.openOrders
      .list()
      .filter((order) => isFor(order, number))
      .reduce(
        (marked, order) => this.mark(marked, this.getActivationProcess(stateOf(order)), codeOf(order)),
        answer,
      );
  }

  private mark(answer: QualificationAnswer, process: ServiceActionState, code: string): QualificationAnswer {
    const isActivation = process === ServiceActionState.ACTIVATION;
    const endsBarring = isActivation && this.roaming.isRoamingInternetAddon(code);
    const barring = endsBarring ? this.roaming.roamingInternetBarringCodeBySegment : '';
    const switchesRoamingOn = isActivation && code === ServiceCode.INTERNATIONAL_ROAMING;
    return {
      ...answer,
      characteristic: switchesRoamingOn
        ? answer.characteristic?.map((pair, index) => (index ? pair : { ...pair, value: 'true' }))
        : answer.characteristic,
      productOfferingQualificationItem: answer.productOfferingQualificationItem?.map((item) => {
        if (item.product.id === code) return markItem(item, process);
        const isBarring = item.product.id === barring;
        return isBarring ? { ...item, qualificationItemResult: ServiceState.QUALIFIED } : item;
      }),
    };
  }
}

/** The code of the ordered add-on. The monthly package has one, too: the add-on that renews it early. */
function codeOf({ kind, subject }: OpenOrder): string {
  return kind === OrderKind.PACKAGE ? ServiceCode.PRP_PPM : subject;
}

function stateOf({ kind, details }: OpenOrder): string | undefined {
  return kind === OrderKind.PACKAGE ? ServiceOrderField.ADD : details?.item;
}

function isFor(order: OpenOrder, wanted: string | null): boolean {
  const { kind, number } = order;
  return KINDS.includes(kind) && number === wanted && !!stateOf(order) && isUnderWay(order);
}

function markItem(item: QualificationItem, process: ServiceActionState): QualificationItem {
  const isActivation = process === ServiceActionState.ACTIVATION;
  return {
    ...item,
    qualificationItemResult: isActivation ? ServiceState.ACTIVE : ServiceState.QUALIFIED,
    product: {
      ...item.product,
      process: process === ServiceActionState.DISABLE ? undefined : process,
      ultra: undefined,
    },
  };
}
