/*
 * Slides a story in from one side while the one before it leaves, with both end positions passed
 * in so that the caller can turn the direction round.
 */
import { Easing, shift } from '../../../kit/motion/motion-steps';
import { motionTrigger } from '../../../kit/motion/motion-trigger';

const TIMING = { duration: 300, easing: Easing.OUT };

/** A story that comes in pushes the one before it out. */
export const StoryAnimations = {
  newStory: motionTrigger({
    params: { initialPosition: '100%', endPosition: '-100%' },
    changes: {
      enter: ({ initialPosition }) => ({
        steps: [shift(`translateX(${initialPosition})`, 'translateX(0)', TIMING)],
      }),
      leave: ({ endPosition }) => ({
        steps: [shift('translateX(0)', `translateX(${endPosition})`, TIMING)],
      }),
    },
  }),
};
