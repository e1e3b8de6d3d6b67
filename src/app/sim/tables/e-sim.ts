/** States and marks of an eSIM order. */
export const ESimStep = {
  OTP: 'OTP',
  RESERVE_E_SIM: 'RESERVE',
  COMPLETE_E_SIM: 'COMPLETE',
  GET_PRODUCT_BY_ID: 'GET_PRODUCT',
  QR_URL: 'qrUrl',
  STATUS_COMPLETE: 'completed',
  STATUS_IN_PROGRESS: 'inProgress',
  STATUS_FAILED: 'failed',
  E_SIM_INSTALL_TIMEOUT: '400',
} as const;
export type ESimStep = (typeof ESimStep)[keyof typeof ESimStep];

/** What the eSIM flow has come to. */
export const OperationResultKind = {
  OPERATION_CONFIRM: 'operationConfirm',
  OPERATION_ERROR: 'operationError',
  OPERATION_PENDING: 'operationPending',
  OPERATION_PENDING_ACTIVATE_E_SIM: 'operationPendingActivateEsim',
  OPERATION_SUCCESS: 'operationSuccess',
  OPERATION_ERROR_ACTIVATE_ESIM: 'operationErrorEsim',
} as const;
export type OperationResultKind = (typeof OperationResultKind)[keyof typeof OperationResultKind];

export const ESimErrorKey = {
  RESERVE_NOT_COMPLETED: 'error.order.create.already.has.order.in.progress',
  OTP_LIMIT: 'error.otp.generation.limit.reached',
  ERROR_VALIDATION: 'error.validation',
  COMPLETE_ERROR: 'complete error',
  ORDER_NOT_FOUND: 'error.product.order.not.found',
} as const;
export type ESimErrorKey = (typeof ESimErrorKey)[keyof typeof ESimErrorKey];

/** An eSIM that is set aside for the number. */
export interface ESimReservation {
  /** The order. */
  readonly reserveID: string;
  /** The item of it that has to be completed. */
  readonly completeID: string;
}

export interface ESimOrderStatus {
  readonly completeOrderId: string;
  /** A state of `ESimStep`, another one, or nothing. */
  readonly status: string;
  /** The activation code for the phone; empty until there is one. */
  readonly lpaLink: string;
}
