import {
  AnimationCallbackEvent,
  DestroyRef,
  Directive,
  effect,
  ElementRef,
  inject,
  input,
  output,
  untracked,
} from '@angular/core';
import { keepEndsOfChildren, leaveInside, whenLeaving } from './leaving';
import { canAnimate, playMotion, propertiesOf, shownStyle, stopMotion } from './motion-player';
import { Motion, MotionChange, MotionTrigger } from './motion-trigger';

const VOID = 'void';

/**
 * Moves its element as a trigger says when it enters, leaves or changes its state:
 * `<div [rkMotion]="KitAnimations.opacity" [rkMotionState]="state" [rkMotionParams]="{ delay: 0 }">`
 */
@Directive({
  selector: '[rkMotion]',
  host: { '(animate.enter)': 'enter()', '(animate.leave)': 'leave($event)' },
})
export class RkMotionDirective<P extends object> {
  readonly rkMotion = input.required<MotionTrigger<P>>();
  readonly rkMotionState = input('');
  readonly rkMotionParams = input<Partial<P>>({});

  /** The state that a motion has led to. Not told when another motion interrupts it or the element leaves. */
  readonly rkMotionSettled = output<string>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private state = VOID;
  private isShown = false;
  private leaving?: Promise<void>;

  constructor() {
    whenLeaving(this.element, () => this.playLeaving());
    effect(() => {
      const state = this.rkMotionState();
      untracked(() => this.show(state));
    });
  }

  /**
   * For services that add an element to the page themselves: without this call it would show in its final
   * place until Angular's next turn.
   */
  enter(): void {
    // Angular also calls this for a row that only changes its place in a list, which must not enter again
    if (this.isShown) return;
    this.isShown = true;
    this.leaving = undefined;
    const motion = this.find(VOID, this.state);
    if (motion) void this.play(motion, 'enter');
  }

  protected leave({ animationComplete }: AnimationCallbackEvent): void {
    void this.playLeaving().then(animationComplete);
  }

  /** Plays once, though both Angular and the motion of an element around this one may ask for it. */
  private playLeaving(): Promise<void> {
    this.isShown = false;
    return (this.leaving ??= this.startLeaving());
  }

  private async startLeaving(): Promise<void> {
    const motion = this.find(this.state, VOID);
    if (!motion) return;
    keepEndsOfChildren(this.element);
    if (motion.childrenFirst) void leaveInside(this.element);
    await playMotion(this.element, motion, 'leave');
  }

  private show(state: string): void {
    const previous = this.state;
    this.state = state;
    const motion = previous === VOID ? undefined : this.find(previous, state);
    if (!motion || !canAnimate(this.element)) {
      this.setStyles(previous, state);
      if (motion) void this.play(motion, 'change');
      return;
    }

    const { states = {} } = this.rkMotion();
    const properties = propertiesOf({ ...states[previous], ...states[state] });
    const from = shownStyle(this.element, properties);
    stopMotion(this.element);
    this.setStyles(previous, state);
    const to = shownStyle(this.element, properties);
    const steps = motion.steps.map((step) =>
      step.from || step.through || step.to ? step : { ...step, from, to },
    );
    void this.play({ ...motion, steps }, 'change');
  }

  private async play(motion: Motion, occasion: 'enter' | 'change'): Promise<void> {
    const isSettled = await playMotion(this.element, motion, occasion);
    if (isSettled && !this.destroyRef.destroyed) this.rkMotionSettled.emit(this.state);
  }

  private setStyles(previous: string, state: string): void {
    const { states = {} } = this.rkMotion();
    for (const name of propertiesOf(states[previous])) this.element.style[name] = '';
    for (const name of propertiesOf(states[state])) this.element.style[name] = String(states[state][name]);
  }

  private find(from: string, to: string): Motion | undefined {
    const { changes, params } = this.rkMotion();
    const names = Object.keys(changes) as MotionChange[];
    const change = names.find((name) => matches(name, from, to));
    return change && changes[change]?.({ ...params, ...this.rkMotionParams() } as P);
  }
}

function matches(change: MotionChange, from: string, to: string): boolean {
  if (change === 'enter') return from === VOID;
  if (change === 'leave') return to === VOID;
  const [start, end] = change.split(' => ');
  return (start === '*' || start === from) && (end === '*' || end === to);
}
