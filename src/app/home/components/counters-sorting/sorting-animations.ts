import { Easing, shift } from '../../../kit/motion/motion-steps';
import { motionTrigger } from '../../../kit/motion/motion-trigger';

const TIMING = { duration: 200, easing: Easing.STANDARD };

export const slideFromTop = motionTrigger({
  changes: {
    enter: () => ({ steps: [shift('translateY(-200%)', 'translateY(0)', TIMING)] }),
    leave: () => ({ steps: [shift('translateY(0)', 'translateY(-200%)', TIMING)] }),
  },
});

/** Cards that come up one after the other: the caller passes each its delay. */
export const popUp = motionTrigger({
  params: { delay: 0 },
  changes: {
    enter: ({ delay }) => ({ steps: [shift('scale(0)', 'scale(1)', { ...TIMING, delay })] }),
    leave: () => ({ steps: [shift('scale(1)', 'scale(0)', TIMING)] }),
  },
});
