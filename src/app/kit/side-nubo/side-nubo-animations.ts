import { Easing } from '../motion/motion-steps';
import { Motion, motionTrigger } from '../motion/motion-trigger';

/** Where the bar of the side assistant stands. */
export enum SideNuboState {
  INIT = 'init',
  PIECE = 'piece',
  FULL = 'full',
  BEFORE_DETAILS = 'before-details',
}

/** Where the character stands in the details drawer. */
export enum NuboMoveState {
  START = 'start',
  END = 'end',
}

const lasting = (duration: number) => (): Motion => ({ steps: [{ duration, easing: Easing.IN }] });

export const sideNuboAnimations = {
  /** The bar waits beside the screen, peeks in with its left end, and comes in whole. */
  slideNuboFromRight: motionTrigger({
    states: {
      [SideNuboState.INIT]: { transform: 'translateX(calc(100% + 56px))' },
      [SideNuboState.PIECE]: { transform: 'translateX(calc(100% - 56px))' },
      [SideNuboState.FULL]: { transform: 'translateX(0)' },
    },
    changes: {
      'init => piece': lasting(500),
      'piece => full': lasting(200),
      'full => piece': lasting(200),
    },
  }),

  /** From where he stood in the bar to the top of the drawer. */
  moveNuboToTopCenter: motionTrigger({
    states: {
      [NuboMoveState.START]: {
        width: '68px',
        height: '68px',
        transform:
          'translate(calc(50px - var(--app-width) / 2), calc(100vh - var(--sat) - var(--sab) - 170px))',
      },
    },
    changes: { 'start => end': lasting(500) },
  }),
};
