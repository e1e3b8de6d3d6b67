/** What one item of a step is. */
export const StoryItemType = {
  IMAGE: 'image',
  BOLD_TEXT: 'bold-text',
  TEXT: 'text',
  /** Leads to a page of the app or to an address outside. */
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
  /** The higher, the earlier. */
  readonly priority: number;
  readonly steps: readonly StoryStep[];
  /** Of the signed-in owner, as the next two. */
  isRead: boolean;
  isLiked: boolean;
  /** The stops of its gradient, joined by commas; empty without one. */
  readonly background: string;
  /** Address of a picture behind the whole story. */
  readonly customBackground: string;
  /** Always empty: the statistic has no code for a story's links and quizzes. */
  readonly firebaseKey: string;
  readonly shareFlag: boolean;
  readonly shareName: string;
  readonly shareDescription: string;
  readonly shareLink: string;
  /** Ends in the reward of a campaign. */
  readonly allowRtm: boolean;
  readonly campaignIdRtm: string;
}

export interface StoryStep {
  /** Its place, from 1. */
  readonly step: number;
  readonly template: readonly StoryTemplateItem[];
  /** The owner has answered its quiz. */
  isComplete: boolean;
  /** With this answer. */
  answerIndex?: number;
}

export interface StoryTemplateItem {
  /** Missing for an item that this app cannot show. */
  readonly name?: StoryItemType;
  /** The text, which may hold markup, or the address of the picture. */
  readonly value: string;
  /** The link opens inside the app. */
  readonly isAppPage: boolean;
  readonly url: string;
  /** An arrow leads from the texts to the quiz. */
  readonly isArrow: boolean;
  readonly appID: { readonly iOS: string; readonly android: string };
  readonly answers: readonly QuizAnswer[];
  /** Behind the text; empty without one. */
  readonly backgroundColor: string;
  /** What a quiz says when it is done and the answer has no words of its own. */
  readonly answerText: { readonly title: string; readonly text: string };
  readonly isReward: boolean;
  /** No answer is the correct one. */
  readonly isPoll: boolean;
  readonly ussd: string;
  /** Of all quizzes of the story up to here. */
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
  /** The place of the step, from 0. */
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
