/*
 * Holds the one offer that is being passed on to a friend, and derives from it the texts of its
 * page, the money needed and the analytics data. Navigation fills this state first, so that the
 * page and the flow after it can read it. Page texts and the amount come from `gift`, while the
 * title and the offer events use `promotion`.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { readPrice } from '../../core/common/readers';
import { RtmPromotion } from '../../core/tables/offers';
import { Routes } from '../../core/tables/routes';
import { RtmContext, RtmPlacement } from '../../core/tables/rtm';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { FriendsGiftEvent, OfferEvent } from '../../device/analytics/tables/bonuses-event';
import { homePageTransition } from '../../kit/transitions/home-page.transition';
import { offerText, offerWithBlock } from './offer-content';
import { OffersService } from './offers.service';

/** What an offer for a friend is: a gift has one step, a recommendation two. */
export const RecommendationCategoryOffer = { FRIENDS_GIFT: '1', RECOMMENDATION_FOR_A_FRIEND: '2' } as const;

const CONFETTI = 'assets/jsons/confetti.json';

export interface RecommendationStart {
  readonly promotion: RtmPromotion;
  readonly isFromDashboard?: boolean;
  /** The place in the app from which the offer was opened. */
  readonly initializer: RtmContext;
}

/** Texts may hold markup. */
export interface RecommendationStepData {
  readonly title: string;
  readonly description: string;
  readonly imageUrl: string;
  readonly buttonText: string;
  readonly animationUrl?: string;
  readonly isLastStep: boolean;
  readonly isCategoryOfferFriendsGift: boolean;
}

/** Opens what can be passed on to a friend, and knows what its page shows. */
@Service()
export class RecommendationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly offers = inject(OffersService);

  /** The offer being shown. */
  promotion: RtmPromotion | null = null;
  /** The same offer, with the template for its own page. */
  gift: RtmPromotion | null = null;
  initializer: RtmContext = RtmContext.OFFER;
  /** The friend was told. */
  isReacted = false;

  /**
   * The fields are set before the event is logged, because logging reads them: otherwise it would
   * report the offer opened before, or nothing at all.
   */
  navigateToRecommendation(start: RecommendationStart): Promise<boolean> {
    const { promotion, initializer, isFromDashboard = false } = start;
    this.promotion = promotion;
    this.gift = offerWithBlock(promotion, RtmPlacement.FRIENDS_GIFT_RTM);
    this.initializer = initializer;
    this.logRtmOfferEvent(OfferEvent.DETAILS);
    const { url } = Routes.main.pages.offers.pages.recommendation;
    return this.navigation.navigateForward(url, isFromDashboard ? { animation: homePageTransition } : {});
  }

  /**
   * A gift is on its last step at once and shows 'offerOkBtn'. A recommendation shows
   * 'offerNextBtn' on step 1 and 'offerOkBtn' on step 2. Step 2 takes 'offerHeader2', or
   * 'offerHeader' if that is empty, and has no animation.
   */
  getStepData(isSecondStep = false): RecommendationStepData {
    const step = isSecondStep ? 2 : 1;
    const isLastStep = isSecondStep || this.isFriendsGift;
    return {
      title: this.text(`offerHeader${step}`) || this.text('offerHeader'),
      description: this.text(`offerDescription${step}`),
      imageUrl: this.text(`offerImage${step}`),
      buttonText: this.text(isLastStep ? 'offerOkBtn' : 'offerNextBtn'),
      animationUrl: isSecondStep ? undefined : this.text('offerGif') || CONFETTI,
      isLastStep,
      isCategoryOfferFriendsGift: this.isFriendsGift,
    };
  }

  /**
   * Any category other than '1', even a missing one, is treated as a recommendation with two
   * steps.
   */
  get isFriendsGift(): boolean {
    return this.text('categoryOffer') === RecommendationCategoryOffer.FRIENDS_GIFT;
  }

  /** Hryvnias that have to be on the subscriber's balance. */
  get amount(): number {
    // A price that cannot be read counts as 0, so the balance check still gets a number to
    // subtract from.
    return readPrice(this.text('amount')) || 0;
  }

  get title(): string {
    return this.promotion ? offerText(this.promotion, 'offerHeader') : '';
  }

  /**
   * Empty while no offer is set, which lets callers choose a fallback with `||`.
   */
  text(element: string): string {
    return this.gift ? offerText(this.gift, element) : '';
  }

  /**
   * Passing `params` replaces the default as a whole, so `offerTitle` is lost unless included. As
   * they are spread last, they can also override `code` and `offerId`.
   */
  logEvent(name: FriendsGiftEvent, params: EventParams = { offerTitle: this.title }): void {
    const { campaignId: code, responseConfig } = this.gift ?? {};
    this.analytics.logEvent(name, { code, offerId: responseConfig?.response['offerId'], ...params });
  }

  /**
   * Goes through OffersService, which adds the template, title and ids of the offer. Without an
   * offer nothing is logged.
   */
  logRtmOfferEvent(key: OfferEvent): void {
    const { promotion, initializer: typeRtm } = this;
    if (promotion) this.offers.logEvent({ key, offer: { promotion }, typeRtm });
  }
}
