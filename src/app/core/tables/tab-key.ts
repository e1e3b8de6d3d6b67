/** Tabs of the bottom panel and of the products page. */
export enum TabKey {
  PLANS = 'products.tabs.plan',
  SERVICES = 'products.tabs.add-ons',
  ALLOWANCES = 'products.tabs.allowances',
  NUMBERS = 'numbers',
  PROFILE = 'profile',
}
