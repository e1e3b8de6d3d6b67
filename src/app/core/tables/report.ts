/** Stored state of the reports that are sent by e-mail. */
export enum EmailReportStorageKey {
  EMAIL_ATTEMPTS_LIST = 'emailAttemptsList',
  EMAIL_INVOICE_LIST = 'emailInvoiceList',
  LAST_INVOICE_EMAIL = 'lastInvoiceEmail',
  INVOICE_COUNTER = 'invoiceCounter',
  FORMAT_MAIL = 'formatMail',
}

/** File formats of a report. */
export enum FileType {
  PDF = 'pdf',
  EXCEL = 'octet-stream',
}

/** Kinds of report. */
export enum ReportKind {
  BILL = 'bill',
  CHART = 'chart',
}

/** Stored state of the phone book. */
export enum PhoneBookStorageKey {
  PHONEBOOK = 'phoneBook',
  PERMISSION = 'phoneBook_permission',
}
