import { booleanAttribute, Directive, input, output } from '@angular/core';

/** Reports taps on the control that its component draws, unless it is disabled. */
@Directive()
export class RkClickableDirective {
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly triggerClick = output();

  onClick(): void {
    if (!this.disabled()) this.triggerClick.emit();
  }
}
