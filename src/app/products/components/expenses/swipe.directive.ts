import { Directive, output } from '@angular/core';

/** Pixels that a finger moves to the side before it means the other month, and how much steeper it may go. */
const DISTANCE = 60;
const STEEPNESS = 0.5;

/** Hears a finger that wipes to the side over something that scrolls up and down. */
@Directive({
  selector: '[appSwipe]',
  host: {
    '[style.touch-action]': '"pan-y"',
    '(pointerdown)': 'start = $event',
    '(pointerup)': 'end($event)',
    '(pointercancel)': 'start = undefined',
  },
})
export class SwipeDirective {
  readonly appSwipe = output<'left' | 'right'>();

  protected start?: PointerEvent;

  protected end({ clientX, clientY }: PointerEvent): void {
    if (!this.start) return;
    const [x, y] = [clientX - this.start.clientX, clientY - this.start.clientY];
    this.start = undefined;
    if (Math.abs(x) < DISTANCE || Math.abs(y) > Math.abs(x) * STEEPNESS) return;
    this.appSwipe.emit(x < 0 ? 'left' : 'right');
  }
}
