/** Remote settings, grouped by the feature that reads them first. */
export enum SettingKey {
  // Start-up, transport and cache
  ACTUAL_VERSION = 'actual_version',
  X_DEV_MODE = 'xDevMode',
  TECH_SCREEN_MW = 'TeckhScreenMW',
  TIMEOUT_REDESIGN = 'timeOutRedesign',
  TOP_UP_TECH_SCREEN = 'TopUp_techscreenRozetkaPay',
  ICON_NAME = 'iconName',
  DB_TTL_MAIN = 'TTLMain',
  DB_TTL_FAQ = 'TTLFAQ',
  DB_TTL_AVAILABLE_PLANS = 'cacheTimeRatePlans',
  PRP_MARK_CAT = 'PRPMK',

  // Analytics and campaign events
  SENDING_NUMBER_TO_STATISTIC_IS_ENABLE = 'sendingNumberToStatisticIsEnable',
  EVAM_FEATURE_FLAG = 'statisticRTMtoEVAMenabled',

  // Page shell
  OPERATORS_CODE = 'Operator_code',

  // Sign-in
  LOGIN_ATTEMPTS = 'LoginToOTP',
  LOGIN_BLOCK_TIME = 'LoginToOTPBlockTime',
  NEW_SALE_AVAILABILITY = 'newNumberOutAppIsEnable',
  MNP_AVAILABILITY = 'LoginScreenMnpIsEnable',

  // Home dashboard
  RATE_APP_OPENINGS_MAX_AMOUNT = 'Login_app_for_RateNew',
  SIM_CHANGE_MARKETING_CATEGORIES = 'eSimMarkCat',
  BONUS_MARKETING_CATEGORIES_EXCLUSION = 'BonusMarkCatExclusion',
  BONUS_PLANS_EXCLUSION = 'BonusTariffPlanExclusion',
  END_OF_SERVICE_START_TIME = 'endOfServ_StartPushTime',
  END_OF_SERVICE_END_TIME = 'endOfServ_EndPushTime',
  SERVICE_DIIA_TURN_ON = 'ServiceDIIATurnON',
  E_SIM_SHOW_IN_APP = 'eSimShowInApp',
  DAYS_SINCE_LAST_AUTHORIZATION = 'daysSinceLastAuthorization',
  LAST_AUTHORIZATION_ITERATION = 'LastAuthorizationIteration',
  LAST_AUTHORIZATION_START_PUSH_TIME = 'lastAuthorization_StartPushTime',
  LAST_AUTHORIZATION_END_PUSH_TIME = 'lastAuthorization_EndPushTime',
  NEW_SALE_ADD_TO_PA_AVAILABILITY = 'NewNumberAddToPA',
  EXCLUDED_ADDONS_FROM_PUSH = 'endOfServicePushExclusionList',
  WIDGET_REWORK_SHOW_TUTORIAL = 'widgetReworkShowTutorial',
  QUICK_ACCESS_SERVICES_RTM = 'quickAccessServicesRTM',

  // Products, balance and expenses
  EXPENSES_BLOCK_PAYMENT_MC = 'mmp4_pop_show_top_up_mc',
  COUNTER_DIRECTION = 'counter_direction',
  EXPENSES_NUBO_VOICE_TIME = 'expensesNuboVoiceTime',
  TECH_SCREEN_EXPENSES = 'TechScreenExpenses',

  // Tariff plans and the migration check
  PRP_TO_POP_MIGRATION_BLOCKING_CODES = 'migrationPrpToPopCustomerBarringsList',
  PRP_TO_POP_MIGRATION_BILLING_PERIOD = 'migrationPrpToPopBillingPeriodDays',
  PRP_TO_POP_MIGRATION_NUMBER_STANDING = 'migrationPrpToPopDurationNumber',
  PRP_TO_POP_MIGRATION_UNAVAILABLE_PLANS = 'migrationPrpToPopUnavailableRatePlansList',
  PRP_TO_POP_MIGRATION_IS_ENABLE = 'migrationPrpToPopIsEnable',
  PRICE_WITH_DISCOUNT = 'askPriceWithDiscount',

