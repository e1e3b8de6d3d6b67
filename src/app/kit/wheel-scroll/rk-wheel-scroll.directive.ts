import { Directive, ElementRef, inject } from '@angular/core';

/** How far one turn of the wheel, or one tap on an arrow, moves a strip. */
export const SCROLL_STEP = 130;

/** Lets a mouse wheel move a strip sideways. */
@Directive({ selector: '[rkWheelScroll]', host: { '(wheel)': 'scroll($event)' } })
export class RkWheelScrollDirective {
  private readonly strip = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected scroll(event: WheelEvent): void {
    event.preventDefault();
    this.strip.scrollBy({ left: event.deltaY < 0 ? -SCROLL_STEP : SCROLL_STEP, behavior: 'smooth' });
  }
}
