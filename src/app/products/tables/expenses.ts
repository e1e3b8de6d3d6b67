import { ExpenseItem } from '../../core/tables/history';

/** Reasons for a refusal that the report pages explain in their own words. */
export enum SendBillError {
  BILLING = 'error.customer.send.bill.invalid.date.range',
}

export interface ExpenseHistory {
  readonly interactionItem?: readonly ExpenseItem[];
}

/** A request for the list of a month's expenses as a file. */
export interface EmailReportRequest {
  /** "dd.MM.yyyy", a day of the month. */
  readonly period: string;
  /** "pdf", or "octet-stream" for a spreadsheet. */
  readonly docType: string;
  readonly email: string;
}

/** A request for the bill of an account. */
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