  // Add-ons and roaming
  CHECK_ROAMING_SERVICE = 'checkRoamServices',
  ROAMING_MIRROR_COUNTERS = 'DravoVdorCount',
  SIM_CHANGE_CODES = 'simChangeServices',
  SERVICES_CUSTOMER_CHOOSE = 'ServicesCustomerChoise',
  DOUBLE_DATA_SIM_CODES = 'doubleDatSimServices',
  MONEY_TRANSFER_CODES = 'moneyTransferServices',
  ROAMING_MIRROR_COUNTER_WEEK = 'weekTalkCount',
  ROAMING_MIRROR_COUNTER_WEEK_MIN_COUNT = 'weekTalkMinCount',
  DEACTIVATE_ROAMING_INTERNET_BARRING = 'deactivateRoamingInternetBarring',
  ROAMING_INTERNET_BARRING_CODES = 'roamingInternetBarring',
  HIDE_SERVICES_PRICE = 'hideServicesPrice',
  MONEY_TRANSFER_MIN_TRANSFER_AMOUNT = 'moneyTransferMinTransferAmount',
  AVAILABLE_ADDONS_RTM = 'recommendedServicesRTMinAddons',
  DISABLED_SERVICES = 'disabledServices',
  /** Add-ons whose price stands in a setting that is named after their code. */
  SERVICES_PRICED_BY_SETTING = 'listOfServicesOneTimePriceNotEqualZero',

  // Payments, auto top-up and balance transfer
  TOP_UP_IOS_BUG_VERSIONS = 'topUpIosBugVersions',
  MERCHANT_GPAY = 'X-Ibox-Merchant-Point-Id_GPAY',
  MERCHANT_APAY = 'X-Ibox-Merchant-Point-Id_APAY',
  MERCHANT_LIGHT = 'X-Ibox-Merchant-Point-Id_CreateLight',
  MERCHANT_DARK = 'X-Ibox-Merchant-Point-Id_CreateDark',
  TOP_UP_HELLO_TVOICE_ACTIVATION_TIME = 'helloTVoiceActivationTime',
  RTM_AVAILABILITY_NEW = 'RTMonTopUpNewN',
  FRIENDS_RECOMMENDATION_IS_MY_NUMBERS_EXIST = 'friendsRecommendationIsMyNumbersExist',
  DELAY_BEFORE_GET_PAYMENT_STATUS = 'delayBeforeGetPaymentStatus',
  AUTO_PAYMENT_AVAILABLE_IOS = 'AutopaymentSHOWios',
  AUTO_PAYMENT_AVAILABLE_ANDROID = 'AutopaymentSHOWAndroid',
  AUTO_PAYMENT_DISABLED_MC = 'showAutopaymentMarkCat',
  AUTO_PAYMENT_MAX_AMOUNT = 'AutopaymentMaxSum',
  AUTO_PAYMENT_TECH_SCREEN = 'TeckhScreenAutopayment',
  AUTO_PAYMENT_STATUS_REASONS = 'AutopaymentReasons',
  AUTO_PAYMENT_DAYS_COUNT = 'autopaymentDaysCount',
  MONEY_TRANSFER_MIN_BALANCE = 'moneyTransferMinBalance',
  MONEY_TRANSFER_MAX_AMOUNT = 'moneyTransferMaxAmount',
  MONEY_TRANSFER_COMMISSION = 'moneyTransferCommission',
  MONEY_TRANSFER_TEST_NUMBERS = 'moneyTransferTestNumbers',
  MONEY_TRANSFER_SHOW_IN_APP = 'moneyTransferShowInApp',
  AUTO_PAYMENT_APP_PAY_G_PAY = 'autopaymentAppPayGpayTurnOn',
  AUTO_PAYMENT_APPLE_PAY = 'autopaymentAppPayTurnOn',
  AUTO_PAYMENT_G_PAY = 'autopaymentGPayTurnOn',

