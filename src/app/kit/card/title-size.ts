/** How large a component writes its title; the values are its class names. */
export enum TitleSize {
  DEFAULT = 'rk-default',
  LARGE = 'rk-large',
}
