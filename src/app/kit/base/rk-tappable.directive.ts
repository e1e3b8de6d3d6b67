import { Directive } from '@angular/core';

/** Makes an element that screens listen to for clicks a button for the keyboard and for screen readers too. */
@Directive({
  selector: '[rkTappable]',
  host: {
    role: 'button',
    tabindex: '0',
    '(keydown.enter)': 'tap($event)',
    '(keydown.space)': 'tap($event)',
  },
})
export class RkTappableDirective {
  protected tap(event: Event): void {
    // a key pressed on a button inside this element is meant for that button
    if (event.target !== event.currentTarget || !(event.target instanceof HTMLElement)) return;
    event.preventDefault();
    event.target.click();
  }
}
