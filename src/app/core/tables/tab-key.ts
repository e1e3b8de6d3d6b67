/** Tabs of the bottom panel and of the products page. */
export const TabKey = {
  PLANS: 'products.tabs.plan',
  SERVICES: 'products.tabs.add-ons',
  ALLOWANCES: 'products.tabs.allowances',
  NUMBERS: 'numbers',
  PROFILE: 'profile',
} as const;
export type TabKey = (typeof TabKey)[keyof typeof TabKey];
