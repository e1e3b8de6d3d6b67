/*
 * Shows the gifts of the printed type as cards of partners, each with a row that opens the
 * partner's web page. The gifts come from the same service as on the other bonus pages and are
 * narrowed down here. Error, list, empty text and skeleton all follow from the state of that one
 * resource.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { rxResource } from '../../../core/common/rx-resource';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { BrowserService } from '../../../device/browser.service';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { RkListItemComponent } from '../../../kit/list-item/rk-list-item.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { RkListCardComponent } from '../../components/list-card/rk-list-card.component';
import { BonusGiftsService } from '../../services/bonus-gifts.service';
import { BonusGift, GiftType } from '../../tables/bonus';

/** Partners at which bonuses can be earned, too. */
@Component({
  selector: 'app-bonuses-partner',
  imports: [
    ContentTechErrorComponent,
    PageComponent,
    RkEmptyPageComponent,
    RkListCardComponent,
    RkListItemComponent,
    SkeletonComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <app-toolbar
      isBackShow
      title="bonuses.menu.more-bonuses"
      [toolbarType]="toolbarType"
      [isCloseShow]="false"
    />
    <app-page specialBackground="solid" isScrollEvents [hasToolbar]="false">
      <div page>
        @if (partnerGifts.error() && !partnerGifts.isLoading()) {
          <app-content-tech-error [requestName]="profile" (techErrorChange)="partnerGifts.reload()" />
        } @else if (partnerGifts.hasValue()) {
          @for (gift of partnerGifts.value(); track gift.id) {
            <rk-list-card [imageLink]="gift.group?.image ?? ''" [title]="gift.group?.name ?? ''">
              <rk-list-item
                [isIconExist]="false"
                [title]="gift.name"
                [actionText]="gift.webUrl && ('buttons.more-details' | translate)"
                [isIconRed]="false"
                [isShowBorder]="false"
                (triggerList)="goDetailsToWeb(gift)"
                (triggerActionClick)="goDetailsToWeb(gift)"
              />
            </rk-list-card>
          } @empty {
            <rk-empty-page icon="bonus_hi_light" [isBackground]="false" [message]="emptyText()" />
          }
        } @else {
          <app-skeleton type="simple-service" [lines]="[100, 100, 50]" />
        }
      </div>
    </app-page>
  `,
  styleUrl: '../../components/list-card/card-page.scss',
})
export class BonusesPartnerComponent {
  private readonly wording = inject(WordingService);
  private readonly browser = inject(BrowserService);
  private readonly gifts = inject(BonusGiftsService);

  /**
   * The error panel gets the profile of the gifts request, because partners have no request of
   * their own on this page.
   */
  protected readonly profile = MwProfile.GIFTS;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  /**
   * Shown when the filtered list is empty, which can happen even if the service did return gifts
   * of other types. The text is in the link field of the wording entry.
   */
  protected readonly emptyText = computed(
    () => this.wording.getWording(LinkKey.NO_PARTNER_BONUS_PROGRAMS).link,
  );
  /**
   * Filtering happens inside the stream, so the template sees partner gifts alone and its empty
   * branch needs no extra check. For example, five gifts of which two are printed give two cards.
   * The gifts are asked for without a balance, unlike on the main bonuses page, which passes one.
   * A retry through reload() runs the request and the filter again.
   */
  protected readonly partnerGifts = rxResource({
    stream: () =>
      this.gifts.getGifts().pipe(map((gifts) => gifts.filter(({ type }) => type === GiftType.GIFT_PRINTED))),
  });

  /**
   * A tap on the row and a tap on its action both end here. The label of the action is shown only
   * if the gift has a web address; the default covers gifts in which that field is undefined, so
   * the browser service is always given an argument.
   */
  protected goDetailsToWeb({ webUrl = '' }: BonusGift): void {
    this.browser.openBrowser(webUrl).subscribe();
  }
}
