export enum DiiaStep {
  OTP = 'otp',
  DIIA_OPEN_CONFIRM = 'diia-open-confirm',
  DIIA_WAITING = 'diia-waiting',
  DIIA_RESULT_CONFIRM = 'diia-result-confirm',
  DIIA_WRONG_DATA = 'diia-wrong-data',
  SUCCESS = 'success',
  ERROR = 'error',
  SPINNER = 'spinner',
}

export enum DiiaErrorKey {
  GENERATE_OTP_ERROR = 'error.otp.generation.limit.reached',
  BUSINESS__ERROR = 'error.business',
  CREATE_ERROR = 'error.business.diia.create.deeplink',
  SESSION_TOKEN_ERROR = 'error.business.diia.session.token',
  OTP_CHECK_ERROR = 'error.business.otp.check',
  RETRIEVE_DOCUMENT_ERROR = 'error.customer.retrieve.document.request',
  PASSPORT_DATA_EMPTY_ERROR = 'error.customer.registration.document.passport.data.empty',
  NOT_ALLOWED_AGE_ERROR = 'error.customer.registration.document.not.allowed.age',
  EMPTY_POST_ERROR = 'error.customer.document.empty.post.address',
}

/** The add-on under which a number is registered. */
export const DiiaAddon = {
  DIIA: 'PRPDIIASIM',
  /** Also the id of the reminder. */
  TEMPLATE_ID: '30099124',
} as const;

/** Whether a number is registered in its owner's name. */
export enum RegistrationStatus {
  REGISTERED = 'REGISTERED',
  NOT_REGISTERED = 'NOT_REGISTERED',
  CONTINUE_REGISTER = 'CONTINUE_REGISTERED',
}
