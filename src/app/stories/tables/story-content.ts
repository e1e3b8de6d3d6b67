/** What one item of a story's step is. */
export enum StoryItemType {
  IMAGE = 'image',
  BOLD_TEXT = 'bold-text',
  TEXT = 'text',
  BUTTON = 'button',
  USSD_BUTTON = 'ussd-button',
  MARKET_BUTTON = 'market-button',
  /** A poll or a quiz with one right answer; without any text of its own it is the reward of the quizzes before it. */
  QUIZ = 'quiz',
  QUIZ_WITH_ONE_ANSWER = 'quiz-with-one-answer',
  QUIZ_WITH_MULTI_ANSWER = 'quiz-with-multi-answer',
}

/** How the operator's content names the items. */
export enum StoryContentType {
  BOLD_TEXT = 'text-bold',
  TEXT = 'text',
  IMAGE = 'image-link',
  BUTTON = 'button-link',
  QUIZ = 'quiz',
  USSD_BUTTON = 'button-ussd',
  MARKET_BUTTON = 'button-market',
}

/** Parts of the items' names, by which the item with a role is found: "button" finds all three kinds of button. */
export enum StoryBlockType {
  TEXT = 'text',
  BUTTONS = 'button',
  QUIZ = 'quiz',
}

/** From which version of the app on a story is meant; the content brings it, nobody asks for it yet. */
export enum StoryVersionOperator {
  GREATER = 'greater',
  LOWER = 'lower',
  EQUAL = 'equal',
}

/** How a quiz with a reward ended. */
export enum QuizResult {
  SKIPPED,
  SUCCESS,
  FAILED,
}

/** What the phone remembers of the stories for each owner; it outlives a logout. */
export enum StoryStorageKey {
  READ_STORIES_KEYS = 'read_stories_keys',
  COMPLETED_QUIZZES = 'completed_quizzes_keys',
  LIKED_STORIES_KEYS = 'liked_stories_keys',
}

export enum StoryCardSize {
  MEDIUM = 'rk-medium',
  DEFAULT = 'rk-default',
  LARGE = 'rk-large',
}
