export const TarnelloTvAction = { ACTIVATE: 'ACTIVATE', DEACTIVATE: 'DEACTIVATE' } as const;
export type TarnelloTvAction = (typeof TarnelloTvAction)[keyof typeof TarnelloTvAction];

/** The tariffs by the names that the analytics know; their order counts there. */
export const TarnelloTvTariff = { START: '30042', PRO: '30094', MAX: '30096' } as const;
export type TarnelloTvTariff = (typeof TarnelloTvTariff)[keyof typeof TarnelloTvTariff];

export const TarnelloTvSubscriptionState = {
  SUSPENDED: 'SUSPENDED',
  TRIAL: 'TRIAL',
  ACTIVE: 'ACTIVE',
  DEACTIVATED: 'DEACTIVATED',
} as const;
export type TarnelloTvSubscriptionState =
  (typeof TarnelloTvSubscriptionState)[keyof typeof TarnelloTvSubscriptionState];

/** The TV add-on in the catalogue. */
export const TarnelloTvServiceName = { TARNELLO_TV: 'TARNELLOTV' } as const;

export const TarnelloTvLabelType = { ACCENT: 'accent', WARNING: 'warning', ERROR: 'error' } as const;
export type TarnelloTvLabelType = (typeof TarnelloTvLabelType)[keyof typeof TarnelloTvLabelType];

export interface TarnelloTvOffering {
  readonly id: string | number;
  /** Days for which a new subscriber pays nothing. */
  readonly trial?: { readonly duration?: { readonly amount?: number } };
}

export interface TarnelloTvSubscription {
  readonly id: string;
  readonly state: TarnelloTvSubscriptionState;
  /** The tariff. */
  readonly moShortNumber: string;
  readonly end?: string;
}

/** The state of a tariff after it was switched on or off. */
export interface TarnelloTvActionResult {
  readonly id?: string;
  readonly state?: TarnelloTvSubscriptionState;
  readonly end?: string;
  readonly service?: { readonly id: string | number };
}

export interface TarnelloTvTitle {
  readonly title: string;
}

/** One tariff with what its card shows. */
export interface TarnelloTvPlan {
  readonly id: number;
  /** Missing without a running subscription. */
  readonly state?: TarnelloTvSubscriptionState;
  readonly name: string;
  readonly labelText: string;
  readonly labelType: TarnelloTvLabelType;
  readonly order: number;
  /** When the subscription ends, as a date and time; may be empty. */
  readonly activatedTo: string;
  /** The templates of its card and of its details. */
  readonly cardId: string;
  readonly templateId: string;
  readonly hasLibrary: boolean;
  /** The number has never had it, so it begins without payment. */
  readonly isTrial: boolean;
  readonly trialDuration?: number;
  readonly trialDurationText: string;
  readonly price: { readonly value: string | number; readonly unit: string; readonly subUnit: string };
  readonly channels: TarnelloTvTitle & { readonly value: string };
  readonly films: TarnelloTvTitle & { readonly value: string };
  readonly serials: TarnelloTvTitle & { readonly picture: string };
  readonly child: TarnelloTvTitle & { readonly picture: string };
}

export interface TarnelloTvPlans {
  readonly title: string;
  readonly availableItems: readonly TarnelloTvPlan[];
  readonly activeItems: readonly TarnelloTvPlan[];
}

export interface TarnelloTvHeaderData extends TarnelloTvTitle {
  readonly sliderData: readonly { readonly imgSrc: string; readonly title: string }[];
  readonly headerImgSrc: string;
  readonly buttonText: string;
  readonly tariffId: string;
}

export interface TarnelloTvStepsData extends TarnelloTvTitle {
  /** The picture is the name of an icon. */
  readonly steps: readonly { readonly title: string; readonly imgSrc: string }[];
}

export interface TarnelloTvParagraph {
  readonly title?: string;
  readonly content?: string;
  readonly order?: number;
}

/** Questions and answers, as the list of product descriptions draws them. */
export interface TarnelloTvFaqData extends TarnelloTvTitle {
  readonly items: readonly { readonly title: string; readonly paragraphs: readonly TarnelloTvParagraph[] }[];
}

export interface TarnelloTvTemplateFeature extends TarnelloTvTitle {
  readonly description: string;
  readonly isDisabledIconColor: boolean;
  readonly order?: number;
  /** The description is the name of an icon. */
  readonly isIcon: boolean;
  readonly titleIcon?: string;
}

export interface TarnelloTvTariffTemplate {
  readonly name: string;
  readonly characteristics: readonly TarnelloTvTemplateFeature[];
  readonly additionalFeatures: readonly TarnelloTvTemplateFeature[];
}
