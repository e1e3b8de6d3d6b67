/** What an order says of itself, item by item: each name is written or added by one step. */
export const OrderCharacteristic = {
  MSISDN: 'MSISDN',
  REQUEST_ID: 'REQUEST_ID',
  RATE_PLAN_CODE: 'RATE_PLAN_CODE',
  EMAIL_TO: 'email_to',
  MY_TL_PRP_TO_POP_SIGN_PATH: 'MYTL-PRP-TO-POP-SIGN-PATH',
  SIGNATURE_OTP_ID: 'SIGNATURE_OTP_ID',
  OTP_ID: 'OTP_ID',
  SIGNATURE_OTP_VALUE: 'SIGNATURE_OTP_VALUE',
  OTP_VALUE: 'OTP_VALUE',
  /** Data from the document of the verified person; the server adds the values. */
  CARD_ID_ISSUE_DATE: 'CARD_ID_ISSUE_DATE',
  CARD_ID_DOCUMENT_NUMBER: 'CARD_ID_DOCUMENT_NUMBER',
  CARD_ID_FIRST_NAME_UA: 'CARD_ID_FIRST_NAME_UA',
  CARD_ID_LAST_NAME_UA: 'CARD_ID_LAST_NAME_UA',
  CARD_ID_MIDDLE_NAME_UA: 'CARD_ID_MIDDLE_NAME_UA',
  CARD_ID_BIRTHDAY: 'CARD_ID_BIRTHDAY',
  CARD_ID_GENDER_UA: 'CARD_ID_GENDER_UA',
  CARD_ID_TAX_PAYER_NUMBER: 'CARD_ID_TAX_PAYER_NUMBER',
  CARD_ID_RESIDENCE_UA: 'CARD_ID_RESIDENCE_UA',
  CARD_ID_DEPARTMENT: 'CARD_ID_DEPARTMENT',
  DOCUMENT_TYPE: 'DOCUMENT_TYPE',
  /** The new contract's account; it is there some time after the order was submitted. */
  ACCOUNT_NUMBER: 'ACCOUNT_NUMBER',
  FINANCIAL_BARRING: 'FINANCIAL_BARRING',
  ICCID: 'ICCID',
  NEW_SALE_RATE_PLAN: 'MYTL-NEW-SALE-RATE-PLAN',
  NEW_SALE_PAYMENT_SCHEMA: 'MYTL-NEW-SALE-PAYMENT-SCHEMA',
  PAYMENT_TRANSACTION_ID: 'PAYMENT_TRANSACTION_ID',
  PAYMENT_CORRELATOR_ID: 'PAYMENT_CORRELATOR_ID',
  PHONE_NUMBER: 'PHONE_NUMBER',
  DIIA_REQUEST_ID: 'DIIA_REQUEST_ID',
  BANK_ID_REQUEST_ID: 'BANK_ID_REQUEST_ID',
  NEW_SALE_SIGN_PATH: 'MYTL-NEW-SALE-SIGN-PATH',
  /** Stands in the phone's copy of the order only. */
  PATH_TO_SIGN: 'PATH_TO_SIGN',
  /** The activation code of an eSIM. */
  ESIM_LPA: 'qrUrl',
  SIM_TYPE: 'simType',
  DOCUMENT_SOURCE: 'DOCUMENT_SOURCE',
} as const;
export type OrderCharacteristic = (typeof OrderCharacteristic)[keyof typeof OrderCharacteristic];

/** An order's characteristics by name. */
export type OrderValues = Readonly<Partial<Record<string, string>>>;

/** One value of an order; all of them travel as texts. */
export interface OrderEntry {
  readonly name: string;
  readonly value: string;
  readonly valueType: string;
}

export interface ProductOrderItem {
  readonly id?: string;
  readonly productOrderId?: string;
  readonly action?: string;
  readonly type?: string;
  readonly state?: string;
  readonly characteristic?: readonly OrderEntry[];
}

/** An order as the middleware keeps it; a change names only what it changes. */
export interface ProductOrder {
  readonly id?: string;
  readonly externalId?: string;
  readonly category?: OrderCategory;
  readonly '@type'?: OrderType;
  readonly priority?: number | string;
  readonly channel?: readonly { readonly id: string }[];
  readonly state?: OrderState;
  readonly orderDate?: string;
  readonly characteristic?: readonly OrderEntry[];
  readonly productOrderItem?: readonly ProductOrderItem[];
}

