import { CLOSED, Easing, fade, move, OPEN } from './motion-steps';
import { motionTrigger } from './motion-trigger';

const RISEN = { opacity: 1, transform: 'translate(-50%, 0)' };
const SUNK = { opacity: 0, transform: 'translate(-50%, 100%)' };

/** Those of the kit's motions that the first screen needs. */
export const firstKitAnimations = {
  opacity: motionTrigger({
    params: { delay: 0, enterDelay: 200 },
    changes: {
      enter: ({ enterDelay }) => ({
        childrenFirst: true,
        steps: [fade(0, 1, { duration: 100, delay: enterDelay, easing: Easing.IN })],
      }),
      leave: ({ delay }) => ({
        childrenFirst: true,
        steps: [fade(1, 0, { duration: 100, delay, easing: Easing.IN })],
      }),
    },
  }),

  /** A notice that is centred by a shift of half its width. */
  slideFromBottom: motionTrigger({
    states: { init: RISEN, destroy: SUNK },
    changes: {
      'void => init': () => ({ steps: [move(SUNK, RISEN, { duration: 200, easing: Easing.OUT })] }),
      'init => destroy': () => ({ steps: [{ duration: 100, easing: Easing.IN }] }),
      'destroy => void': () => ({ steps: [{ to: SUNK, duration: 100, easing: Easing.IN }] }),
    },
  }),

  heightWithOpacity: motionTrigger({
    params: { enterDuration: 300, leaveDuration: 150, timingFunction: 'cubic-bezier(0.25, 0.8, 0.25, 1)' },
    changes: {
      enter: ({ enterDuration, timingFunction }) => ({
        steps: [move(CLOSED, OPEN, { duration: enterDuration, easing: timingFunction })],
      }),
      leave: ({ leaveDuration, timingFunction }) => ({
        steps: [move(OPEN, CLOSED, { duration: leaveDuration, easing: timingFunction })],
      }),
    },
  }),
};
