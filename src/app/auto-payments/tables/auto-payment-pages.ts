/*
 * Holds the fixed descriptions of the drawer's steps and of its confirmation pages, as two tables
 * looked up by enum value. A step of the first table says how the drawer treats it; for a
 * `CONFIRMATION`, `confirmationPage` names the kind, which is the key into the second table. An
 * entry there holds no texts of its own, just the `link` to the wording, and
 * `ShownConfirmationPage` is the same entry with texts and costs added. Both tables are records
 * over the whole enum, so a new step or kind does not compile until it has an entry.
 */
import { ConfirmationCost } from '../../core/tables/confirmation-step';
import { LinkKey } from '../../core/tables/link-key';
import {
  AutoPaymentDrawerStep as Step,
  AutoPaymentDrawerTitle,
  AutoPaymentModalType as Kind,
} from '../../payments/tables/auto-payment';

/** One page in the stack of the wizard's drawer. */
export interface AutoPaymentDrawerPage {
  /**
   * Repeats the key of the table, so that an entry taken out of it still tells which step it is.
   */
  readonly page: Step;
  /** The back button can return to this page. */
  readonly includeInQueue: boolean;
  /** A translation key. */
  readonly title?: AutoPaymentDrawerTitle;
  /** What a `CONFIRMATION` asks or tells. */
  readonly confirmationPage?: Kind;
}

/**
 * Named `title` so that the entries below can use the shorthand property; the six steps with a
 * heading share this one.
 */
const title = AutoPaymentDrawerTitle.SETTINGS;

/**
 * Back leads to the three selection and settings steps only; card, date, `CONFIRMATION_PPM`,
 * `EMPTY` and `CONFIRMATION` are passed over. The `CONFIRMATION` entry has no `confirmationPage`,
 * as one constant serves all kinds. The fields are readonly, so the kind belongs on a copy, not on
 * the shared entry.
 */
export const AutoPaymentDrawerPages: Readonly<Record<Step, AutoPaymentDrawerPage>> = {
  [Step.EMPTY]: { page: Step.EMPTY, includeInQueue: false },
  [Step.CONFIRMATION]: { page: Step.CONFIRMATION, includeInQueue: false },
  [Step.NUMBER_SELECTION]: { page: Step.NUMBER_SELECTION, includeInQueue: true, title },
  [Step.AMOUNT_TYPE_SELECTION]: { page: Step.AMOUNT_TYPE_SELECTION, includeInQueue: true, title },
  [Step.SETTINGS]: { page: Step.SETTINGS, includeInQueue: true, title },
  [Step.NEW_PAYMENT_CARD]: { page: Step.NEW_PAYMENT_CARD, includeInQueue: false, title },
  [Step.DATE_SELECTION]: { page: Step.DATE_SELECTION, includeInQueue: false, title },
  [Step.CONFIRMATION_PPM]: { page: Step.CONFIRMATION_PPM, includeInQueue: false, title },
};

/** A confirmation page. Button texts are translation keys; without one there is no such button. */
export interface AutoPaymentConfirmationPage {
  /**
   * Same value as the key in `AutoPaymentConfirmationPages`; the two have to be changed together,
   * as the compiler accepts any other kind here.
   */
  readonly page: Kind;
  /**
   * A plain string, so a misspelt icon name is not noticed at compile time.
   */
  readonly icon: string;
  /** Key of the wording that holds title and description. */
  readonly link: string;
  /**
   * Missing for `RULES_LIMIT_DIRECT_DEBIT` alone, which leaves that page with a single button.
   */
  readonly confirmButtonText?: string;
  /**
   * Optional by type, though each entry below sets it. Its meaning differs by kind:
   * `buttons.cancel` for a deletion, `buttons.complete-setup` for a limit of rules,
   * `buttons.another-rule-payment` for the wallet's page.
   */
  readonly cancelButtonText?: string;
}

/** A confirmation page with its texts, both of which are markup. */
export interface ShownConfirmationPage extends AutoPaymentConfirmationPage {
  /**
   * As this is markup, plain text from elsewhere has to be escaped before it is put here.
   */
  readonly title: string;
  readonly description: string;
  /**
   * Required, so a page without costs needs an empty list.
   */
  readonly costs: readonly ConfirmationCost[];
}

/**
 * Kinds can share icon and buttons and differ in `link` alone, as `PPD` and `GBA` do, so the kind
 * and not the button text tells pages apart.
 */
