import { Service, inject } from '@angular/core';
import { Observable, defer } from 'rxjs';
import { ServiceCode, ServiceState } from '../../core/tables/addon';
import { ServiceActionState, ServiceOrderField } from '../../core/tables/service-order';
import { ChangeServiceParams } from '../tables/addon-change';
import { AnsweredAddon, QualificationAnswer, QualificationItem } from '../tables/qualification';
import { AddonRoamingService } from './addon-roaming.service';
import { AddonRowService } from './addon-row.service';

/** How long a change shows as under way before the middleware is asked again. */
const MINUTES = 2;
export const UNDER_WAY_TIME = MINUTES * 60_000;

/** Shows a change of an add-on as under way, for as long as the middleware needs for it. */
@Service()
export class AddonsActivationService {
  private readonly roaming = inject(AddonRoamingService);
  private readonly row = inject(AddonRowService);

  getActivationProcess(state: ServiceOrderField): ServiceActionState {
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

  /**
   * Shows it also before the order is answered: who closes the app meanwhile must not find the add-on on offer, and
   * order it again. Answers with the way to take that back.
   */
  announce(
    { initialCode, serviceCode, state }: ChangeServiceParams,
    number: string | null,
  ): Observable<unknown> {
    const code = initialCode ?? serviceCode;
    const process = this.getActivationProcess(state);
    let before: AnsweredAddon | undefined;
    const announce = (addon: AnsweredAddon) => {
      before = addon;
      return { ...addon, process, ultra: undefined };
    };
    this.row.changeAddon(code, announce, MINUTES, number).subscribe({ error: () => undefined });
    return defer(() => this.row.changeAddon(code, (addon) => before ?? addon, undefined, number));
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
