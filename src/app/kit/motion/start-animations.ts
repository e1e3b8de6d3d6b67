import { SplashTiming, logoChangeTime } from '../transitions/splash-timing';
import { Easing, fade, shift } from './motion-steps';
import { motionTrigger } from './motion-trigger';

const SPLASH_EASING = 'cubic-bezier(0.76, 0, 0.24, 1)';

const leaveLast = ({ delay }: { delay: number }) => ({
  childrenFirst: true,
  steps: [fade(1, 0, { duration: 100, delay, easing: Easing.IN })],
});

/** The way from the splash to the first screen, which loads no other motions. */
export const startAnimations = {
  opacityTrigger: motionTrigger({
    params: { delay: 100 },
    changes: {
      enter: () => ({ childrenFirst: true, steps: [fade(0, 1, { duration: 100, easing: Easing.IN })] }),
      leave: leaveLast,
    },
  }),
  /** Only leaves: after a quick start there is no time to fade it in, and the page is red already. */
  splash: motionTrigger({ params: { delay: 100 }, changes: { leave: leaveLast } }),
  splashBackgroundFadeOut: motionTrigger({
    changes: {
      leave: () => ({
        steps: [fade(1, 0, { duration: 200, delay: logoChangeTime() - 200, easing: Easing.IN })],
      }),
    },
  }),

  /** The small logo flies from the middle of the window to its corner, rests there and gives way to the toolbar's. */
  translateBrandLogo: motionTrigger({
    changes: {
      leave: () => ({
        steps: [
          {
            to: { transform: 'none' },
            duration: SplashTiming.LOGO_TRANSLATE_DURATION,
            delay: logoChangeTime(),
            easing: Easing.SETTLE,
          },
          fade(1, 0, {
            duration: 100,
            delay: logoChangeTime() + SplashTiming.LOGO_TRANSLATE_DURATION + 1000,
            easing: Easing.SETTLE,
          }),
        ],
      }),
    },
  }),

  splashBrandLogoScaleOut: motionTrigger({
    changes: {
      leave: () => ({
        steps: [
          shift('scale3d(1, 1, 1)', 'scale3d(0.428, 0.428, 0.428)', {
            duration: logoChangeTime(),
            easing: SPLASH_EASING,
          }),
          // by now the large logo has shrunk to the size of the small one behind it
          fade(1, 0, { duration: 100, delay: logoChangeTime() - 100 }),
        ],
      }),
    },
  }),

  showLogoAfterSplash: motionTrigger({
    params: { opacity: 0, delay: 0 },
    changes: {
      enter: ({ opacity, delay }) => ({
        childrenFirst: true,
        steps: [fade(opacity, 1, { duration: 100, delay, easing: Easing.IN })],
      }),
    },
  }),
};
