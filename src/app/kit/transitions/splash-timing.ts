/** Milliseconds of the start-up splash. */
export enum SplashTiming {
  IOS_START_UP = 1000,
  ANDROID_START_UP = 500,
  LOGO_TRANSLATE_DELAY = 600,
  LOGO_TRANSLATE_DURATION = 400,
}

/** After a slow start the logo still shrinks for this long, or it would seem to be cut off. */
const SHORTEST_CHANGE = 200;

/** Milliseconds in which the large logo gives way, counted from the start of the page. */
export function logoChangeTime(): number {
  return Math.max(SplashTiming.LOGO_TRANSLATE_DELAY - performance.now(), SHORTEST_CHANGE);
}
