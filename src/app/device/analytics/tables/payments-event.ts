export const TopUpEvent = {
  OPEN: 'R_topup_open',
  EDIT_ACCOUNT: 'R_topup_edit_recipient',
  SELECT_ACCOUNT_FROM_MA: 'R_topup_edit_recipient_choose_subnumber',
  SELECT_PARENT_ACCOUNT: 'R_topup_edit_recipient_choose_parent',
  NEW_ACCOUNT: 'R_topup_edit_recipient_choose_new',
  NEW_ACCOUNT_FROM_PHONEBOOK: 'R_topup_edit_recipient_choose_from_pb',
  EDIT_PAYMENT_METHOD: 'R_topup_edit_payment_method',
  SELECTED_PAYMENT_METHOD: 'R_topup_choose_payment_method_',
  OPEN_PARTNER_FRAME: 'R_topup_partner_frame',
  EDIT_AMOUNT: 'R_topup_fill_amount',
  TOP_UP_SUCCESS_ACTION: 'topup_success_action',
  TOP_UP_CONFIRM: 'R_topup_confirm_',
  TOP_UP_OOPS_CLOSE: 'R_topup_oops_close',
  TOP_UP_OOPS: 'R_topup_oops',
  TOP_UP_OOPS_TRY_AGAIN: 'R_topup_oops_try_again',
  TOP_UP_EDIT_PAYMENT_DELETE: 'R_topup_longpress_delete',
  TOP_UP_LONG_TAP_OPEN: 'R_topup_longpress_open',
  TOP_UP_MODAL_CONFIRM_DELETE_CARD: 'R_modal_card_remove_confirm',
  TOP_UP_MODAL_CANCEL_DELETE_CARD: 'R_modal_card_remove_cancel',
} as const;
export type TopUpEvent = (typeof TopUpEvent)[keyof typeof TopUpEvent];

export const AutoTopUpEvent = {
  ADD: 'autotopup_add',
  NUMBER_ACTION: 'autotopup_number_action',
  METHOD_ACTION: 'autotopup_method_action',
  METHOD_NEXT: 'autotopup_method_next',
  METHOD_X: 'autotopup_method_x',
  SUCCESS_ACTION: 'autotopup_success_action',
  ACTIVATION_STATUS: 'status_autotopup_activation_status',
  STATUS_RENEW: 'status_autotopup_renew',
  EDIT_SUCCESS: 'autotopup_edit_success',
  ERROR: 'autotopup_error',
  AUTO_TOP_UP_METHOD_OK: 'autotopup_method_ok',
} as const;
export type AutoTopUpEvent = (typeof AutoTopUpEvent)[keyof typeof AutoTopUpEvent];

/** Balance transfer, with its issue types. */
export const MoneyTransferEvent = {
  MONEY_ISSUE: 'moneytransfer_money_issues',
  MONEY_ISSUE_TYPE_LOW_BALANCE: 'low_balance',
  MONEY_ISSUE_TYPE_LIMIT_OPERATION: 'limit_operation',
  MONEY_ISSUE_TYPE_NOT_ENOUGH_BALANCE: 'not_enough_balance',
  OPEN_AMOUNT: 'moneytransfer_amount_open',
  EDIT_NUMBER: 'moneytransfer_amount_edit_recipient',
  FILL_AMOUNT: 'moneytransfer_amount_fill_amount',
  AMOUNT_CONFIRM: 'moneytransfer_amount_confirm',
  CLOSE_AMOUNT: 'moneytransfer_amount_close',
  OTP_OPEN: 'moneytransfer_otp_open',
  OTP_RESEND: 'moneytransfer_otp_resend',
  TRANSFER_SUCCESS: 'moneytransfer_done',
  TRANSFER_ERROR: 'moneytransfer_error',
  FLOW_OK: 'moneytransfer_ok',
  ERROR_RESEND: 'moneytransfer_error_resend',
} as const;
export type MoneyTransferEvent = (typeof MoneyTransferEvent)[keyof typeof MoneyTransferEvent];
