/** What somebody says of the app, by the names under which the operator notes it. */
export enum RateAppAnswer {
  /** He wants to rate it in the store. */
  LIKE = 'LIKE',
  DISLIKE = 'DISLIKE',
  /** He does not want to be asked again. */
  NEVERASK = 'NEVERASK',
  /** Why he does not like it, in words. */
  DESCRIPTION = 'DESCRIPTION',
}

/** Kept on the phone, each after the number of the owner and a dot. */
export enum RateAppStorageKey {
  APP_OPENINGS_AMOUNT = 'appOpeningsAmount',
  NEVER_ASK_STATE = 'neverAsk',
}

export interface RateAppEntry {
  readonly name: RateAppAnswer;
  /** Null stands for the time of the answer. */
  readonly value: string | null;
}
