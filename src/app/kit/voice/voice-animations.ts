/*
 * Describes how a bubble and its backdrop enter and leave; leaving swaps the two ends of entering,
 * with the same timing.
 */
import { Easing, fade, move } from '../motion/motion-steps';
import { motionTrigger } from '../motion/motion-trigger';

/**
 * The percentage is of the element's own height: 200 px high, it starts 50 px too low.
 */
const LOW = { opacity: 0, transform: 'translateY(25%)' };
const IN_PLACE = { opacity: 1, transform: 'translateY(0)' };
const TIMING = { duration: 300, easing: Easing.IN };

/** The bubble rises to its place while the page behind it darkens. */
export const VoiceAnimations = {
  slideFromBottom: motionTrigger({
    changes: {
      enter: () => ({ steps: [move(LOW, IN_PLACE, TIMING)] }),
      leave: () => ({ steps: [move(IN_PLACE, LOW, TIMING)] }),
    },
  }),
  darken: motionTrigger({
    changes: {
      enter: () => ({ steps: [fade(0, 1, TIMING)] }),
      leave: () => ({ steps: [fade(1, 0, TIMING)] }),
    },
  }),
};
