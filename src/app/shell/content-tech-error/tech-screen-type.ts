/** How much room the inline error has; the values are its class names. */
export enum TechScreenType {
  FULL = 'full',
  CONTENT = 'mid',
  SMALL = 'sm',
}
