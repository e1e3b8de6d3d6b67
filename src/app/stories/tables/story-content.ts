/** How a quiz with a reward ended. */
export enum QuizResult {
  SKIPPED,
  SUCCESS,
  FAILED,
}

export enum StoryCardSize {
  MEDIUM = 'rk-medium',
  DEFAULT = 'rk-default',
  LARGE = 'rk-large',
}
