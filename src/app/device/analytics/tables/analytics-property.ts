/** What the analytics service keeps about the phone and the account. */
export enum AnalyticsUserProperty {
  DISPLAY_RATIO = 'rk_device_display_ratio',
  WINDOW_RATIO = 'rk_device_window_ratio',
  DEVICE_MANUFACTURER = 'rk_device_manufacturer',
  DEVICE_MODEL = 'rk_device_model',
  WEB_VIEW_VERSION = 'rk_webview_version',
  REDESIGN_VERSION_4 = 'rk_redesign_version_4',
  UUID = 'uuid',
  SUB_NUMBERS = 'subnumbers',
  ACCOUNT_TYPE = 'account_type',
  NETWORK_TYPE = 'network_type',
  FIRST_SOURCE = 'first_utm_source',
  FIRST_MEDIUM = 'first_utm_medium',
  FIRST_CAMPAIGN = 'first_utm_campaign',
  LAST_SOURCE = 'last_utm_source',
  LAST_MEDIUM = 'last_utm_medium',
  LAST_CAMPAIGN = 'last_utm_campaign',
}

/** Parameters that many events share. */
export enum EventParamKey {
  TITLE = 'title',
  PLAN_CODE = 'tariff_code',
  CODE = 'code',
  ADDON_NAME = 'addons_name',
  TYPE = 'type',
  INITIALIZER = 'initializer',
  COUNT = 'count',
}
