/*
 * Derives from a story and a step index what others need: the data to draw, the data of the quiz,
 * the step type for the analytics and the pictures to load. The player calls these functions
 * whenever it shows a step, and they keep no state and leave the story unchanged. Most of them
 * rest on findItem, which picks an item by its role.
 */
import { StoryStepType } from '../../device/analytics/tables/stories-event';
import { Story, StoryItemType, StoryStep, StoryTemplateItem } from '../tables/story';
import {
  QuizData,
  StoryBlockType,
  StoryWindowData,
  StoryWindowTemplateItem,
  StoryWindowTemplateType,
} from '../tables/story-window';

/** Dark enough everywhere for white text. */
const DEFAULT_GRADIENT = 'linear-gradient(192.04deg, #8c1329 0%, #2b0a33 100%)';

/**
 * Quiz types have no entry, so toWindowItem drops them from the drawn items; the quiz travels
 * separately through toQuizData.
 */
const windowTypes: Readonly<Partial<Record<StoryItemType, StoryWindowTemplateType>>> = {
  [StoryItemType.BOLD_TEXT]: StoryWindowTemplateType.TITLE,
  [StoryItemType.TEXT]: StoryWindowTemplateType.SUBTITLE,
  [StoryItemType.IMAGE]: StoryWindowTemplateType.IMAGE,
  [StoryItemType.BUTTON]: StoryWindowTemplateType.BUTTON,
  [StoryItemType.MARKET_BUTTON]: StoryWindowTemplateType.BUTTON,
  [StoryItemType.USSD_BUTTON]: StoryWindowTemplateType.BUTTON,
};

/**
 * Matches a part of the name, so the quiz kind finds single and multiple answer quizzes alike.
 * Items without a name never match.
 */
export function findItem(step: StoryStep | undefined, kind: string): StoryTemplateItem | undefined {
  return step?.template.find(({ name }) => name?.includes(kind));
}

export function toStepType(step: StoryStep | undefined): StoryStepType {
  const quiz = findItem(step, StoryBlockType.QUIZ);
  if (!quiz) return StoryStepType.DEFAULT;
  // Comes before the poll test, so a multiple answer quiz without a correct answer still counts as
  // MULTI.
  if (quiz.name !== StoryItemType.QUIZ) return StoryStepType.MULTI;
  return quiz.isPoll ? StoryStepType.POLL : StoryStepType.QUIZ;
}

/**
 * The index must be that of an existing step. Items that cannot be drawn come back as null, and
 * the empty list put in their place makes flatMap drop them.
 */
export function toWindowData(story: Story, stepIndex: number): StoryWindowData {
  const step = story.steps[stepIndex];
  const quiz = findItem(step, StoryBlockType.QUIZ);
  return {
    title: story.name,
    template: step.template.flatMap((item) => toWindowItem(item, quiz) ?? []),
    isQuizTemplate: !!quiz,
    backgroundSettings: {
      background: story.background ? `linear-gradient(${story.background})` : DEFAULT_GRADIENT,
      customBackground: toPicture(story.customBackground),
    },
    stepIndex,
    stepsLength: story.steps.length,
    isLiked: story.isLiked,
    shareFlag: story.shareFlag,
    campaignIdRtm: story.campaignIdRtm,
  };
}

/**
 * On a step without a quiz templateItem is undefined. isComplete and answerIndex carry what
 * completeQuiz stored earlier, so a step shown again brings its answer along.
 */
export function toQuizData(story: Story, stepIndex: number): QuizData {
  const step = story.steps[stepIndex];
  return {
    templateItem: findItem(step, StoryBlockType.QUIZ),
    isComplete: step.isComplete,
    answerIndex: step.answerIndex,
    stepIndex,
    firebaseKey: story.firebaseKey,
    storyId: story.id,
    campaignIdRtm: story.campaignIdRtm,
  };
}

/** The addresses of the pictures in a step. */
export function picturesOf(story: Story | undefined, stepIndex: number): string[] {
  // The player also asks for the step after the last one and the story after the last one. The
  // first case still yields the story's background, the second an empty list.
  const items = story?.steps[stepIndex]?.template ?? [];
  const pictures = items.filter(({ name }) => name === StoryItemType.IMAGE).map(({ value }) => value);
  return [...pictures, ...(story?.customBackground ? [story.customBackground] : [])];
}

function toWindowItem(item: StoryTemplateItem, quiz?: StoryTemplateItem): StoryWindowTemplateItem | null {
  const name = item.name && windowTypes[item.name];
  if (!name) return null;
  const isText = name === StoryWindowTemplateType.TITLE || name === StoryWindowTemplateType.SUBTITLE;
  if (!isText) return { name, value: item.value };
  // An empty colour spreads to nothing, so the property is absent rather than blank. The arrow
  // settings come from the step's quiz, not from the text itself.
  return {
    name,
    value: item.value,
    ...(item.backgroundColor && { backgroundColor: item.backgroundColor }),
    ...(quiz && { isArrow: quiz.isArrow, isArrowMargin: quiz.isArrow }),
  };
}

/** Turns the address into CSS. It comes from outside, so a quotation mark in it must not end the value. */
function toPicture(address: string): string | null {
  // An empty address would resolve to the page's own, and the URL constructor throws on one it
  // cannot parse.
  if (!address || !URL.canParse(address, document.baseURI)) return null;
  const url = new URL(address, document.baseURI).href.replace(/["\\]/g, encodeURIComponent);
  return `no-repeat center/cover url("${url}")`;
}
