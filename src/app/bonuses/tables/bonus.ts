import { AddonCategory } from '../../addons/tables/addon-item';

/** Whose bonuses a bucket of the balance holds. */
export const BonusSegment = { MSISDN: 'MSISDN', PA: 'PA', CUST: 'CUST' } as const;
export type BonusSegment = (typeof BonusSegment)[keyof typeof BonusSegment];

/** The bonuses of a number. */
export interface BonusBalance {
  readonly balance: number;
  /** How many of them end soon, and when; 0 and an empty text for none. */
  readonly debitBonusesCount: number;
  readonly debitBonusesDate: string;
  /** The subscriber may spend them. */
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
