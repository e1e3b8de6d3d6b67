import { Easing, move } from '../../../kit/motion/motion-steps';
import { motionTrigger } from '../../../kit/motion/motion-trigger';

const IN_PLACE = { opacity: 1, transform: 'translateX(0)' };
const AHEAD = { opacity: 0, transform: 'translateX(100%)' };
const PASSED = { opacity: 0, transform: 'translateX(-100%)' };

/** The next step pushes the last one out of the drawer. */
export const stepChanging = motionTrigger({
  changes: {
    enter: () => ({
      steps: [move(AHEAD, IN_PLACE, { duration: 300, delay: 200, easing: Easing.STANDARD })],
    }),
    leave: () => ({ steps: [move(IN_PLACE, PASSED, { duration: 500, easing: Easing.STANDARD })] }),
  },
});
