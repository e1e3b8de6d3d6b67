import { RtmButton, RtmContext, RtmResult } from './rtm';

/** The personal offers for one place of the app. */
export interface RtmOffers {
  readonly id: string;
  readonly promotionQualificationDateTime?: string;
  /** In the operator's order. Null stands for an offer that this app cannot show. */
  readonly promotionQualificationItem: readonly (RtmOffer | null)[];
}

export interface RtmOffer {
  readonly promotion: RtmPromotion;
}

export interface RtmPromotion {
  readonly id: string;
  readonly name?: string;
  readonly description?: string;
  /** The key by which an offer is marked as read and taken out of the cache. */
  readonly campaignId: string;
  readonly placementObjectName?: string;
  readonly characteristic: RtmCharacteristic;
  readonly responseConfig: RtmResponseConfig;
  /** What to answer when one of its buttons is used. */
  readonly interactionConfig: RtmInteractions;
  /** The templates of an offer that has several, by placement. */
  readonly additionalDetailsBlock: Readonly<Record<string, RtmDetailsBlock | undefined>>;
}

/** The content of an offer by name: texts that the operator wrote, which may hold markup. */
export interface RtmCharacteristic {
  readonly offerId?: string;
  readonly campaignId?: string;
  /** The lower, the better; not a number when the operator names none. */
  readonly offerPriority?: number;
  readonly templateId?: string;
  readonly offerType?: string;
  readonly read?: boolean;
  readonly [element: string]: string | number | boolean | undefined;
}

export type RtmInteractions = Readonly<Partial<Record<RtmButton, RtmButtonConfig>>>;

export interface RtmButtonConfig {
  readonly result?: RtmResult;
  readonly isPropagated?: boolean;
}

export interface RtmDetailsBlock {
  readonly characteristic: RtmCharacteristic;
  readonly interactionConfig: RtmInteractions;
  readonly templateKey?: string;
  readonly placementObjectKey?: string;
  readonly placementObjectName?: string;
}

/** What an answer to the offer carries. */
export interface RtmResponseConfig {
  readonly id: string;
  /** In the order in which it is sent. */
  readonly response: Readonly<Record<string, string>>;
  /** A number with its country code, when the answer is about one. */
  readonly description: string;
  /** The number that the offer was made to: nobody else can answer it. */
  readonly number?: string | null;
}

/** A yes to an offer. */
export interface OfferYes {
  readonly promotion: RtmPromotion;
  /** The button that was used. */
  readonly button: RtmButton;
  /** The pages that show the offer: home and the inbox, unless it says otherwise. */
  readonly places?: readonly RtmContext[];
  /** The number that gets it, when it is not the subscriber's own. */
  readonly friend?: string;
}

/** An element of the personally offered plan. */
export interface RtmPlanElement extends RtmButtonConfig {
  readonly value: string;
}

/** The offer that follows a top-up; its characteristics have become fields. */
export interface TopUpRtmOffer {
  readonly id: string;
  readonly description?: string;
  readonly 'AGREE-BUTTON'?: string | number;
  readonly 'AGREE-MESSAGE'?: string;
  readonly [name: string]: unknown;
}

/** What the middleware answers about personal offers. */
export interface DuaAnswer {
  id?: string;
  promotionQualificationDateTime?: string;
  promotionQualificationItem?: DuaItem[];
}

export interface DuaItem {
  promotion?: DuaPromotion;
}

export interface DuaPromotion {
  id?: string;
  name?: string;
  description?: string;
  characteristic?: {
    campaignId?: string;
    offerId?: string;
    offerPriority?: number | string;
    duaContactPoints?: { key?: string; templates?: DuaTemplate[] }[];
  };
}

export interface DuaTemplate {
  key?: string;
  placementObject?: { key?: string; name?: string };
  blocks?: { elements?: DuaElement[] }[];
}

export interface DuaElement {
  name: string;
  value: string;
  response?: { type?: RtmResult; isPropagated?: boolean };
}
