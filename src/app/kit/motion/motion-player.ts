import { Motion, MotionProperty, MotionStep, MotionStyle, NATURAL } from './motion-trigger';

type Occasion = 'enter' | 'leave' | 'change';

interface PlayedMotion {
  readonly occasion: Occasion;
  readonly finished: Promise<unknown>;
  /** Removes the styles that the motion has given the element. */
  readonly release: () => void;
}

const lastMotions = new WeakMap<Element, PlayedMotion>();
const movingElements = new Set<Element>();

export function canAnimate(element: Element): boolean {
  return typeof element.animate === 'function';
}

/** Plays a motion; settles when it has ended, with false when another one has taken its place. */
export async function playMotion(element: HTMLElement, motion: Motion, occasion: Occasion): Promise<boolean> {
  if (!canAnimate(element)) return true;
  const steps = movingElements.has(element) ? continueFromNow(element, motion.steps) : motion.steps;
  stopMotion(element);

  const letGo = hold(element, motion.hold);
  const animations = startSteps(element, steps);
  const played: PlayedMotion = {
    occasion,
    finished: motion.childrenFirst ? finishAfterChildren(element, animations, occasion) : finish(animations),
    release: () => {
      animations.forEach((animation) => animation.cancel());
      letGo();
    },
  };
  lastMotions.set(element, played);
  movingElements.add(element);

  await played.finished;
  if (lastMotions.get(element) !== played) return false;
  movingElements.delete(element);
  // an element that leaves keeps its last styles, or it would show once more before it is removed
  if (occasion !== 'leave') played.release();
  return true;
}

export function stopMotion(element: Element): void {
  lastMotions.get(element)?.release();
  lastMotions.delete(element);
  movingElements.delete(element);
}

export function shownStyle(element: Element, properties: readonly MotionProperty[]): MotionStyle {
  const shown = getComputedStyle(element);
  return Object.fromEntries(properties.map((name) => [name, shown[name]]));
}

export function propertiesOf(style: MotionStyle = {}): MotionProperty[] {
  return Object.keys(style) as MotionProperty[];
}

/** A motion that interrupts another one starts at what is on the screen, so that nothing jumps. */
function continueFromNow(element: Element, steps: readonly MotionStep[]): MotionStep[] {
  const moved = new Set<MotionProperty>();
  return steps.map((step) => {
    const first = propertiesOf(step.from).filter((name) => !moved.has(name));
    first.forEach((name) => moved.add(name));
    return { ...step, from: step.from && { ...step.from, ...shownStyle(element, first) } };
  });
}

function finish(animations: readonly Animation[]): Promise<unknown> {
  return Promise.allSettled(animations.map((animation) => animation.finished));
}

async function finishAfterChildren(
  element: Element,
  animations: readonly Animation[],
  occasion: Occasion,
): Promise<void> {
  animations.forEach((animation) => animation.pause());
  // elements inside start their motions after this call, in the same turn: they have to be waited for too
  await Promise.resolve();
  const children = [...movingElements]
    .filter((child) => child !== element && element.contains(child))
    .map((child) => lastMotions.get(child))
    .filter((motion) => motion?.occasion === occasion);
  await Promise.allSettled(children.map((motion) => motion?.finished));
  animations.filter(({ playState }) => playState === 'paused').forEach((animation) => animation.play());
  await finish(animations);
}

function startSteps(element: Element, steps: readonly MotionStep[]): Animation[] {
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
  const moved = new Set<MotionProperty>();
  const frames = steps.map((step) => toKeyframes(element, step));
  return steps.map(({ from, through, to, duration, delay, easing }, index) => {
    const properties = propertiesOf({ ...from, ...to });
    // of several steps for one property, the later ones must not set its value before their time
    const isLater = properties.some((name) => moved.has(name));
    properties.forEach((name) => moved.add(name));
    return element.animate(frames[index], {
      duration: isCalm ? 0 : duration,
      delay,
      easing: through ? 'linear' : easing,
      fill: isLater ? 'forwards' : 'both',
    });
  });
}

function toKeyframes(element: Element, { from, through, to, easing }: MotionStep): Keyframe[] {
  // `easing` stands on every style, as one for the whole way would reach the styles at the wrong times
  if (through) return through.map((style) => ({ ...style, easing }));
  return [
    ...(from ? [{ ...withNaturalValues(element, from), offset: 0 }] : []),
    ...(to ? [{ ...withNaturalValues(element, to), offset: 1 }] : []),
  ];
}

function withNaturalValues(element: Element, style: MotionStyle): MotionStyle {
  const natural = propertiesOf(style).filter((name) => style[name] === NATURAL);
  return natural.length > 0 ? { ...style, ...shownStyle(element, natural) } : style;
}

/** Sets styles for the time of a motion. */
function hold(element: HTMLElement, style: Motion['hold'] = {}): () => void {
  const names = Object.keys(style);
  names.forEach((name) => element.style.setProperty(name, style[name]));
  return () => names.forEach((name) => element.style.removeProperty(name));
}