  // Bonuses and offers
  OFFER_CACHE_TIME = 'offerBannerCache',
  IS_ADDONS_RTM_ENABLED = 'servicesRTM',
  BONUS_PROMO_GIFTS = 'bonusServicePromo',
  BONUS_GOOD_DEED_GIFTS = 'bonusServiceGoodD',

  // New-number sale
  SIM_SALE_URL = 'NewNumberBuyCardLink',
  NEW_SALE_PUSH_DELAY = 'newSaleOutAppTimeLimitPush',
  NEW_SALE_PUSH_ACCOUNT_DELAY = 'newNumberOutAppPushGetAccountTimer',
  NEW_SALE_PUSH_UNBLOCK_DELAY = 'newNumberOutAppPushUnblockNumberTimer',
  NEW_SALE_PUSH_UNBLOCK_DELAY_PRP = 'newNumberOutAppPushUnblockNumberTimerPRP',
  LIMIT_RESERVATION = 'newNumberOutAppLimitNumbeReservation',
  NEW_SALE_ORDER_RETRY_INTERVAL = 'newNumberOutAppRetrayIntervalGetAccount',
  NEW_SALE_ORDER_RETRY_COUNT = 'newNumberOutAppRetrayCounterGetAccount',
  NEW_SALE_PROCESSING_TIMER = 'newNumberOutAppAvaitingAccountNumberTimer',
  NEW_SALE_NUMBER_CACHING = 'newNumberInAppActivationCache',
  NEW_SALE_TECHNICAL_PERSONAL_ACCOUNT = 'newNumberOutAppTechnicalPersonalAccount',
  NEW_SALE_ESIM_COST = 'newNumberOutAppEsimPrice',
  NEW_SALE_PUSH_PAYMENT_DELAY = 'newSaleOutAppProcessingTopUpPRPTransactionIdTimer',
  NEW_SALE_PAYMENT_DELAY_TIMER_STEPS = 'newNumberOutAppProcessingTopUpPRPTimer',
  ESIM_AUTO_SET = 'eSimAutoSet',
  PROMOTION_PLAN_CODES = 'newNumberOutAppListOfTariffPromo2Bandles',
  IS_PAYED_NUMBERS_AVAILABLE = 'newNumberOutAppShowPRPPayedNumbers',
  ESIM_COST = 'NewNumberBuyESimFlowCostESim',
  SIM_COST = 'NewNumberBuyESimFlowCostCard',
  NEW_NUMBER_OUT_APP_CODE_DRAWER = 'newNumberOutAppCode075ModalIsEnable',
  NEW_NUMBER_TOGGLE_CODE = 'newNumberOutAppCode075TumblerIsEnable',
  NEW_SALE_IS_BANK_ID_ENABLED = 'newSaleOutAppBankIdIsEnable',

  // Identity verification and migration
  DIIA_EXPIRATION_TIME = 'DIIAexpirationTime',
  DIIA_SMS_BLOCK = 'SMSBlockDIIA',
  PRP_TO_POP_MIGRATION_TIME_LIMIT_PUSH = 'migrationPrpToPopTimeLimitPush',
  TIME_LIMIT_CREATE_ORDER_SPINNER_PRP_TO_POP = 'migrationPrpToPopOrderCreationSpinnerTime',
  PRP_TO_POP_MIGRATION_VIA_EXTERNAL_PASSPORT_IS_ENABLE = 'migrationPrpToPopViaExternalPassportIsEnable',
  PRP_TO_POP_MIGRATION_ALLOWED_AGE = 'migrationPrpToPopAllowedAge',
  PRP_TO_POP_MIGRATION_IS_EASY_PAY_TOP_UP_ENABLED = 'migrationPrpToPopIsVeroRazTopUpEnabled',
  PRP_TO_POP_MIGRATION_ORDER_STATE_FINAL = 'migrationPrpToPopOrderStateFinal',
  PRP_TO_POP_MIGRATION_ORDER_STATE_PROGRESS = 'migrationPrpToPopOrderStateInProgress',
  PRP_TO_POP_MIGRATION_IS_BANK_ID_ENABLED = 'migrationPrpToPopBankIdIsEnable',

