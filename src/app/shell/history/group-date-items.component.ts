import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { dateParams, parseMoment } from '../../core/common/dates';

/** The day over its rows of a history; it stays on screen as long as they do. */
@Component({
  selector: 'app-group-date-items',
  imports: [TranslatePipe],
  template: '{{ day().newDate.getDate() }} {{ "months.full." + day().short | translate }}',
  styles: `
    :host {
      position: sticky;
      z-index: 1;
      display: block;
      height: 34px;
      padding: var(--space-8) var(--space-16) 0;
      background: var(--color-surface-muted);
      color: var(--color-text-muted);
      font: var(--type-small);
      line-height: 18px;
    }
  `,
  host: { '[style.top.px]': 'offsetTopStickyHead()' },
})
export class GroupDateItemsComponent {
  readonly date = input.required<Date | string | number>();
  readonly offsetTopStickyHead = input('0');

  protected readonly day = computed(() => dateParams(parseMoment(this.date())));
}
