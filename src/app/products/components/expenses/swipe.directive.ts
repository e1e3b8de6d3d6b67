import { Directive, output } from '@angular/core';

/** A swipe to the side has to be this many pixels long, and at most half as high as it is wide. */
const DISTANCE = 60;
const STEEPNESS = 0.5;

/** Reports swipes to the side over a list that scrolls up and down. */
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
