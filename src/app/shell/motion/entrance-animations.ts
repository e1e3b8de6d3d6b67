/*
 * Defines how blocks enter, and in one case leave, by combining a move or a fade with its timing.
 * Where a block moves, `from` is its starting distance in pixels; the other parameters are passed
 * on as the timing of the step.
 */
import { fade, move } from '../../kit/motion/motion-steps';
import { motionTrigger } from '../../kit/motion/motion-trigger';

const EASE_OUT_QUART = 'cubic-bezier(0.25, 1, 0.5, 1)';
const EASE_OUT_EXPO = 'cubic-bezier(0.16, 1, 0.3, 1)';
const IN_PLACE = { transform: 'translateY(0)', opacity: 1 };

/** How the blocks of a full-screen step come in. */
export const EntranceAnimations = {
  fadeInUp: motionTrigger({
    params: { from: 100, duration: 500, delay: 0 },
    changes: {
      // With `from` at 100 the block starts invisible, 100 pixels below its place, and rises into
      // it.
      enter: ({ from, ...timing }) => ({
        steps: [move(below(from), IN_PLACE, { ...timing, easing: EASE_OUT_QUART })],
      }),
      leave: ({ from, ...timing }) => ({
        steps: [move(IN_PLACE, below(from), { ...timing, easing: EASE_OUT_QUART })],
      }),
    },
  }),

  fadeInUpSkale: motionTrigger({
    params: { from: 100, duration: 500, delay: 0 },
    changes: {
      // Both ends name the same transform functions in the same order, so shift and size are each
      // interpolated on their own.
      enter: ({ from, ...timing }) => ({
        steps: [
          move(
            { transform: `translateY(${from}px) scale(0.4)`, opacity: 0 },
            { transform: 'translateY(0) scale(1)', opacity: 1 },
            { ...timing, easing: EASE_OUT_QUART },
          ),
        ],
      }),
    },
  }),

  opacity: motionTrigger({
    changes: { enter: () => ({ steps: [fade(0, 1, { duration: 300, delay: 600, easing: EASE_OUT_EXPO })] }) },
  }),
};

function below(pixels: number) {
  return { transform: `translateY(${pixels}px)`, opacity: 0 };
}
