import { RtmOffer } from '../../core/tables/offers';
import { CompletedQuiz, StoryStep } from '../tables/story';
import { QuizResult } from '../tables/story-content';

/** The result of a story's quizzes. `needed` is how many right answers win the gift. */
export function resultOf(answers: readonly CompletedQuiz[], needed: number): QuizResult {
  if (answers.length < needed) return QuizResult.SKIPPED;
  return countCorrect(answers) < needed ? QuizResult.FAILED : QuizResult.SUCCESS;
}

export function countCorrect(answers: readonly CompletedQuiz[]): number {
  return answers.filter(({ isCorrect }) => isCorrect).length;
}

/** Whether nothing can be won any more: the gift was taken, or all is answered and it was not won. */
export function isPlayed(steps: readonly StoryStep[], answers: readonly CompletedQuiz[]): boolean {
  const place = steps.findIndex(({ template }) => template.some(({ isReward }) => isReward));
  if (answers.some(({ stepId, isCorrect }) => stepId === place && isCorrect)) return true;
  const isAnswered = ({ template }: StoryStep, index: number) =>
    !template.some((item) => item.answers.length && !item.isReward) ||
    answers.some(({ stepId }) => stepId === index);
  const gift = steps[place]?.template.find(({ isReward }) => isReward);
  const isWon = !!gift && resultOf(answers, gift.totalCorrectAnswers) === QuizResult.SUCCESS;
  return steps.every(isAnswered) && !isWon;
}

/** Changes the offer so that its card says that the gift was taken, and has no button. */
export function asTaken({ promotion }: RtmOffer): RtmOffer {
  const { characteristic } = promotion;
  const thanks = { textGift: characteristic['offerAgreeText'], offerAgreeButton: '' };
  return { promotion: { ...promotion, characteristic: { ...characteristic, ...thanks } } };
}
