/** Where a spinner turns; the values are its class names. */
export enum SpinnerType {
  COVER = 'rk-cover',
  CONTENT = 'rk-content',
}
