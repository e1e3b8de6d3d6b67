/** What the middleware says to an order of the monthly package. */
export const PpmActivationResult = {
  PASSED: 'Passed',
  NEGATIVE: 'Negative',
  MANUAL_IS_NOT_ALLOWED: 'ManualActivationIsNotPossible',
} as const;
export type PpmActivationResult = (typeof PpmActivationResult)[keyof typeof PpmActivationResult];

export interface ServicePackageResult {
  /** One of `PpmActivationResult`. */
  readonly state: string;
}
