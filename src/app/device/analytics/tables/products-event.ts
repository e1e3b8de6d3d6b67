export enum ProductsTabEvent {
  PLAN_TAB = 'R_myproducts_tariffs',
  ADDONS_TAB = 'R_myproducts_addons',
  EXPENSES_TAB = 'R_myproducts_expenses',
  USAGE_TAB = 'R_myproducts_usage',
  TOP_UP_FROM_HEADER = 'R_myproducts_topup',
}

/** The expenses history and the steps of the expense report. */
export enum ExpensesEvent {
  SWIPE_MONTH = 'R_expenses_swipe_month',
  FILTER_SUBMIT = 'R_expenses_filter_filter',
  FILTER_RESET = 'R_expenses_filter_reset',
  FILTER_CLOSE = 'R_expenses_filter_close',
  SEND_BILL = 'R_expenses_send',
  NEXT = '_next',
  BACK = '_back',
  SEND_DETAILING_OR_BILL_OK = 'R_expenses_send_ok',
  EXPENSES_CATEGORY = 'R_expenses_send_category_',
  INVOICE_CATEGORY = 'invoice',
  DETAIL_CATEGORY = 'detailing',
  EXPENSES_SEND_ACCOUNT = 'R_expenses_send_account',
  EXPENSES_SEND_MONTH = 'R_expenses_send_month',
  EXPENSES_SEND_FORMAT = 'R_expenses_send_format',
  EXPENSES_SEND_EMAIL = 'R_expenses_send_email',
  EXPENSES_USER_SEARCH_ACCOUNT = 'R_expenses_send_account_search',
}

export enum PersonalAccountEvent {
  ACCOUNT = 'R_pers_account_choose_account',
  USER = 'R_pers_account_choose_number',
  NEW_SALE_DRAFT = 'ns_number_draft',
}
