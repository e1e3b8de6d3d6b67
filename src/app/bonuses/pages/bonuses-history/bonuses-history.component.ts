/*
 * Lists the bonus events of the number, grouped by day. A single resource drives the page: its
 * error shows the retry panel, its value the days or an invitation to choose a gift, and anything
 * else the skeleton. Scroll events of the page feed a signal that shows the button to the top, and
 * that button sends its request through the shared service.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedService } from '../../../core/bus/shared.service';
import { rxResource } from '../../../core/common/rx-resource';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { HistoryTab } from '../../../core/tables/history';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { GroupDateItemsComponent } from '../../../shell/history/group-date-items.component';
import { GroupItemComponent } from '../../../shell/history/group-item.component';
import { ScrollToTopComponent } from '../../../shell/history/scroll-to-top.component';
import { PageComponent } from '../../../shell/page/page.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { BonusHistoryService } from '../../services/bonus-history.service';

/** Pixels of scrolling after which a button leads back to the top. */
const FAR_DOWN = 200;

/** How the bonuses came and went. */
@Component({
  selector: 'app-bonuses-history',
  imports: [
    ContentTechErrorComponent,
    GroupDateItemsComponent,
    GroupItemComponent,
    PageComponent,
    RkButtonComponent,
    RkEmptyPageComponent,
    ScrollToTopComponent,
    SkeletonComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <app-toolbar isBackShow title="bonuses.menu.history" [toolbarType]="toolbarType" [isCloseShow]="false" />
    <app-page
      specialBackground="solid"
      isScrollEvents
      [hasToolbar]="false"
      (triggerScroll)="isFarDown.set($event.detail.scrollTop > farDown)"
    >
      <div page>
        @if (history.error() && !history.isLoading()) {
          <app-content-tech-error [requestName]="profile" (techErrorChange)="history.reload()" />
        } @else if (history.hasValue()) {
          @for (day of history.value(); track day.date) {
            <section>
              <app-group-date-items [date]="day.date" />
              @for (event of day.events; track $index) {
                <app-group-item [typeOfItem]="bonusEvents" [expenses]="event" [isLast]="$last" />
              }
            </section>
          } @empty {
            <rk-empty-page icon="clock_hi_light" [isBackground]="false" [message]="emptyText()">
              <rk-button rk-tertiary (triggerClick)="openGifts()">
                {{ 'bonuses.choose-gift' | translate }}
              </rk-button>
            </rk-empty-page>
          }
        } @else {
          <div class="loading"><app-skeleton type="group-item-expenses" [lines]="[100, 50]" /></div>
        }
      </div>
    </app-page>
    <app-scroll-to-top [isShown]="isFarDown()" (triggerClick)="shared.setHandleScrolling()" />
  `,
  styles: `
    /* the button that leads back to the top covers no amount */
    [page] {
      padding-bottom: 76px;
    }
    section {
      background: var(--color-surface);
    }
    .loading {
      padding: var(--space-16);
    }
    app-content-tech-error {
      margin-top: var(--space-16);
    }
  `,
})
export class BonusesHistoryComponent {
  private readonly navigation = inject(NavController);
  private readonly wording = inject(WordingService);
  private readonly bonuses = inject(BonusHistoryService);
  /**
   * Protected and not private, because the template calls setHandleScrolling() on it directly.
   */
  protected readonly shared = inject(SharedService);

  /**
   * Given to each row as its type of item, while the event itself goes in as the expenses.
   */
  protected readonly bonusEvents = HistoryTab.BONUSES;
  /**
   * Makes the constant reachable for the template, which sees members of the class only. The
   * comparison is strict: at 200 pixels the button is still hidden, at 201 it is shown.
   */
  protected readonly farDown = FAR_DOWN;
  /**
   * Names the request to the error panel, so it has to match what the history resource loads.
   */
  protected readonly profile = MwProfile.BONUS_HISTORY;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  /**
   * The sentence to show is in the link field of the wording entry, although it is not an address
   * here.
   */
  protected readonly emptyText = computed(() => this.wording.getWording(LinkKey.NO_BONUS_HISTORY_TEXT).link);
  /**
   * Takes no params, so a retry has to call reload(), as the error panel does. The panel is hidden
   * while that reload runs. The template tracks days by their date, so a date should come once in
   * the answer; events are tracked by position, so two equal events on one day are both shown.
   */
  protected readonly history = rxResource({ stream: () => this.bonuses.getBonusHistory() });
  /**
   * Written by the template on each scroll event, which the page component is asked for with
   * isScrollEvents.
   */
  protected readonly isFarDown = signal(false);

  protected openGifts(): void {
    // Names the bonuses page as the target instead of stepping back in the history, so the button
    // leads there wherever the user came from. The move has the direction of going back.
    void this.navigation.navigateBack(Routes.main.pages.bonuses.url);
  }
}
