/*
 * Keeps the birthday gift that was opened and serves its presentation with texts, the order state
 * and the two ways to end it. navigateBirthday has to come first, as it stores the offer and the
 * starting point that the other members read. Without an offer there are no texts, handleSubmit
 * completes without a value and no event is logged. Taking and closing are deferred, so nothing is
 * logged or sent before someone subscribes.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { EMPTY, Observable, defer, tap } from 'rxjs';
import { OpenOrdersService } from '../../core/orders/open-orders.service';
import { RtmOffer } from '../../core/tables/offers';
import { OrderKind } from '../../core/tables/orders';
import { OfferStartPoint } from '../../core/tables/process';
import { Routes } from '../../core/tables/routes';
import { RtmButton } from '../../core/tables/rtm';
import { OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { offerText } from './offer-content';
import { OffersService } from './offers.service';

/** Texts that may hold markup. */
export interface BirthdayDetails {
  readonly greetingHeader: string;
  readonly greetingDescription: string;
  readonly giftPresentationHeader: string;
  readonly giftPresentationDescription: string;
  readonly giftCardTitle: string;
  readonly giftCardDescription: string;
  readonly primaryButton: string;
}

/** The gift that the operator has for a birthday. */
@Service()
export class BirthdayPresentationService {
  private readonly navigation = inject(NavController);
  private readonly offers = inject(OffersService);
  private readonly openOrders = inject(OpenOrdersService);

  /**
   * Stays after the page has been closed, until the next call of navigateBirthday replaces it.
   */
  private offer: RtmOffer | null = null;
  private initializer = OfferStartPoint.OFFER;

  navigateBirthday(offer: RtmOffer, isFromDashboard = false): Promise<boolean> {
    this.offer = offer;
    this.initializer = isFromDashboard ? OfferStartPoint.START : OfferStartPoint.OFFER;
    // Must follow both assignments, as the event is built from the stored offer and starting
    // point.
    this.logRtmOfferEvent(OfferEvent.DETAILS);
    const { url } = Routes.main.pages.offers.pages.birthday;
    // The special transition belongs to the way from the dashboard. With empty options the usual
    // animation is kept.
    return this.navigation.navigateForward(url, isFromDashboard ? { animation: homePageTransition } : {});
  }

  get campaignId(): string | undefined {
    return this.offer?.promotion.campaignId;
  }

  /** The gift was ordered, maybe before a restart, and the answer has not come. */
  get isOrdered(): boolean {
    const { campaignId, responseConfig } = this.offer?.promotion ?? {};
    return !!this.openOrders.find(OrderKind.OFFER, responseConfig?.number ?? null, campaignId);
  }

  /** The texts of the gift; null if no offer was opened. */
  getDetailsData(): BirthdayDetails | null {
    const promotion = this.offer?.promotion;
    if (!promotion) return null;
    return {
      greetingHeader: offerText(promotion, 'header1'),
      greetingDescription: offerText(promotion, 'text1'),
      giftPresentationHeader: offerText(promotion, 'header2'),
      giftPresentationDescription: offerText(promotion, 'text2'),
      giftCardTitle: offerText(promotion, 'headerGift'),
      giftCardDescription: offerText(promotion, 'textGift'),
      primaryButton: offerText(promotion, 'offerAgreeButton'),
    };
  }

  /** Takes the gift; fails when the operator has refused it. */
  handleSubmit(): Observable<unknown> {
    return defer(() => {
      // Held in a constant, so that the toaster gets the offer that was accepted even if another
      // one is opened before the answer comes.
      const { offer } = this;
      if (!offer) return EMPTY;
      // Logged before the request, so it counts the wish to take the gift, and a refusal does not
      // undo it.
      this.logRtmOfferEvent(OfferEvent.AGREE);
      return this.offers
        .accept({ promotion: offer.promotion, button: RtmButton.OFFER_AGREE_BUTTON })
        .pipe(tap(() => this.offers.initToaster(offer)));
    });
  }

  /** Tells the operator that the subscriber has left without taking the gift. */
  handleClose(): Observable<unknown> {
    return defer(() => {
      // Comes first, so the event does not depend on whether the operator can be told.
      this.logRtmOfferEvent(OfferEvent.CLOSE);
      return this.offers.sendDuaResponse(RtmButton.OFFER_LEAVE_DETAILS_BUTTON, this.offer?.promotion);
    });
  }

  logRtmOfferEvent(key: OfferEvent): void {
    const { offer, initializer: typeRtm } = this;
    if (offer) this.offers.logEvent({ key, offer, typeRtm });
  }
}