export const OrderState = {
  ACKNOWLEDGED: 'acknowledged',
  REJECTED: 'rejected',
  PENDING: 'pending',
  IN_PROGRESS: 'inProgress',
  COMPLETED: 'completed',
  FAILED: 'failed',
  CANCELED: 'cancelled',
  HELD: 'held',
  IN_QUEUE: 'inQueue',
  STARTING: 'starting',
  SUSPENDED: 'suspended',
  AWAITING: 'awaiting',
  ASSESSING_CANCELLATION: 'assessingCancellation',
  PENDING_CANCELLATION: 'pendingCancellation',
} as const;
export type OrderState = (typeof OrderState)[keyof typeof OrderState];

export const OrderType = { MIGRATION: 'PRP-TO-POP-MIGRATION', NEW_SALE: 'MYTL-NEW-SALE' } as const;
export type OrderType = (typeof OrderType)[keyof typeof OrderType];

export const OrderCategory = { B2C: 'b2c', MY_TL: 'MYTL' } as const;
export type OrderCategory = (typeof OrderCategory)[keyof typeof OrderCategory];

export const OrderItemAction = { ADD: 'add' } as const;

export const CharacteristicValueType = { STRING: 'string' } as const;

/** Who has started to connect a number; the first two are the types of an order's item as well. */
export const ConnectionInitializer = {
  PRP_TO_POP_MIGRATION: 'prp-to-pop-migration',
  /** A guest. */
  NEW_SALE: 'new-sale',
  /** A contract's owner, who adds the number to the personal account. */
  NEW_SALE_PA: 'new-sale-pa',
  /** Any other owner of a contract number: prepaid plans only. */
  NEW_SALE_PRP: 'new-sale-prp',
  /** The owner of a prepaid number. */
  NEW_SALE_ALL_PRP: 'new-sale-all-prp',
} as const;
export type ConnectionInitializer = (typeof ConnectionInitializer)[keyof typeof ConnectionInitializer];

/** For what a person is verified. */
export const VerificationFlow = {
  PRP_TO_POP_MIGRATION: 'prpToPopMigration',
  NUMBER_REGISTRATION: 'numberRegistration',
  NEW_SALE: 'new-sale',
  NEW_SALE_PA: 'new-sale-pa',
  NEW_SALE_PRP: 'new-sale-prp',
  NEW_SALE_ALL_PRP: 'new-sale-all-prp',
} as const;
export type VerificationFlow = (typeof VerificationFlow)[keyof typeof VerificationFlow];

/** For what plans are offered. */
export const OrderProcessType = {
  NEW_SALE: 'new-sale',
  PRP_TO_POP_MIGRATION: 'prp-to-pop-migration',
  RATE_PLAN_SWAP: 'RATE-PLAN-SWAP',
} as const;
export type OrderProcessType = (typeof OrderProcessType)[keyof typeof OrderProcessType];

export const PaymentSchemaFilter = { PRP: 'PRP', POP: 'POP', ALL: '0' } as const;
export type PaymentSchemaFilter = (typeof PaymentSchemaFilter)[keyof typeof PaymentSchemaFilter];

export const DocumentSource = { BANK_ID: 'BANK_ID', DIIA: 'DIIA' } as const;
export type DocumentSource = (typeof DocumentSource)[keyof typeof DocumentSource];

export const SimType = { DEFAULT: 'default', ESIM: 'esim' } as const;
export type SimType = (typeof SimType)[keyof typeof SimType];

/** Where a signature is kept: the kind in the address, and what its name begins with. */
export const SignatureAssetCategory = {
  NEW_SALE: 'mytl-new-sale-sign',
  MIGRATION: 'mytl-prp-to-pop-sign',
} as const;
export type SignatureAssetCategory = (typeof SignatureAssetCategory)[keyof typeof SignatureAssetCategory];

export const SignatureAssetPrefix = { NEW_SALE: 'mytl-new-sale', MIGRATION: 'mytl-prp-to-pop' } as const;
export type SignatureAssetPrefix = (typeof SignatureAssetPrefix)[keyof typeof SignatureAssetPrefix];

export const AssetCharacteristicName = { ORDER_ID: 'orderId', EXTERNAL_ID: 'externalId' } as const;
