/** Statuses that the app itself hands to the error policy. */
export enum CustomErrorCode {
  /** The number is barred and the settings say that it may not use the app; the body is the text to show. */
  BLOCKER_GRACE_BARRING = 1000,
  WIDGET_CUSTOM_ERROR_CODE = 1001,
}

/** The middleware's refusals that the app knows. */
export enum ApiErrorKey {
  INVALID_GRAND = 'invalid_grant',
  UAA_HAS_BARRING = 'error.uaa.zuzududuri.customer.has.barring',
  UAA_RELATED_PARTY_NO_ACCESS_TO_MY_TARNELLO = 'error.uaa.my.tarnello.related.party.no.access.to.my.tarnello',
  ACCESS_DENIED = 'error.accessDenied',
  MSISDN_EMPTY = 'error.customer.msisdn.empty',
  MSISDN_WRONG_FORMAT = 'error.qualification.msisdn.wrong.format',
  PUK_WRONG = 'error.retrieve.customer.puk.data',
  PUK_NOT_FOUND = 'error.find.customer.puk',
  OTP_GENERATION_LIMIT_REACHED = 'error.otp.generation.limit.reached',
  OTP_MISSING_ACCESS_ROLE = 'error.otp.missing.access.role',
  OTP_INVALID_ACCESS_ROLE = 'error.otp.invalid.access.role',
  OTP_INVALID_ACCESS_MSISDN = 'error.otp.invalid.access.msisdn',
  OTP_HAS_BARING = 'error.otp.mytl.login.customer.has.baring',
  OTP_HAS_BARRING = 'error.otp.mytl.login.customer.has.barring',
  OTP_FAILURE = 'error.otp.mytl.login.barring.retrieval.failure',
  OTP_VALIDATION = 'error.otp.validation',
  OTP_NOT_FOUND = 'error.otp.find',
  ADD_RELATED_PARTY_PUK_CHECK = 'error.customer.add.rel.phone.puk.check',
  ADD_RELATED_PARTY_INVALID_REQUEST = 'error.customer.add.rel.phone.invalid.request',
  ADD_RELATED_PARTY_OTP_CHECK = 'error.customer.add.rel.phone.otp.check',
  ADD_RELATED_PARTY_DUPLICATION = 'error.customer.add.rel.phone.duplicate',
  ADD_RELATED_PARTY_SELF_CHECK = 'error.customer.add.rel.phone.self.check',
  PUK_RETRY_LIMIT = 'error.uaa.zuzududuri.puk.retry.limit',
  UAA_INVALID_PUK = 'error.uaa.zuzududuri.invalid.puk',
  INVALID_PUK = 'error.input.puk.validation',
  UAA_PUK_HAS_BARRING = 'error.uaa.zuzududuri.puk.customer.has.barring',
  NOT_TARNELLO_CUSTOMER = 'error.otp.receiver.does.not.belong.to.tarnello',
  PARENT_END_SESSION = 'error.401',
}

const SILENT: readonly string[] = [
  ApiErrorKey.INVALID_GRAND,
  ApiErrorKey.UAA_HAS_BARRING,
  ApiErrorKey.UAA_RELATED_PARTY_NO_ACCESS_TO_MY_TARNELLO,
  ApiErrorKey.PARENT_END_SESSION,
];

/** Refusals that an error toaster explains. */
export const TOASTER_KEYS: readonly string[] = Object.values(ApiErrorKey).filter(
  (key) => !SILENT.includes(key),
);

/** Refusals after which the app goes back to the number that signed in. */
export const OWNER_KEYS: readonly string[] = [
  ApiErrorKey.UAA_HAS_BARRING,
  ApiErrorKey.UAA_RELATED_PARTY_NO_ACCESS_TO_MY_TARNELLO,
  ApiErrorKey.ACCESS_DENIED,
];

/** Refusals that a warning drawer explains. */
export const DRAWER_KEYS: readonly string[] = [
  ApiErrorKey.UAA_HAS_BARRING,
  ApiErrorKey.UAA_RELATED_PARTY_NO_ACCESS_TO_MY_TARNELLO,
];
