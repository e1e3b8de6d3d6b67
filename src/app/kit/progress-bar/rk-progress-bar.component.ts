import { Component, computed, input } from '@angular/core';
import { ProgressBarColor } from './progress-bar-color';

/** Shows a share of a whole. The screen says the same in words, so screen readers pass it by. */
@Component({
  selector: 'rk-progress-bar',
  template: `
    <div
      [class]="colorType()"
      [style.background]="ownColor()"
      [style.transform]="'translateX(' + (shown() - 100) + '%)'"
    ></div>
  `,
  styleUrl: './rk-progress-bar.component.scss',
  host: { 'aria-hidden': 'true' },
})
export class RkProgressBarComponent {
  readonly percentage = input(0);
  readonly colorType = input<`${ProgressBarColor}`>(ProgressBarColor.DEFAULT_COLOR);
  /** A hexadecimal colour, with or without "#", in place of the one of the type. */
  readonly color = input<string>();

  /** More than the whole, such as a bonus on top of an allowance, is drawn as the whole. */
  protected readonly shown = computed(() => Math.min(100, Math.max(0, this.percentage())));
  protected readonly ownColor = computed(() => {
    const color = this.color();
    return color && `#${color.replace('#', '')}`;
  });
}
