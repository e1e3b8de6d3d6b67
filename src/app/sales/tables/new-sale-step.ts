import { OrderCharacteristic } from './product-order';

/**
 * The steps of the sale's page. Each has the name of what the order holds once the buyer has come so far: the order
 * itself tells where to go on.
 */
export const NewSaleStep = {
  SIM_SALE: 'sim-sale',
  PHONE_SALE: OrderCharacteristic.ICCID,
  PERSON_VERIFICATION: OrderCharacteristic.PHONE_NUMBER,
  CONTACTS: OrderCharacteristic.NEW_SALE_RATE_PLAN,
  COMPLETE: OrderCharacteristic.ACCOUNT_NUMBER,
} as const;
export type NewSaleStep = (typeof NewSaleStep)[keyof typeof NewSaleStep];

/** What is collected between the SIM and the payment, in the same way: with a plastic SIM … */
export const NewSaleStepCharacteristic = {
  PHONE_SALE: OrderCharacteristic.ICCID,
  PERSON_VERIFICATION: OrderCharacteristic.PHONE_NUMBER,
  CONTACTS: OrderCharacteristic.NEW_SALE_RATE_PLAN,
  SIGNATURE: OrderCharacteristic.EMAIL_TO,
  PROCESSING: OrderCharacteristic.NEW_SALE_SIGN_PATH,
} as const;

/** … and with an eSIM, whose buyer has given an e-mail address at the start. */
export const ESimSaleStepCharacteristic = {
  PHONE_SALE: OrderCharacteristic.ICCID,
  PERSON_VERIFICATION: OrderCharacteristic.PHONE_NUMBER,
  SIGNATURE: OrderCharacteristic.NEW_SALE_RATE_PLAN,
  PROCESSING: OrderCharacteristic.NEW_SALE_SIGN_PATH,
} as const;

/** The statistic's names for what is done to an order. */
export const NewSaleTraceStep = {
  CREATE_ORDER: 'NEW_SALE_IN_APP_CreateOrder',
  CREATE_ORDER_ESIM: 'NEW_SALE_IN_APP_CreateOrderESIM',
  UPDATE_ORDER_PHONE: 'NEW_SALE_IN_APP_UpdateOrderPHONE',
  UPDATE_ORDER_DIIA: 'NEW_SALE_IN_APP_UpdateOrderDIIA',
  UPDATE_ORDER_BANK_ID: 'NEW_SALE_IN_APP_UpdateOrderBANK_ID',
  UPDATE_ORDER_PLAN: 'NEW_SALE_IN_APP_UpdateOrderRATE',
  UPDATE_ORDER_NOT_OWNER: 'NEW_SALE_IN_APP_CaseNotOwner',
  UPDATE_ORDER_EMAIL: 'NEW_SALE_IN_APP_UpdateOrderEMAIL',
  UPDATE_ORDER_SIGN: 'NEW_SALE_IN_APP_UpdateOrderSIGNATURE',
  SUBMIT_ORDER: 'NEW_SALE_IN_APP_SubmitOrder',
  REJECT_ORDER: 'NEW_SALE_IN_APP_RejectOrder',
} as const;
export type NewSaleTraceStep = (typeof NewSaleTraceStep)[keyof typeof NewSaleTraceStep];
