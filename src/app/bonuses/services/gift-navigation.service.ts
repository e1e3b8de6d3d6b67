import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { NavigationDataService } from '../../core/common/navigation-data.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { Routes } from '../../core/tables/routes';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EntityDetailsType } from '../../device/analytics/tables/common-event';
import { ToasterType } from '../../kit/toaster/toaster-options';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { BonusGift, BonusPromoCode } from '../tables/bonus';

const { url } = Routes.main.pages.bonuses.pages.details;

/** What is handed to the page of a gift. After a reload the page finds the gift by the ids in its address. */
export type GiftRecord = { readonly gift: BonusGift } | { readonly promoCode: BonusPromoCode };

/** Opens the page of a gift, or of a code that is one. */
@Service()
export class GiftNavigationService {
  private readonly analytics = inject(AnalyticsService);
  private readonly navigation = inject(NavController);
  private readonly navigationData = inject(NavigationDataService);
  private readonly toaster = inject(ToasterService);
  private readonly wording = inject(WordingService);

  openGift(gift: BonusGift): void {
    const { id: code, name, description: title = '' } = gift;
    this.analytics.logEntityDetailsEvent({ title: name || title, code, type: EntityDetailsType.BONUSES });
    this.open({ gift }, { code });
  }

  openPromoCode(promoCode: BonusPromoCode): void {
    const { id: code, name, description } = promoCode;
    this.analytics.logEntityDetailsEvent({
      title: name || description,
      code,
      type: EntityDetailsType.PROMO_CODE,
    });
    this.open({ promoCode }, { promocode: code });
  }

  /** The gift for the page that was just opened. It is handed over once. */
  take(): GiftRecord | null {
    return this.navigationData.take<GiftRecord>(url);
  }

  /** Says that this number cannot have the gift that a link or a notification has named. */
  tellMissing(): void {
    const { link: content } = this.wording.getWording(LinkKey.NOT_AVAILABLE_GIFT_FROM_PUSH_OR_LINK);
    this.toaster.init({ type: ToasterType.NEUTRAL, isAnimated: true, content });
  }

  private open(record: GiftRecord, queryParams: Record<string, string>): void {
    this.navigationData.set(url, record);
    void this.navigation.navigateForward(url, { queryParams });
  }
}
