/** What one item of a step is. */
export const StoryItemType = {
  IMAGE: 'image',
  BOLD_TEXT: 'bold-text',
  TEXT: 'text',
  /** A button that leads to a page of the app or to an address outside. */
  BUTTON: 'button',
  USSD_BUTTON: 'ussd-button',
  MARKET_BUTTON: 'market-button',
  /** A poll, a quiz with one answer, or the reward that ends a quiz. */
  QUIZ: 'quiz',
  QUIZ_WITH_ONE_ANSWER: 'quiz-with-one-answer',
  QUIZ_WITH_MULTI_ANSWER: 'quiz-with-multi-answer',
} as const;
export type StoryItemType = (typeof StoryItemType)[keyof typeof StoryItemType];

/** A short sequence of steps that the operator tells on the whole screen. */
export interface Story {
  readonly id: string;
  readonly name: string;
  /** Address of the picture on its card. */
  readonly icon: string;
  /** Stories with a higher priority come first. */
  readonly priority: number;
  readonly steps: readonly StoryStep[];
  /** Whether the signed-in owner has read the story. The next field is the owner's, too. */
  isRead: boolean;
  isLiked: boolean;
  /** The colours of the gradient, joined by commas; empty if there is none. */
  readonly background: string;
  /** Address of a picture behind the whole story. */
  readonly customBackground: string;
  /** Always empty: the statistic has no code for a story's links and quizzes. */
  readonly firebaseKey: string;
  readonly shareFlag: boolean;
  readonly shareName: string;
  readonly shareDescription: string;
  readonly shareLink: string;
  /** The story ends with a reward of a campaign. */
  readonly allowRtm: boolean;
  readonly campaignIdRtm: string;
}

export interface StoryStep {
  /** The position of the step, from 1. */
  readonly step: number;
  readonly template: readonly StoryTemplateItem[];
  /** The owner has answered the quiz of this step. */
  isComplete: boolean;
  /** The index of that answer. */
  answerIndex?: number;
}

export interface StoryTemplateItem {
  /** Missing for an item that this app cannot show. */
  readonly name?: StoryItemType;
  /** The text, which may hold markup, or the address of the picture. */
  readonly value: string;
  /** Whether the link leads to a page of the app. */
  readonly isAppPage: boolean;
  readonly url: string;
  /** An arrow leads from the texts to the quiz. */
  readonly isArrow: boolean;
  readonly appID: { readonly iOS: string; readonly android: string };
  readonly answers: readonly QuizAnswer[];
  /** The colour behind the text; empty if there is none. */
  readonly backgroundColor: string;
  /** What a quiz says at its end if the answer has no text of its own. */
  readonly answerText: { readonly title: string; readonly text: string };
  readonly isReward: boolean;
  /** The question has no right answer. */
  readonly isPoll: boolean;
  readonly ussd: string;
  /** How many right answers all quizzes of the story have up to here. */
  readonly totalCorrectAnswers: number;
}

export interface QuizAnswer {
  readonly text: string;
  readonly answerTextHeader: string;
  readonly answerTextBody: string;
  readonly isCorrect: boolean;
}

/** An answer that the owner has given. */
export interface CompletedQuiz {
  readonly storyId: string;
  /** The index of the step, from 0. */
  readonly stepId: number;
  readonly answerIndex: number;
  readonly isCorrect: boolean;
}

export interface StoryOwnerKeys {
  /** The owner's number. */
  readonly session: string;
  /** Ids of stories. */
  readonly keys: readonly string[];
}

export interface StoryOwnerQuizzes {
  readonly session: string;
  readonly quizzes: readonly CompletedQuiz[];
}
