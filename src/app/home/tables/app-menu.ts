/** What an entry of the panel's menus does. */
export enum AppMenuCode {
  PERSONAL_ACCOUNT,
  PROFILE_DETAILS,
  APP_SETTINGS,
  MESSAGES,
  LOG_OUT,
  MULTI_ACCOUNT,
  END_SESSION,
  NEW_SALE,
}

export interface AppMenuItem {
  /** Translation key. */
  readonly title: string;
  /** Name of a picture. */
  readonly icon: string;
  readonly code: AppMenuCode;
}

/** The menu "More". */
export const APP_MENU_ITEMS: readonly AppMenuItem[] = [
  { title: 'app-menu.profile-details.title', icon: 'admin_hi_light', code: AppMenuCode.PROFILE_DETAILS },
  { title: 'app-menu.app-settings.title', icon: 'settings_hi_light', code: AppMenuCode.APP_SETTINGS },
  { title: 'app-menu.messages.title', icon: 'heart_hi_light', code: AppMenuCode.MESSAGES },
  { title: 'app-menu.end-sessions.title', icon: 'end_session_hi_light', code: AppMenuCode.END_SESSION },
  { title: 'app-menu.logout.title', icon: 'logout_hi_light', code: AppMenuCode.LOG_OUT },
];

/** What the owner of a postpaid account sees before the numbers. */
export const MULTI_ACCOUNT_MENU_ITEMS: readonly AppMenuItem[] = [
  { title: 'app-menu.multi-account.title', icon: 'admin_hi_light', code: AppMenuCode.MULTI_ACCOUNT },
  { title: 'app-menu.personal-account.title', icon: 'family_hi_light', code: AppMenuCode.PERSONAL_ACCOUNT },
  { title: 'app-menu.new-sale.title', icon: 'users_add_hi_light', code: AppMenuCode.NEW_SALE },
];
