import { ExpenseItem } from '../../core/tables/history';

/** Keys of refusals that the report pages explain in words of their own. */
export enum SendBillError {
  BILLING = 'error.customer.send.bill.invalid.date.range',
}

export interface ExpenseHistory {
  readonly interactionItem?: readonly ExpenseItem[];
}

/** A list of expenses that is sent as a file. */
export interface EmailReportRequest {
  /** "dd.MM.yyyy", a day of the month. */
  readonly period: string;
  /** "pdf", or "octet-stream" for a spreadsheet. */
  readonly docType: string;
  readonly email: string;
}

/** The bill of a contract. */
export interface BillRequest {
  readonly accountNumber: string;
  /** "dd.MM.yyyy", a day of the month. */
  readonly date: string;
  readonly email: string;
}

/** Why nothing was sent, or may not have been; its `type` tells it from an answer. */
export interface EmailSendError {
  readonly type: 'error';
  readonly title: string;
  readonly message: string;
}
