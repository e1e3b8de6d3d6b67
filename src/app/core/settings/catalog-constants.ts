/*
 * Turns remote settings and wordings into read-only signals, so that a screen needs neither the
 * key nor a check of the raw value. The fields are built once, when the service is created, by the
 * private helpers at its end, which read from `CatalogService.settings` or through
 * `WordingService.find`. Helpers built on `computed` return to their fallback as soon as a value
 * disappears; those built on `linkedSignal` hold on to the last usable one. Nothing is loaded
 * here: the signals follow whatever the two services hold.
 */
import { Service, Signal, computed, inject, linkedSignal } from '@angular/core';
import { Environment } from '../common/environment';
import { SECOND_MS } from '../common/times';
import { OPERATOR_CODES } from '../tables/customer';
import { LinkEntry, LinkKey } from '../tables/link-key';
import { SettingKey, SettingValue } from '../tables/setting-key';
import { CatalogService, Settings } from './catalog.service';
import { WordingService } from './wording.service';

/**
 * A wording key given as plain text, while the other wordings here take theirs from `LinkKey`. It
 * has to equal the key as it is held after loading, with underscores for blanks.
 */
const NO_FOUND_NUMBERS = 'topup_phonebook_nocontacts';

/** The cards of the sign-in page until their wordings are there; these are translation keys. */
const defaultNewCustomerLoginScreenCardText: LinkEntry = {
  name: 'sign-in.new-sale.title',
  link: 'sign-in.new-sale.action',
};
const defaultNewCustomerLoginScreenCardContinueText: LinkEntry = {
  name: 'sign-in.new-sale.continue.title',
  link: 'sign-in.new-sale.continue.action',
};
/** This card shows its name alone. */
const defaultNewCustomerLoginScreenCardMNPText: LinkEntry = {
  name: 'sign-in.mnp.action',
  link: 'sign-in.mnp.title',
};

/** The remote settings and wordings that screens read, each under a name and with what holds without it. */
@Service()
export class CatalogConstants {
  /**
   * Both services must stay above the fields below, because initializers run in order and `number`
   * reads `this.catalog.settings` at once, not only when its signal is first read.
   */
  private readonly catalog = inject(CatalogService);
  private readonly wording = inject(WordingService);

  readonly operators = this.text(SettingKey.OPERATORS_CODE, OPERATOR_CODES);
  /**
   * A setting of 0 does not mean "no attempts": `number` takes it for a missing value and keeps
   * the last good count, or 5 at the start.
   */
  readonly loginAttempts = this.number(SettingKey.LOGIN_ATTEMPTS, 5);
  readonly loginBlockTime = this.number(SettingKey.LOGIN_BLOCK_TIME, 60);
  readonly rateAppOpeningsMaxAmount = this.number(SettingKey.RATE_APP_OPENINGS_MAX_AMOUNT, 20);
  readonly roamingSettingsAddons = this.text(SettingKey.CHECK_ROAMING_SERVICE);
  /**
   * The empty fallback makes this a plain string, while the setting above can be undefined and
   * needs a check before use.
   */
  readonly roamingInternetBarring = this.text(SettingKey.ROAMING_INTERNET_BARRING_CODES, '');
  readonly marketingCategoriesForPaymentBlocking = this.text(SettingKey.EXPENSES_BLOCK_PAYMENT_MC);
  readonly helloTVoiceActivationTime = this.milliseconds(SettingKey.TOP_UP_HELLO_TVOICE_ACTIVATION_TIME, 5);
  readonly topUpTechScreen = this.text(SettingKey.TOP_UP_TECH_SCREEN);
  readonly nuboSkinName = this.text(SettingKey.NUBO_SKIN_NAME);
  readonly nuboEmotionName = this.text(SettingKey.NUBO_EMOTION_NAME);
  /**
   * Given in seconds, read in milliseconds: 120 becomes 120,000. After a setting of 7 the signal
   * holds 7000, and a later blank brings back 120,000.
   */
  readonly eSimRefreshTime = this.milliseconds(SettingKey.E_SIM_REFRESH_TIME, 120);
  readonly newSaleNumberCaching = this.text(SettingKey.NEW_SALE_NUMBER_CACHING);
  /**
   * Stays a text so that a missing setting can count as "true"; `flag` would turn a missing one
   * into false.
   */
  readonly newSaleAvailability = this.text(SettingKey.NEW_SALE_AVAILABILITY, 'true');
  readonly mnpAvailability = this.text(SettingKey.MNP_AVAILABILITY, 'true');
  readonly newSaleTechnicalPersonalAccount = this.text(
    SettingKey.NEW_SALE_TECHNICAL_PERSONAL_ACCOUNT,
    Environment.technicalPersonalAccount,
  );
  readonly newSaleESimCost = this.text(SettingKey.NEW_SALE_ESIM_COST, '100');
  readonly eSimActivationAvailability = this.text(SettingKey.ESIM_AUTO_SET, 'true');
  readonly isShowDrawerWithNewCode = this.flag(SettingKey.NEW_NUMBER_OUT_APP_CODE_DRAWER);
  readonly isShowToggleForNewCode = this.flag(SettingKey.NEW_NUMBER_TOGGLE_CODE);
  /**
   * A list within one text. Splitting it and converting the parts to numbers is left to whoever
   * reads the signal.
   */
  readonly newSaleNumberPaymentTimer = this.text(SettingKey.NEW_SALE_PAYMENT_DELAY_TIMER_STEPS, '5,15,30');
  readonly widgetReworkShowTutorial = this.text(SettingKey.WIDGET_REWORK_SHOW_TUTORIAL, 'true');
  readonly isShowQuickAccessRTM = this.flag(SettingKey.QUICK_ACCESS_SERVICES_RTM);

