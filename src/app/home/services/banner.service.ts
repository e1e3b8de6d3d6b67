import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Observable, defer, map, of, switchMap } from 'rxjs';
import { AnsweredOffersService } from '../../bonuses/services/answered-offers.service';
import { OfferNavigationService } from '../../bonuses/services/offer-navigation.service';
import { OffersService } from '../../bonuses/services/offers.service';
import { AskedNumberService } from '../../core/orders/asked-number.service';
import { SessionService } from '../../core/session/session.service';
import { RtmOffer } from '../../core/tables/offers';
import { OfferStartPoint } from '../../core/tables/process';
import { Routes } from '../../core/tables/routes';
import { RtmButton, RtmContext } from '../../core/tables/rtm';
import { WINDOW } from '../../device/plugins/window';
import { PackageOfferService } from './package-offer.service';

/** Offers that come with a look of their own. */
const BACKGROUNDS: Readonly<Record<string, string | undefined>> = {
  [RtmContext.RECOMMENDATION]: 'linear-gradient(26.05deg, #541C5A 7.16%, #E60045 93.24%)',
  [RtmContext.BIRTHDAY]: [
    'bottom -47px left -21px / 11% no-repeat url(/assets/images/birthday/balls.png)',
    'top -11px right -4px / 11% no-repeat url(/assets/images/birthday/balls.png)',
    'bottom center / 100% no-repeat url(/assets/images/birthday/shadows.png)',
    'linear-gradient(45deg, #990000 0%, #d8232a 100%)',
  ].join(', '),
};

/** What the banner with the best personal offer looks like, and what its buttons do. */
@Service()
export class BannerService {
  private readonly answered = inject(AnsweredOffersService);
  private readonly asked = inject(AskedNumberService);
  private readonly navigation = inject(OfferNavigationService);
  private readonly offers = inject(OffersService);
  private readonly packageOffer = inject(PackageOfferService);
  private readonly router = inject(Router);
  private readonly session = inject(SessionService);
  private readonly window = inject(WINDOW);

  isBannerInViewPort(element: Element): boolean {
    const { top, left, bottom, right } = element.getBoundingClientRect();
    const { clientHeight, clientWidth } = element.ownerDocument.documentElement;
    const { innerHeight, innerWidth } = this.window;
    return (
      top >= 0 && left >= 0 && bottom <= (innerHeight || clientHeight) && right <= (innerWidth || clientWidth)
    );
  }

  /** The CSS background of the offer. Undefined for a plain one, which has no colour of its own. */
  getBackground(templateId?: string): string | undefined {
    return BACKGROUNDS[templateId ?? ''];
  }

  /** Tells the operator that the subscriber is interested, then opens the offer if home is still on view. */
  handleDetails(offer: RtmOffer): Observable<unknown> {
    return defer(() => {
      const number = this.asked.current;
      // for a package, `isOnView` also tells a subscriber who has switched numbers that nothing was ordered
      const isInUse = () =>
        isPackage(offer) ? this.asked.isOnView(number) : this.session.getSession() === number;
      const isAwaited = () => isInUse() && this.router.url.startsWith(Routes.main.pages.home.url);
      return this.offers.sendDuaResponse(RtmButton.SUBMIT_BUTTON_1, offer.promotion).pipe(
        switchMap(() => this.offers.setReadingRTMMessages(offer)),
        switchMap((marks) => (isAwaited() ? this.open(offer) : of(null)).pipe(map(() => marks))),
      );
    });
  }

  /** Removes the offer from the cache as well, or it would come back if the answer does not arrive. */
  handleDecline({ promotion }: RtmOffer): Observable<unknown> {
    return this.answered
      .takeAway(promotion.campaignId, [RtmContext.START, RtmContext.OFFER])
      .pipe(switchMap(() => this.offers.sendDuaResponse(RtmButton.SUBMIT_BUTTON_2, promotion)));
  }

  private open(offer: RtmOffer): Observable<unknown> {
    return defer(() => {
      if (isPackage(offer)) return this.packageOffer.start(offer);
      void this.navigation.open(offer, OfferStartPoint.START);
      return of(null);
    });
  }
}

function isPackage({ promotion }: RtmOffer): boolean {
  return promotion.characteristic.templateId === RtmContext.PPM;
}
