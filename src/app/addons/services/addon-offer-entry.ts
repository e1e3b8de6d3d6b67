/*
 * Turns a personal offer into the same AddonItem shape that the catalogue's add-ons have, so that
 * it can be listed among them. The category is settled first, from the given list or from the
 * offer's own texts, and without one the result is undefined. The offer itself travels along under
 * RTM.
 */
import { offerText } from '../../bonuses/services/offer-content';
import { readPrice } from '../../core/common/readers';
import { ServiceState } from '../../core/tables/addon';
import { AddonCategory, AddonItem } from '../../core/tables/addon-item';
import { RtmOffer } from '../../core/tables/offers';
import { RtmContext } from '../../core/tables/rtm';
import { toCategory } from './addon-category';

const LAST_PLACE = 999;
/**
 * One object serves as both oneTime and recurrent of each entry, so it must not be changed in
 * place. The price of an offer is only a text, in showPrice.
 */
const NO_COST = { cost: '', value: 0, period: '' };

/** A personal offer as one of the add-ons; nothing when it belongs to no category. */
export function toOfferEntry(offer: RtmOffer, categories: readonly AddonCategory[]): AddonItem | undefined {
  const { promotion } = offer;
  const category = categoryOf(offer, categories);
  if (!category) return undefined;
  const price = offerText(promotion, 'offerPrice');
  const image = promotion.characteristic.offerType === RtmContext.RECOMMENDATION ? 'bonus' : 'heart';
  return {
    RTM: offer,
    id: promotion.campaignId,
    name: offerText(promotion, 'offerHeader'),
    description: price,
    price: { showPrice: price, oneTime: NO_COST, recurrent: NO_COST },
    category,
    imageDark: image,
    imageLight: image,
    productCharacteristics: {
      isAllowedToActivate: true,
      isAllowedToDeactivate: false,
      isRecommended: false,
      includeAMA: false,
      priority: promotion.characteristic.offerPriority,
    },
    qualificationItemResult: ServiceState.QUALIFIED,
    template: '',
    templateId: '',
    endDate: '',
    label: false,
    continue: false,
    isLabelKyivTime: false,
    isUsersChoice: false,
  };
}

/** The category that the offer names: one of the catalogue, or one of the offer's own. */
function categoryOf(
  { promotion }: RtmOffer,
  categories: readonly AddonCategory[],
): AddonCategory | undefined {
  const parentId = offerText(promotion, 'parentId');
  // An empty parentId skips the search and goes straight on to the offer's own category.
  const known = parentId && categories.find(({ type }) => type === parentId);
  if (known) return known;
  const name = offerText(promotion, 'parentName');
  // A priority of 0 is kept, since ?? replaces only null and undefined with 999.
  const priority = readPrice(offerText(promotion, 'parentPriority')) ?? LAST_PLACE;
  return name ? toCategory(name, name, priority) : undefined;
}
