/** Milliseconds of the start-up splash. */
export enum SplashTiming {
  IOS_START_UP = 1000,
  ANDROID_START_UP = 500,
  LOGO_TRANSLATE_DELAY = 600,
  LOGO_TRANSLATE_DURATION = 400,
}

/** Even to who has watched it long enough, the logo must not seem to be cut off. */
const SHORTEST_CHANGE = 200;

/** Milliseconds in which the large logo gives way. They count from the start of the page, where it has stood since. */
export function logoChangeTime(): number {
  return Math.max(SplashTiming.LOGO_TRANSLATE_DELAY - performance.now(), SHORTEST_CHANGE);
}
