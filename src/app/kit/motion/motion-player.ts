import { Motion, MotionProperty, MotionStep, MotionStyle, NATURAL } from './motion-trigger';

type Occasion = 'enter' | 'leave' | 'change';

interface RunningMotion {
  readonly occasion: Occasion;
  readonly animations: readonly Animation[];
  readonly finished: Promise<unknown>;
}

const running = new Map<Element, RunningMotion>();

export function canAnimate(element: Element): boolean {
  return typeof element.animate === 'function';
}

/** Plays a motion; settles when it has ended, also when another one takes its place. */
export async function playMotion(element: HTMLElement, motion: Motion, occasion: Occasion): Promise<void> {
  if (!canAnimate(element)) return;
  const steps = running.has(element) ? continueFromNow(element, motion.steps) : motion.steps;
  stopMotion(element);

  const release = hold(element, motion.hold);
  const animations = startSteps(element, steps);
  const finished = motion.childrenFirst
    ? finishAfterChildren(element, animations, occasion)
    : finish(animations);
  const current: RunningMotion = { occasion, animations, finished };
  running.set(element, current);
  await finished;
  if (running.get(element) === current) running.delete(element);
  // what leaves keeps its last look until it is removed
  if (occasion === 'leave') return;
  animations.forEach((animation) => animation.cancel());
  release();
}

export function stopMotion(element: Element): void {
  running.get(element)?.animations.forEach((animation) => animation.cancel());
  running.delete(element);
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
  return steps.map((step) => ({ ...step, from: step.from && shownStyle(element, propertiesOf(step.from)) }));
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
  // the elements inside start in the same turn, after this one
  await Promise.resolve();
  const children = [...running].filter(
    ([child, motion]) => child !== element && motion.occasion === occasion && element.contains(child),
  );
  await Promise.allSettled(children.map(([, motion]) => motion.finished));
  animations.filter(({ playState }) => playState === 'paused').forEach((animation) => animation.play());
  await finish(animations);
}

function startSteps(element: Element, steps: readonly MotionStep[]): Animation[] {
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
  const moved = new Set<string>();
  const frames = steps.map((step) => toKeyframes(element, step));
  return steps.map(({ from, through, to, duration, delay, easing }, index) => {
    const properties = propertiesOf({ ...from, ...to });
    // a later step of the same property must not show before its time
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
  // each part of the way is eased by itself, so that its styles are reached at their very offsets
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
