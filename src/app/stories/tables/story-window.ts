import { StoryTemplateItem } from './story';

/** What the player draws of a step. */
export enum StoryWindowTemplateType {
  IMAGE = 'image',
  TITLE = 'title',
  SUBTITLE = 'subtitle',
  BUTTON = 'button',
}

export interface StoryWindowTemplateItem {
  readonly name: StoryWindowTemplateType;
  /** The address of a picture, the caption of a button, or a text that may hold markup. */
  readonly value: string;
  /** The colour behind a text. */
  readonly backgroundColor?: string;
  /** The text points at the quiz below it. */
  readonly isArrow?: boolean;
  readonly isArrowMargin?: boolean;
}

/** CSS backgrounds: the picture, where a story has one, stands in place of the gradient. */
export interface StoryBackgroundSettings {
  readonly background: string;
  readonly customBackground: string | null;
}

export interface StoryWindowData {
  readonly title: string;
  readonly template: readonly StoryWindowTemplateItem[];
  readonly isQuizTemplate: boolean;
  readonly backgroundSettings: StoryBackgroundSettings;
  /** The index of the step, from 0. */
  readonly stepIndex: number;
  readonly stepsLength: number;
  readonly isLiked: boolean;
  readonly shareFlag: boolean;
  readonly campaignIdRtm?: string;
}

/** The quiz of the current step; without one there is no `templateItem`. */
export interface QuizData {
  readonly templateItem?: StoryTemplateItem;
  readonly isComplete: boolean;
  readonly answerIndex?: number;
  /** The index of the step, from 0. */
  readonly stepIndex: number;
  readonly firebaseKey: string;
  readonly storyId: string;
  readonly campaignIdRtm?: string;
}

/** Commands for the bar of segments. */
export enum StoryPlayback {
  START = 'start',
  PAUSE = 'pause',
  PLAY = 'play',
  FINISH = 'finish',
}

export interface StoryPlaybackCommand {
  readonly action: StoryPlayback;
  /** Which segment starts. */
  readonly stepIndex?: number;
}

/** Ids of elements on which a tap does not lead to the next step. */
export enum StoryClickTarget {
  CLOSE = 'close-story',
  CLOSE_SVG = 'svg-icon',
  CTA_BUTTON = 'story-button',
  QUIZ_ANSWER = 'quizAnswer',
  LIKE_BUTTON = 'like-button',
}

/** Parts of the items' names, to find an item by its role: "button" finds all three kinds of button. */
export enum StoryBlockType {
  BUTTONS = 'button',
  QUIZ = 'quiz',
}