  /**
   * Undefined until the wording is there, since `link` has no fallback; an entry that came without
   * this text gives an empty string.
   */
  readonly loginBlockMessage = this.link(LinkKey.LOGIN_BLOCK_MESSAGE);
  readonly amaDescription = this.link(LinkKey.AMA_DESCRIPTION);
  readonly limitDescription = this.link(LinkKey.LIMIT_DESCRIPTION);
  readonly oldVersionTitle = this.latest(LinkKey.VERSION_MODAL, 'name', 'update-app.title');
  readonly oldVersionDescription = this.latest(LinkKey.VERSION_MODAL, 'link', 'update-app.description');
  /**
   * Title and description are two fields of one wording, but each remembers its own last text. One
   * can therefore be remote while the other is still the translation key.
   */
  readonly techErrorScreenTitle = this.latest(LinkKey.TECH_SCREEN, 'name', 'tech-error.title');
  readonly techErrorScreenDescription = this.latest(LinkKey.TECH_SCREEN, 'link', 'tech-error.description');
  readonly errorMessageSearch = this.latest(NO_FOUND_NUMBERS, 'link', '');
  readonly roamingTLCCTitle = this.latest(LinkKey.ROAMING_CC_TL, 'name', '');
  readonly roamingTLCCDescription = this.latest(LinkKey.ROAMING_CC_TL, 'link', '');
  readonly roamingRule = this.latest(LinkKey.ROAMING_RULE, 'link', '');
  readonly roamingEmptySearch = this.latest(LinkKey.EMPTY_ROAMING, 'link', '');
  readonly availableServicesDescription = this.latest(LinkKey.AVAILABLE_SERVICES_TEXT, 'link', '');
  readonly personalAccountEmptySearch = this.name(LinkKey.NO_PERSONAL_ACCOUNT);
  readonly msisdnEmptySearch = this.name(LinkKey.NO_MSISDN);
  readonly emptyPersonalAccount = this.name(LinkKey.EMPTY_PA);
  readonly noPermissionsPersonalAccount = this.entry(LinkKey.NO_ACCESS_PA);
  readonly chatTechScreen = this.entry(LinkKey.CHAT_TECH_SCREEN);
  readonly chatFraudster = this.entry(LinkKey.CHAT_BULLY);
  readonly chatRateSuccess = this.entry(LinkKey.CHAT_RATE_SUCCESS);
  readonly noRoamingAddons = this.entry(LinkKey.NO_ROAMING_ADDONS);
  readonly noRoamingModeTitle = this.link(LinkKey.NO_ROAMING_MODE_TITLE);
  readonly noRoamingModeDescription = this.link(LinkKey.NO_ROAMING_MODE_DESCRIPTION);
  readonly noInternationalRoaming = this.link(LinkKey.NO_INTERNATIONAL_ROAMING);
  readonly tarnelloShops = this.link(LinkKey.TARNELLO_SHOPS);
  readonly dailyPlanInfo = this.link(LinkKey.DAILY_PLAN_INFO);
  readonly noAvailablePlans = this.name(LinkKey.NO_AVAILABLE_PLANS);
  readonly changePlanNotification = this.link(LinkKey.CHANGE_PLAN_NOTIFICATION);
  readonly bonusPromoCodeDetailsButton = this.link(LinkKey.BONUS_PROMOCODE_LINK);
  readonly countersPriorityTitle = this.name(LinkKey.COUNTERS_PRIORITY_TITLE);
  readonly logInByPUK = this.link(LinkKey.LOG_IN_BY_PUK);
  readonly topUpTechScreenModal = this.entry(LinkKey.TOP_UP_TECH_SCREEN_MODAL);
  readonly changeSessionModal = this.entry(LinkKey.MA_ERROR_400_401);
  readonly newNumberSelectionInfo = this.entry(LinkKey.NEW_NUMBER_SELECTION_INFO);
  readonly newNumberEmptyList = this.entry(LinkKey.NEW_NUMBER_EMPTY_LIST);
  readonly newNumberEmptyListNewCode = this.entry(LinkKey.NEW_NUMBER_OUT_APP_NEW_CODE_NOT_FOUND);
  readonly newNumberOrderInProgress = this.entry(LinkKey.NEW_NUMBER_ORDER_IN_PROGRESS);
  readonly newSaleEmailOtp = this.entry(LinkKey.NEW_SALE_EMAIL_OTP);
  readonly newSaleEmailDetails = this.entry(LinkKey.NEW_SALE_EMAIL_DETAILS);
  readonly newSaleESimSummaryDescription = this.entry(LinkKey.NEW_SALE_ESIM_SUMMARY_DESCRIPTION);
  readonly newCustomerMNPUrls = this.entry(LinkKey.NEW_CUSTOMER_LOGIN_MNP_URLS);
  /**
   * The fallback stands in for a missing entry as a whole. If the remote entry is there with an
   * empty `link`, the default link is not filled in.
   */
  readonly newCustomerLoginScreenCardText = this.entry(
    LinkKey.NEW_CUSTOMER_LOGIN_SCREEN_CARD_TEXT,
    defaultNewCustomerLoginScreenCardText,
  );
  readonly newCustomerLoginScreenCardMnpText = this.entry(
    LinkKey.NEW_CUSTOMER_LOGIN_SCREEN_MNP_TEXT,
    defaultNewCustomerLoginScreenCardMNPText,
  );
  readonly newCustomerLoginScreenCardContinueText = this.entry(
    LinkKey.NEW_CUSTOMER_LOGIN_SCREEN_CARD_TEXT_CONTINUE,
    defaultNewCustomerLoginScreenCardContinueText,
  );

