/** What is loading: each skeleton has the shape of the content that takes its place. */
export enum SkeletonType {
  DEFAULT = 'default',
  PRODUCT = 'product',
  BALANCE_HEADER = 'balance-header',
  PROFILE_HEADER = 'profile-header',
  CURRENT_PLAN = 'current-plan',
  SIMPLE_SERVICE = 'simple-service',
  SIMPLE_FULL = 'simple-full',
  POPULAR_COUNTRIES = 'popular-countries',
  GROUP_ITEM_EXPENSE = 'group-item-expenses',
  BONUS_GIFT = 'bonus-gift',
  BUBBLES = 'bubbles',
}
