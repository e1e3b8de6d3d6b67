/*
 * Lays the title out in a row between two pseudo-elements that share the remaining width equally
 * and take the colour of the text.
 */
import { Component, input } from '@angular/core';

/** A line with a title in its middle. */
@Component({
  selector: 'rk-separator',
  template: `<span [innerHTML]="title()"></span>`,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-24);
      margin: var(--space-24) 0;
      color: var(--color-text-muted);
      font: var(--type-small);
      white-space: nowrap;
    }
    :host::before,
    :host::after {
      content: '';
      flex: 1;
      height: 1px;
      background: currentColor;
    }
    @container app (width >= 820px) {
      :host {
        gap: var(--space-12);
        margin: var(--space-32) 0;
      }
    }
  `,
})
export class RkSeparatorComponent {
  /**
   * Rendered as sanitized HTML. When it is empty, the gaps stay between the two lines.
   */
  readonly title = input('');
}
