import {
  Component,
  DestroyRef,
  ElementRef,
  booleanAttribute,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import type { AnimationItem } from 'lottie-web';
import { LottieFile, LottieLoader } from './lottie-loader.service';

/** First and last frame. */
export type LottieSegment = readonly [number, number];

/** A stretch of a file on which nothing moves. */
interface Rest {
  readonly cm: string;
  readonly tm: number;
  readonly dr: number;
}

/**
 * Plays a vector animation. It rests while it is off screen; who asks for less motion sees a still picture:
 * the first frame of what repeats, the last frame of what plays once.
 */
@Component({
  selector: 'rk-lottie',
  template: '',
  styles: ':host { display: block; overflow: hidden; }',
  host: { 'aria-hidden': 'true' },
})
export class RkLottieComponent {
  readonly path = input.required<string>();
  /** What is played of the file. A new array starts anew, even with the same frames. */
  readonly segment = input<LottieSegment>();
  readonly loop = input(false, { transform: booleanAttribute });
  /** When false, the first frame waits for `play()`. */
  readonly autoplay = input(true, { transform: booleanAttribute });
  /** Fills the whole element and cuts what hangs over. */
  readonly isCropped = input(false, { transform: booleanAttribute });
  /** The drawing of a new file is on screen. */
  readonly shown = output();
  /** A play without repetition is over, or its file could not be loaded. */
  readonly finished = output();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly loader = inject(LottieLoader);
  private readonly playRequests = signal(0);

  private animation?: AnimationItem;
  private shownPath?: string;
  private wholeFile: LottieSegment = [0, 1];
  private rests: readonly Rest[] = [];
  private wakeUp?: ReturnType<typeof setTimeout>;
  private isRunning = false;
  private isOnScreen = true;

  constructor() {
    effect((onCleanup) => {
      let isCurrent = true;
      onCleanup(() => (isCurrent = false));
      const path = this.path();
      const segment = this.segment();
      const isLooping = this.loop();
      const isPlayWanted = this.autoplay() || this.playRequests() > 0;

      const show = async () => {
        if (path !== this.shownPath) {
          const file = await this.loader.load(path).catch(() => undefined);
          if (!isCurrent) return;
          if (!file) {
            if (isPlayWanted && !isLooping) this.finished.emit();
            return;
          }
          this.open(file);
          this.shownPath = path;
          this.shown.emit();
        }
        if (isPlayWanted) this.start(segment ?? this.wholeFile, isLooping);
      };
      untracked(() => void show());
    });

    const observer = new IntersectionObserver((entries) =>
      this.follow(entries.at(-1)?.isIntersecting ?? true),
    );
    observer.observe(this.host);
    inject(DestroyRef).onDestroy(() => {
      observer.disconnect();
      clearTimeout(this.wakeUp);
      this.animation?.destroy();
    });
  }

  /** Plays from the first frame, as soon as the file is there. */
  play(): void {
    this.playRequests.update((count) => count + 1);
  }

  /** Shows the first frame again. */
  reset(): void {
    this.isRunning = false;
    clearTimeout(this.wakeUp);
    this.animation?.goToAndStop(0, true);
  }

  private open({ player, text }: LottieFile): void {
    clearTimeout(this.wakeUp);
    this.animation?.destroy();
    const animationData: { markers?: readonly Rest[] } = JSON.parse(text);
    this.rests = animationData.markers?.filter(({ cm }) => cm === 'rest') ?? [];
    const animation = player.loadAnimation({
      container: this.host,
      autoplay: false,
      animationData,
      rendererSettings: {
        progressiveLoad: true,
        preserveAspectRatio: this.isCropped() ? 'xMidYMid slice' : 'xMidYMid meet',
      },
    });
    animation.addEventListener('complete', () => {
      this.isRunning = false;
      this.finished.emit();
    });
    animation.addEventListener('drawnFrame', () => this.sleep(animation));
    this.wholeFile = [animation.firstFrame, animation.firstFrame + animation.totalFrames];
    this.animation = animation;
  }

  private start([first, last]: LottieSegment, isLooping: boolean): void {
    const animation = this.animation;
    if (!animation) return;
    clearTimeout(this.wakeUp);
    this.isRunning = !matchMedia('(prefers-reduced-motion: reduce)').matches;
    animation.setLoop(isLooping);
    animation.playSegments([first, last], true);
    if (!this.isRunning) {
      animation.goToAndStop(isLooping ? 0 : last - first - 1, true);
      if (!isLooping) this.finished.emit();
    } else if (!this.isOnScreen) {
      animation.pause();
    }
  }

  /** Pauses the drawing for frames on which nothing moves. */
  private sleep(animation: AnimationItem): void {
    if (!this.isRunning || animation.isPaused) return;
    const frame = animation.firstFrame + animation.currentFrame;
    const rest = this.rests.find(({ tm, dr }) => frame >= tm && frame < tm + dr);
    if (!rest) return;
    const end = rest.tm + rest.dr;
    animation.pause();
    clearTimeout(this.wakeUp);
    this.wakeUp = setTimeout(
      () => animation.goToAndPlay(end - animation.firstFrame, true),
      ((end - frame) / animation.frameRate) * 1000,
    );
  }

  private follow(isOnScreen: boolean): void {
    this.isOnScreen = isOnScreen;
    clearTimeout(this.wakeUp);
    if (!this.isRunning) return;
    if (isOnScreen) this.animation?.play();
    else this.animation?.pause();
  }
}
