/** How a payment is paid for, as the middleware calls it. */
export const PaymentMethodType = {
  /** A saved card. */
  BANK_CARD: 'wallet',
  G_PAY: 'google_pay',
  APPLE_PAY: 'apple_pay',
  /** A card that is entered on the provider's page. */
  NEW_WALLET: 'new_wallet',
} as const;
export type PaymentMethodType = (typeof PaymentMethodType)[keyof typeof PaymentMethodType];

export const PaymentMethodName = {
  G_PAY_PURCHASE: 'purchase_google_pay',
  APPLE_PAY_PURCHASE: 'purchase_apple_pay',
  /** Every payment is sent with this one. */
  CREATE: 'create',
  CONFIRM: 'confirm',
} as const;
export type PaymentMethodName = (typeof PaymentMethodName)[keyof typeof PaymentMethodName];

export const Currency = { UAH: 'UAH' } as const;

/** What the parties and documents of a payment are. */
export const ReferredType = {
  CUSTOMER: 'Customer',
  ACCOUNT: 'Account',
  CUSTOMER_BILL: 'CustomerBill',
  EVOPAY: 'EvoPay',
} as const;
export type ReferredType = (typeof ReferredType)[keyof typeof ReferredType];

/** Kinds of entry in the list of payment methods. */
export const PaymentSourceType = {
  APPLE_PAY: 'applePay',
  GOOGLE_PAY: 'googlePay',
  /** A saved card. */
  TOKENIZED: 'tokenized',
  NEW: 'new-card',
} as const;
export type PaymentSourceType = (typeof PaymentSourceType)[keyof typeof PaymentSourceType];

export const CardBrand = { VISA: 'visa', MASTERCARD: 'mastercard', PROSTOR: 'prostor' } as const;
export type CardBrand = (typeof CardBrand)[keyof typeof CardBrand];

export const PaymentStatus = {
  SUCCESS: 'success',
  PENDING: 'pending',
  FAILURE: 'failure',
  INIT: 'init',
} as const;
export type PaymentStatus = (typeof PaymentStatus)[keyof typeof PaymentStatus];

/** Stands in the id of a payment method that may be charged again and again. */
export const RecurrentKey = { RECURRENT_ID: 'recurrent_id' } as const;

/** What the sliders of the top-up show. */
export const TopUpLinkKey = {
  CARDS: 'cards',
  NUMBERS: 'numbers',
  GOOGLE_PAY: 'googlePay',
  APPLE_PAY: 'applePay',
  /** The last entry among the numbers, which lets any number be entered. */
  OTHER: 'other',
} as const;
export type TopUpLinkKey = (typeof TopUpLinkKey)[keyof typeof TopUpLinkKey];

/** One way to pay, as the subscriber picks it. */
export interface PaymentCard {
  readonly type: PaymentSourceType;
  /** What the payment is sent with. */
  readonly purchaseType: PaymentMethodType;
  readonly name: string;
  /** The card's mask; its first digit tells the card system. Empty for all but saved cards. */
  readonly lastFourDigits: string;
  /** The token of a saved card; empty for other ways to pay. */
  readonly token: string;
  readonly paymentSystem?: CardBrand;
}

/** The result card of a payment. Texts may hold markup. */
export interface PaymentFeedback {
  readonly icon: string;
  /** The icon is the file of an animation. */
  readonly isJson?: boolean;
  readonly title: string;
  readonly description: string;
  /** Translation keys; without a text there is no such button. */
  readonly primaryBtn?: string;
  readonly secondaryBtn?: string;
  /** A spinner with its text stands in for the card. */
  readonly isProcessing?: boolean;
  readonly processingText?: string;
  /** It offers a gift for another top-up. */
  readonly isRtmOffer?: boolean;
  /** Hryvnias that the offer asks for. */
  readonly topUp?: string;
  /** The id of the offer. */
  readonly id?: string;
}
