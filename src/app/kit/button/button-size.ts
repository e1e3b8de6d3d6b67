export enum ButtonSize {
  LARGE = 'large',
  SMALL = 'small',
}
