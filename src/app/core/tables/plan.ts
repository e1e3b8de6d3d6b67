/** The list from which a plan was opened. */
export const PlanKind = {
  CURRENT: 0,
  RTM: 1,
  AVAILABLE: 2,
} as const;
export type PlanKind = (typeof PlanKind)[keyof typeof PlanKind];

/** Plans that the app treats by name. */
export const PlanCode = {
  QOLL: '4554',
  MORVEN: '4764',
} as const;
export type PlanCode = (typeof PlanCode)[keyof typeof PlanCode];

/** How analytics names the list from which a plan was opened. */
export const PlanSource = {
  DEFAULT: 'Default',
  RTM: 'RTM',
  MIGRATION: 'Migration',
} as const;
export type PlanSource = (typeof PlanSource)[keyof typeof PlanSource];

/** Kinds of product that a template describes. */
export const ProductDescriptionKind = {
  MONTHLY_PLAN: 'MONTHLY_TARIFF_PLAN',
  DAILY_PLAN: 'DAILY_TARIFF_PLAN',
  SERVICE: 'SERVICE',
  GIFT: 'GIFT',
} as const;
export type ProductDescriptionKind = (typeof ProductDescriptionKind)[keyof typeof ProductDescriptionKind];

/** Places in template texts that are filled with prices. */
export const CostPlaceholder = {
  ONE_TIME_COST: '{{oneTime}}',
  RECURRENT_COST: '{{recurrent}}',
  COST: '{{cost}}',
} as const;
export type CostPlaceholder = (typeof CostPlaceholder)[keyof typeof CostPlaceholder];

/** How often a price is charged. */
export const ChargePeriod = {
  WEEK: 'WEEK',
  MONTH: 'MONTH',
  DAY: 'DAY',
} as const;
export type ChargePeriod = (typeof ChargePeriod)[keyof typeof ChargePeriod];

/** Kinds of price. */
export const PriceType = {
  TRANSFER: 'transfer',
  RECURRENT: 'recurrent',
  DISCOUNT: 'discount',
} as const;
export type PriceType = (typeof PriceType)[keyof typeof PriceType];
