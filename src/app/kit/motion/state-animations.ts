import { AnimationState } from './animation-state';
import { Easing } from './motion-steps';
import { motionTrigger } from './motion-trigger';

const COVER = { backgroundColor: '#171717', zIndex: 1 };

/** Motions between states of an element that stays. */
export const stateAnimations = {
  fadeInOutByState: motionTrigger({
    params: {
      enterDuration: 100,
      enterDelay: 200,
      enterTimingFunction: Easing.IN,
      leaveDuration: 500,
      leaveDelay: 0,
      leaveTimingFunction: Easing.IN,
    },
    states: { [AnimationState.IN]: { opacity: 1 }, [AnimationState.OUT]: { opacity: 0 } },
    changes: {
      'out => in': ({ enterDuration, enterDelay, enterTimingFunction }) => ({
        steps: [{ duration: enterDuration, delay: enterDelay, easing: enterTimingFunction }],
      }),
      'in => out': ({ leaveDuration, leaveDelay, leaveTimingFunction }) => ({
        steps: [{ duration: leaveDuration, delay: leaveDelay, easing: leaveTimingFunction }],
      }),
    },
  }),

  eOkNotifierTitle: motionTrigger({
    states: { [AnimationState.IN]: { opacity: 1 }, [AnimationState.OUT]: { opacity: 0 } },
    changes: {
      'in => out': () => ({ steps: [{ duration: 200, easing: Easing.IN }] }),
      'out => in': () => ({ steps: [{ duration: 200, easing: Easing.IN }] }),
    },
  }),

  /** A dark cover that clears up when what lies under it has loaded. */
  tarnelloTvFadeIn: motionTrigger({
    states: {
      loading: { ...COVER, opacity: 1 },
      loaded: { backgroundColor: 'transparent', zIndex: 0, opacity: 0 },
    },
    changes: {
      'loading => loaded': () => ({
        steps: [
          {
            through: [
              { ...COVER, opacity: 1, offset: 0 },
              { ...COVER, opacity: 0.8, offset: 0.3 },
              { ...COVER, opacity: 0.5, offset: 0.6 },
              { ...COVER, opacity: 0, offset: 1 },
            ],
            duration: 2000,
            easing: Easing.STANDARD,
          },
        ],
      }),
    },
  }),
};
