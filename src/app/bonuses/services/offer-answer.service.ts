import { Service, inject } from '@angular/core';
import { Observable, catchError, defer, map, of, tap } from 'rxjs';
import { afterDone } from '../../core/common/after-done';
import { Environment } from '../../core/common/environment';
import { RtmOffer } from '../../core/tables/offers';
import { OfferStartPoint } from '../../core/tables/process';
import { RtmButton, RtmContext } from '../../core/tables/rtm';
import { OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { BrowserService } from '../../device/browser.service';
import { RedirectionService } from '../../device/links/redirection.service';
import { AnsweredOffersService } from './answered-offers.service';
import { offerText } from './offer-content';
import { OffersService } from './offers.service';

/** Milliseconds until the next page opens, or the tap that has opened it would hit it. */
const REDIRECTION_DELAY = 400;

/** What the subscriber says to a standard offer, and what comes of it. */
@Service()
export class OfferAnswerService {
  private readonly answered = inject(AnsweredOffersService);
  private readonly browser = inject(BrowserService);
  private readonly offers = inject(OffersService);
  private readonly redirection = inject(RedirectionService);

  /** Accepts the offer. Fails if the operator refuses it, and the offer stays for another try. */
  agree(offer: RtmOffer): Observable<unknown> {
    return defer(() => {
      const { promotion } = offer;
      return this.offers.accept({ promotion, button: RtmButton.OFFER_AGREE_BUTTON, places: this.places });
    }).pipe(tap(() => this.log(OfferEvent.AGREE, offer)));
  }

  decline(offer: RtmOffer): Observable<unknown> {
    return defer(() => {
      // read now, as another offer may be open when the answer comes
      const { places } = this;
      const { campaignId } = offer.promotion;
      this.log(OfferEvent.NOT_INTERESTING, offer);
      return this.offers
        .sendDuaResponse(RtmButton.OFFER_CANCEL_BUTTON, offer.promotion)
        .pipe(afterDone(() => this.answered.takeAway(campaignId, places)));
    }).pipe(tap(() => this.offers.initToaster(offer, false)));
  }

  /** Tells the operator that the offer was left without an answer. It stays in the list. */
  leave(offer: RtmOffer): Observable<unknown> {
    return defer(() => {
      this.log(OfferEvent.CLOSE, offer);
      return this.offers.sendDuaResponse(RtmButton.OFFER_LEAVE_DETAILS_BUTTON, offer.promotion);
    });
  }

  /** Opens what belongs to an accepted offer. True if the page of the offer can close. */
  follow(offer: RtmOffer): Observable<boolean> {
    return defer(() => {
      const link = offerText(offer.promotion, 'link');
      const webLink = offerText(offer.promotion, 'webLink');
      const domain = Environment.tarnelloDomain;
      if (domain && link.includes(domain)) {
        this.log(OfferEvent.DEEPLINK, offer, { deepLink: link.split(domain)[1] });
        this.redirection.checkRedirectUrl(link, REDIRECTION_DELAY);
        return of(false);
      }
      return this.openOutside(link || webLink).pipe(
        map((isOpened) => {
          if (isOpened) return !link;
          this.offers.initToaster(offer);
          return true;
        }),
      );
    });
  }

  log(key: OfferEvent, offer: RtmOffer, params = {}): void {
    this.offers.logEvent({ key, offer, typeRtm: this.offers.rtmIdValue.promotionPage, params });
  }

  private openOutside(link: string): Observable<unknown> {
    return link ? this.browser.openBrowser(link).pipe(catchError(() => of(null))) : of(null);
  }

  /** The places in the app that show the offer. */
  private get places(): readonly RtmContext[] {
    const isAddon = this.offers.rtmIdValue.promotionPage === OfferStartPoint.SERVICES;
    return isAddon ? [RtmContext.SERVICES] : [RtmContext.START, RtmContext.OFFER];
  }
}