  // SIM, eSIM and TV subscriptions
  TARNELLO_TV_MAIN_ID = 'tarnelloTVmainId',
  TARNELLO_TV_ENABLED = 'tarnelloTVon',
  TARNELLO_TV_DRAWER_IMG = 'tarnelloTVimg',
  TARNELLO_TV_FEW_ACTIVE = 'tarnelloTVfewActive',
  SIM_CHANGE_B2B_MK = 'simChangeB2Bmk',
  SIM_CHANGE_PERMITTED_ATTEMPTS_QUANTITY_OTP = 'SMS_Block_SimChange',
  SIM_CHANGE_BLOCKING_TIME_OTP = 'TimeSMS_Block_SimChange',
  SIM_CHANGE_OTP_EXPIRATION_TIME = 'TimeSMS_Live_SimChange',
  E_SIM_REFRESH_TIME = 'eSimRefreshTime',

  // Stories and assistant
  SET_STORIES_STATISTIC = 'setStoriesStatistics',
  QUIZ_LIVE_TIME = 'quizLiveTime',
  NUBO_SKIN_NAME = 'Nubo_skins',
  NUBO_EMOTION_NAME = 'Nubo_emotions',
  SHARE_EXIST_FROM_VERSION = 'shareExistFromVersion',

  // Expense reports
  EMAIL_ATTEMPT = 'emailAttempt',
  EMAIL_ATTEMPT_BLOCK_TIME = 'emailAttemptBlockTime',

  // Support chat
  CHAT_TIME_LIMIT = 'Chat_timeout_minutes',
  CHAT_MESSAGE_LIMIT = 'Chat_messagelimit_count',
  RATE_AFTER_CHAT_MESSAGE = 'RateAfterChatMessages',
  CHAT_TIME_OUT = 'chatTimeOut',
  CHAT_WAITING_OPERATOR_TIME = 'chatWaitingOperatorTime',
  CHAT_LOGS_SENTRY = 'chatLogSentry',

  // Number diagnostics
  PPM_TOP_UP_COEFFICIENT = 'monthCounterTopUp_ppm_coeff',
  E_OK_BARRINGS = 'eOKbarrings',
  MANUALLY_IMPOSSIBLE_PPM_PLANS = 'eOKNoManualActivation',
  BLOCK_APP = 'mobAppBlocked',
  RECONNECT_PPM_CARD_CACHE = 'reconnectPPMcardCach',

  // Read by no part of the app
  SMS_ACTIVITY_TIME = 'SMS_activity_time',
  OTP_COUNT_BLOCK = 'OTP_Count_Block',
  PUK_FAIL = 'PUK_fail',
  PUK_BLOCK_DAYS = 'PUK_block_days',
  SERVICE_DIA = 'ServiceDIIA',
  NO_NETWORK_CONNECTION = 'noInternetConnection',
  BD_DATE_TILL = 'BDDateTill',
  SERVICES_END_DATE_COUNT = 'ServicesEndDateCount',
  BLOCK_SEND_TRACE_LOG = 'sendTraceLogBlock',
  CACHE_EXPENSES_EMAIL = 'Cache_Expenses_email',
  PPM_HOME_PAGE_BOTTOM_INFO = 'PPMinfoHomePageBottom',
  PPM_HOME_PAGE_FEW_DAYS_CASE = 'PPMInfoHomePageFewDays',
  TOP_UP_SPINNER_TIME = 'topUpSpinnerTime',
  TOP_UP_PLATFORM_AVAILABILITY = 'TopUpAppleGoogle-PayAccess',
  SIM_CHANGE_SHOW_IN_APP = 'SimShowInApp',
  IS_SHOW_ALTERNATE_ICON = 'isShowAlternateIcon',
  SYSTEM_OF_ICON = 'systemOfViewIcon',
}

/** The text that switches a feature on; any other text leaves it off. */
export enum SettingValue {
  TRUE = 'true',
}
