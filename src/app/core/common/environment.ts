import { isDevMode } from '@angular/core';
import { buildVariables, packageDescription } from '../../../generated/build-settings';

const setting = (name: string): string => buildVariables[`TL_APP_${name}`] ?? '';

/** What is fixed for a build. Addresses, credentials and keys come from the variables of that build. */
export const Environment = {
  isProduction: !isDevMode(),
  /** Mirrors every analytics event to the crash reporter. */
  isDiagnosticMode: setting('DIAGNOSTIC_MODE') === 'true',
  version: packageDescription.version,
  androidBuildVersion: packageDescription.androidBuildVersion,
  iosBuildVersion: packageDescription.iosBuildVersion,

  /** The middleware's base address. */
  rkUrl: setting('RK_URL'),
  /** Pictures that the operator keeps for the app, by number. */
  imagesUrl: setting('IMAGES_URL'),
  sendFileUrl: setting('SEND_FILE_URL'),
  tarnelloDomain: setting('TARNELLO_DOMAIN'),
  portingUrl: setting('PORTING_URL'),
  /** The hosts of short links: first the brand's, then the product's. */
  shortLinkHosts: setting('SHORT_LINK_HOSTS')
    .split(',')
    .map((host) => host.trim())
    .filter(Boolean),

  rkBasicAuthUsername: setting('RK_BASIC_AUTH_USERNAME'),
  rkBasicAuthPassword: setting('RK_BASIC_AUTH_PASSWORD'),
  rkWidgetUsername: setting('RK_WIDGET_BASIC_AUTH_USERNAME_V2'),
  rkWidgetPassword: setting('RK_WIDGET_BASIC_AUTH_PASSWORD_V2'),

  crashReportAddress: setting('CRASH_REPORT_ADDRESS'),
  crashReportReleasePrefix: setting('CRASH_REPORT_RELEASE_PREFIX'),
  chatCrashReportAddress: setting('CHAT_CRASH_REPORT_ADDRESS'),
  rozetkaWidgetKey: setting('ROZETKA_WIDGET_KEY'),
  /** The script of the payment provider's card widget. Nothing else from outside may run in the app. */
  cardWidgetUrl: setting('CARD_WIDGET_URL'),
  /** The code under which the statistic counts a finished change to an eSIM. */
  eSimStatisticCode: setting('E_SIM_STATISTIC_CODE'),
  statisticSalt: setting('STATISTIC_SALT'),
  /** Key of the advertising service; without it no advertising event leaves the phone. */
  adAttributionKey: setting('AD_ATTRIBUTION_KEY'),

  chatChannelName: setting('CHAT_CHANNEL_NAME') || 'RaraZazavorero',
  /** The short number that cards dial. */
  serviceNumber: setting('SERVICE_NUMBER'),
  supportEmail: setting('SUPPORT_EMAIL'),
  noReplyEmail: setting('NO_REPLY_EMAIL'),
  technicalPersonalAccount: setting('TECHNICAL_PERSONAL_ACCOUNT'),
  businessCodeReceiver: setting('BUSINESS_CODE_RECEIVER'),

  androidStoreId: setting('ANDROID_STORE_ID'),
  iosStoreId: setting('IOS_STORE_ID'),
  iosStoreUrl: setting('IOS_STORE_URL'),
  /** The operator's TV app in the stores; without it nobody is sent there. */
  tvAndroidStoreId: setting('TV_ANDROID_STORE_ID'),
  tvIosStoreId: setting('TV_IOS_STORE_ID'),
  /** The state app that keeps people's documents: how the phone knows it, and its pages in the stores. */
  diiaAndroidId: setting('DIIA_ANDROID_ID'),
  diiaIosAddress: setting('DIIA_IOS_ADDRESS'),
  diiaAndroidStoreUrl: setting('DIIA_ANDROID_STORE_URL'),
  diiaIosStoreUrl: setting('DIIA_IOS_STORE_URL'),
  /** The latest code that the operator gives numbers with: "380" and two digits. */
  newOperatorCode: setting('NEW_OPERATOR_CODE'),
  /** Where a plastic SIM card can be ordered, unless the operator's settings say so. */
  simShopUrl: setting('SIM_SHOP_URL'),
  /** JSON: the phone book that browsers without one show to whoever tries the app. */
  sampleContacts: setting('SAMPLE_CONTACTS'),
} as const;
