import { Component, computed, input } from '@angular/core';
import { PpmInfo } from '../../../diagnostics/tables/ppm';

/** Until when the package holds, or when a postpaid number pays next: one quiet line. */
@Component({
  selector: 'app-end-date',
  template: `
    @if (text(); as shown) {
      <p id="end-date" [innerHTML]="shown"></p>
    }
  `,
  styles: `
    p {
      color: var(--color-on-ground, var(--color-text-muted));
      font: var(--type-small);
      text-align: center;
      text-wrap: balance;
    }
    :host ::ng-deep b {
      color: var(--color-on-ground, var(--color-text));
    }
  `,
})
export class EndDateComponent {
  readonly ppmInfo = input<PpmInfo | null>(null);
  /** Markup. */
  readonly popEndDateInfo = input('');

  protected readonly text = computed(() => {
    const info = this.ppmInfo();
    const popEndDate = this.popEndDateInfo();
    if (info?.isFewDaysBeforeExpiration) return info.additionalMessage || popEndDate;
    // what is wrong with a package stands on its card
    return (info?.isActive || popEndDate) && (info?.message || popEndDate);
  });
}
