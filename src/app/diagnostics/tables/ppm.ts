/** The states of the monthly package that the app tells apart; each is also the key of its wording. */
export const PpmIssueId = {
  GBA_AVAILABLE: 'Tarnello_Voice_Pack_GBA',
  PPM_AVAILABLE: 'Tarnello_Voice_Pack_Refresh',
  NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_1_DAY: 'Tarnello_Voice_Top_Up_PPM1',
  NEED_TOP_UP_BEFORE_AUTO_ACTIVATION_2_DAYS: 'Tarnello_Voice_Top_Up_PPM2',
  PPM_ACTIVATION_AVAILABLE: 'Tarnello_Voice_MonthCounter_ppm',
  NEED_TOP_UP_BEFORE_MANUAL_ACTIVATION: 'Tarnello_Voice_MonthCounterTopUp_ppm',
  MANUAL_ACTIVATION_IS_NOT_AVAILABLE: 'Tarnello_Voice_MonthCounterNoPackage_ppm',
} as const;
export type PpmIssueId = (typeof PpmIssueId)[keyof typeof PpmIssueId];

/** What the subscriber can do about the state of the package. */
export const PpmAction = { TOP_UP: 'topUp', REACTIVATE: 'add', OK: 'ok' } as const;
export type PpmAction = (typeof PpmAction)[keyof typeof PpmAction];

/** How the monthly package of a number stands. Texts may hold markup. */
export interface PpmInfo {
  readonly id: PpmIssueId | null;
  readonly action: PpmAction | null;
  readonly title: string | null;
  readonly message: string | null;
  /** That the package is active, while `message` already asks for money for the next one. */
  readonly additionalMessage: string | null;
  /** Hryvnias to top up. */
  readonly cost: string | null;
  /** Nothing is wrong: the package, or a year of service, is in force and paid for. */
  readonly isActive: boolean | null;
  /** The package ends within three days. */
  readonly isFewDaysBeforeExpiration: boolean | null;
}
