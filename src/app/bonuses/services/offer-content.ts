import { RtmOffer, RtmPromotion } from '../../core/tables/offers';
import { RtmPlacement, RtmResponseKey } from '../../core/tables/rtm';

/** What the operator wrote for one element of an offer; it may hold markup. */
export function offerText({ characteristic }: RtmPromotion, element: string): string {
  return String(characteristic[element] ?? '');
}

/** Whether the offer is of this kind, by its template or, among the add-ons and on home, by its type. */
export function isOfferOf({ promotion }: RtmOffer, kind: string): boolean {
  const { templateId, offerType } = promotion.characteristic;
  return templateId === kind || offerType === kind;
}

/** The offer with the texts and responses of one of its templates. If it has only one, nothing changes. */
export function offerWithBlock(promotion: RtmPromotion, placement: RtmPlacement): RtmPromotion {
  const block = promotion.additionalDetailsBlock[placement];
  if (!block) return promotion;
  const { responseConfig } = promotion;
  return {
    ...promotion,
    characteristic: block.characteristic,
    interactionConfig: block.interactionConfig,
    responseConfig: {
      ...responseConfig,
      response: {
        ...responseConfig.response,
        [RtmResponseKey.TEMPLATE]: block.templateKey ?? '',
        [RtmResponseKey.PLACEMENT_OBJECT]: block.placementObjectKey ?? '',
      },
    },
  };
}
