/** Looks of a badge; the values are its class names. */
export enum RkBadgeType {
  BASIC = 'rk-basic',
  POSITIVE = 'rk-positive',
  NEUTRAL = 'rk-neutral',
  PRIMARY = 'rk-primary',
  SECONDARY = 'rk-secondary',
  NEW = 'rk-new',
  ACCENT = 'rk-accent',
  RECOMMENDED = 'rk-recommended',
}
