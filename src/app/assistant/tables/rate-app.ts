/** The owner's answers about the app, by the names that the operator uses. */
export enum RateAppAnswer {
  /** The owner wants to rate the app in the store. */
  LIKE = 'LIKE',
  DISLIKE = 'DISLIKE',
  /** The owner does not want to be asked again. */
  NEVERASK = 'NEVERASK',
  /** What the owner does not like about the app, in words. */
  DESCRIPTION = 'DESCRIPTION',
}

/** Keys of the phone's storage. Each follows the number of the owner and a dot. */
export enum RateAppStorageKey {
  APP_OPENINGS_AMOUNT = 'appOpeningsAmount',
  NEVER_ASK_STATE = 'neverAsk',
}

export interface RateAppEntry {
  readonly name: RateAppAnswer;
  /** Null stands for the time of the answer. */
  readonly value: string | null;
}