  /**
   * The overloads spare callers with a fallback the check for undefined; keep them in step with
   * the implementation below.
   */
  private text(key: string): Signal<string | undefined>;
  private text(key: string, fallback: string): Signal<string>;
  private text(key: string, fallback?: string): Signal<string | undefined> {
    return computed(() => {
      // The settings are read inside `computed`, so the signal follows each replacement of the
      // whole record.
      const value = this.catalog.settings()[key];
      // Only a missing or empty setting gives way to the fallback. The numbers and the flag among
      // the built-in settings become texts, so false turns into "false" and is not replaced.
      return value === undefined || value === '' ? fallback : String(value);
    });
  }

  private flag(key: string): Signal<boolean> {
    // Compares strictly with one text, so a missing setting, other spellings and a boolean true
    // all count as off. `CatalogService.isFeatureAvailable` follows the same rule.
    return computed(() => this.catalog.settings()[key] === SettingValue.TRUE);
  }

  /** The setting counts seconds. */
  private milliseconds(key: string, seconds: number): Signal<number> {
    // `||` catches undefined, an empty text, 0 and NaN alike: "7" gives 7000, while "many" becomes
    // NaN and gives the default. A negative number passes through.
    return computed(() => (Number(this.catalog.settings()[key]) || seconds) * SECOND_MS);
  }

  /** Keeps the last good value when a later load brings none. */
  private number(key: string, initial: number): Signal<number> {
    // A linked signal hands its previous result to the computation, which `computed` cannot do. It
    // works only when read, so a value that comes and goes between two reads is not remembered.
    return linkedSignal<Settings, number>({
      source: this.catalog.settings,
      // With "3" and then an empty text, `Number` gives 0 and the previous 3 stays. `initial`
      // matters only until a usable number has been computed.
      computation: (settings, previous) => Number(settings[key]) || (previous?.value ?? initial),
    }).asReadonly();
  }

  private entry(key: string): Signal<LinkEntry | undefined>;
  private entry(key: string, fallback: LinkEntry): Signal<LinkEntry>;
  private entry(key: string, fallback?: LinkEntry): Signal<LinkEntry | undefined> {
    // `??` replaces only an absent entry; one whose texts are both empty still counts as found.
    return computed(() => this.wording.find(key) ?? fallback);
  }

  private name(key: string): Signal<string | undefined> {
    return computed(() => this.wording.find(key)?.name);
  }

  private link(key: string): Signal<string | undefined> {
    return computed(() => this.wording.find(key)?.link);
  }

  /** Keeps the last text when a later load brings none. */
  private latest(key: string, field: keyof LinkEntry, initial: string): Signal<string> {
    return linkedSignal<string | undefined, string>({
      // Picks a single field, so an entry with only one text filled updates that text and leaves
      // the remembered other one alone.
      source: () => this.wording.find(key)?.[field],
      // `||` treats an empty text like a missing one. As `previous` is unset on the first run,
      // `initial` holds until a text has been seen.
      computation: (text, previous) => text || (previous?.value ?? initial),
    }).asReadonly();
  }
}
