import { Component, computed, input } from '@angular/core';
import { PpmInfo } from '../../../diagnostics/tables/ppm';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';

/** Until when the package holds, or when a postpaid number pays next: one quiet line. */
@Component({
  selector: 'app-end-date',
  imports: [RkSkeletonComponent],
  template: `
    @if (text(); as shown) {
      <p id="end-date" [innerHTML]="shown"></p>
    } @else if (isAwaited()) {
      <rk-skeleton />
    }
  `,
  styles: `
    :host {
      display: grid;
      min-height: 20px;
      align-items: center;
      transition: min-height 200ms var(--ease-standard);
    }

    :host(.closed) {
      min-height: 0;
    }

    rk-skeleton {
      width: 60%;
      height: 20px;
      margin: auto;
      border-radius: var(--radius-small);
    }

    p {
      color: var(--color-text-muted);
      font: var(--type-small);
      text-align: center;
      text-wrap: balance;
    }
    :host ::ng-deep b {
      color: var(--color-text);
    }
  `,
  host: { '[class.closed]': '!text() && !isAwaited()' },
})
export class EndDateComponent {
  /** Nobody knows yet whether there is a date: its place is kept. */
  readonly isAwaited = input(false);
  readonly ppmInfo = input<PpmInfo | null>(null);
  /** When a postpaid number pays next, as markup. */
  readonly popEndDateInfo = input('');

  protected readonly text = computed(() => {
    const info = this.ppmInfo();
    const popEndDate = this.popEndDateInfo();
    if (info?.isFewDaysBeforeExpiration) return info.additionalMessage || popEndDate;
    // a problem with the package is told by a card of its own, so no date shows here
    return (info?.isActive || popEndDate) && (info?.message || popEndDate);
  });
}
