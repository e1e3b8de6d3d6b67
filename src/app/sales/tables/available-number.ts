/** The prices of a number in hryvnias, with a contract and with a prepaid plan. */
export interface NumberPrice {
  readonly pop?: number;
  readonly prp?: number;
}

/** A number that can be bought; its id has twelve digits. */
export interface AvailableNumber {
  readonly id: string;
  readonly category?: string;
  readonly price?: NumberPrice;
}

export interface NumberCategory {
  readonly id: string;
  readonly name: string;
  readonly price?: NumberPrice;
}

/** A category as one of the bubbles to choose from. */
export interface NumberCategoryItem {
  readonly name: string;
  /** The category's id, or "all". */
  readonly type: string;
  readonly isActive: boolean;
  readonly cost?: number;
  readonly title?: string;
}

export const NumberSearchType = {
  MASK: 'mask',
  SIMILAR: 'similar',
  EXCLUDES: 'excludes',
  MSISDN: 'msisdn',
} as const;
export type NumberSearchType = (typeof NumberSearchType)[keyof typeof NumberSearchType];

/** The category of free random numbers, which are only for prepaid plans. */
export const RANDOM_CATEGORY = 'RK';
