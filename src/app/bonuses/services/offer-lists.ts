import { sortByOrder } from '../../core/common/readers';
import { RtmOffer, RtmOffers } from '../../core/tables/offers';
import { RtmContext } from '../../core/tables/rtm';
import { RtmReadMark } from './offer-read-marks.service';

/** Offers that never show in the banner, as they have places of their own. */
const NOT_FOR_BANNER: readonly unknown[] = [RtmContext.STORIES, RtmContext.QUICKACCESS];

export function offersOf(answer: RtmOffers | null): RtmOffer[] {
  return (answer?.promotionQualificationItem ?? []).filter((offer) => offer !== null);
}

export function isOf(template: RtmContext): (offer: RtmOffer) => boolean {
  return ({ promotion }) => promotion.characteristic.templateId === template;
}

/** The offers without the monthly package, as that was ordered, whatever the operator still sends. */
export function withoutPackage(answer: RtmOffers): RtmOffers {
  const isOther = (offer: RtmOffer | null) => !offer || !isOf(RtmContext.PPM)(offer);
  return { ...answer, promotionQualificationItem: answer.promotionQualificationItem.filter(isOther) };
}

/** Marks the offers that were read. Quizzes always count as read. */
export function withReadFlags(answer: RtmOffers, marks: readonly RtmReadMark[]): RtmOffers {
  const isRead = (offer: RtmOffer) =>
    isOf(RtmContext.STORIES)(offer) || marks.some(({ key }) => key === offer.promotion.campaignId);
  return {
    ...answer,
    promotionQualificationItem: answer.promotionQualificationItem.map((offer) => {
      if (!offer) return offer;
      const characteristic = { ...offer.promotion.characteristic, read: isRead(offer) };
      return { promotion: { ...offer.promotion, characteristic } };
    }),
  };
}

/** The most important offer that was not read yet. */
export function bestOffer(offers: readonly RtmOffer[]): RtmOffer | null {
  const sorted = sortByOrder(offers, ({ promotion }) => promotion.characteristic.offerPriority);
  const isNews = ({ promotion: { characteristic } }: RtmOffer) =>
    !characteristic.read && !NOT_FOR_BANNER.includes(characteristic.templateId);
  return sorted.find(isNews) ?? null;
}
