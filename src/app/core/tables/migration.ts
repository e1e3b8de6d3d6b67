import { LinkKey } from './link-key';
import { OrderErrorKey } from './order-error-key';
import type { PaymentMethodType } from './payment';

/** The way of a prepaid number to a contract. The first three stand in the row on top of the page, in this order. */
export enum PrpToPopMigrationStep {
  PERSON_VERIFICATION,
  EMAIL,
  SIGNATURE,
  SIGNATURE_OTP,
  REFILL,
  CREATE_ACCOUNT_NUMBER,
  ERROR,
  SUCCESS,
}

/** What is kept of a number's way to a contract when the app closes; nothing from the person's papers. */
export interface MigrationFlowData {
  readonly planId?: string;
  readonly planName?: string;
  /** Hryvnias of the first payment. */
  readonly planCost?: number;
  readonly orderId?: string;
  readonly accountNumber?: string;
  readonly financialBarring?: string;
  readonly email?: string;
  /** The payment page was opened in a browser, so nobody knows whether the account was paid. */
  readonly isPageOpened?: boolean;
  /** All payments into the contract's account, including failed ones. */
  readonly payments?: readonly { readonly id: string; readonly purchaseType: PaymentMethodType }[];
}

export interface MigrationResumptionInfo {
  /** The owner's number. */
  readonly session: string;
  readonly step: PrpToPopMigrationStep;
  readonly flowData: MigrationFlowData;
  /** The subscriber does not want to be asked by the assistant again. */
  readonly isReacted?: boolean;
  /** The reminder that is still to come. */
  readonly pushId?: number;
}

/** Something to tell the owner until a certain hour. */
export interface ResumptionInfoCard {
  /** Milliseconds since the epoch. */
  readonly validFor: number;
  readonly session: string;
  readonly planId?: string;
  readonly orderId?: string;
  /** Enough to find a submitted order again after a sign-out. */
  readonly flowData?: MigrationFlowData;
}

const NO_PASSPORT = LinkKey.PERSON_CONFIRMATION_PASSPORT_DATA_EMPTY_ERROR;
const OUTDATED = LinkKey.PRP_TO_POP_MIGRATION_ERROR_UPDATE;
const ORDERED_ALREADY = LinkKey.PRP_TO_POP_MIGRATION_ERROR_SUBMIT;

/** What is said of a refusal; of all others, `PRP_TO_POP_ERROR_DEFAULT`. */
export const MIGRATION_REFUSALS: ReadonlyMap<string, LinkKey> = new Map([
  [OrderErrorKey.DOCUMENT_RESPONSE_IS_EMPTY, NO_PASSPORT],
  [OrderErrorKey.DOCUMENT_IS_EMPTY, NO_PASSPORT],
  [OrderErrorKey.DOCUMENT_NOT_VALID, NO_PASSPORT],
  [OrderErrorKey.CUSTOMER_RETRIEVAL_FAILURE, NO_PASSPORT],
  [OrderErrorKey.PARTIES_EMPTY, NO_PASSPORT],
  [OrderErrorKey.USER_BIRTHDAY_IS_EMPTY, NO_PASSPORT],
  [OrderErrorKey.RETRIEVE_DOCUMENT_REQUEST, LinkKey.RETRIEVE_DOCUMENT_ERROR],
  [OrderErrorKey.BLOCKING_SERVICE_EXIST, LinkKey.PRP_TO_POP_ACCOUNT_HAS_CRITICAL_BARRING],
  [OrderErrorKey.AGREEMENT_EMPTY, LinkKey.PRP_TO_POP_MIGRATION_ERROR_AGREEMENT],
  [OrderErrorKey.ENTREPRENEUR_EXIST, LinkKey.PRP_TO_POP_MIGRATION_ERROR_INDIVIDUAL],
  [OrderErrorKey.ASSET_BASE64_EMPTY, OUTDATED],
  [OrderErrorKey.ASSET_BASE64_FIND, OUTDATED],
  [OrderErrorKey.ILLEGAL_STATE, OUTDATED],
  [OrderErrorKey.ORDER_NOT_FOUND, OUTDATED],
  [
    OrderErrorKey.OPEN_REQUEST_EXISTS_RETRIEVAL_FAILURE,
    LinkKey.PRP_TO_POP_MIGRATION_ERROR_BLOCKING_WAS_FOUND,
  ],
  [OrderErrorKey.OPEN_REQUEST_EXISTS, ORDERED_ALREADY],
  [OrderErrorKey.MIGRATION_POSSIBILITY_ERROR, ORDERED_ALREADY],
  [OrderErrorKey.MIGRATION_POSSIBILITY_RETRIEVAL_FAILURE, ORDERED_ALREADY],
  ['error.otp.generation.limit.reached', LinkKey.PERSONAL_REQUEST_CONFIRM_OTP_ERROR],
  [OrderErrorKey.NOT_ALLOWED_AGE, LinkKey.PRP_TO_POP_MIGRATION_ALLOWED_AGE_ERROR],
]);
