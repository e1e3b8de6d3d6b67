import { Component, booleanAttribute, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * Shows how many slides a row has, and which one is in view. A tap asks for the next one:
 * `<app-slider-dots [dots]="slides" [selectedIndex]="index" (selectedIndexChange)="…" />`.
 */
@Component({
  selector: 'app-slider-dots',
  imports: [TranslatePipe],
  template: `
    @if (count() > 1) {
      <button
        type="button"
        [attr.aria-label]="'slides.next' | translate: { index: selectedIndex() + 1, count: count() }"
        (click)="selectedIndexChange.emit((selectedIndex() + 1) % count())"
      >
        @for (dot of dots(); track $index) {
          <i [class.active]="$index === selectedIndex()"></i>
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      height: 6px;

      &:empty {
        display: none;
      }
    }
    :host(.absolute) {
      position: absolute;
      top: 21px;
      right: 16px;
      z-index: 1;
    }
    button {
      display: flex;
      position: relative;
      gap: var(--space-4);
      align-items: center;
      height: 100%;
      touch-action: manipulation;
    }
    /* makes the area to tap larger than the dots look */
    button::before {
      position: absolute;
      inset: -19px min(-12px, (100% - 44px) / 2);
      content: '';
    }
    i {
      width: 6px;
      height: 6px;
      border-radius: 3px;
      background: var(--color-line-strong);
      transition:
        width 200ms,
        background-color 200ms;
    }
    .active {
      width: 18px;
      background: var(--color-chosen);
    }
  `,
  host: { '[class.absolute]': 'isAbsolute()' },
})
export class SliderDotsComponent {
  readonly dots = input<readonly unknown[] | null>();
  readonly selectedIndex = input(0);
  /** The dots stand in the top right corner of the card around them. */
  readonly isAbsolute = input(true, { transform: booleanAttribute });
  /** The slide that a tap asks for. */
  readonly selectedIndexChange = output<number>();

  protected readonly count = computed(() => this.dots()?.length ?? 0);
}
