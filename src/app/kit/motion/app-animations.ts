import { homeAnimations } from './home-animations';
import { KitAnimations } from './kit-animations';
import { CLOSED, Easing, fade, move, OPEN } from './motion-steps';
import { motionTrigger } from './motion-trigger';
import { startAnimations } from './start-animations';
import { stateAnimations } from './state-animations';

const LOW = { opacity: 0, transform: 'translateY(15px)' };
const HIGH = { opacity: 0, transform: 'translateY(-10px)' };
const IN_PLACE = { opacity: 1, transform: 'translateY(0)' };

/** The motions that screens share. */
export const AppAnimations = {
  /** Rows of a filtered list; one that goes is gone at once and only its room closes. */
  filterAnimation: motionTrigger({
    changes: {
      enter: () => ({ steps: [move(CLOSED, OPEN, { duration: 300, easing: Easing.GLIDE })] }),
      leave: () => ({
        steps: [move({ ...OPEN, opacity: 0 }, CLOSED, { duration: 300, easing: Easing.GLIDE })],
      }),
    },
  }),

  fadeInOutFromBottom: motionTrigger({
    changes: {
      enter: () => ({ steps: [move(LOW, IN_PLACE, { duration: 300, easing: Easing.GLIDE })] }),
      leave: () => ({ steps: [move(IN_PLACE, LOW, { duration: 300, easing: Easing.GLIDE })] }),
    },
  }),

  fadeInFromTop: motionTrigger({
    changes: {
      enter: () => ({ steps: [move(HIGH, IN_PLACE, { duration: 150, easing: Easing.STANDARD })] }),
      leave: () => ({ steps: [move(IN_PLACE, HIGH, { duration: 150, easing: Easing.STANDARD })] }),
    },
  }),

  confirmationSpinner: motionTrigger({
    changes: {
      enter: () => ({ steps: [fade(0, 1, { duration: 400, easing: Easing.IN })] }),
      leave: () => ({ steps: [fade(1, 0, { duration: 200, easing: Easing.IN })] }),
    },
  }),

  slideButtons: KitAnimations.slideButtons,

  slideContent: motionTrigger({
    changes: {
      leave: () => ({
        steps: [
          move(
            { opacity: 1, transform: 'translateX(0)' },
            { opacity: 0, transform: 'translateX(-100%)' },
            { duration: 300, easing: Easing.STANDARD },
          ),
        ],
      }),
    },
  }),

  greetingAppearance: motionTrigger({
    changes: { enter: () => ({ steps: [fade(0, 1, { duration: 200, easing: Easing.OUT })] }) },
  }),

  ...homeAnimations,
  ...stateAnimations,
  ...startAnimations,
};
