import { AddonCategory } from '../../core/tables/addon-item';
import { BonusEvent } from '../../core/tables/history';

/** Whose bonuses a bucket of the balance holds. */
export const BonusSegment = { MSISDN: 'MSISDN', PA: 'PA', CUST: 'CUST' } as const;
export type BonusSegment = (typeof BonusSegment)[keyof typeof BonusSegment];

/** The bonuses of a number. */
export interface BonusBalance {
  readonly balance: number;
  /** How many bonuses end soon, and when; 0 and an empty text for none. */
  readonly debitBonusesCount: number;
  readonly debitBonusesDate: string;
  /** Whether the subscriber may spend the bonuses. */
  readonly isBonusPointsManager: boolean;
}

/** What bonuses can be exchanged for. Name and description may hold markup. */
export interface BonusGift {
  readonly id: string;
  readonly name?: string;
  readonly description?: string;
  /** Gifts with the same group name are shown as one. */
  readonly group?: { readonly image: string; readonly name: string };
  readonly categories?: AddonCategory;
  readonly imageUrl?: string;
  readonly priorityGift?: number | string;
  /** A `GiftType`, or another one. */
  readonly type?: string;
  readonly templateId?: string;
  readonly webUrl?: string;
  /** Bonuses. */
  readonly price: { readonly cost: number | string };
  readonly [field: string]: unknown;
}

/** Rewards come from the operator; a partner's programme lives on a site of its own. */
export const GiftType = { GIFT_SIMPLE: 'SIMPLE_REWARD', GIFT_PRINTED: 'PARTNER_REWARD' } as const;

/** Gifts of one name, shown on one card. */
export interface BonusGiftGroup {
  readonly name: string;
  readonly image: string;
  readonly category?: AddonCategory;
  readonly gifts: readonly BonusGift[];
}

/** The bonus events of one day, the latest first. */
export interface BonusHistoryDay {
  readonly date: Date;
  readonly events: readonly BonusEvent[];
}

/** A code that somebody got for bonuses. */
export interface BonusPromoCode {
  readonly id: string;
  readonly name: string;
  readonly description: string;
  readonly giftPromoCode: string;
  /** "dd.MM.yyyy", or nothing for a code without an end. */
  readonly expired: string;
  readonly imageCard: string;
  readonly imageDetails: string;
  readonly templateId: string;
  /** The site where it can be used. */
  readonly webUrl?: string;
}

/** The state before an exchange, to find out later whether it was carried out. */
export interface BonusesBefore {
  /** Missing if the balance was not known. */
  readonly balance?: number;
  readonly cost: number;
}
