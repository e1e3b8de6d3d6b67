/** Number registration through Diia. */
export enum DiiaEvent {
  ACTIVATION_CONFIRM = 'R_modal_addons_activation_confirm',
  ACTIVATION_CANCEL = 'R_modal_addons_activation_cancel',
  DIIA_OTP_BACK = 'R_diia_otp_back',
  DIIA_OTP_RESEND = 'R_diia_otp_resend',
  DIIA_OTP_ERROR = 'R_diia_otp_toast_error',
  DIIA_DONE_OK = 'R_diia_done_ok',
  PROFILE_REGISTER_INFO = 'R_account_details_register_number_info',
  PROFILE_REGISTER_INFO_OK = 'R_account_details_info_ok',
  PROFILE_REGISTER_NUMBER = 'R_account_details_register_number',
  PROFILE_REGISTER_CONTINUE = 'R_account_details_diia_continue',
  PROFILE_REGISTER_CANCEL = 'R_account_details_diia_cancel',
  DIIA_DOWNLOAD = 'R_modal_diia_no_diia_download',
  DIIA_DOWNLOAD_CANCEL = 'R_modal_diia_no_diia_cancel',
  NUBO_DIIA_CONTINUE = 'R_nubo_diia_continue',
  NUBO_DIIA_CANCEL = 'R_nubo_diia_cancel',
  DIIA_INTERRUPT_OK = 'R_modal_diia_interrupt_ok',
  DIIA_INTERRUPT_NO = 'R_modal_diia_interrupt_no',
  DIIA_REGISTRATION = 'R_diia_registration',
  DIIA_REGISTRATION_CONTINUE = 'R_diia_registration_continue',
  DIIA_ERROR = 'R_diia_error',
  DIIA_ERROR_OK = 'R_diia_error_ok',
}

export enum PersonVerifyEvent {
  VERIFY_PERSON_OPEN = 'person_verify_open',
  ALMOST_DONE_CONFIRM = 'person_verify_done_confirm',
  ALMOST_DONE_OPEN = 'person_verify_done_open',
  DATA_INCORRECT_BACK = 'person_verify_done_data_incorrect_back',
  DATA_INCORRECT_INTERRUPT = 'person_verify_done_data_incorrect_x',
  ALMOST_DONE_INCORRECT = 'person_verify_done_data_incorrect',
  VERIFY_PERSON_ACTION = 'person_verify_action',
  VERIFY_PERSON_RENEW_STATUS = 'person_verify_renew_status',
  VERIFY_PERSON_CONSENT_OPEN = 'person_verify_consent_open',
  VERIFY_PERSON_CONSENT_ACTION = 'person_verify_consent_action',
}

export enum BankIdEvent {
  ERROR = 'bankid_error',
}
