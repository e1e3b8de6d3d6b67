import {
  Component,
  DestroyRef,
  ElementRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  viewChildren,
} from '@angular/core';

/** One segment per step; the running one fills while its time passes. */
@Component({
  selector: 'rk-segmented-progress-bar',
  template: `
    @for (isFull of segments(); track $index) {
      <span class="track"><span #fill class="fill" [class.full]="isFull"></span></span>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-4);
    }
    .track {
      flex: 1;
      height: 2px;
      overflow: hidden;
      border-radius: var(--radius-round);
      background: rgb(255 255 255 / 40%);
    }
    .fill {
      display: block;
      height: 100%;
      background: var(--color-white);
      transform: scaleX(0);
      transform-origin: left;
    }
    .full {
      transform: none;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class RkSegmentedProgressBarComponent {
  readonly length = input(1);
  /** Milliseconds for one segment. */
  readonly animationTime = input(7000);
  /** No time passes: the running segment is full, and ends only when it is told to. */
  readonly isStill = input(false, { transform: booleanAttribute });
  /** The running segment has ended, by its time or because it was finished. */
  readonly triggerSegmentAnimationDone = output();

  private readonly fills = viewChildren<string, ElementRef<HTMLElement>>('fill', { read: ElementRef });
  private readonly running = signal(-1);
  private animation?: Animation;

  protected readonly segments = computed(() =>
    Array.from({ length: this.length() }, (_, index) => index <= this.running()),
  );

  constructor() {
    effect(() => {
      if (this.isStill()) this.pauseSegmentAnimation();
      else this.playSegmentAnimation();
    });
    inject(DestroyRef).onDestroy(() => this.stop());
  }

  startSegmentAnimation(index: number): void {
    const fill = this.fills()[index]?.nativeElement;
    if (!fill) return;
    this.stop();
    this.running.set(index);
    const isStill = this.isStill();
    const animation = fill.animate(
      { transform: [isStill ? 'none' : 'scaleX(0)', 'none'] },
      { duration: this.animationTime(), fill: 'both' },
    );
    this.animation = animation;
    if (isStill) animation.pause();
    animation.finished.then(
      () => {
        if (animation === this.animation) this.triggerSegmentAnimationDone.emit();
      },
      () => {}, // a cancelled animation rejects: another segment has started, or the bar is gone
    );
  }

  pauseSegmentAnimation(): void {
    if (this.animation?.playState === 'running') this.animation.pause();
  }

  playSegmentAnimation(): void {
    if (this.animation?.playState === 'paused' && !this.isStill()) this.animation.play();
  }

  finishSegmentAnimation(): void {
    this.animation?.finish();
  }

  private stop(): void {
    const { animation } = this;
    this.animation = undefined;
    animation?.cancel();
  }
}
