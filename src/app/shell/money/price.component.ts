/*
 * Shows an amount with the translated currency word behind it and, if a period is given, that text
 * on a line below. The amount passes through the amount pipe, so text that is no number appears
 * unchanged.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AmountPipe } from './amount.pipe';

/** What something costs, and for how long that holds where it is paid again and again. */
@Component({
  selector: 'app-price',
  imports: [AmountPipe, TranslatePipe],
  template: `
    <b>{{ amount() | amount }}</b> {{ 'currency' | translate }}
    @if (period()) {
      <span>{{ period() }}</span>
    }
  `,
  styles: `
    :host {
      max-width: 60%;
      color: var(--color-text-muted);
      font: var(--type-small);
      text-align: right;
      white-space: nowrap;
    }

    b {
      color: var(--color-text);
      font: var(--type-balance);
    }

    span {
      display: block;
      white-space: normal;

      /* the period follows the price in the same line, so it begins with a small letter */
      &::first-letter {
        text-transform: lowercase;
      }
    }
  `,
})
export class PriceComponent {
  /** Hryvnias. */
  readonly amount = input.required<string | number>();
  /**
   * Printed without the translate pipe, so the parent has to hand in finished text.
   */
  readonly period = input<string>();
}
