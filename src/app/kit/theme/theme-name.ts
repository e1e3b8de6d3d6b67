export enum ThemeName {
  LIGHT = 'light',
  DARK = 'dark',
}
