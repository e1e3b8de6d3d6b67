import { TabKey } from '../../../core/tables/tab-key';

export enum TabItemType {
  /** Opens the products page on the tab of its key. */
  URL,
  /** Opens a menu in the panel. */
  MODAL,
  /** The place of the assistant. */
  MIDDLE,
}

export interface TabBarItem {
  /** Translation keys. */
  readonly title: string;
  readonly subtitle?: string;
  readonly icon: string;
  readonly type: TabItemType;
  readonly key: TabKey | '';
}

export const NUMBERS_TAB: TabBarItem = {
  title: 'tabs.menu.numbers',
  subtitle: 'tabs.menu.numbers-subtitle',
  icon: 'user',
  type: TabItemType.MODAL,
  key: TabKey.NUMBERS,
};

export const TAB_BAR_ITEMS: readonly TabBarItem[] = [
  { title: 'tabs.menu.plans', icon: 'plans', type: TabItemType.URL, key: TabKey.PLANS },
  { title: 'tabs.menu.services', icon: 'services', type: TabItemType.URL, key: TabKey.SERVICES },
  { title: '', icon: '', type: TabItemType.MIDDLE, key: '' },
  NUMBERS_TAB,
  {
    title: 'tabs.menu.profile',
    subtitle: 'tabs.menu.profile-subtitle',
    icon: 'profile',
    type: TabItemType.MODAL,
    key: TabKey.PROFILE,
  },
];
