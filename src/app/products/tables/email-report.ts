/** A report that was sent. */
export interface EmailAttempt {
  readonly email: string;
  /** First day of the month, "dd.MM.yyyy". */
  readonly period: string;
  readonly phoneNumber: string;
  readonly docType: string;
  /** Until then the same address has to wait, in milliseconds. */
  readonly expired: number;
}

/** A bill that was sent. */
export interface InvoiceAttempt {
  /** Twelve digits. */
  readonly accountNumber: string;
  /** First day of the month, "dd.MM.yyyy". */
  readonly date: string;
  readonly email: string;
  /** Until then the same address has to wait, in milliseconds. */
  readonly expired: number;
}

/** Who has sent to too many addresses has to wait; these names begin the rows that say so. */
export enum EmailBlockKey {
  EMAIL_BLOCK_TIME_PERIOD = 'emailBlockTimePeriod',
  EMAIL_BLOCK_TIME_INVOICE = 'emailBlockTimeInvoice',
}

/** What one step of the way to a document asks for. */
export type EmailStep = 'category' | 'account' | 'month' | 'format' | 'email';

/** Why a document is not sent, to be read under its address. */
export interface SendingRefusal {
  readonly refusal: string;
}

/** What came of a document that was sent for. */
export interface SendingResult {
  readonly icon: string;
  readonly title: string;
  readonly description: string;
}
