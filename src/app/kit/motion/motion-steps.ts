import { MotionStep, MotionStyle, NATURAL } from './motion-trigger';

type Timing = Omit<MotionStep, 'from' | 'through' | 'to'>;

export const Easing = {
  STANDARD: 'cubic-bezier(0.4, 0, 0.2, 1)',
  IN: 'cubic-bezier(0.42, 0, 1, 1)',
  OUT: 'cubic-bezier(0, 0, 0.58, 1)',
  /** Slow start, long soft end. */
  GLIDE: 'cubic-bezier(0.42, 0, 0.1, 1)',
  /** Fast start, long soft end. */
  SETTLE: 'cubic-bezier(0.14, 1, 0.34, 1)',
};

export const move = (from: MotionStyle, to: MotionStyle, timing: Timing): MotionStep => ({
  from,
  to,
  ...timing,
});

export const fade = (from: number, to: number, timing: Timing): MotionStep =>
  move({ opacity: from }, { opacity: to }, timing);

export const shift = (from: string, to: string, timing: Timing): MotionStep =>
  move({ transform: from }, { transform: to }, timing);

/** An element that takes no room, and the same one at its full height. */
export const CLOSED: MotionStyle = {
  height: 0,
  paddingTop: 0,
  paddingBottom: 0,
  marginTop: 0,
  marginBottom: 0,
  opacity: 0,
  overflow: 'hidden',
};
export const OPEN: MotionStyle = {
  height: NATURAL,
  paddingTop: NATURAL,
  paddingBottom: NATURAL,
  marginTop: NATURAL,
  marginBottom: NATURAL,
  opacity: 1,
  overflow: 'hidden',
};
