import { Service, inject } from '@angular/core';
import { characteristicToObject } from '../../core/common/lists';
import { readFlag, sortByOrder } from '../../core/common/readers';
import { SessionService } from '../../core/session/session.service';
import { ServiceCode } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { QualificationAnswer, QualificationItem } from '../tables/qualification';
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
    const own = this.availability.checkIndividualAvailability(active);
    const productOffering = this.availability.checkIndividualAvailability(qualified);
    const reconnection = this.session.isPOP
      ? undefined
      : qualified.find(({ id }) => id === ServiceCode.PRP_PPM);
    return {
      roaming: {
        isRoamingMode: readFlag(characteristicToObject(answer.characteristic)['roaming']),
        activationService: this.findRoaming(items),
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

  /** It is found even where another form of it stands in the list. */
  private findRoaming(items: readonly QualificationItem[]): AddonItem | undefined {
    const roaming = items.filter(({ product }) => product.id === ServiceCode.INTERNATIONAL_ROAMING);
    return this.availability.checkIndividualAvailability(this.mapper.mapItems(roaming).qualified)[0];
  }
}

/** What brings the monthly package back is recommended before all else. */
function getRecommendedServices(offered: readonly AddonItem[], reconnection?: AddonItem): AddonItem[] {
  const recommended = offered.filter(
    ({ id, productCharacteristics }) => productCharacteristics.isRecommended && id !== reconnection?.id,
  );
  return reconnection ? [reconnection, ...recommended] : recommended;
}
