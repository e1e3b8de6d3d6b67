import {
  Component,
  DestroyRef,
  OnInit,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { of, timer } from 'rxjs';
import { LottieSegment, RkLottieComponent } from '../lottie/rk-lottie.component';
import { NuboAnimationSegments, NuboAnimationState } from './nubo-animation-state';
import { NuboSkinFiles } from './nubo-skin';

/** Asks Nubo to do something. */
export interface NuboAnimationOptions {
  readonly state: NuboAnimationState;
  /** Number of the animation file for a skin that has none of its own. */
  readonly path?: number;
  readonly loop?: boolean;
  /** Nubo stays on the last frame instead of going back to idling. */
  readonly isPaused?: boolean;
  /** Milliseconds before any state but `DEFAULT` starts. */
  readonly startDelay?: number;
  /** Milliseconds before `DEFAULT` starts. */
  readonly finishDelay?: number;
}

interface Play {
  readonly file: number;
  readonly segment?: LottieSegment;
  readonly loop: boolean;
}

const BASE_FILE = 1;
/** Animation files with a higher number lack these scenes: there Nubo plays a similar one. */
const LAST_LONG_FILE = 3;
const standIns: Partial<Record<NuboAnimationState, NuboAnimationState>> = {
  [NuboAnimationState.PRIDE]: NuboAnimationState.SMUG,
  [NuboAnimationState.BIRTHDAY]: NuboAnimationState.BIG_LAUGH,
};

/** The assistant: idles, shows an emotion when asked, and goes back to idling. */
@Component({
  selector: 'rk-nubo',
  imports: [RkLottieComponent],
  template: `
    @if (isStillShown()) {
      <img class="layer" src="assets/jsons/nubo/still.svg" alt="" />
    }
    @if (playing(); as play) {
      <rk-lottie
        class="layer"
        [path]="'/assets/jsons/nubo/nubo' + play.file + '.json'"
        [segment]="play.segment"
        [loop]="play.loop"
        (shown)="isDrawn.set(true)"
        (finished)="afterPlay()"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
    .layer {
      position: absolute;
      inset: -25px;
      width: calc(100% + 50px);
      height: calc(100% + 50px);
      pointer-events: none;
      transform-origin: 50% 73%;
      animation: breathe 1.3s ease-in-out infinite alternate;
    }
    @keyframes breathe {
      to {
        transform: translateY(-2%) scale(0.988, 1.014);
      }
    }
    @media (prefers-reduced-motion: reduce) {
      .layer {
        animation: none;
      }
    }
  `,
})
export class RkNuboComponent implements OnInit {
  readonly skinName = input<string | null>();
  readonly animationOptions = input<NuboAnimationOptions | null>();
  /** Nubo has finished the scene that he was asked for. */
  readonly played = output();

  protected readonly playing = signal<Play | undefined>(undefined);
  protected readonly isDrawn = signal(false);
  /** Until the animation has loaded, Nubo shows as a still picture. There is one for the usual skin only. */
  protected readonly isStillShown = computed(() => !this.isDrawn() && this.playing()?.file === BASE_FILE);

  private readonly destroyRef = inject(DestroyRef);
  private isPaused = false;

  constructor() {
    effect(() => {
      const options = this.animationOptions();
      if (options) untracked(() => this.request(options));
    });
  }

  ngOnInit(): void {
    this.request({ state: NuboAnimationState.DEFAULT });
  }

  protected afterPlay(): void {
    this.played.emit();
    if (!this.isPaused) this.request({ state: NuboAnimationState.DEFAULT });
  }

  /** Each request takes effect when its own delay is over; a later one does not cancel it. */
  private request(options: NuboAnimationOptions): void {
    const { state, isPaused = false, startDelay = 0, finishDelay = 0 } = options;
    this.isPaused = isPaused;
    const delay = state === NuboAnimationState.DEFAULT ? finishDelay : startDelay;
    (delay > 0 ? timer(delay) : of(0))
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.play(options));
  }

  private play({ state, path, loop = false }: NuboAnimationOptions): void {
    const file = NuboSkinFiles[this.skinName() ?? ''] ?? path ?? BASE_FILE;
    const shown = (file > LAST_LONG_FILE && standIns[state]) || state;
    const segment = NuboAnimationSegments[shown];
    const isIdle = state === NuboAnimationState.DEFAULT;
    const current = this.playing();
    // he is idling already: starting the scene again would make him jump
    if (isIdle && current?.file === file && current.segment?.[0] === segment?.[0]) return;
    this.playing.set({ file, segment: segment && [...segment], loop: loop || isIdle });
  }
}
