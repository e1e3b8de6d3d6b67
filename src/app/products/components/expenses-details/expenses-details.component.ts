import { Component, ElementRef, computed, inject, input, signal, viewChildren } from '@angular/core';
import { skip } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { whileOnView } from '../../../core/common/on-view';
import { WordingService } from '../../../core/settings/wording.service';
import { ExpenseItem } from '../../../core/tables/history';
import { LinkKey } from '../../../core/tables/link-key';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RkSkeletonComponent } from '../../../kit/layout/rk-skeleton.component';
import { GroupDateItemsComponent } from '../../../shell/history/group-date-items.component';
import { GroupItemComponent } from '../../../shell/history/group-item.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ExpenseDay } from '../../services/expense-items';

/** So many pixels above and below the screen are drawn as well, or fast scrolling would show gaps. */
const AHEAD = 600;
/** The list is drawn anew only after this many pixels, not in every frame of a scroll. */
const STEP = 200;
const HEADER_HEIGHT = 34;
/** The estimated height of a row that was not drawn yet. */
const ROW_HEIGHT = 89;

/**
 * The charges of a month by day, of which there may be thousands: only those near the screen exist. A button in it leads
 * on from a month without any.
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
        <section>
          <app-group-date-items offsetTopStickyHead="46" [date]="day.date" />
          <div [style.height.px]="day.above"></div>
          @for (item of day.drawn; track item) {
            <app-group-item [expenses]="item" [isLast]="item === day.last" />
          }
          <div [style.height.px]="day.below"></div>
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
      /* free for the button that leads back to the top, which would cover the last price */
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
  /** The charges by day; null while they load. */
  readonly days = input.required<readonly ExpenseDay[] | null>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rows = viewChildren(GroupItemComponent);
  private readonly places = viewChildren(GroupItemComponent, { read: ElementRef<HTMLElement> });
  /** The heights of rows that were drawn once. */
  private readonly heights = new WeakMap<object, number>();
  /** How many pixels of the list are above the screen, in steps. At first it begins below the top. */
  private readonly gone = signal(-AHEAD);

  protected readonly emptyText = inject(WordingService).getWording(LinkKey.EMPTY_EXPENSES).link;
  protected readonly shownDays = computed(() => {
    const start = this.gone() - AHEAD;
    const end = this.gone() + screen.height + STEP + AHEAD;
    let place = 0;
    return this.days()?.map(({ date, items }) => {
      place += HEADER_HEIGHT;
      const day = { date, last: items.at(-1), above: 0, drawn: [] as ExpenseItem[], below: 0 };
      for (const item of items) {
        const height = this.heights.get(item) ?? ROW_HEIGHT;
        if (place + height < start) day.above += height;
        else if (place > end) day.below += height;
        else day.drawn.push(item);
        place += height;
      }
      return day;
    });
  });

  constructor() {
    inject(SharedService)
      .getScrollPosition()
      // the first value is the last position of the page, and comes before the list has its place
      .pipe(skip(1), whileOnView())
      .subscribe(() => this.look());
  }

  private look(): void {
    const gone = Math.floor(-this.host.getBoundingClientRect().top / STEP) * STEP;
    if (gone === this.gone()) return;
    const places = this.places();
    // the height of a row is kept when it is removed, or all others would jump
    this.rows().forEach((row, index) =>
      this.heights.set(row.expenses(), places[index].nativeElement.offsetHeight),
    );
    this.gone.set(gone);
  }
}
