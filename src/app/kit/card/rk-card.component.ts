import { Component } from '@angular/core';

/** The plain surface that cards of all kinds stand on. */
@Component({
  selector: 'rk-card',
  template: '<ng-content />',
  styles: `
    :host {
      display: block;
      overflow: hidden;
      border-radius: var(--radius);
      background: var(--color-surface);
      --color-behind: var(--color-surface);
      box-shadow: var(--shadow-card);
      color: var(--color-text);
    }
  `,
})
export class RkCardComponent {}
