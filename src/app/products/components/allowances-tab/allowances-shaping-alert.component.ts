/*
 * Fills a translated sentence with the remaining value and the end date of the shaping. It is
 * bound as `innerHTML`, so markup in the translation is rendered, after Angular has sanitized it.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { formatInKyiv } from '../../../core/common/kyiv-time';
import { Shaping } from '../../../core/tables/counters';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';

/** Says that the internet is slowed down, to which speed and until when. */
@Component({
  selector: 'app-allowances-shaping-alert',
  imports: [RkIconComponent],
  template: `<rk-icon name="info_circle" size="32px" /><span [innerHTML]="text()"></span>`,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-8);
      padding: var(--space-8) var(--space-12);
      border-radius: var(--radius-small);
      background: var(--color-warning-soft);
      color: var(--color-warning);
    }
    rk-icon {
      flex: none;
    }
  `,
})
export class AllowancesShapingAlertComponent {
  readonly shaping = input.required<Shaping>();

  private readonly translate = inject(TranslateService);

  /**
   * Computed again for each new `shaping`. Amount and unit are joined without a space, so 128 and
   * 'Kbps' give '128Kbps'; a missing end date reaches the formatter as an empty text.
   */
  protected readonly text = computed(() => {
    const { remainingValue, validFor } = this.shaping();
    return this.translate.instant('allowances.counters.shaping', {
      limit: `${remainingValue?.amount}${remainingValue?.units}`,
      date: formatInKyiv(validFor?.endDateTime ?? ''),
    });
  });
}
