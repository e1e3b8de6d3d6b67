import { PaymentSchema } from '../../../core/tables/customer';
import {
  OrderCharacteristic,
  OrderState,
  OrderValues,
  ProductOrder,
} from '../../../core/tables/product-order';

/** Where a buyer goes on. */
export const NewSaleView = {
  SIM: 'sim',
  PLANS: 'plans',
  NUMBERS: 'numbers',
  /** Between the chosen number and the payment. */
  DETAILS: 'details',
  PAYMENT: 'payment',
  GREETING: 'greeting',
} as const;
export type NewSaleView = (typeof NewSaleView)[keyof typeof NewSaleView];

/** What is to be done between the chosen number and the payment. */
export const NewSaleDetail = {
  /** The choice is looked at once more, and ordered. */
  SUMMARY: 'summary',
  PERSON: 'person',
  CONTACTS: 'contacts',
  SIGNATURE: 'signature',
  /** The contract is handed over, and its account awaited. */
  PROCESSING: 'processing',
} as const;
export type NewSaleDetail = (typeof NewSaleDetail)[keyof typeof NewSaleDetail];

export interface NewSaleProgress {
  readonly order: ProductOrder | null;
  /** What the order holds, by name. */
  readonly values: OrderValues;
  readonly planSchema: PaymentSchema | null;
  /** The chosen number. */
  readonly phoneNumber: string;
  /** The buyer has gone on from the summary of this very choice. */
  readonly isPriceSeen: boolean;
}

const { ICCID, PHONE_NUMBER, NEW_SALE_RATE_PLAN, EMAIL_TO, NEW_SALE_SIGN_PATH, ACCOUNT_NUMBER } =
  OrderCharacteristic;

/** Prepaid numbers are paid as soon as they are ordered; a contract needs a person, a signature and an account first. */
export function newSaleViewOf({
  order,
  values,
  planSchema,
  phoneNumber,
  isPriceSeen,
}: NewSaleProgress): NewSaleView {
  if (!order) return NewSaleView.SIM;
  if (order.state === OrderState.COMPLETED) return NewSaleView.GREETING;
  if (values[PHONE_NUMBER]) {
    // the account may be an old one of the buyer's: the contract is handed over before anything is paid into it
    const isHandedOver = order.state !== OrderState.ACKNOWLEDGED;
    const isReady =
      planSchema === PaymentSchema.POP
        ? isHandedOver && !!values[ACCOUNT_NUMBER]
        : !!values[NEW_SALE_RATE_PLAN] && (isHandedOver || isPriceSeen);
    return isReady ? NewSaleView.PAYMENT : NewSaleView.DETAILS;
  }
  if (!values[ICCID]) return NewSaleView.SIM;
  if (!planSchema) return NewSaleView.PLANS;
  return phoneNumber ? NewSaleView.DETAILS : NewSaleView.NUMBERS;
}

/** The first of the details that the order does not hold yet. */
export function newSaleDetailOf({
  values,
  planSchema,
  isPriceSeen,
}: Pick<NewSaleProgress, 'values' | 'planSchema' | 'isPriceSeen'>): NewSaleDetail {
  if (!values[PHONE_NUMBER] || planSchema !== PaymentSchema.POP) return NewSaleDetail.SUMMARY;
  // the order may still hold the number of an earlier choice
  if (!values[NEW_SALE_RATE_PLAN]) return isPriceSeen ? NewSaleDetail.PERSON : NewSaleDetail.SUMMARY;
  // who buys an eSIM has given an address at the start
  if (!values[EMAIL_TO]) return NewSaleDetail.CONTACTS;
  return values[NEW_SALE_SIGN_PATH] ? NewSaleDetail.PROCESSING : NewSaleDetail.SIGNATURE;
}
