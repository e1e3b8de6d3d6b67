/*
 * Turns presses and releases into one stream of true and false, in which a press starts a timer
 * and whatever comes next cancels it. If the timer runs out, the coming release is kept from the
 * page and the output fires.
 */
import { Directive, ElementRef, booleanAttribute, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, fromEvent, map, merge, switchMap, tap, timer } from 'rxjs';
import { swallowRelease } from '../../kit/gesture/swallow-release';

const THRESHOLD = 700;

/** Tells once when its element is held down. */
@Directive({ selector: '[rkLongPress]' })
export class RkLongPressDirective {
  readonly longPressDisabled = input(false, { transform: booleanAttribute });
  readonly longPressTrigger = output();

  /**
   * True from the moment the timer has run out until a release or cancel. Meanwhile a further
   * press, such as a `mousedown` after a `touchstart`, starts no second timer.
   */
  private isStuck = false;

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const passive = { passive: true };
    const start$ = merge(fromEvent(host, 'mousedown'), fromEvent(host, 'touchstart', passive));
    const end$ = merge(
      fromEvent(window, 'mouseup'),
      fromEvent(host, 'touchend', passive),
      // sent by the browser when the finger begins to scroll the page
      fromEvent(host, 'touchcancel', passive),
      fromEvent(host, 'pointercancel'),
    ).pipe(tap(() => (this.isStuck = false)));

    merge(start$.pipe(map(() => true)), end$.pipe(map(() => false)))
      .pipe(
        switchMap((isPressed) => (isPressed && !this.isStuck ? timer(THRESHOLD) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        // Set before the check for disabled, so a press held out while disabled is used up too.
        this.isStuck = true;
        if (this.longPressDisabled()) return;
        swallowRelease();
        this.longPressTrigger.emit();
      });
  }
}
