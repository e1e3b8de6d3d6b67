import { RtmOffer, RtmPromotion } from '../../core/tables/offers';
import { RtmPlacement, RtmResponseKey } from '../../core/tables/rtm';

/** What the operator wrote for one element of an offer; it may hold markup. */
export function offerText({ characteristic }: RtmPromotion, element: string): string {
  return String(characteristic[element] ?? '');
}

/** Which page an offer wants: its template, and in the add-ons and on home its type. */
export function isOfferOf({ promotion }: RtmOffer, kind: string): boolean {
  const { templateId, offerType } = promotion.characteristic;
  return templateId === kind || offerType === kind;
}

/**
 * The offer as another one of its templates shows it, with the answers that belong there. An offer with a single
 * template has everything in itself.
 */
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
