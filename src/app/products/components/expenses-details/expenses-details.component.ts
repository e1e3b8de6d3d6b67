import { Component, inject, input } from '@angular/core';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { GroupDateItemsComponent } from '../../../shell/history/group-date-items.component';
import { GroupItemComponent } from '../../../shell/history/group-item.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ExpenseDay } from '../../services/expense-items';

const HEADER_HEIGHT = 34;
const ROW_HEIGHT = 73;

/** The charges of a month by day. Days far below the screen are drawn when they come near. */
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
    @if (days(); as shown) {
      @for (day of shown; track day.date) {
        <section>
          @defer (on viewport({ scrollMargin: '800px' }); prefetch on immediate) {
            <app-group-date-items offsetTopStickyHead="46" [date]="day.date" />
            @for (item of day.items; track $index) {
              <app-group-item [expenses]="item" [isLast]="$last" />
            }
          } @placeholder {
            <div [style.height.px]="heightOf(day)"></div>
          }
        </section>
      } @empty {
        <rk-empty-page icon="pie_hi_light" [isBackground]="false" [message]="emptyText" />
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
    }
    section {
      background: var(--color-surface);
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

  protected readonly emptyText = inject(WordingService).getWording(LinkKey.EMPTY_EXPENSES).link;

  protected heightOf({ items }: ExpenseDay): number {
    return HEADER_HEIGHT + items.length * ROW_HEIGHT;
  }
}
