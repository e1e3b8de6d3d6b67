export enum SimChangeEvent {
  SUCCESSFUL_OTP_GENERATION = 'ChangeSIMOtpGenerationSuccess',
  SUCCESSFUL_SIM_CHANGE = 'ChangeSIMEventSuccess',
  ERROR_SIM_CHANGE = 'ChangeSIMEventError',
  OPEN_DESCRIPTION = 'openChangeSIM',
  NEXT_FROM_SERIAL_STEP = 'nextFromEnterNumberChangeSIM',
  NEXT_FROM_OTP_STEP = 'nextFromEnterOTPChangeSIM',
  OPEN_ENTER_CHANGE_SIM = 'openNumberEnterChangeSIM',
  ERROR_LIMIT_OTP = 'errorLimitEnterNumberChangeSIM',
  ERROR_OTP = 'nextFromEnterOTPChangeSIMError',
  ERROR_SIM_NUMBER = 'ChangeSIMEventErrorDifferentNumber',
  ERROR_OTP_LIMIT_HOUR = 'ChangeSIMotpLater',
}

export enum DoubleDataSimEvent {
  OPEN_DESCRIPTION = 'openDoubleDataSIM',
}

/** From a plastic SIM to an eSIM. */
export enum EsimEvent {
  E_SIM_ACTIVATION = 'R_esim_activation',
  E_SIM_EMAIL_SEND = 'R_esim_email_send',
  E_SIM_OTP_BACK = 'R_esim_otp_back',
  E_SIM_OTP_RESEND = 'R_esim_otp_resend',
  E_SIM_OTP_TOAST_ERROR = 'R_esim_otp_toast_error',
  E_SIM_OTP_TOAST_LATER = 'R_esim_otp_toast_later',
  E_SIM_RESERVATION_RENEW = 'R_esim_reservation_renew',
  E_SIM_RESERVATION_CONTINUE_LATER = 'R_esim_reservation_continue_later',
  E_SIM_ALMOST_DONE_INSTALL = 'R_esim_almost_done_install',
  E_SIM_ALMOST_DONE_LATER = 'R_esim_almost_done_later',
  E_SIM_INSTALL_ERROR_OK = 'R_esim_install_error_ok',
  E_SIM_INSTALL_ERROR = 'R_esim_install_error',
  E_SIM_INSTALL_DONE_OK = 'R_esim_install_done_ok',
  E_SIM_CHANGE_E_SIM = 'changeESim',
  E_SIM_MODAL_CHANGE_INTERRUPT_OK = 'R_modal_esim_change_interrupt_ok',
  E_SIM_MODAL_CHANGE_INTERRUPT_NO = 'R_modal_esim_change_interrupt_no',
  E_SIM_ERROR_OK = 'R_esim_error_ok',
  E_SIM_NUBO_E_SIM_CONTINUE = 'R_nubo_esim_continue',
  E_SIM_NUBO_E_SIM_CANCEL = 'R_nubo_esim_cancel',
  E_SIM_MODAL_CHANGE_WIFI_OK = 'R_modal_esim_change_wifi_ok',
  E_SIM_MODAL_CHANGE_WIFI_X = 'R_modal_esim_change_wifi_x',
  E_SIM_ERROR_RESERVE_E_SIM = 'R_esim_error_reserveESIM',
  E_SIM_ERROR_COMPLETE_E_SIM = 'R_esim_error_completeESIM',
  E_SIM_ERROR_GET_PRODUCT_BY_ID_E_SIM = 'R_esim_error_getProductByID',
}

export enum TvEvent {
  TARNELLO_TV_SUBSCRIPTION = 'tarnellotv_subscription',
  TARNELLO_TV_ANCHOR = 'tarnellotv_anchor',
  TARNELLO_TV_LIST_NO_MONEY = 'tarnellotv_tariffs_list_nomoney_topup',
  TARNELLO_TV_LIST_CARD = 'tarnellotv_tariffs_list_card',
  TARNELLO_TV_CAROUSEL = 'tarnellotv_carousel',
  TARNELLO_TV_OPERATION_STATUS = 'tarnellotv_operartion_status',
  TARNELLO_TV_ERROR = 'tarnellotv_error',
  TARNELLO_TV_CARD_ACTION = 'tarnellotv_tariff_card_action',
  TARNELLO_TV_DETAILS_ACTION = 'tarnellotv_tariff_details_action',
  TARNELLO_TV_TARIFF_FLOW = 'tarnellotv_tariff_flow',
  TARNELLO_TV_TARIFF_FLOW_ACTION = 'tarnellotv_tariff_flow_action',
  TARNELLO_TV_NO_MONEY = 'tarnellotv_tariff_flow_nomoney',
  TARNELLO_TV_NO_MONEY_ACTION = 'tarnellotv_tariff_flow_nomoney_action',
  TARNELLO_TV_FLOW_DONE = 'tarnellotv_tariff_flow_done',
  TARNELLO_TV_FLOW_DONE_ACTION = 'tarnellotv_tariff_flow_done_action',
}

/** Parameter values of the TV events. */
export enum TvEventValue {
  NONE = 'none',
  NO_MONEY = 'nomoney',
  QUANTITY = 'quantity',
  SUCCESS = 'success',
  DEFAULT = 'default',
  TRIAL = 'trial',
  TARIFF_DETAILS = 'tariff_details',
  TARIFF_ACTIVATION = 'tariff_activation',
  TARIFF_DEACTIVATION = 'tariff_deactivation',
  TOP_UP = 'topup',
  CLOSE = 'close',
  OK = 'ok',
  NO = 'no',
  EMPTY = '',
  DOWNLOAD = 'download',
  FAIL = 'fail',
}
