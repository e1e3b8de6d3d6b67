/** How a quiz with a reward has ended. */
export enum QuizResult {
  SKIPPED,
  SUCCESS,
  FAILED,
}
