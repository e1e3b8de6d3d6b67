/*
 * Turns the length of a typed secret into a row of filled and empty dots, hidden from screen
 * readers.
 */
import { Component, computed, input } from '@angular/core';

/** How many digits of a secret are typed, without showing them. */
@Component({
  selector: 'rk-code-dots',
  template: `
    @for (isFilled of dots(); track $index) {
      <span [class.filled]="isFilled"></span>
    }
  `,
  styleUrl: './rk-code-dots.component.scss',
  host: { '[class.error]': 'isError()', 'aria-hidden': 'true' },
})
export class RkCodeDotsComponent {
  readonly watchingValue = input<string | readonly string[]>('');
  readonly dotsCount = input(4);
  readonly isError = input(false);

  /**
   * Only the length is read, so text and arrays both work: two digits of four give true, true,
   * false, false.
   */
  protected readonly dots = computed(() =>
    Array.from({ length: this.dotsCount() }, (_, index) => index < this.watchingValue().length),
  );
}
