/** The diagnostics of a number: what is checked, and what was found. */
export const EOkStatus = { OK: 0, ERROR: 1, FAILED: 2 } as const;
export type EOkStatus = (typeof EOkStatus)[keyof typeof EOkStatus];

export const EOkCategory = {
  SERVICES: 'services',
  PPM: 'voice',
  BLOCKING: 'barrings',
  INTERNET: 'internet',
  BONUSES: 'bonuses',
  ROAMING: 'roaming',
} as const;
export type EOkCategory = (typeof EOkCategory)[keyof typeof EOkCategory];

/** What the button of an issue does. */
export const EOkAction = {
  ADD_SERVICE: 'service_activation',
  REDIRECT: 'redirect',
  TOP_UP: 'top_up',
  REMOVE_BARRING: 'remove_barring',
  OK: 'ok',
  PPM_ACTIVATION: 'ppm_activation',
} as const;
export type EOkAction = (typeof EOkAction)[keyof typeof EOkAction];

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

export const EOK_CATEGORY_INTERNET: EOkCheck = {
  title: 'z-ez.categories.internet',
  status: EOkStatus.ERROR,
  icon: 'data',
  categoryID: EOkCategory.INTERNET,
  items: [],
  priority: 2,
};
