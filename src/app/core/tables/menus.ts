import { ServiceGroup } from './addon';
import { Routes } from './routes';

/** An entry of the quick access on the home screen; its name is a translation key. */
export interface QuickAccessItem {
  readonly name: string;
  readonly url: string;
  readonly icon: string;
  readonly type: string;
  readonly priority: number;
  readonly isVisible: boolean;
  /** Only for the number that has signed in. */
  readonly onlyParentAvailable?: boolean;
  readonly badgeContent?: string;
  readonly isBadgeBelow?: boolean;
  readonly badgeType?: string;
  /** Entries that were made from a personal offer have these two. */
  readonly offerType?: string;
  readonly billingCode?: string;
}

/** An entry of the menu on the bonuses page; its name is a translation key. */
export interface BonusMenuItem {
  readonly name: string;
  readonly url: string;
  readonly icon: string;
  readonly priority: number;
  readonly analyticsEvent: string;
  readonly isVisible: boolean;
}

const { addons, bonuses, plans, products } = Routes.main.pages;

export const QUICK_ACCESS_ITEMS: readonly QuickAccessItem[] = [
  {
    name: 'products.available.secondary-title',
    url: plans.url,
    icon: 'compare',
    type: 'available-plans',
    priority: 2,
    isVisible: false,
  },
  {
    name: 'products.add-ons.buy',
    url: addons.url,
    icon: 'add_ons',
    type: 'available-addons',
    priority: 3,
    isVisible: false,
  },
  {
    name: 'bonuses.tarnello-bonus',
    url: bonuses.url,
    icon: 'bonus',
    type: 'bonuses',
    priority: 5,
    isVisible: false,
  },
  {
    name: 'products.add-ons.roaming.title',
    url: addons.url,
    icon: 'roaming',
    type: ServiceGroup.ROAMING,
    priority: 6,
    isVisible: false,
  },
  {
    name: 'products.tabs.expenses',
    url: products.url,
    icon: 'pie',
    type: 'expenses',
    priority: 7,
    isVisible: false,
  },
];

export const BONUS_MENU_ITEMS: readonly BonusMenuItem[] = [
  {
    name: 'bonuses.menu.promocode',
    url: bonuses.pages.promocode.url,
    icon: 'promocode',
    priority: 1,
    analyticsEvent: 'R_bonuses_promocodes',
    isVisible: true,
  },
  {
    name: 'bonuses.menu.history',
    url: bonuses.pages.history.url,
    icon: 'clock',
    priority: 1,
    analyticsEvent: 'R_bonuses_history',
    isVisible: true,
  },
];

/** The last entry of a number picker, which lets any number be entered. */
export const OTHER_NUMBER_CONTACT = { id: '', text: 'Other number', type: 'other' } as const;
