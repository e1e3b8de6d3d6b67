/*
 * Sorts a qualification answer into the lists and single add-ons that the screens read. The item
 * mapper splits the raw items into active and qualified ones, both lists pass through the
 * availability check, and the lists in the result are then picked from these two. Roaming takes a
 * path of its own: `find` maps the items with its code once more. Nothing is kept between calls,
 * so the result depends on the answer, the session and the two injected services.
 */
import { Service, inject } from '@angular/core';
import { characteristicToObject } from '../../core/common/lists';
import { readFlag, sortByOrder } from '../../core/common/readers';
import { SessionService } from '../../core/session/session.service';
import { ServiceCode, ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { QualificationAnswer } from '../tables/qualification';
import { AddonAvailabilityService } from './addon-availability.service';
import { getFilteredCategories } from './addon-category';
import { AddonMapperService } from './addon-mapper.service';

/** Makes of the answered catalogue what the screens read. */
@Service()
export class AddonsMapperService {
  private readonly availability = inject(AddonAvailabilityService);
  private readonly mapper = inject(AddonMapperService);
  private readonly session = inject(SessionService);

  mapServices(answer: QualificationAnswer): AddonServices {
    const items = answer.productOfferingQualificationItem ?? [];
    const { active, qualified } = this.mapper.mapItems(items);
    // `ultra` divides `own` into two lists that share nothing, while `counterServices` is picked
    // from all of `own`. The same add-on can therefore stand there and in `myServices` or `ultra`.
    const own = this.availability.checkIndividualAvailability(active);
    const productOffering = this.availability.checkIndividualAvailability(qualified);
    // Looked up in `qualified`, not in `productOffering`, so the availability check has no say in
    // it. It is undefined for a POP session, and when no such add-on is qualified.
    const reconnection = this.session.isPOP
      ? undefined
      : qualified.find(({ id }) => id === ServiceCode.PRP_PPM);
    return {
      roaming: {
        isRoamingMode: readFlag(characteristicToObject(answer.characteristic)['roaming']),
        activationService: this.findRoaming(answer),
      },
      relatedParty: answer.relatedParty?.[0],
      myServices: own.filter(({ ultra }) => !ultra),
      productOffering,
      categories: getFilteredCategories(productOffering),
      ultra: sortByOrder(
        own.filter(({ ultra }) => ultra),
        ({ ultraPriority }) => ultraPriority,
      ),
      recommended: getRecommendedServices(productOffering, reconnection),
      counterServices: own.filter(({ productCharacteristics }) => productCharacteristics.serviceCounter),
      reconnection,
    };
  }

  /** Finds an add-on by its code, even if the list shows another form of it. */
  find(
    { productOfferingQualificationItem: items = [] }: QualificationAnswer,
    code: string,
  ): AddonItem | undefined {
    // Active items go first, so an active form wins over a qualified one with the same code. With
    // no match both lists are empty and `at(0)` gives undefined.
    const { active, qualified } = this.mapper.mapItems(items.filter(({ product }) => product.id === code));
    return this.availability.checkIndividualAvailability([...active, ...qualified]).at(0);
  }

  private findRoaming(answer: QualificationAnswer): AddonItem | undefined {
    const roaming = this.find(answer, ServiceCode.INTERNATIONAL_ROAMING);
    // Any state but QUALIFIED gives undefined, so the screens get no add-on to order for roaming
    // that is already on.
    return roaming?.qualificationItemResult === ServiceState.QUALIFIED ? roaming : undefined;
  }
}

/** The recommended add-ons. The one that brings the monthly package back comes first. */
function getRecommendedServices(offered: readonly AddonItem[], reconnection?: AddonItem): AddonItem[] {
  // Leaves the reconnection add-on out here, since it is put in front below and would otherwise be
  // listed twice. With A and P recommended and P as the reconnection, the result is P, A. P leads
  // even if it is not marked as recommended.
  const recommended = offered.filter(
    ({ id, productCharacteristics }) => productCharacteristics.isRecommended && id !== reconnection?.id,
  );
  return reconnection ? [reconnection, ...recommended] : recommended;
}
