import { Directive, ElementRef, inject } from '@angular/core';

const STEPS: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

/** Makes a long choice one stop for the Tab key; the arrow keys lead from option to option. */
@Directive({ selector: '[rkRadioGroup]', host: { role: 'radiogroup', '(keydown)': 'move($event)' } })
export class RkRadioGroupDirective {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected move(event: KeyboardEvent): void {
    const options = [...this.host.querySelectorAll<HTMLElement>('[role="radio"]:not([disabled])')];
    // the browser looks for the next stop from here, and so leaves the group
    if (event.key === 'Tab') return options.at(event.shiftKey ? 0 : -1)?.focus({ preventScroll: true });
    const step = STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    const place = options.findIndex((option) => option === event.target);
    options.at((place + step) % options.length)?.focus();
  }
}
