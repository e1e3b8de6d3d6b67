import { Component, booleanAttribute, input } from '@angular/core';

/** Shows how many slides a row has, and which one is in view: `<app-slider-dots [dots]="slides" [selectedIndex]="index" />`. */
@Component({
  selector: 'app-slider-dots',
  template: `
    @if ((dots()?.length ?? 0) > 1) {
      @for (dot of dots(); track $index) {
        <i [class.active]="$index === selectedIndex()"></i>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-4);
      align-items: center;
      height: 6px;

      &:empty {
        display: none;
      }
    }
    :host(.absolute) {
      position: absolute;
      top: 21px;
      right: 12px;
    }
    i {
      width: 4px;
      height: 4px;
      border-radius: 50%;
      background: var(--color-line-strong);
      transition:
        width 200ms,
        height 200ms,
        background-color 200ms;
    }
    .active {
      width: 6px;
      height: 6px;
      background: var(--color-brand);
    }
  `,
  host: { 'aria-hidden': 'true', '[class.absolute]': 'isAbsolute()' },
})
export class SliderDotsComponent {
  readonly dots = input<readonly unknown[] | null>();
  readonly selectedIndex = input(0);
  /** Lies in the top right corner of the card around it. */
  readonly isAbsolute = input(true, { transform: booleanAttribute });
}
