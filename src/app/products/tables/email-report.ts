/** A report that was sent. */
export interface EmailAttempt {
  readonly email: string;
  /** First day of the month, "dd.MM.yyyy". */
  readonly period: string;
  readonly phoneNumber: string;
  readonly docType: string;
  /** Until when nothing more is sent to this address, in milliseconds. */
  readonly expired: number;
}

/** A bill that was sent. */
export interface InvoiceAttempt {
  /** Twelve digits. */
  readonly accountNumber: string;
  /** First day of the month, "dd.MM.yyyy". */
  readonly date: string;
  readonly email: string;
  /** Until when nothing more is sent to this address, in milliseconds. */
  readonly expired: number;
}

/** Beginnings of the keys under which it is stored that no more documents may be sent for now. */
export enum EmailBlockKey {
  EMAIL_BLOCK_TIME_PERIOD = 'emailBlockTimePeriod',
  EMAIL_BLOCK_TIME_INVOICE = 'emailBlockTimeInvoice',
}

/** The steps on the way to a document by e-mail. Each one asks for one thing. */
export type EmailStep = 'category' | 'account' | 'month' | 'format' | 'email';

/** Why a document is not sent. The text shows under the e-mail address. */
export interface SendingRefusal {
  readonly refusal: string;
}

/** The card that tells whether the document was sent. */
export interface SendingResult {
  readonly icon: string;
  readonly title: string;
  readonly description: string;
}
