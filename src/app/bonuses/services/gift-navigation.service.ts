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

/** What the page of a gift gets; by the ids in its address it finds the same again after a reload. */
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

  /** Once, for the page that was opened. */
  take(): GiftRecord | null {
    return this.navigationData.take<GiftRecord>(url);
  }

  /** A link or a notification has named a gift that this number cannot have. */
  tellMissing(): void {
    const { link: content } = this.wording.getWording(LinkKey.NOT_AVAILABLE_GIFT_FROM_PUSH_OR_LINK);
    this.toaster.init({ type: ToasterType.NEUTRAL, isAnimated: true, content });
  }

  private open(record: GiftRecord, queryParams: Record<string, string>): void {
    this.navigationData.set(url, record);
    void this.navigation.navigateForward(url, { queryParams });
  }
}
