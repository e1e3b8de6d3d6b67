/** Sign-in by number, SMS code or PUK. */
export enum LoginEvent {
  NEXT_ON_SIGN_IN = 'R_login_next_from_enter_number',
  NEXT_FROM_OTP = 'R_login_next_from_enter_sms',
  NEXT_FROM_PUK = 'R_login_next_from_enter_puk',
  SPAM_DEFENDER = 'R_login_spam_defender',
  CHANGE_PHONE_NUMBER = 'R_login_change_number',
  RESEND_OTP = 'R_login_resend_otp',
  OPEN_TERMS = 'R_login_terms',
}

/** The link to number porting on the sign-in screen. */
export enum MnpLoginEvent {
  START = 'login_mnp',
}

export enum TutorialEvent {
  NEXT = 'R_tutorial_next',
  CLOSE = 'R_tutorial_close',
  OK = 'R_tutorial_ok',
}

/** Setting up a PIN or biometrics, and unlocking with them. */
export enum PinBiometryEvent {
  ADD_PIN = 'R_login_add_pin_yes',
  DECLINE_PIN = 'R_login_add_pin_no',
  COME_UP_WITH_PIN = 'R_login_add_pin_yes_enter_pin',
  CONFIRM_PIN = 'R_login_add_pin_yes_repeat_pin',
  FORGET_PIN = 'R_login_forgot_pin',
  OPEN_APP_WITH_SCAN_BIOMETRY = 'R_login_biometry_scan',
  ADD_BIOMETRY_YES = 'R_login_add_biometry_yes',
  ADD_BIOMETRY_NO = 'R_login_add_biometry_no',
  OPEN_APP_WITH_PIN = 'R_login_biometry_enter_pin',
  TOASTER_SUCCESS_ADDED_PIN = 'R_login_toast_add_pin_success',
}

/** Adding a number to the account and switching to it. */
export enum AddNumberEvent {
  ADD_ACCOUNT = 'R_my_numbers_add_number',
  NEXT_ON_PHONE_NUMBER = 'R_addnumber_enter_number_next',
  ADD_FROM_PHONEBOOK = 'R_addnumber_choose_from_pb',
  CHANGE_NUMBER = 'R_addnumber_change_number',
  ENTER_WITH_PUK = 'R_addnumber_enter_with_puk',
  NEXT_FROM_PUK = 'R_addnumber_enter_puk_next',
  NEXT_FROM_OTP = 'R_addnumber_enter_otp_next',
  NEXT_ADD_NAME = 'R_addnumber_enter_name_next',
  PHOTO_STEP_ADD = 'R_addnumber_add_photo_yes',
  PHOTO_STEP_SKIP = 'R_addnumber_add_photo_no',
  FROM_PHOTO = 'R_addnumber_make_photo',
  FROM_GALLERY = 'R_addnumber_choose_from_gallery',
  SWITCH_ACCOUNT = 'R_addnumber_switch_account_yes',
  SKIP_ACCOUNT_SWITCHING = 'R_addnumber_switch_account_no',
  SWITCHED_TO_PARENT_ACCOUNT = 'R_my_numbers_switch_to_parent',
  SWITCHED_TO_CHILD_ACCOUNT = 'R_my_numbers_switch_to_subnumber',
}

/** The list of the account’s numbers. */
export enum MyNumbersEvent {
  OPEN_EDIT = 'R_my_numbers_open_edit',
  CLOSE_EDIT = 'R_my_numbers_close_edit',
  EDIT_PARENT = 'R_my_numbers_edit_parent',
  EDIT_SUB_NUMBER = 'R_my_numbers_edit_subnumber',
  OPEN_ACCOUNT_DETAILS = 'R_my_numbers_open_account_details',
  CLOSE_ACCOUNT_DETAILS = 'R_my_numbers_close_account_details',
}