export const AutoPaymentConfirmationPages: Readonly<Record<Kind, AutoPaymentConfirmationPage>> = {
  [Kind.ACTIVATE]: {
    page: Kind.ACTIVATE,
    icon: 'check_hi_light',
    link: LinkKey.AUTO_PAYMENT_TOP_UP_SUCCESS,
    confirmButtonText: 'buttons.activate-auto-payment',
    cancelButtonText: 'buttons.to-main',
  },
  [Kind.PPD]: {
    page: Kind.PPD,
    icon: 'info_hi_light',
    link: LinkKey.AUTO_PAYMENT_TARIFF_PPD,
    confirmButtonText: 'buttons.choose-other-rule',
    cancelButtonText: 'buttons.to-main',
  },
  [Kind.GBA]: {
    page: Kind.GBA,
    icon: 'info_hi_light',
    link: LinkKey.AUTO_PAYMENT_TARIFF_GBA,
    confirmButtonText: 'buttons.choose-other-rule',
    cancelButtonText: 'buttons.to-main',
  },
  [Kind.RULES_LIMIT_DIRECT_DEBIT]: {
    page: Kind.RULES_LIMIT_DIRECT_DEBIT,
    icon: 'info_hi_light',
    link: LinkKey.AUTO_PAYMENT_RULES_LIMIT_DIRECT_DEBIT,
    cancelButtonText: 'buttons.complete-setup',
  },
  [Kind.RULES_LIMIT_REGULAR_FIXED]: {
    page: Kind.RULES_LIMIT_REGULAR_FIXED,
    icon: 'info_hi_light',
    link: LinkKey.AUTO_PAYMENT_RULES_LIMIT_REGULAR_FIXED,
    confirmButtonText: 'buttons.choose-other-rule',
    cancelButtonText: 'buttons.complete-setup',
  },
  [Kind.RULES_LIMIT_REGULAR_RATE_PLAN]: {
    page: Kind.RULES_LIMIT_REGULAR_RATE_PLAN,
    icon: 'info_hi_light',
    link: LinkKey.AUTO_PAYMENT_RULES_LIMIT_REGULAR_RATE_PLAN,
    confirmButtonText: 'buttons.choose-other-rule',
    cancelButtonText: 'buttons.complete-setup',
  },
  [Kind.RULES_LIMIT_MA_PHONE_NUMBER]: {
    page: Kind.RULES_LIMIT_MA_PHONE_NUMBER,
    icon: 'info_hi_light',
    link: LinkKey.AUTO_PAYMENT_RULES_LIMIT_MA_PHONE_NUMBER,
    confirmButtonText: 'buttons.choose-other-rule',
    cancelButtonText: 'buttons.complete-setup',
  },
  [Kind.NEW_PAYMENT_CARD]: {
    page: Kind.NEW_PAYMENT_CARD,
    icon: 'info_hi_light',
    link: LinkKey.AUTO_PAYMENT_NEW_CARD,
    confirmButtonText: 'buttons.ok',
    cancelButtonText: 'buttons.cancel',
  },
  [Kind.ORDER_ACCEPTED]: {
    page: Kind.ORDER_ACCEPTED,
    icon: 'check_hi_light',
    link: LinkKey.AUTO_PAYMENT_REQUEST_ACCEPTED,
    confirmButtonText: 'buttons.refresh',
    cancelButtonText: 'buttons.to-main',
  },
  [Kind.DELETE_ALL]: {
    page: Kind.DELETE_ALL,
    icon: 'question_hi_light',
    link: LinkKey.AUTO_PAYMENT_DELETE_ALL_RULES,
    confirmButtonText: 'buttons.ok',
    cancelButtonText: 'buttons.cancel',
  },
  [Kind.DELETE_ONE]: {
    page: Kind.DELETE_ONE,
    icon: 'question_hi_light',
    link: LinkKey.AUTO_PAYMENT_DELETE_RULE,
    confirmButtonText: 'buttons.ok',
    cancelButtonText: 'buttons.cancel',
  },
  [Kind.INFO_G_PAY_APPLE_PAY]: {
    page: Kind.INFO_G_PAY_APPLE_PAY,
    icon: 'info_hi_dark',
    link: LinkKey.AUTO_PAYMENT_APP_G_PAY_RULES,
    confirmButtonText: 'buttons.yes',
    cancelButtonText: 'buttons.another-rule-payment',
  },
  [Kind.AUTO_PAYMENT_NOT_SAVED]: {
    page: Kind.AUTO_PAYMENT_NOT_SAVED,
    icon: 'warning_hi_dark',
    link: LinkKey.AUTO_PAYMENT_NOT_SAVED,
    confirmButtonText: 'buttons.retry',
    cancelButtonText: 'buttons.to-main',
  },
  [Kind.PPM_ONE_DAY_BEFORE]: {
    page: Kind.PPM_ONE_DAY_BEFORE,
    icon: 'check_hi_light',
    link: LinkKey.AUTO_PAYMENT_PPM_ONE_DAY_BEFORE,
    confirmButtonText: 'buttons.top-up',
    cancelButtonText: 'buttons.to-main',
  },
};
