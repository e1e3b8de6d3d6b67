import { LogoOffsetX, LogoOffsetY, SplashTiming } from '../transitions/splash-timing';
import { Easing, fade, move, shift } from './motion-steps';
import { motionTrigger, NATURAL } from './motion-trigger';

const SPLASH_EASING = 'cubic-bezier(0.76, 0, 0.24, 1)';

/** The large white logo has shrunk to the size of the small one, and gives way to it as the red ground goes. */
const LOGO_CHANGE = { duration: 100, delay: SplashTiming.LOGO_TRANSLATE_DELAY - 100 };

/** The way from the splash to the home screen, and the diagnostics header there. */
export const startAnimations = {
  opacityTrigger: motionTrigger({
    params: { delay: 100 },
    changes: {
      enter: () => ({ childrenFirst: true, steps: [fade(0, 1, { duration: 100, easing: Easing.IN })] }),
      leave: ({ delay }) => ({
        childrenFirst: true,
        steps: [fade(1, 0, { duration: 100, delay, easing: Easing.IN })],
      }),
    },
  }),
  splashBackgroundFadeOut: motionTrigger({
    changes: { leave: () => ({ steps: [fade(1, 0, { duration: 200, delay: 400, easing: Easing.IN })] }) },
  }),

  /** The small logo flies from the middle of the window to its corner, rests there and gives way to the toolbar's. */
  translateBrandLogo: motionTrigger({
    params: {
      x: window.innerWidth / 2 - LogoOffsetX.ADDITION,
      y: window.innerHeight / 2 - LogoOffsetY.ADDITION,
    },
    changes: {
      leave: ({ x, y }) => ({
        steps: [
          fade(0, 1, LOGO_CHANGE),
          shift(`translate(${x}px, calc(${y}px - var(--sat))) scale(3)`, 'translate(0, 0) scale(1)', {
            duration: SplashTiming.LOGO_TRANSLATE_DURATION,
            delay: SplashTiming.LOGO_TRANSLATE_DELAY,
            easing: Easing.SETTLE,
          }),
          fade(1, 0, {
            duration: 100,
            delay: SplashTiming.LOGO_TRANSLATE_DELAY + SplashTiming.LOGO_TRANSLATE_DURATION + 1000,
            easing: Easing.SETTLE,
          }),
        ],
      }),
    },
  }),

  splashBrandLogoScaleOut: motionTrigger({
    changes: {
      enter: () => ({ steps: [fade(0, 1, { duration: 200, easing: SPLASH_EASING })] }),
      leave: () => ({
        steps: [
          shift('scale3d(1, 1, 1)', 'scale3d(0.428, 0.428, 0.428)', { duration: 600, easing: SPLASH_EASING }),
          fade(1, 0, LOGO_CHANGE),
        ],
      }),
    },
  }),

  translateHomeContent: motionTrigger({
    params: { value: window.innerHeight },
    changes: {
      enter: ({ value }) => ({
        steps: [
          shift(`translateY(${value}px)`, 'translateY(0)', {
            duration: 400,
            delay: SplashTiming.LOGO_TRANSLATE_DELAY,
            easing: Easing.GLIDE,
          }),
        ],
      }),
    },
  }),

  translateNavigationBar: motionTrigger({
    changes: {
      enter: () => ({
        steps: [
          shift('translateY(100px)', 'translateY(0)', { duration: 800, delay: 450, easing: Easing.GLIDE }),
        ],
      }),
    },
  }),

  eOkNotifierIcons: motionTrigger({
    params: { delay: 300, fullAppearanceDelay: 3000 },
    changes: {
      enter: ({ delay, fullAppearanceDelay }) => ({
        steps: [
          shift('translateY(50px)', 'translateY(0)', { duration: 300, delay, easing: Easing.SETTLE }),
          fade(0, 0.4, { duration: 200, delay, easing: Easing.OUT }),
          fade(0.4, 1, { duration: 200, delay: delay + 300 + fullAppearanceDelay, easing: Easing.OUT }),
        ],
      }),
    },
  }),

  eOkNotifierIconsFadeOut: motionTrigger({
    changes: {
      leave: () => ({
        steps: [
          shift('translateY(0)', 'translateY(-10px)', { duration: 300, easing: Easing.SETTLE }),
          fade(1, 0, { duration: 200, easing: Easing.OUT }),
          move({ height: NATURAL }, { height: 0 }, { duration: 300, easing: Easing.OUT }),
        ],
      }),
    },
  }),
};
