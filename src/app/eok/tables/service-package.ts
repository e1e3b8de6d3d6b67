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
  readonly operationId: string;
  readonly serviceId: string;
  readonly characteristics: Readonly<Record<string, unknown>>;
}

export interface ActivationOptions {
  readonly isSpinner?: boolean;
  /** Tells the result in a toaster. */
  readonly isToaster?: boolean;
  /** Results that the caller tells in its own way. */
  readonly excludedToasterStates?: readonly string[];
}
