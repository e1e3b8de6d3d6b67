export enum HomeEvent {
  PROFILE_DETAILS = 'R_main_number',
  ALLOWANCES = 'R_main_counters_click_',
  ALLOWANCES_SWIPE = 'R_main_counters_swipe_',
  BALANCE_SWIPE = 'R_main_balance_swipe',
  EXTRA_ACCOUNT_SWIPE = 'R_main_extra account_swipe',
  BALANCE_TOP_UP = 'R_main_balance_topup',
  BONUSES = 'R_main_bonuses',
  EXPENSES = 'R_main_expenses',
  ADDONS = 'R_main_addons',
  EXTRA_ACCOUNT_DETAILS = 'R_main_extra account_details',
}

export enum QuickAccessEvent {
  MAIN = 'main_quick_access',
  DYNAMIC_EXIST = 'quick_access_dynamic_exist',
}

/** The bottom panel and its menus. */
export enum TabBarEvent {
  SELECT_SECTION = 'R_tabbar_select_',
  NUBO = 'R_tabbar_select_nubo',
  MY_NUMBERS = 'R_tabbar_select_mynumbers',
  MORE = 'R_tabbar_select_more',
  MY_TARIFF = 'R_tabbar_select_mytariff',
  MORE_PERSONAL_ACCOUNT = 'R_my_numbers_personal_account',
  MORE_NEW_SALE = 'R_my_numbers_ns',
  MORE_MULTI_ACCOUNT = 'R_my_numbers_multi_account',
  ADDONS = 'R_tabbar_select_addons',
  END_SESSIONS_SUBMIT = 'R_modal_sessions_end_confirm',
  END_SESSIONS_CANCEL = 'R_modal_sessions_end_cancel',
  LOGOUT_SUBMIT = 'R_modal_exit_confirm',
  LOGOUT_CANCEL = 'R_modal_exit_cancel',
  TAB_BAR_MORE = 'tabbar_more',
}

/** Which entry of the profile menu was chosen, in the parameter "title". */
export enum MenuEventTitle {
  PROFILE = 'profile',
  SETTINGS = 'settings',
  FOR_YOU = 'for_you',
  END_SESSION = 'end_session',
  LOGOUT = 'logout',
}

/** The chosen kind or zone follows the names that end in "_". */
export enum CountersEvent {
  COUNTERS = 'R_usage_counters_',
  SORT_OPEN = 'R_main_counters_open_edit',
  SORT_SAVE = 'R_main_counters_open_edit_ok',
  SORT_CLOSE = 'R_main_counters_open_edit_no',
  SORT_FIRST = 'R_main_counters_first_',
  SORT_FIRST_EDIT = 'R_main_counters_after_edit_',
}

/** The tutorial of the home-screen widgets, its steps and answers. */
export enum WidgetOnboardingEvent {
  WIDGET_ONBOARDING_SHOW = 'widget_onboarding_show',
  WIDGET_ONBOARDING_ACTION = 'widget_onboarding_action',
  WIDGET_TOASTER_LATER = 'widget_toaster_later',
  WIDGET_ONBOARDING_NEXT = 'next',
  WIDGET_ONBOARDING_BACK = 'back',
  WIDGET_ONBOARDING_CLOSE = 'close',
  WIDGET_ONBOARDING_DONE = 'done',
  WIDGET_ONBOARDING_INIT = 'init',
}
