/*
 * Describes the tabs of the bottom panel as constant data. The panel logs the event of a tapped
 * tab, then goes by its type to a menu, the assistant or the products page. A request from
 * elsewhere to open a menu finds its tab by the key.
 */
import { TabKey } from '../../../core/tables/tab-key';
import { TabBarEvent } from '../../../device/analytics/tables/home-event';
import { IconDefinition } from '../../../kit/icons/icon-definition';

export enum TabItemType {
  /** Opens the products page on the tab of its key. */
  URL,
  /** Opens a menu in the panel. */
  MODAL,
  /** The place of the assistant. */
  MIDDLE,
}

export interface TabBarItem {
  readonly type: TabItemType;
  /**
   * Empty for the assistant, which opens without a key.
   */
  readonly key: TabKey | '';
  readonly icon: string;
  /** Translation keys. */
  readonly title: string;
  readonly subtitle?: string;
  readonly event: TabBarEvent;
}

/**
 * Three strokes of almost no length, whose round caps make them dots.
 */
export const ProfileIcon: IconDefinition = {
  name: 'profile',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-width="3" stroke-linecap="round"><path d="M5 12h.01M12 12h.01M19 12h.01"/></svg>',
};

/**
 * The panel compares tabs with this very object before it looks up which numbers view to show, so
 * the list below must hold it and not a copy.
 */
export const NUMBERS_TAB: TabBarItem = {
  type: TabItemType.MODAL,
  key: TabKey.NUMBERS,
  icon: 'user',
  title: 'tabs.menu.numbers',
  subtitle: 'tabs.menu.numbers-subtitle',
  event: TabBarEvent.MY_NUMBERS,
};

export const TAB_BAR_ITEMS: readonly TabBarItem[] = [
  {
    type: TabItemType.URL,
    key: TabKey.PLANS,
    icon: 'plans',
    title: 'tabs.menu.plans',
    event: TabBarEvent.MY_TARIFF,
  },
  {
    type: TabItemType.URL,
    key: TabKey.SERVICES,
    icon: 'services',
    title: 'tabs.menu.services',
    event: TabBarEvent.ADDONS,
  },
  { type: TabItemType.MIDDLE, key: '', icon: '', title: '', event: TabBarEvent.NUBO },
  NUMBERS_TAB,
  {
    type: TabItemType.MODAL,
    key: TabKey.PROFILE,
    icon: ProfileIcon.name,
    title: 'tabs.menu.profile',
    subtitle: 'tabs.menu.profile-subtitle',
    event: TabBarEvent.MORE,
  },
];
