/** State of an operation that the middleware runs in the background. */
export const ProcessStatus = {
  STARTED: 'STARTED',
  FINISHED: 'FINISHED',
  FAILED: 'FAILED',
} as const;
export type ProcessStatus = (typeof ProcessStatus)[keyof typeof ProcessStatus];

/** Style of the message strip at the top. */
export const ResultState = {
  DEFAULT: 'default',
  SUCCESS: 'success',
  ERROR: 'error',
} as const;
export type ResultState = (typeof ResultState)[keyof typeof ResultState];

/** Keys of the countdowns that survive a restart. */
export const OperationPurpose = {
  CHANGE_SIM: 'change-sim',
  ACTIVATE_PPM: 'activate-ppm',
  NEW_SALE: 'new-sale',
  ADDITIONAL_PPM: 'additional-ppm',
} as const;
export type OperationPurpose = (typeof OperationPurpose)[keyof typeof OperationPurpose];

/** The screen from which a personal offer was opened. */
export const OfferStartPoint = {
  START: 'START',
  OFFER: 'OFFER',
  SERVICES: 'SERVICES',
} as const;
export type OfferStartPoint = (typeof OfferStartPoint)[keyof typeof OfferStartPoint];
