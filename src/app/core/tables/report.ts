/** Stored state of the reports that are sent by e-mail. */
export const EmailReportStorageKey = {
  EMAIL_ATTEMPTS_LIST: 'emailAttemptsList',
  EMAIL_INVOICE_LIST: 'emailInvoiceList',
  LAST_INVOICE_EMAIL: 'lastInvoiceEmail',
  INVOICE_COUNTER: 'invoiceCounter',
  FORMAT_MAIL: 'formatMail',
} as const;
export type EmailReportStorageKey = (typeof EmailReportStorageKey)[keyof typeof EmailReportStorageKey];

/** File formats of a report. */
export const FileType = {
  PDF: 'pdf',
  EXCEL: 'octet-stream',
} as const;
export type FileType = (typeof FileType)[keyof typeof FileType];

/** Kinds of report. */
export const ReportKind = {
  BILL: 'bill',
  CHART: 'chart',
} as const;
export type ReportKind = (typeof ReportKind)[keyof typeof ReportKind];

/** Stored state of the phone book. */
export const PhoneBookStorageKey = {
  PHONEBOOK: 'phoneBook',
  PERMISSION: 'phoneBook_permission',
} as const;
export type PhoneBookStorageKey = (typeof PhoneBookStorageKey)[keyof typeof PhoneBookStorageKey];
