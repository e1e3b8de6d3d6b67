/*
 * Lists the promo codes that bonuses were exchanged for, each with its expiry date, a button to
 * copy it and a way to its details. The resource decides between the error panel, the cards, an
 * invitation to choose a gift and three skeleton cards. Copying stays on this page, while the
 * details are opened through the navigation service, from which the details page takes its record.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NavController } from '@ionic/angular/common';
import { rxResource } from '../../../core/common/rx-resource';
import { WordingService } from '../../../core/settings/wording.service';
import { ToolbarType } from '../../../core/tables/appearance';
import { LinkKey } from '../../../core/tables/link-key';
import { MwProfile } from '../../../core/tables/mw-profile';
import { Routes } from '../../../core/tables/routes';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { BonusesEvent } from '../../../device/analytics/tables/bonuses-event';
import { ClipboardService } from '../../../device/clipboard.service';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkEmptyPageComponent } from '../../../kit/empty-page/rk-empty-page.component';
import { CopyIcon } from '../../../kit/icons/common-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { RkListItemComponent } from '../../../kit/list-item/rk-list-item.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { PageComponent } from '../../../shell/page/page.component';
import { SkeletonComponent } from '../../../shell/skeleton/skeleton.component';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { RkListCardComponent } from '../../components/list-card/rk-list-card.component';
import { BonusPromocodesService } from '../../services/bonus-promocodes.service';
import { GiftNavigationService } from '../../services/gift-navigation.service';

/** The codes that the number got for its bonuses. */
@Component({
  selector: 'app-bonuses-promo-code',
  imports: [
    ContentTechErrorComponent,
    PageComponent,
    RkButtonComponent,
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
      title="bonuses.menu.promocode"
      [toolbarType]="toolbarType"
      [isCloseShow]="false"
    />
    <app-page specialBackground="solid" isScrollEvents [hasToolbar]="false">
      <div page>
        @if (promoCodes.error() && !promoCodes.isLoading()) {
          <app-content-tech-error [requestName]="profile" (techErrorChange)="promoCodes.reload()" />
        } @else if (promoCodes.hasValue()) {
          @for (promoCode of promoCodes.value(); track promoCode.id) {
            <rk-list-card
              [imageLink]="promoCode.imageCard"
              [title]="promoCode.name"
              [description]="promoCode.description"
              [badgeText]="promoCode.expired && ('bonuses.expire-date' | translate) + ' ' + promoCode.expired"
            >
              <rk-list-item
                clickableIconName="copy"
                [isIconExist]="false"
                [title]="promoCode.giftPromoCode"
                [isTitleBold]="true"
                [actionText]="'buttons.more-details' | translate"
                [isIconRed]="false"
                [isShowBorder]="false"
                (triggerIconClick)="copyPromoCode(promoCode.giftPromoCode)"
                (triggerActionClick)="pages.openPromoCode(promoCode)"
              />
            </rk-list-card>
          } @empty {
            <rk-empty-page icon="promocode_hi_light" [isBackground]="false" [message]="emptyText()">
              <rk-button rk-tertiary (triggerClick)="openGifts()">
                {{ 'bonuses.choose-gift' | translate }}
              </rk-button>
            </rk-empty-page>
          }
        } @else {
          @for (card of [1, 2, 3]; track card) {
            <app-skeleton type="simple-service" [lines]="[100, 100, 50]" />
          }
        }
      </div>
    </app-page>
  `,
  styleUrl: '../../components/list-card/card-page.scss',
})
export class BonusesPromoCodeComponent {
  private readonly navigation = inject(NavController);
  private readonly wording = inject(WordingService);
  private readonly analytics = inject(AnalyticsService);
  private readonly clipboard = inject(ClipboardService);
  private readonly service = inject(BonusPromocodesService);

  /**
   * Protected because the template calls openPromoCode() on it. The whole promo code is handed
   * over and not just its id, so what the list has loaded is at hand for the details.
   */
  protected readonly pages = inject(GiftNavigationService);
  /**
   * Tells the error panel which request failed. It differs from the gifts profile, since the codes
   * have their own service.
   */
  protected readonly profile = MwProfile.PROMO_CODES;
  protected readonly toolbarType = ToolbarType.ACTIONS;
  /**
   * The text for a number without codes is in the link field of the wording entry. A button to the
   * gifts stands below it.
   */
  protected readonly emptyText = computed(() => this.wording.getWording(LinkKey.NO_PROMO_CODES_HISTORY).link);
  /**
   * Loads without params, and again when the error panel calls reload(). The cards are tracked by
   * the id of the code, so ids have to be unique in the answer. A code without an expiry date gets
   * no badge, because the template builds the badge text only if the date is there.
   */
  protected readonly promoCodes = rxResource({ stream: () => this.service.getPromoCodes() });

  constructor() {
    // The rows name their icon by text, so it has to be registered before they are drawn. The
    // constructor runs before the first rendering of the template.
    inject(IconRegistry).registerIcon([CopyIcon]);
  }

  /**
   * Logs the same event as the copy button on the details page, so the two places are counted
   * together. The code itself is not part of the event.
   */
  protected copyPromoCode(code: string): void {
    this.analytics.logEvent(BonusesEvent.COPY_PROMO_CODE);
    this.clipboard.copy(code);
  }

  protected openGifts(): void {
    // Goes to the bonuses page by its address, with the direction of going back, and does not
    // depend on which page came before. The promise is dropped on purpose with void, as nothing
    // follows the move.
    void this.navigation.navigateBack(Routes.main.pages.bonuses.url);
  }
}
