/*
 * Shares whether the splash is shown and which animation phase was set last, and works out when
 * the logo has landed. Both states sit in a `BehaviorSubject`, so a screen that subscribes late
 * still gets the current value at once.
 */
import { Service, inject } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import { BRIDGE } from '../../device/plugins/bridge';
import { SplashTiming, logoChangeTime } from '../../kit/transitions/splash-timing';

/** What moves while the splash goes away. */
export const SplashElement = { LOGO_FOR_TRANSLATE: 0 } as const;
/**
 * Derived from the values of the constant above, so a new element there widens this type by
 * itself.
 */
export type SplashElement = (typeof SplashElement)[keyof typeof SplashElement];

export type AnimationPhaseName = 'initial' | 'final' | 'in' | 'out' | 'start' | 'done' | 'void' | 'move';

export interface AnimationPhase {
  phase: AnimationPhaseName;
  element: SplashElement;
}

/** Holds the splash and the clock by which the first screens enter. */
@Service()
export class SplashService {
  private readonly platform = inject(BRIDGE).platform;

  /**
   * Starts as shown, before anybody has called the setter.
   */
  private readonly splashAnimationState = new BehaviorSubject(true);
  /**
   * Stays null until the first phase is set, so listeners must expect null.
   */
  private readonly animationPhase = new BehaviorSubject<AnimationPhase | null>(null);

  getSplashAnimationState(): Observable<boolean> {
    return this.splashAnimationState.asObservable();
  }

  setSplashAnimationState(isShown: boolean): void {
    this.splashAnimationState.next(isShown);
  }

  getAnimationPhase(): Observable<AnimationPhase | null> {
    return this.animationPhase.asObservable();
  }

  setAnimationPhase(phase: AnimationPhase): void {
    this.animationPhase.next(phase);
  }

  /** Milliseconds until the flying logo reaches the corner, shifted by `base`. */
  getAnimationTiming(base = 0, isStartUp = false): number {
    // Every platform other than iOS gets the Android value.
    const startUp = this.platform === 'ios' ? SplashTiming.IOS_START_UP : SplashTiming.ANDROID_START_UP;
    // Worked out anew on each call, so callers should ask when they need the timing and not keep
    // an old result.
    const flight = logoChangeTime() + SplashTiming.LOGO_TRANSLATE_DURATION;
    return base + (isStartUp ? startUp : 0) + flight;
  }
}
