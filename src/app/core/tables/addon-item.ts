import { ServiceState } from './addon';
import { RtmOffer } from './offers';
import { ServiceActionState } from './service-order';

export interface AddonCategory {
  /** Empty when the operator gave none. */
  readonly name: string;
  /** Identifies the group, such as "ROAMING". */
  readonly type: string;
  /** Lower ones come first. */
  readonly priority: number;
}

/** One of the prices of an add-on, ready to be shown. */
export interface AddonCost {
  /** The amount with its currency, or the words for "free". */
  readonly cost: string;
  /** Hryvnias. */
  readonly value: number;
  /** How often it is paid, in words such as "на місяць"; empty where nobody says. */
  readonly period: string;
}

export interface AddonPrice {
  /** What cards show; may be empty. */
  readonly showPrice: string;
  readonly oneTime: AddonCost;
  readonly recurrent: AddonCost;
  /** Gifts have one amount, add-ons two. */
  readonly value?: undefined;
}

export type AnsweredPriceType = 'one-time' | 'recurrent' | 'transfer';

/** A price as the middleware sends it; the name of its period is misspelt there. */
export interface AnsweredAddonPrice {
  readonly priceType?: AnsweredPriceType;
  readonly price?: {
    readonly taxIncludedAmount?: { readonly unit?: string; readonly value?: number | string };
    readonly recurreingChargePeriod?: string;
  };
}

export interface AddonCharacteristics {
  /** The place within the category; 999 for none. */
  readonly priority?: number;
  readonly isAllowedToActivate: boolean;
  readonly isAllowedToDeactivate: boolean;
  readonly isRecommended: boolean;
  /** The additional balance may pay for it. */
  readonly includeAMA: boolean;
  /** The bucket type of its allowance. */
  readonly serviceCounter?: string;
  /** Its end, and else the day of its next payment. */
  readonly dateTo?: string;
  readonly cycleEndDate?: string;
  /** The code that switches a stopped add-on on again. */
  readonly mirrorService?: string;
  /** The store page of an add-on that is an app. */
  readonly appLink?: string;
  readonly imageUrl?: string;
  readonly [name: string]: unknown;
}

/** Why an add-on is suspended, and what switches it on again. */
export interface AddonSuspension {
  readonly description?: string;
  readonly priority?: number | string;
  readonly code?: string;
  /** Hryvnias that are missing. */
  readonly price?: number | string;
  readonly name?: string;
  readonly dateFrom?: string;
}

export interface AddonWarning {
  readonly title: string;
  readonly description: string;
}

/** An add-on that comes with another one; with a category it is the monthly package. */
export interface AddonInclusion {
  readonly id: string;
  readonly name: string;
  readonly category?: unknown;
}

/** An add-on as all screens see it. Name, description and template may hold markup. */
export interface AddonItem {
  readonly '@type'?: string;
  readonly template: string;
  /** The id of its product template; empty for none. */
  readonly templateId: string;
  readonly imageLight: string;
  readonly imageDark: string;
  readonly href?: string;
  readonly hrefText?: string;
  /** Its code. */
  readonly id: string;
  readonly name: string;
  /** While there are any, the add-on cannot be changed. */
  readonly exclusions?: readonly { readonly name: string }[];
  readonly inclusions?: readonly AddonInclusion[];
  readonly description?: string;
  readonly category?: AddonCategory;
  /** The change that is under way. */
  readonly process?: ServiceActionState;
  readonly warning?: AddonWarning;
  readonly productCharacteristics: AddonCharacteristics;
  /** Its end is shown in Kyiv time, wherever the phone is. */
  readonly isLabelKyivTime: boolean;
  /** The end in words; empty for none. */
  readonly endDate: string;
  readonly endDateWithoutFormatting?: string;
  readonly isUsersChoice: boolean;
  /** Ends or is paid for today or tomorrow; nothing without such a day. */
  readonly isExpiredSoon?: boolean;
  readonly price: AddonPrice;
  readonly productPrice?: readonly AnsweredAddonPrice[];
  readonly ultra?: AddonSuspension;
  readonly ultraPriority?: number | string;
  /** What ends soon comes first among the active add-ons. */
  readonly priorityByStatus?: number;
  /** A tap goes on with an order that was begun earlier. */
  readonly continue: boolean;
  /** Translation key of the badge. */
  readonly label: string | false;
  readonly qualificationItemResult: ServiceState.ACTIVE | ServiceState.QUALIFIED;
  /** The personal offer that this entry is; it opens a page of its own. */
  readonly RTM?: RtmOffer;
  /** Opened from the diagnostics of the number. */
  readonly isNavigationFromEOk?: boolean;
}
