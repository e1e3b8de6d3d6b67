/** What an entry of the quick access is about. The operator may use others as well. */
export const QuickAccessType = {
  AUTO_PAYMENT: 'auto-payment',
  E_SIM: 'esim',
  TYPE_QUICK_ACCESS_SERVICES: 'quickAccessServices',
  TYPE_DIIA: 'person-confirm',
  NEW_SALE: 'new-sale',
  BONUSES: 'bonuses',
  EXPENSES: 'expenses',
  MONEY_TRANSFER: 'moneyTransfer',
  STANDARD_RTM_OFFER: 'STANDART',
  SIMPLE_RTM: 'RTM',
} as const;
export type QuickAccessType = (typeof QuickAccessType)[keyof typeof QuickAccessType];
