import { logoChangeTime } from '../transitions/splash-timing';
import { Easing, fade, move, shift } from './motion-steps';
import { motionTrigger, NATURAL } from './motion-trigger';

/** How the home screen comes in behind the splash, and its diagnostics header. */
export const homeAnimations = {
  translateHomeContent: motionTrigger({
    params: { value: window.innerHeight },
    changes: {
      enter: ({ value }) => ({
        steps: [
          shift(`translateY(${value}px)`, 'translateY(0)', {
            duration: 400,
            delay: logoChangeTime(),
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
          shift('translateY(100px)', 'translateY(0)', {
            duration: 800,
            delay: logoChangeTime() - 150,
            easing: Easing.GLIDE,
          }),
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
