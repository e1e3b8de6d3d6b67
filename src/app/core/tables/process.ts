/** State of an operation that the middleware runs in the background. */
export enum ProcessStatus {
  STARTED = 'STARTED',
  FINISHED = 'FINISHED',
  FAILED = 'FAILED',
}

/** Style of the message strip at the top. */
export enum ResultState {
  DEFAULT = 'default',
  SUCCESS = 'success',
  ERROR = 'error',
}

/** Keys of the countdowns that survive a restart. */
export enum OperationPurpose {
  CHANGE_SIM = 'change-sim',
  ACTIVATE_PPM = 'activate-ppm',
  NEW_SALE = 'new-sale',
  ADDITIONAL_PPM = 'additional-ppm',
}

/** The screen from which a personal offer was opened. */
export enum OfferStartPoint {
  START = 'START',
  OFFER = 'OFFER',
  SERVICES = 'SERVICES',
}
