import { Service, inject } from '@angular/core';
import { SessionService } from '../../core/session/session.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { QUICK_ACCESS_ITEMS, QuickAccessItem } from '../../core/tables/menus';
import { RtmOffer } from '../../core/tables/offers';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { QuickAccessEvent } from '../../device/analytics/tables/home-event';
import { AutoPaymentPresentationService } from '../../payments/services/auto-payment-presentation.service';
import { MoneyTransferPresentationService } from '../../transfers/services/money-transfer-presentation.service';
import { QuickAccessType } from '../tables/quick-access-type';
import { DynamicCardService } from './dynamic-card.service';
import { NextSteps } from './home-blocks';
import { QuickAccessService } from './quick-access.service';

type Facts = Pick<NextSteps, 'products' | 'quickAccessRtm' | 'isBonusProgram'>;

/** The two lists of shortcuts: what the operator and the offers suggest, and the ways that are always there. */
@Service()
export class ShortcutsService {
  private readonly analytics = inject(AnalyticsService);
  private readonly autoPayment = inject(AutoPaymentPresentationService);
  private readonly cards = inject(DynamicCardService);
  private readonly constants = inject(CatalogConstants);
  private readonly quickAccess = inject(QuickAccessService);
  private readonly session = inject(SessionService);
  private readonly transfer = inject(MoneyTransferPresentationService);

  /** The number whose shortcuts were last reported to the analytics service. */
  private describedNumber: string | null = null;

  getDynamic(facts: Facts): QuickAccessItem[] {
    const items = this.quickAccess.getQuickAccessServices(facts.products);
    const offer = this.offerOf(facts);
    if (!offer) return this.onlyShown(items, facts);
    const { type, billingCode } = offer;
    const others = items.filter(
      (item) => item.type !== type && !(billingCode && item.url.includes(billingCode)),
    );
    return this.onlyShown([offer, ...others], facts);
  }

  getMenu(facts: Facts): QuickAccessItem[] {
    const offer = this.offerOf(facts);
    const items = QUICK_ACCESS_ITEMS.filter(({ type }) => !offer?.type || type !== offer.type);
    return this.onlyShown(items, facts);
  }

  /** Reports the shortcuts, once for each number that is shown. */
  logDynamicQuickAccessExistEvent(items: readonly QuickAccessItem[], titleOf: (key: string) => string): void {
    const number = this.session.getSession();
    if (number === this.describedNumber) return;
    this.describedNumber = number;
    for (const { name } of items) {
      this.analytics.logEvent(QuickAccessEvent.DYNAMIC_EXIST, { title: titleOf(name) }, true);
    }
  }

  private offerOf({ quickAccessRtm }: Facts): QuickAccessItem | null {
    return quickAccessRtm && this.constants.isShowQuickAccessRTM() ? toItem(quickAccessRtm) : null;
  }

  private onlyShown(items: readonly QuickAccessItem[], facts: Facts): QuickAccessItem[] {
    return items.filter((item) => this.isShown(item, facts));
  }

  private isShown({ type, isVisible }: QuickAccessItem, { isBonusProgram }: Facts): boolean {
    switch (type) {
      case QuickAccessType.BONUSES:
        return (
          isBonusProgram !== undefined ||
          !(this.cards.isPlanInBonusExclusion || this.cards.isMarketingCategoryInBonusExclusion)
        );
      case QuickAccessType.AUTO_PAYMENT:
        return this.autoPayment.isAutoPaymentAvailable;
      case QuickAccessType.MONEY_TRANSFER:
        return this.transfer.getAvailability(isVisible) && this.transfer.isShowInQuickAccess;
      default:
        return true;
    }
  }
}

/** The offer's texts from the operator say what its shortcut looks like and opens. */
function toItem({ promotion: { name = '', characteristic } }: RtmOffer): QuickAccessItem {
  const text = (key: string) => String(characteristic[key] ?? '');
  return {
    name: text('name') || name,
    url: text('url'),
    icon: text('icon') || 'heart',
    type: text('type'),
    priority: 0,
    isVisible: true,
    badgeContent: text('badgeContent') || undefined,
    badgeType: text('badgeType') || undefined,
    offerType: text('offerType'),
    billingCode: text('billingCode') || undefined,
  };
}
