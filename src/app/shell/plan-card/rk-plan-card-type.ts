/** What the head of a plan card stands on; the values are its class names. */
export enum RkPlanCardType {
  BASE = 'base',
  PRIMARY_IMAGE = 'primary-image',
  SECONDARY_IMAGE = 'secondary-image',
}
