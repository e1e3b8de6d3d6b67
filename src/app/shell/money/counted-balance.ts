import { Signal, inject, linkedSignal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import {
  animationFrames,
  filter,
  map,
  mergeMap,
  pairwise,
  skip,
  startWith,
  takeUntil,
  takeWhile,
  timer,
} from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';

const DELAY = 1000;
const DURATION = 2000;

/** The balance as screens show it: after a top-up it counts up to the new amount. */
export function injectCountedBalance<T extends number | null | undefined>(
  balance: Signal<T>,
): Signal<T | number> {
  const shown = linkedSignal<T | number>(balance);
  // a balance loaded after the top-up includes its money: counting on would add it twice
  const loadedAnew$ = toObservable(balance).pipe(skip(1));
  inject(SharedService)
    .getTopUpValue()
    .pipe(
      filter((amount) => amount !== 0),
      mergeMap((amount) =>
        timer(DELAY).pipe(
          mergeMap(() => countUp(amount)),
          takeUntil(loadedAnew$),
        ),
      ),
      takeUntilDestroyed(),
    )
    .subscribe((step) => shown.update((amount) => (typeof amount === 'number' ? amount + step : amount)));
  return shown;
}

/** Splits the amount into steps, one for each frame. */
function countUp(amount: number) {
  return animationFrames().pipe(
    map(({ elapsed }) => Math.min(elapsed / DURATION, 1)),
    takeWhile((progress) => progress < 1, true),
    startWith(0),
    pairwise(),
    map(([before, now]) => (now - before) * amount),
  );
}
