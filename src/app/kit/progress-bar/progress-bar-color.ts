/** Colours of the filled part; the values are its class names. */
export enum ProgressBarColor {
  DEFAULT_COLOR = 'default',
  ACCENT_RED = 'bitter-sweet',
  AQUA_COLOR = 'aqua',
  ORANGE_COLOR = 'orange',
}
