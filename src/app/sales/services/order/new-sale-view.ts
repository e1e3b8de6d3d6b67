import { PaymentSchema } from '../../../core/tables/customer';
import {
  OrderCharacteristic,
  OrderState,
  OrderValues,
  ProductOrder,
} from '../../../core/tables/product-order';

/** The steps with which a buyer can go on. */
export const NewSaleView = {
  SIM: 'sim',
  PLANS: 'plans',
  NUMBERS: 'numbers',
  /** The details between the chosen number and the payment. */
  DETAILS: 'details',
  PAYMENT: 'payment',
  GREETING: 'greeting',
} as const;
export type NewSaleView = (typeof NewSaleView)[keyof typeof NewSaleView];

/** The details between the chosen number and the payment, in their order. */
export const NewSaleDetail = {
  /** The buyer checks the choice, and orders it. */
  SUMMARY: 'summary',
  PERSON: 'person',
  CONTACTS: 'contacts',
  SIGNATURE: 'signature',
  /** The contract is handed over, and its account is opened. */
  PROCESSING: 'processing',
} as const;
export type NewSaleDetail = (typeof NewSaleDetail)[keyof typeof NewSaleDetail];

export interface NewSaleProgress {
  readonly order: ProductOrder | null;
  /** The values of the order, by name. */
  readonly values: OrderValues;
  readonly planSchema: PaymentSchema | null;
  /** The chosen number. */
  readonly phoneNumber: string;
  /** The buyer has seen the price of this choice, and gone on. */
  readonly isPriceSeen: boolean;
}

const { ICCID, PHONE_NUMBER, NEW_SALE_RATE_PLAN, EMAIL_TO, NEW_SALE_SIGN_PATH, ACCOUNT_NUMBER } =
  OrderCharacteristic;

/**
 * The next step. A prepaid number is paid for after its order; a contract first needs a person, a signature
 * and an account.
 */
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
    // the account may be an old one of the buyer's, so it alone does not mean that the contract was handed
    // over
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

/** The first detail that is missing in the order. */
export function newSaleDetailOf({
  values,
  planSchema,
  isPriceSeen,
}: Pick<NewSaleProgress, 'values' | 'planSchema' | 'isPriceSeen'>): NewSaleDetail {
  if (!values[PHONE_NUMBER] || planSchema !== PaymentSchema.POP) return NewSaleDetail.SUMMARY;
  // the number in the order may be from an earlier choice
  if (!values[NEW_SALE_RATE_PLAN]) return isPriceSeen ? NewSaleDetail.PERSON : NewSaleDetail.SUMMARY;
  // for an eSIM the address was given at the start
  if (!values[EMAIL_TO]) return NewSaleDetail.CONTACTS;
  return values[NEW_SALE_SIGN_PATH] ? NewSaleDetail.PROCESSING : NewSaleDetail.SIGNATURE;
}
