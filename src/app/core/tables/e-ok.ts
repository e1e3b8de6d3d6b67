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
}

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
  readonly title: string;
  readonly description?: string;
  readonly icon?: string;
  readonly action?: EOkAction | '';
  readonly actionButtonText?: string;
  /** Until when an issue that was dealt with stays away. */
  readonly validFor?: string;
  /** By this an issue is replaced and removed. */
  readonly issueID?: string;
}

/** One check with its open issues. */
export interface EOkCheck {
  /** Translation key. */
  readonly title: string;
  readonly status: EOkStatus | null;
  readonly icon: string;
  readonly categoryID: EOkCategory;
  readonly items: readonly EOkIssue[];
  /** Lower ones are shown first. */
  readonly priority: number;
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

export const EOK_CATEGORY_INTERNET: EOkCheck = {
  title: 'z-ez.categories.internet',
  status: EOkStatus.ERROR,
  icon: 'data',
  categoryID: EOkCategory.INTERNET,
  items: [],
  priority: 2,
};
