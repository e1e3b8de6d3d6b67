/** What the home-screen widgets are told about. */
export const WidgetEvent = {
  LOGIN: 'login',
  LOGOUT: 'logout',
  LOCALE_CHANGED: 'locale_changed',
  CHANGE_NUMBER_MA: 'change_number_ma',
  COUNTERS_CHANGED_REGION: 'counters_changed_region',
  UPDATE_BALANCE: 'update_balance',
  DELETE_NUMBER_MA: 'delete_number_ma',
  TECH_SCREEN_IN_APP: 'tech_screen',
  UPDATE_VERSION: 'update_version',
} as const;
/**
 * The union of the strings above, so that WidgetsService.widgetCallback accepts 'tech_screen' but
 * neither the key TECH_SCREEN_IN_APP nor a free string.
 */
export type WidgetEvent = (typeof WidgetEvent)[keyof typeof WidgetEvent];
