import { Motion, motionTrigger } from '../motion/motion-trigger';

const EASE_IN = 'cubic-bezier(0.42, 0, 1, 1)';
const BELOW = { transform: 'translateY(100%)' };

/** The sheet comes from the bottom edge of the screen while the backdrop fades in. */
export const DrawerAnimations = {
  slideFromBottom: motionTrigger({
    changes: {
      enter: () => ({
        steps: [{ from: BELOW, to: { transform: 'none' }, duration: 333, easing: EASE_IN }],
      }),
    },
  }),
  fadeIn: motionTrigger({
    changes: {
      enter: () => ({
        steps: [{ from: { opacity: 0 }, to: { opacity: 1 }, duration: 100, easing: EASE_IN }],
      }),
    },
  }),
};

export const sinking: Motion = { steps: [{ to: BELOW, duration: 150, easing: EASE_IN }] };

export const fadingOut: Motion = { steps: [{ to: { opacity: 0 }, duration: 100, easing: EASE_IN }] };

export function growing(from: number, to: number): Motion {
  return {
    hold: { overflow: 'hidden' },
    steps: [{ from: { height: `${from}px` }, to: { height: `${to}px` }, duration: 150, easing: EASE_IN }],
  };
}
