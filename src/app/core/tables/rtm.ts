/** The place for which personal offers are asked, and the kind of an offer (`templateId`). */
export const RtmContext = {
  OFFER: 'OFFER',
  START: 'START',
  /** The cached row of what has been read. */
  READ_RTM: 'readRTM',
  TARIFF: 'TARIFF',
  RECOMMENDATION: 'RECOMMENDATION',
  EXPENSES: 'EXPENSES',
  NY: 'NEWYEAR',
  SERVICES: 'SERVICES',
  BIRTHDAY: 'BIRTHDAY',
  TOP_UP: 'TOPUP',
  STORIES: 'STORIES',
  STANDARD: 'STANDART',
  RTM: 'RTM',
  QUICKACCESS: 'QUICKACCESS',
  PPM: 'PPM',
} as const;
export type RtmContext = (typeof RtmContext)[keyof typeof RtmContext];

/** Where in the app an offer would stand. */
export const RtmContactPoint = {
  PLAN: 'c0f5b88b-b9c0-6366-faa7-0ec87355ec1f:1',
  FRIENDS_GIFT: 'aa1a1d33-d994-4170-a977-745d4c2e752b:5',
  OFFER: '9211d72c-423a-621e-6945-41009e6a9bdd:50',
  EXPENSES: '60528b6b-6d85-cb8b-0d10-efaeedefada0:10',
  ADDONS: 'f8f81358-ee0a-067f-0de8-255daab447d7:50',
} as const;
export type RtmContactPoint = (typeof RtmContactPoint)[keyof typeof RtmContactPoint];

/** What a template of an offer is made for. */
export const RtmPlacement = {
  FRIENDS_GIFT_RTM_MAIN: 'ab2dad5a-7dc0-fa6e-2d5a-b713cfd85960',
  FRIENDS_GIFT_RTM: '9143e423-16c6-b11d-f09a-4d7468fa82ce',
  NY_RTM_PO1: '297c9ba0-17bf-1d74-b2c8-dc7c58196db0',
  NY_RTM_PO2: 'd835c760-77bf-59a8-d421-1ff9d4a2404a',
  ADDON_RTM_MAIN: 'edbd172b-8b97-ddc5-a2b3-03bb9f309fbe',
  ADDON_RTM_STANDARD: '62576231-79db-9123-5083-36c788c641d6',
  QUICK_ACCESS: 'b2610fba-5863-04ea-3eef-f2399ad6fd7a',
  AVAILABLE_ADDONS: '817e10b7-49eb-fd78-b284-a5e9030fd2ea',
} as const;
export type RtmPlacement = (typeof RtmPlacement)[keyof typeof RtmPlacement];

export const QualificationQueryKey = {
  REQUEST_TYPE: 'characteristic[REQUEST_TYPE]',
  SESSION_ID: 'characteristic[SESSION_ID]',
  AMOUNT: 'characteristic[amount]',
  CONTACT_POINT: 'characteristic[CONTACT_POINT]',
  CONTEXT_PARAM_1: 'characteristic[CONTEXT_PARAM_1]',
  CONTEXT_PARAM_2: 'characteristic[CONTEXT_PARAM_2]',
  CONTEXT_PARAM_3: 'characteristic[CONTEXT_PARAM_3]',
  RELATED_PARTY: 'relatedParty.id',
  CHANNEL: 'channel.id',
} as const;

export const RtmRequestType = { WEBSITE: 'WEBSITE_TL' } as const;

/** Whose number looks at offers: the owner's or another one of the account. */
export const LoginKind = { PARENT: 'login', CHILD: 'CHILD' } as const;

/** Whose number a top-up goes to. */
export const NumberKind = { LOGIN: 'login', CHILD: 'child', OTHER: 'other' } as const;
export type NumberKind = (typeof NumberKind)[keyof typeof NumberKind];

export const QualificationState = { QUALIFIED: 'QUALIFIED', UNQUALIFIED: 'UNQUALIFIED' } as const;

/** What every answer to an offer repeats of it, in this order. */
export const RtmResponseKey = {
  CAMPAIGN: 'campaign',
  CONTACT_POINT: 'contactPoint',
  TEMPLATE: 'template',
  PLACEMENT_OBJECT: 'placementObject',
  OFFER_ID: 'offerId',
  IS_PROPAGATED: 'isPropagated',
} as const;

/** Elements of an offer that tell what to answer when they are used. */
export const RtmButton = {
  SUBMIT_BUTTON_1: 'submitButton1',
  SUBMIT_BUTTON_2: 'submitButton2',
  OFFER_AGREE_BUTTON: 'offerAgreeButton',
  OFFER_LEAVE_DETAILS_BUTTON: 'offerLeaveDetailButton',
  OFFER_CANCEL_BUTTON: 'offerCancelButton',
  INDICATED_VIEW_GIF: 'indicationViewGif',
  CANCEL_BUTTON: 'cancelButton',
  AGREE_BUTTON: 'agreeButton',
  DISAGREE_BUTTON: 'disagreeButton',
  OK_BUTTON: 'okButton',
  CONFIRM_BUTTON: 'confirmButton',
  OFFER_OK_BUTTON: 'offerOkBtn',
  NUBO_RESPONSE: 'nuboResponse',
  RESPONSE_OFFER: 'responseOffer',
  QUIZ_GO_TO_DETAIL: 'quizGoToDetail',
  QUIZ_RESULT_NOT_SUCCESS: 'quizResultNotSuccess',
  SUBMIT_BUTTON: 'submitButton',
  INDICATION_VIEW_SCRATCH_CARD: 'indicationViewScratchCard',
  INDICATION_VIEW_SCRATCH_CARD_SCREEN: 'indicationViewScratchScreen',
  PROMOTION_RESPONSE: 'promotionResponse',
} as const;
export type RtmButton = (typeof RtmButton)[keyof typeof RtmButton];

/** What the subscriber did with an offer. */
export const RtmResult = {
  AGREE_DETAIL: 'AGREE_DETAIL',
  GO_TO_DETAIL: 'GO_TO_DETAIL',
  LEAVE_DETAIL: 'LEAVE_DETAIL',
  REFUSE_DETAIL: 'REFUSE_DETAIL',
  REFUSE_SHORT: 'REFUSE_SHORT',
  DISAGREE_DETAIL: 'DISAGREE_DETAIL',
  DISAGREE: 'DISAGREE',
  CONFIRMED: 'CONFIRMED',
  RECEIVED: 'RECEIVED',
  PRE_AGREE: 'PRE_AGREE',
} as const;
export type RtmResult = (typeof RtmResult)[keyof typeof RtmResult];
