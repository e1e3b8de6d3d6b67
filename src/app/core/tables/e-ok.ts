/** The diagnostics of a number: what is checked, and what was found. */
export const EOkStatus = { OK: 0, ERROR: 1, FAILED: 2 } as const;
export type EOkStatus = (typeof EOkStatus)[keyof typeof EOkStatus];

/** What all checks together have come to. */
export const EOkState = { PENDING: 0, ERROR: 1, OK: 2 } as const;
export type EOkState = (typeof EOkState)[keyof typeof EOkState];

/** Titles of the home page while it checks the number; translation keys. */
export enum EOkTitleKey {
  GREETINGS = 'z-ez.greetings',
  CHECK_IN_PROGRESS = 'z-ez.check.in-progress',
  FOUND_AN_ISSUE = 'z-ez.check.found-a-problem',
  ACCOUNT_IS_FINE = 'z-ez.check.no-problems',
}

/** Milliseconds. */
export enum EOkDelay {
  WITHOUT_DELAY = 0,
  TITLE_CHANGES_DELAY = 200,
  DELAY_BEFORE_CHECK_STATE = 1500,
  DELAY_BEFORE_SET_NAME = 3000,
  DEFAULT_DELAY_BEFORE_CHANGE_STATE = 7000,
}

/** The barrings that the diagnostics know how to lift or to explain. */
export const BarringKey = {
  FULL_BLOCK: 'fullBlock',
  GRACE_CODE: 'graceCode',
  POST_GRACE_CODE: 'postGraceCode',
  LOW_BALANCE: 'lowBalance',
  NOT_PAID_BILL: 'notPaidBill',
  SIM_LOST: 'simLost',
  IVR_BLOCK: 'ivrBlock',
  USER_BLOCK_SELF: 'userBlockSelf',
} as const;
export type BarringKey = (typeof BarringKey)[keyof typeof BarringKey];

/** Which page explains an issue, as the analytics tell them apart. */
export const EOkDetailEvent = { ULTRA: 0, BONUSES: 1, ROAMING_DRAVO: 2, ROAMING_WEEK_TALK: 3 } as const;
export type EOkDetailEvent = (typeof EOkDetailEvent)[keyof typeof EOkDetailEvent];

/** What the buttons of a card that waits for an operation do. */
export const CardAction = { INIT: 0, CANCEL: 1, ACTIVATE: 2, REFRESH: 3 } as const;
export type CardAction = (typeof CardAction)[keyof typeof CardAction];

export enum EOkCategory {
  SERVICES = 'services',
  PPM = 'voice',
  BLOCKING = 'barrings',
  INTERNET = 'internet',
  BONUSES = 'bonuses',
  ROAMING = 'roaming',
}

/** What the button of an issue does. */
export enum EOkAction {
  ADD_SERVICE = 'service_activation',
  REDIRECT = 'redirect',
  TOP_UP = 'top_up',
  REMOVE_BARRING = 'remove_barring',
  OK = 'ok',
  PPM_ACTIVATION = 'ppm_activation',
}

/** Something that needs the subscriber's attention. Title and description may hold markup. */
export interface EOkIssue {
  /** An issue that was dealt with is known by it until `validFor`. */
  readonly title: string;
  readonly description?: string;
  readonly icon?: string;
  readonly action?: EOkAction | '';
  /** Translation keys; without one there is no such button. */
  readonly actionButtonText?: string;
  readonly cancelButtonText?: string;
  readonly topUpAmount?: number | string;
  /** What its button says that the package costs. */
  readonly price?: number;
  /** Until when an issue that was dealt with stays away; without it, it may come back at once. */
  readonly validFor?: string;
  /** The key by which an issue is replaced and removed. */
  readonly issueID?: string;
  /** The page that explains the issue. */
  readonly url?: string;
  /** The add-on that the issue is about is the active one with this counter. */
  readonly counterCode?: string;
  /** The add-on that the issue is about. The diagnostics only hand it on. */
  readonly addon?: unknown;
  readonly firebaseDetail?: EOkDetailEvent;
  /** The issue was planned for a day. Once dealt with, it is not planned again. */
  readonly isScheduled?: boolean;
  /** The barring that the issue is about. */
  readonly serviceCode?: string;
  readonly barringKey?: string;
}

/** One check with its open issues. */
export interface EOkCheck {
  /** Translation key. */
  readonly title: string;
  /** Null before anything was found. */
  readonly status: EOkStatus | null;
  readonly icon: string;
  readonly categoryID: EOkCategory;
  readonly items: readonly EOkIssue[];
  /** Lower ones are shown first. */
  readonly priority: number;
  readonly isIncludeIssue?: boolean;
}

export interface EOkStateValue {
  readonly state: EOkState;
  /** The checks still run, or have found something: the page is dark red then. */
  readonly isIssueState: boolean;
}

/** A title for the home page, some milliseconds from now; an empty text stands for the subscriber's name. */
export interface EOkTitleRequest {
  readonly text: string;
  readonly delay: number;
}

/** The one card of the home page that says what to do next. Without content there is none. */
export interface EOkDashboardCard {
  readonly issueID?: string;
  /** Markup. */
  readonly content?: string;
  readonly buttonText?: string;
  readonly secondaryButtonText?: string;
  /** What its button tops up; without it the button of a package card activates the package. */
  readonly cost?: number | null;
  /** What its button says that the package costs. */
  readonly price?: number;
  readonly isButtonDisabled?: boolean;
  /** It is about the monthly package. */
  readonly isPPM?: boolean;
  /** Its button loads the home page again. */
  readonly isRefresh?: boolean;
  readonly barringKey?: string;
  /** What the primary button does on the card that reconnects the package. */
  readonly additionalPPMAction?: CardAction;
}

export const EMPTY_DASHBOARD_CARD: EOkDashboardCard = {
  issueID: '',
  content: '',
  buttonText: '',
  cost: null,
  isButtonDisabled: false,
  isPPM: false,
};

/** An issue that an add-on is expected to have from some day on. */
export interface ScheduledIssue {
  /** The id of the add-on. */
  readonly id: string;
  readonly startAt: string;
}

/** The checks, to be copied with what was found. */
export const EOK_CATEGORY_TARIFF = check(EOkCategory.PPM, 'tariff', 'plans', 1);
export const EOK_CATEGORY_INTERNET = check(EOkCategory.INTERNET, 'internet', 'data', 2);
export const EOK_CATEGORY_SERVICES = check(EOkCategory.SERVICES, 'services', 'services', 3);
export const EOK_CATEGORY_BONUSES = check(EOkCategory.BONUSES, 'bonuses', 'bonus', 5);
export const EOK_CATEGORY_PHONE = check(EOkCategory.BLOCKING, 'phone', 'block', 6);

function check(categoryID: EOkCategory, name: string, icon: string, priority: number): EOkCheck {
  return {
    title: `z-ez.categories.${name}`,
    status: EOkStatus.ERROR,
    icon,
    categoryID,
    items: [],
    priority,
  };
}
