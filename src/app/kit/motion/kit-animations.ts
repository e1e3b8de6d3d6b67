import { firstKitAnimations } from './first-kit-animations';
import { Easing, fade, move, shift } from './motion-steps';
import { motionTrigger } from './motion-trigger';

export enum AgentStatusState {
  INITIAL = 'initial',
  FINAL = 'final',
  MOVE = 'move',
}

/** The kit's own motions. */
export const KitAnimations = {
  ...firstKitAnimations,

  bodyExpansion: motionTrigger({
    states: {
      collapsed: { height: '0px', overflow: 'hidden', visibility: 'hidden' },
      expanded: { overflow: 'hidden', visibility: 'visible' },
    },
    changes: {
      'expanded => collapsed': () => ({ steps: [{ duration: 225, easing: Easing.STANDARD }] }),
      'collapsed => expanded': () => ({ steps: [{ duration: 225, easing: Easing.STANDARD }] }),
    },
  }),

  confirmationSpinner: motionTrigger({
    states: { animate: { opacity: 0 }, noAnimate: { opacity: 1 } },
    changes: {
      'animate => noAnimate': () => ({ steps: [] }),
      'noAnimate => animate': () => ({ steps: [{ duration: 400, easing: Easing.IN }] }),
      'animate => *': () => ({ steps: [{ to: { opacity: 0 }, duration: 400, easing: Easing.IN }] }),
    },
  }),

  slideButtons: motionTrigger({
    changes: {
      enter: () => ({
        steps: [
          shift('translateY(20%)', 'translateY(0)', { duration: 300, delay: 100, easing: Easing.SETTLE }),
          fade(0, 1, { duration: 100, delay: 100, easing: Easing.SETTLE }),
        ],
      }),
      leave: () => ({ steps: [fade(1, 0, { duration: 100, easing: Easing.IN })] }),
    },
  }),

  /** Items that come in one after another: the caller passes each its delay. */
  showTemplateItems: motionTrigger({
    params: { delay: 0 },
    changes: {
      enter: ({ delay }) => ({
        steps: [
          shift('translateY(-10px)', 'translateY(0)', {
            duration: 350,
            delay: 150 + delay,
            easing: Easing.SETTLE,
          }),
          fade(0, 1, { duration: 250, delay: 150 + delay, easing: Easing.OUT }),
        ],
      }),
    },
  }),

  scaleInOut: motionTrigger({
    changes: {
      enter: () => ({
        steps: [
          move(
            { transform: 'scale(0)', opacity: 0 },
            { transform: 'scale(1)', opacity: 1 },
            { duration: 300, easing: Easing.GLIDE },
          ),
        ],
      }),
      leave: () => ({
        steps: [
          move(
            { transform: 'scale(1)', opacity: 1 },
            { transform: 'scale(0)', opacity: 0 },
            { duration: 300, easing: Easing.GLIDE },
          ),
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
      enter: () => ({ steps: [fade(0, 1, { duration: 333, delay: 200, easing: Easing.STANDARD })] }),
      'initial => final': () => ({ steps: [{ duration: 200, easing: Easing.STANDARD }] }),
      'final => move': () => ({ steps: [{ duration: 200, delay: 3000, easing: Easing.STANDARD }] }),
      'move => *': () => ({ steps: [{ duration: 200, easing: Easing.STANDARD }] }),
    },
  }),

  /** A view that slides in over its neighbours; a negative direction is the left side. */
  windowTranslate: motionTrigger({
    params: { top: 0, left: 0, enterDirection: 100, leaveDirection: 100 },
    changes: {
      enter: ({ top, left, enterDirection }) => ({
        hold: fillingFrom(top, left),
        steps: [
          shift(`translateX(${enterDirection}%)`, 'translateX(0)', {
            duration: 333,
            easing: Easing.STANDARD,
          }),
        ],
      }),
      leave: ({ top, left, leaveDirection }) => ({
        hold: fillingFrom(top, left),
        steps: [
          shift('translateX(0)', `translateX(${leaveDirection}%)`, {
            duration: 333,
            easing: Easing.STANDARD,
          }),
        ],
      }),
    },
  }),
};

function fillingFrom(top: number, left: number): Record<string, string> {
  return { position: 'absolute', top: `${top}px`, left: `${left}px`, right: '0', bottom: '0' };
}
