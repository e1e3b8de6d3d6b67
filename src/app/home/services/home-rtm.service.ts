/*
 * Picks the form in which a promotion is handed to the offer navigation, and opens it at the START
 * point.
 */
import { Service, inject } from '@angular/core';
import { isOfferOf, offerWithBlock } from '../../bonuses/services/offer-content';
import { OfferNavigationService } from '../../bonuses/services/offer-navigation.service';
import { RtmOffer } from '../../core/tables/offers';
import { OfferStartPoint } from '../../core/tables/process';
import { RtmContext, RtmPlacement } from '../../core/tables/rtm';

/** Opens the personal offer that stands among the shortcuts. */
@Service()
export class HomeRtmService {
  private readonly navigation = inject(OfferNavigationService);

  goToQuickAccessRtm(offer: RtmOffer): void {
    const { promotion } = offer;
    const isForFriend = isOfferOf(offer, RtmContext.RECOMMENDATION);
    // Offers in the RECOMMENDATION context keep their promotion unchanged.
    const shown = isForFriend ? promotion : offerWithBlock(promotion, RtmPlacement.ADDON_RTM_STANDARD);
    // The campaign id is read from the original promotion, so it does not depend on what
    // offerWithBlock returns.
    void this.navigation.open({ promotion: shown }, OfferStartPoint.START, promotion.campaignId);
  }
}
