import { Signal, computed } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import {
  Observable,
  combineLatest,
  debounceTime,
  distinctUntilChanged,
  filter,
  fromEvent,
  map,
  merge,
  share,
  skip,
  startWith,
} from 'rxjs';

/** After so many milliseconds without a touch, the page may move. */
const REST = 500;

export interface CalmPlace {
  readonly isOpen: Signal<boolean>;
  /** Whether the place has opened or closed last. Undefined before the first change. */
  readonly turn: Signal<boolean | undefined>;
}

/**
 * The place of a card that moves the rest of the page: it opens and closes only while nobody touches the
 * screen.
 */
export function calmPlace(isNeeded: Signal<boolean>): CalmPlace {
  const isOpenFirst = isNeeded();
  const turns$ = combineLatest([toObservable(isNeeded), watchRest()]).pipe(
    filter(([, isResting]) => isResting),
    map(([isOpen]) => isOpen),
    startWith(isOpenFirst),
    distinctUntilChanged(),
    skip(1),
  );
  const turn = toSignal(turns$);
  return { turn, isOpen: computed(() => turn() ?? isOpenFirst) };
}

function watchRest(): Observable<boolean> {
  const touches = ['pointerdown', 'pointermove', 'scroll'].map((name) =>
    fromEvent(document, name, { capture: true, passive: true }),
  );
  const touched$ = merge(...touches).pipe(share());
  const isResting$ = merge(
    touched$.pipe(map(() => false)),
    touched$.pipe(
      debounceTime(REST),
      map(() => true),
    ),
  );
  return isResting$.pipe(startWith(true), distinctUntilChanged());
}
