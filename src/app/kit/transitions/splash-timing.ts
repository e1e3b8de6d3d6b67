/** Milliseconds of the start-up splash. */
export enum SplashTiming {
  IOS_START_UP = 1000,
  ANDROID_START_UP = 500,
  LOGO_TRANSLATE_DELAY = 600,
  LOGO_TRANSLATE_DURATION = 400,
}

/** From the centre of the window to the place at the top left where the small splash logo ends. */
export enum LogoOffsetX {
  ADDITION = 32,
}
export enum LogoOffsetY {
  ADDITION = 32,
}
