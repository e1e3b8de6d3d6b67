/** Why the phone did not recognise its user. */
export enum BiometricErrorCode {
  UNKNOWN_ERROR = -100,
  UNAVAILABLE = -101,
  AUTHENTICATION_FAILED = -102,
  SDK_NOT_SUPPORTED = -103,
  HARDWARE_NOT_SUPPORTED = -104,
  PERMISSION_NOT_GRANTED = -105,
  NOT_ENROLLED = -106,
  INTERNAL_PLUGIN_ERROR = -107,
  DISMISSED = -108,
  PIN_OR_PATTERN_DISMISSED = -109,
  SCREEN_GUARD_UNSECURED = -110,
  LOCKED_OUT = -111,
  LOCKED_OUT_PERMANENT = -112,
  SECRET_NOT_FOUND = -113,
}

/**
 * FACE has the value 'biometric', so a comparison with 'face' would not match. The constant and
 * the type below share one name: the first supplies values, the second declares what may hold
 * them.
 */
export const BiometricType = { FINGER: 'finger', FACE: 'biometric' } as const;
export type BiometricType = (typeof BiometricType)[keyof typeof BiometricType];
