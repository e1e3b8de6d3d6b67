/** The pages of the wizard's drawer. */
export const AutoPaymentDrawerStep = {
  /** A page with nothing but the spinner. */
  EMPTY: 'EMPTY',
  CONFIRMATION: 'CONFIRMATION',
  NUMBER_SELECTION: 'NUMBER_SELECTION',
  AMOUNT_TYPE_SELECTION: 'AMOUNT_TYPE_SELECTION',
  SETTINGS: 'SETTINGS',
  NEW_PAYMENT_CARD: 'NEW_PAYMENT_CARD',
  DATE_SELECTION: 'DATE_SELECTION',
  CONFIRMATION_PPM: 'CONFIRMATION_PPM',
} as const;
export type AutoPaymentDrawerStep = (typeof AutoPaymentDrawerStep)[keyof typeof AutoPaymentDrawerStep];

/** What a confirmation page of the wizard asks or tells. */
export const AutoPaymentModalType = {
  ACTIVATE: 'ACTIVATE',
  PPD: 'PPD',
  GBA: 'GBA',
  RULES_LIMIT_DIRECT_DEBIT: 'RULES_LIMIT_DIRECT_DEBIT',
  RULES_LIMIT_REGULAR_FIXED: 'RULES_LIMIT_REGULAR_FIXED',
  RULES_LIMIT_REGULAR_RATE_PLAN: 'RULES_LIMIT_REGULAR_RATE_PLAN',
  RULES_LIMIT_MA_PHONE_NUMBER: 'RULES_LIMIT_MA_PHONE_NUMBER',
  NEW_PAYMENT_CARD: 'NEW_PAYMENT_CARD',
  ORDER_ACCEPTED: 'ORDER_ACCEPTED',
  DELETE_ALL: 'DELETE_ALL',
  DELETE_ONE: 'DELETE_ONE',
  INFO_G_PAY_APPLE_PAY: 'INFO_G_PAY_APPLE_PAY',
  AUTO_PAYMENT_NOT_SAVED: 'AUTO_PAYMENT_NOT_SAVED',
  PPM_ONE_DAY_BEFORE: 'PPM_ONE_DAY_BEFORE',
} as const;
export type AutoPaymentModalType = (typeof AutoPaymentModalType)[keyof typeof AutoPaymentModalType];

export const AutoPaymentDrawerTitle = {
  BACK: 'buttons.back',
  SETTINGS: 'auto-payment.drawer.titles.settings',
} as const;
export type AutoPaymentDrawerTitle = (typeof AutoPaymentDrawerTitle)[keyof typeof AutoPaymentDrawerTitle];

export const AutoPaymentAmountType = {
  FIXED: 'FIXED',
  /** As much as the plan costs. */
  RATE_PLAN: 'RATE_PLAN',
} as const;
export type AutoPaymentAmountType = (typeof AutoPaymentAmountType)[keyof typeof AutoPaymentAmountType];

export const AutoPaymentRuleType = {
  /** Pays the bill of a postpaid number. */
  DIRECT_DEBIT: 'DIRECT_DEBIT',
  LOW_BALANCE: 'LOW_BALANCE',
  REGULAR: 'REGULAR',
} as const;
export type AutoPaymentRuleType = (typeof AutoPaymentRuleType)[keyof typeof AutoPaymentRuleType];

export const AutoPaymentCycleType = {
  /** The day before the plan is paid for. */
  DAY_BEFORE_PAYMENT: 'DAY_BEFORE_PAYMENT',
  DAY_OF_MONTH: 'DAY_OF_MONTH',
} as const;
export type AutoPaymentCycleType = (typeof AutoPaymentCycleType)[keyof typeof AutoPaymentCycleType];

export const AutoPaymentStatus = {
  ACTIVATION: 'ACTIVATION',
  INACTIVE: 'INACTIVE',
  ACTIVE: 'ACTIVE',
  NO_SAVED_CARD: 'NO_SAVED_CARD',
  REMOVED: 'REMOVED',
} as const;
export type AutoPaymentStatus = (typeof AutoPaymentStatus)[keyof typeof AutoPaymentStatus];

export const AutoPaymentErrorKey = {
  CARD_CONFIRMED: 'error.payment.method.evopay.error.payment.method.already.confirmed',
} as const;

/** One number that is topped up from one payment method, by one or several rules. */
export interface AutoPaymentParam {
  readonly id?: string | number;
  /** The number that is topped up, with the country code. */
  readonly receiverMsisdn: string;
  readonly paymentMethod?: AutoPaymentMethod;
  readonly portalAccount?: {
    /** The number of the subscriber who has set it up, with its country code. */
    readonly id?: string;
    /** False if another subscriber has set it up for this number. */
    readonly isOwner?: boolean;
  };
  readonly rules: readonly AutoPaymentRule[];
  /** The name of the number in the account, with a blank after it. */
  readonly receiverText?: string;
}

export interface AutoPaymentMethod {
  /** The token of a saved card, or that of a phone's wallet, which holds `RecurrentKey.RECURRENT_ID`. */
  readonly id?: string;
  readonly name?: string;
  readonly paymentSystem?: { readonly id?: number; readonly name?: string };
}

export interface AutoPaymentRule {
  /** Missing until the rule is stored. */
  readonly id?: string | number;
  readonly ruleType: AutoPaymentRuleType;
  readonly cycle: { readonly cycleType: AutoPaymentCycleType; readonly dayOfTheMonth?: number };
  /** Postpaid numbers pay what the bill says. */
  readonly amount?: {
    readonly amountType?: AutoPaymentAmountType;
    /** Hryvnias. */
    readonly fixedValue?: string | number;
  };
  readonly status?: AutoPaymentStatus;
  /** Explains the status, in Ukrainian. */
  readonly reason?: string;
  /** The status that is shown. */
  readonly changeStatus?: AutoPaymentStatus;
  readonly template?: readonly AutoPaymentTemplateRow[];
}

/** One row in the description of a rule. */
export interface AutoPaymentTemplateRow {
  readonly icon: string;
  /** A translation key. */
  readonly label: string;
  /** A translation key, or a text as it is shown. */
  readonly value: string;
}
