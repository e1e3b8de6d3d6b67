import { motionTrigger, NATURAL } from './motion-trigger';

const EASE_IN = 'cubic-bezier(0.42, 0, 1, 1)';
const EASE_STANDARD = 'cubic-bezier(0.4, 0, 0.2, 1)';
const EASE_SETTLE = 'cubic-bezier(0.14, 1, 0.34, 1)';
const EASE_OUT = 'cubic-bezier(0.00, 0.00, 0.58, 1)';
const EASE_SCALE = 'cubic-bezier(0.42, 0, 0.10, 1)';

const FLAT = {
  height: 0,
  paddingTop: 0,
  paddingBottom: 0,
  marginTop: 0,
  marginBottom: 0,
  opacity: 0,
  overflow: 'hidden',
};
const FULL_HEIGHT = {
  height: NATURAL,
  paddingTop: NATURAL,
  paddingBottom: NATURAL,
  marginTop: NATURAL,
  marginBottom: NATURAL,
  opacity: 1,
  overflow: 'hidden',
};

export enum AgentStatusState {
  INITIAL = 'initial',
  FINAL = 'final',
  MOVE = 'move',
}

/** The kit's own motions. */
export const KitAnimations = {
  opacity: motionTrigger({
    params: { delay: 0 },
    changes: {
      enter: () => ({
        childrenFirst: true,
        steps: [{ from: { opacity: 0 }, to: { opacity: 1 }, duration: 100, delay: 200, easing: EASE_IN }],
      }),
      leave: ({ delay }) => ({
        childrenFirst: true,
        steps: [{ from: { opacity: 1 }, to: { opacity: 0 }, duration: 100, delay, easing: EASE_IN }],
      }),
    },
  }),

  slideFromTop: motionTrigger({
    states: {
      init: { transform: 'translate(-50%, 0)' },
      destroy: { transform: 'translate(-50%, -200%)' },
    },
    changes: {
      'void => init': () => ({
        steps: [
          {
            from: { transform: 'translate(-50%, -200%)' },
            to: { transform: 'translate(-50%, 0)' },
            duration: 200,
            easing: EASE_IN,
          },
        ],
      }),
      'init => destroy': () => ({ steps: [{ duration: 100, easing: EASE_IN }] }),
      'destroy => void': () => ({
        steps: [{ to: { transform: 'translate(-50%, -200%)' }, duration: 100, easing: EASE_IN }],
      }),
    },
  }),

  heightWithOpacity: motionTrigger({
    params: { enterDuration: 300, leaveDuration: 150, timingFunction: 'cubic-bezier(0.25, 0.8, 0.25, 1)' },
    changes: {
      enter: ({ enterDuration, timingFunction }) => ({
        steps: [{ from: FLAT, to: FULL_HEIGHT, duration: enterDuration, easing: timingFunction }],
      }),
      leave: ({ leaveDuration, timingFunction }) => ({
        steps: [{ from: FULL_HEIGHT, to: FLAT, duration: leaveDuration, easing: timingFunction }],
      }),
    },
  }),

  bodyExpansion: motionTrigger({
    states: {
      collapsed: { height: '0px', visibility: 'hidden' },
      expanded: { visibility: 'visible' },
    },
    changes: {
      'expanded => collapsed': () => ({ steps: [{ duration: 225, easing: EASE_STANDARD }] }),
      'collapsed => expanded': () => ({ steps: [{ duration: 225, easing: EASE_STANDARD }] }),
    },
  }),

  confirmationSpinner: motionTrigger({
    states: { animate: { opacity: 0 }, noAnimate: { opacity: 1 } },
    changes: {
      'animate => noAnimate': () => ({ steps: [] }),
      'noAnimate => animate': () => ({ steps: [{ duration: 400, easing: EASE_IN }] }),
      'animate => *': () => ({ steps: [{ to: { opacity: 0 }, duration: 400, easing: EASE_IN }] }),
    },
  }),

  slideButtons: motionTrigger({
    changes: {
      enter: () => ({
        steps: [
          {
            from: { transform: 'translateY(20%)' },
            to: { transform: 'translateY(0)' },
            duration: 300,
            delay: 100,
            easing: EASE_SETTLE,
          },
          { from: { opacity: 0 }, to: { opacity: 1 }, duration: 100, delay: 100, easing: EASE_SETTLE },
        ],
      }),
      leave: () => ({
        steps: [{ from: { opacity: 1 }, to: { opacity: 0 }, duration: 100, easing: EASE_IN }],
      }),
    },
  }),

  /** Items that come in one after another: the caller passes each its delay. */
  showTemplateItems: motionTrigger({
    params: { delay: 0 },
    changes: {
      enter: ({ delay }) => ({
        steps: [
          {
            from: { transform: 'translateY(-10px)' },
            to: { transform: 'translateY(0)' },
            duration: 350,
            delay: 150 + delay,
            easing: EASE_SETTLE,
          },
          { from: { opacity: 0 }, to: { opacity: 1 }, duration: 250, delay: 150 + delay, easing: EASE_OUT },
        ],
      }),
    },
  }),

  scaleInOut: motionTrigger({
    changes: {
      enter: () => ({
        steps: [
          {
            from: { transform: 'scale(0)', opacity: 0 },
            to: { transform: 'scale(1)', opacity: 1 },
            duration: 300,
            easing: EASE_SCALE,
          },
        ],
      }),
      leave: () => ({
        steps: [
          {
            from: { transform: 'scale(1)', opacity: 1 },
            to: { transform: 'scale(0)', opacity: 0 },
            duration: 300,
            easing: EASE_SCALE,
          },
        ],
      }),
    },
  }),

  agentStatusAnimation: motionTrigger({
    states: {
      [AgentStatusState.INITIAL]: { opacity: 0 },
      [AgentStatusState.FINAL]: { opacity: 1 },
      [AgentStatusState.MOVE]: {
        width: '18px',
        height: '18px',
        padding: '2px',
        opacity: 1,
        transform: 'translate(17px, -32px)',
      },
    },
    changes: {
      enter: () => ({
        steps: [
          { from: { opacity: 0 }, to: { opacity: 1 }, duration: 333, delay: 200, easing: EASE_STANDARD },
        ],
      }),
      'initial => final': () => ({ steps: [{ duration: 200, easing: EASE_STANDARD }] }),
      'final => move': () => ({ steps: [{ duration: 200, delay: 3000, easing: EASE_STANDARD }] }),
      'move => *': () => ({ steps: [{ duration: 200, easing: EASE_STANDARD }] }),
    },
  }),

  windowTranslate: motionTrigger({
    params: { top: 0, left: 0, enterDirection: 100, leaveDirection: 100 },
    changes: {
      enter: ({ top, left, enterDirection }) => ({
        hold: fillingFrom(top, left),
        steps: [
          {
            from: { transform: `translateX(${enterDirection}%)` },
            to: { transform: 'translateX(0)' },
            duration: 333,
            easing: EASE_STANDARD,
          },
        ],
      }),
      leave: ({ top, left, leaveDirection }) => ({
        hold: fillingFrom(top, left),
        steps: [
          {
            from: { transform: 'translateX(0)' },
            to: { transform: `translateX(${leaveDirection}%)` },
            duration: 333,
            easing: EASE_STANDARD,
          },
        ],
      }),
    },
  }),
};

/** Lays a window over its neighbours while it slides. */
function fillingFrom(top: number | string, left: number | string): Record<string, string> {
  return { position: 'absolute', top: toLength(top), left: toLength(left), right: '0', bottom: '0' };
}

function toLength(value: number | string): string {
  return typeof value === 'number' ? `${value}px` : value;
}
