/** CSS values by property name. `NATURAL` is what the element has without the motion, such as its full height. */
export type MotionStyle = Readonly<Partial<Record<MotionProperty, string | number>>>;

export type MotionProperty =
  | 'backgroundColor'
  | 'height'
  | 'marginBottom'
  | 'marginTop'
  | 'opacity'
  | 'overflow'
  | 'padding'
  | 'paddingBottom'
  | 'paddingTop'
  | 'transform'
  | 'visibility'
  | 'width'
  | 'zIndex';

export const NATURAL = '*';

/** One movement. Without `from` it starts at what is on the screen, without `to` it ends at the element's own style. */
export interface MotionStep {
  readonly from?: MotionStyle;
  /** In place of `from` and `to`: all styles on the way, each with its offset from 0 to 1. */
  readonly through?: readonly (MotionStyle & { readonly offset: number })[];
  readonly to?: MotionStyle;
  /** Milliseconds, like the delay, which counts from the start of the whole motion. */
  readonly duration: number;
  readonly delay?: number;
  readonly easing?: string;
}

export interface Motion {
  /** Moves only when the motions of all elements inside have finished. */
  readonly childrenFirst?: boolean;
  /** Kept while the motion runs; for what cannot be animated, such as `position`. */
  readonly hold?: Readonly<Record<string, string>>;
  readonly steps: readonly MotionStep[];
}

/** `enter` and `leave`, or a change of state such as "out => in"; "*" is any state, "void" the absent element. */
export type MotionChange = 'enter' | 'leave' | `${string} => ${string}`;

/** Written as a method, so that a list can hold triggers with different parameters. */
type MotionFactory<P> = { create(params: P): Motion }['create'];

/** How an element enters, leaves and changes between states. The first change that matches is played. */
export interface MotionTrigger<P extends object = object> {
  /** Defaults of the values that a binding may pass. */
  readonly params?: P;
  /** Styles that the element keeps while it is in a state. */
  readonly states?: Readonly<Record<string, MotionStyle>>;
  readonly changes: Readonly<Partial<Record<MotionChange, MotionFactory<P>>>>;
}

/** Lets the compiler derive the parameters of a trigger from their defaults. */
export function motionTrigger<P extends object>(trigger: MotionTrigger<P>): MotionTrigger<P> {
  return trigger;
}
