import { CompletedQuiz, StoryStep } from '../tables/story';
import { QuizResult } from '../tables/story-content';

/** How the answers to the quizzes of a story turned out, of which so many must be right. */
export function resultOf(answers: readonly CompletedQuiz[], needed: number): QuizResult {
  if (answers.length < needed) return QuizResult.SKIPPED;
  return countCorrect(answers) < needed ? QuizResult.FAILED : QuizResult.SUCCESS;
}

export function countCorrect(answers: readonly CompletedQuiz[]): number {
  return answers.filter(({ isCorrect }) => isCorrect).length;
}

/** The gift of a story was won, but not taken yet: taking it answers its step. */
export function isGiftWaiting(steps: readonly StoryStep[], answers: readonly CompletedQuiz[]): boolean {
  const gifts = steps.map(({ template }) => template.find(({ isReward }) => isReward));
  const place = gifts.findIndex(Boolean);
  const isTaken = answers.some(({ stepId, isCorrect }) => stepId === place && isCorrect);
  const needed = gifts[place]?.totalCorrectAnswers;
  return needed !== undefined && !isTaken && resultOf(answers, needed) === QuizResult.SUCCESS;
}
