import { Component, computed, effect, inject, input, linkedSignal } from '@angular/core';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { GroupDateItemsComponent } from '../../../shell/history/group-date-items.component';
import { GroupItemComponent } from '../../../shell/history/group-item.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ExpenseDay } from '../../services/expense-items';

/** More than the first screen holds. */
const FIRST_ROWS = 12;
/** Few enough for one frame of a cheap phone. */
const NEXT_ROWS = 3;
const HEADER_HEIGHT = 34;
/** About as high as most rows are. */
const ROW_HEIGHT = 89;

/**
 * The charges of a month by day. What the first screen does not show is drawn while the phone has time for it. A button
 * in it leads on from a month without any.
 */
@Component({
  selector: 'app-expenses-details',
  imports: [
    GroupDateItemsComponent,
    GroupItemComponent,
    RkEmptyPageComponent,
    RkSkeletonComponent,
    SkeletonComponent,
  ],
  template: `
    @if (shownDays(); as shown) {
      @for (day of shown; track day.date) {
        <section [style.min-height.px]="day.missingHeight">
          <app-group-date-items offsetTopStickyHead="46" [date]="day.date" />
          @for (item of day.items; track $index) {
            <app-group-item [expenses]="item" [isLast]="$index === day.lastIndex" />
          }
        </section>
      } @empty {
        <rk-empty-page icon="pie_hi_light" [isBackground]="false" [message]="emptyText">
          <ng-content />
        </rk-empty-page>
      }
    } @else {
      @for (group of [1, 2]; track group) {
        <rk-skeleton class="date" />
        <app-skeleton type="group-item-expenses" [lines]="[100, 50]" />
      }
    }
  `,
  styles: `
    :host {
      display: block;
      /* the button that leads back to the top covers no price */
      padding-bottom: 76px;
    }
    section {
      background: var(--color-surface);
    }
    app-skeleton {
      height: auto;
      padding-inline: var(--space-16);
    }
    .date {
      width: 96px;
      height: 16px;
      margin: var(--space-12) var(--space-16);
    }
  `,
})
export class ExpensesDetailsComponent {
  /** Null while they load. */
  readonly days = input.required<readonly ExpenseDay[] | null>();

  private readonly rows = computed(() => this.days()?.reduce((sum, { items }) => sum + items.length, 0) ?? 0);
  private readonly drawnRows = linkedSignal({ source: this.days, computation: () => FIRST_ROWS });

  protected readonly emptyText = inject(WordingService).getWording(LinkKey.EMPTY_EXPENSES).link;
  protected readonly shownDays = computed(() => {
    let left = this.drawnRows();
    return this.days()?.map(({ date, items }) => {
      const drawn = items.slice(0, Math.max(0, left));
      left -= items.length;
      const height = HEADER_HEIGHT + items.length * ROW_HEIGHT;
      return {
        date,
        items: drawn,
        lastIndex: items.length - 1,
        missingHeight: drawn.length < items.length ? height : null,
      };
    });
  });

  constructor() {
    effect((onCleanup) => {
      if (this.drawnRows() >= this.rows()) return;
      const next = whenIdle(() => this.drawnRows.update((rows) => rows + NEXT_ROWS));
      onCleanup(() => dropIdle(next));
    });
  }
}

// Safari has no idle callbacks
function whenIdle(work: () => void): number {
  return 'requestIdleCallback' in window ? requestIdleCallback(work) : setTimeout(work, 16);
}

function dropIdle(id: number): void {
  if ('cancelIdleCallback' in window) cancelIdleCallback(id);
  else clearTimeout(id);
}
