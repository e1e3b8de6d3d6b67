/** The first two digits that a mobile number can start with. */
export const operatorCodes = '50;66;99;95;39;67;68;96;97;98;63;93;91;92;94;73;75;77';

/** Receives the first money for numbers that have no account yet. Payments of guests come from it, too. */
export const technicalAccount = '900000000001';

/**
 * What the operator can switch without a new version of the app. Flags are "true" or "false", the rest is text.
 * What is missing here takes the app's own default.
 */
export const settings: Readonly<Record<string, string>> = {
  // Start, transport and cache; times in minutes
  actual_version: '4.4.8.0',
  TeckhScreenMW: 'false',
  TTLMain: '15',
  TTLFAQ: '60',
  cacheTimeRatePlans: '15',
  Refresh_global: '2',
  Refresh_main: '2',
  timeOutRedesign: '15',
  iconName: '',
  PRPMK: '1080',

  // Statistics and campaigns
  sendingNumberToStatisticIsEnable: 'true',
  statisticRTMtoEVAMenabled: 'true',

  // Sign-in
  Operator_code: operatorCodes,
  LoginToOTP: '5',
  LoginToOTPBlockTime: '60',
  newNumberOutAppIsEnable: 'true',
  LoginScreenMnpIsEnable: 'true',

  // Home
  quickAccessServicesRTM: 'true',
  NewNumberAddToPA: 'true',
  BonusMarkCatExclusion: '',
  BonusTariffPlanExclusion: '',
  eSimShowInApp: 'true',
  eSimMarkCat: '1080,1733',
  ServiceDIIATurnON: 'true',
  Login_app_for_RateNew: '20',
  widgetReworkShowTutorial: 'false',
  Nubo_skins: '',
  Nubo_emotions: 'winking',

  // Reminders; hours of the day and days
  LastAuthorizationIteration: '12',
  daysSinceLastAuthorization: '30',
  lastAuthorization_StartPushTime: '10',
  lastAuthorization_EndPushTime: '19',
  endOfServ_StartPushTime: '10',
  endOfServ_EndPushTime: '19',
  endOfServicePushExclusionList: 'PRPWCHGSIM,POPWSMRPL,PRPWAESIM,POPWACESIM',

  // Plans and add-ons; codes with a comma between
  askPriceWithDiscount: 'true',
  servicesRTM: 'true',
  recommendedServicesRTMinAddons: 'true',
  ServicesCustomerChoise: 'NET15GB,ANTISPAM',
  disabledServices: '',
  hideServicesPrice: 'TARNELLOTV',
  checkRoamServices: 'BGPRSR',
  roamingInternetBarring: 'PRPGPRSBARROAM,POPGPRSBARROAM',
  deactivateRoamingInternetBarring: 'ROAMEU5GB,ROAMEU1GB,ROAMPL10GB,ROAMWORLD',
  DravoVdorCount: 'ROAMEU5GB,ROAMEU1GB,ROAMPL10GB,ROAMWORLD',
  weekTalkCount: 'ROAMTALK60',
  weekTalkMinCount: '20',

  // TV; the tariff that is put first, and a picture of the operator's own
  tarnelloTVon: 'true',
  tarnelloTVmainId: '30042',
  tarnelloTVimg: '',

  // The wording that lists the countries of each direction
  counter_direction: JSON.stringify({ EU: 'counterDirectionEurope', NA: 'counterDirectionAmerica' }),

  // Diagnostics; hryvnias on top of what a package lacks, and minutes
  monthCounterTopUp_ppm_coeff: '5',
  eOKNoManualActivation: '',
  reconnectPPMcardCach: '15',
  mobAppBlocked: 'FRLOST',

  // New numbers; hours, then seconds, times, minutes, seconds, and hryvnias
  newNumberOutAppLimitNumbeReservation: '24',
  newNumberOutAppRetrayIntervalGetAccount: '5',
  newNumberOutAppRetrayCounterGetAccount: '5',
  newNumberOutAppAvaitingAccountNumberTimer: '20',
  newNumberOutAppProcessingTopUpPRPTimer: '5,15,30',
  newNumberOutAppShowPRPPayedNumbers: 'true',
  newNumberOutAppCode075ModalIsEnable: 'false',
  newNumberOutAppCode075TumblerIsEnable: 'true',
  newNumberInAppActivationCache: 'TRUE',
  newNumberOutAppEsimPrice: '100',
  newNumberOutAppTechnicalPersonalAccount: technicalAccount,
  newNumberOutAppListOfTariffPromo2Bandles: 'SPACE250',
  newSaleOutAppTimeLimitPush: '120',
  newNumberOutAppPushGetAccountTimer: '5',
  newNumberOutAppPushUnblockNumberTimer: '32',
  newNumberOutAppPushUnblockNumberTimerPRP: '32',
  newSaleOutAppProcessingTopUpPRPTransactionIdTimer: '32',
  NewNumberBuyESimFlowCostESim: '100',
  NewNumberBuyESimFlowCostCard: '50',
  eSimAutoSet: 'true',

  // Proof of identity, and contracts in place of prepaid numbers; minutes, codes, years and seconds
  newSaleOutAppBankIdIsEnable: 'true',
  DIIAexpirationTime: '60',
  SMSBlockDIIA: '5',
  migrationPrpToPopIsEnable: 'true',
  migrationPrpToPopBillingPeriodDays: '',
  migrationPrpToPopDurationNumber: '30',
  migrationPrpToPopCustomerBarringsList: 'FRPGRACE',
  migrationPrpToPopUnavailableRatePlansList: '',
  migrationPrpToPopBankIdIsEnable: 'true',
  migrationPrpToPopIsVeroRazTopUpEnabled: 'false',
  migrationPrpToPopViaExternalPassportIsEnable: 'false',
  migrationPrpToPopAllowedAge: '18',
  migrationPrpToPopOrderCreationSpinnerTime: '120',
  migrationPrpToPopTimeLimitPush: '10',

  // Support chat; minutes, and numbers of messages
  Chat_timeout_minutes: '30',
  Chat_messagelimit_count: '20',
  RateAfterChatMessages: '1',
  chatTimeOut: '10',
  chatWaitingOperatorTime: '2',
  chatLogSentry: 'false',

  // Payments
  AutopaymentSHOWAndroid: 'true',
  AutopaymentSHOWios: 'true',
  showAutopaymentMarkCat: '',
  TeckhScreenAutopayment: 'false',
  AutopaymentMaxSum: '500',
  AutopaymentReasons: 'autopaymentReasonNext,autopaymentReasonSent,autopaymentReasonCard',
  autopaymentDaysCount: '28',
  autopaymentAppPayGpayTurnOn: 'true',
  autopaymentAppPayTurnOn: 'true',
  autopaymentGPayTurnOn: 'true',
  TopUp_techscreenRozetkaPay: 'false',

  // Transfers of money; hryvnias, the commission also as a share of the amount
  moneyTransferShowInApp: 'true',
  moneyTransferMinTransferAmount: '11',
  moneyTransferMinBalance: '5',
  moneyTransferMaxAmount: '3000',
  moneyTransferCommission: JSON.stringify([
    { amount: [1, 500], commission: '5' },
    { amount: [501, 3000], commission: '1.5%' },
  ]),
  friendsRecommendationIsMyNumbersExist: 'true',
};
