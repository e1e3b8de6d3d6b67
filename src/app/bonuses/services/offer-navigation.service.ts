import { Injector, Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { lastValueFrom } from 'rxjs';
import { RtmOffer } from '../../core/tables/offers';
import { OfferStartPoint } from '../../core/tables/process';
import { Routes } from '../../core/tables/routes';
import { RtmContext } from '../../core/tables/rtm';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { BirthdayPresentationService } from './birthday-presentation.service';
import { isOfferOf } from './offer-content';
import { OffersService } from './offers.service';
import { RecommendationService } from './recommendation.service';

/** Opens the page that an offer wants, from wherever it stands. */
@Service()
export class OfferNavigationService {
  private readonly birthday = inject(BirthdayPresentationService);
  private readonly injector = inject(Injector);
  private readonly navigation = inject(NavController);
  private readonly offers = inject(OffersService);
  private readonly recommendation = inject(RecommendationService);

  /** Opens the page of the offer. `answerId` is the id of the answer with which it was loaded. */
  open(offer: RtmOffer, promotionPage: OfferStartPoint, answerId = this.offers.campaignId): Promise<boolean> {
    const isFromDashboard = promotionPage === OfferStartPoint.START;
    if (isOfferOf(offer, RtmContext.RECOMMENDATION)) {
      const { promotion } = offer;
      return this.recommendation.navigateToRecommendation({
        promotion,
        isFromDashboard,
        initializer: promotionPage,
      });
    }
    if (isOfferOf(offer, RtmContext.PPM)) return this.startPackage(offer);
    if (isOfferOf(offer, RtmContext.BIRTHDAY)) return this.birthday.navigateBirthday(offer, isFromDashboard);
    // the page shows the offer that was last handed over, so it must not open without one
    this.offers.rtmIdValue = { id: answerId, promotionPage };
    this.offers.setDataRTMDetails(offer);
    const { url } = Routes.main.pages.offers.pages.details;
    return this.navigation.navigateForward(url, isFromDashboard ? { animation: homePageTransition } : {});
  }

  private async startPackage(offer: RtmOffer): Promise<boolean> {
    const { PackageOfferService } = await import('../../home/services/package-offer.service');
    await lastValueFrom(this.injector.get(PackageOfferService).start(offer), { defaultValue: null });
    return true;
  }
}
