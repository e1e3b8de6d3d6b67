import { Easing, fade, move, shift } from '../../../kit/motion/motion-steps';
import { motionTrigger } from '../../../kit/motion/motion-trigger';

/** How the menus of the bottom panel come and go. */
export const PanelAnimations = {
  openNavigationPanel: motionTrigger({
    changes: {
      leave: () => ({
        // out of the flow, so that the panel takes on the height of the next content at once
        hold: { position: 'absolute', inset: '0 0 auto' },
        steps: [fade(1, 0, { duration: 100, easing: Easing.OUT })],
      }),
    },
  }),

  navigationPanelOpacity: motionTrigger({
    params: { opacity: 1, duration: 200, delay: 135 },
    changes: {
      enter: ({ opacity, duration, delay }) => ({
        steps: [fade(0, opacity, { duration, delay, easing: Easing.GLIDE })],
      }),
      leave: () => ({ steps: [{ to: { opacity: 0 }, duration: 100, easing: Easing.OUT }] }),
    },
  }),

  navigationPanelContent: motionTrigger({
    changes: {
      enter: () => ({
        steps: [
          fade(0, 1, { duration: 250, delay: 250, easing: Easing.OUT }),
          shift('translateX(33%)', 'translateX(0)', { duration: 250, delay: 250, easing: Easing.GLIDE }),
        ],
      }),
      leave: () => ({
        // out of the flow, so that the next content has its final place at once
        hold: { position: 'absolute', width: '100%' },
        steps: [
          fade(1, 0, { duration: 100, easing: Easing.OUT }),
          move(
            { transform: 'translateX(0)' },
            { transform: 'translateY(20%)' },
            { duration: 250, delay: 200, easing: Easing.GLIDE },
          ),
        ],
      }),
    },
  }),
};
