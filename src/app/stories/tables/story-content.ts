/** How a quiz with a reward ended. */
export enum QuizResult {
  SKIPPED,
  SUCCESS,
  FAILED,
}
