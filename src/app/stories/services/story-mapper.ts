/*
 * Converts the operator's content records into the stories that the player works with. Each record
 * goes through toStory, which builds its steps, and each template in a step is put together from
 * describe and judge. Absent fields become empty strings, zero, false or empty lists, so later
 * code can read them without checks. Nothing is known here of what the user has done: stories
 * start as unread, unliked and with open steps.
 */
import { Service } from '@angular/core';
import { ContentAnswer, ContentStory, ContentTemplate } from '../tables/stories-content';
import { QuizAnswer, Story, StoryItemType, StoryTemplateItem } from '../tables/story';

/**
 * A type that is not listed gives undefined, and toWindowItem leaves an item without a name out of
 * the drawing.
 */
const ITEM_TYPES: Readonly<Record<string, StoryItemType | undefined>> = {
  'text-bold': StoryItemType.BOLD_TEXT,
  text: StoryItemType.TEXT,
  'image-link': StoryItemType.IMAGE,
  'button-link': StoryItemType.BUTTON,
  'button-ussd': StoryItemType.USSD_BUTTON,
  'button-market': StoryItemType.MARKET_BUTTON,
  quiz: StoryItemType.QUIZ,
};

/** Turns what the operator has written into stories. */
@Service()
export class StoryMapper {
  mapStories(list: readonly ContentStory[] | null | undefined): Story[] {
    return (list ?? []).map(toStory);
  }
}

function toStory(content: ContentStory): Story {
  const { background, share } = content;
  // Shared by all steps of the story, so an item holds the sum up to and including itself. With
  // one correct answer in the first quiz and two in the second, the first quiz gets 1 and the
  // second gets 3. This relies on the templates being mapped in order.
  let correctAnswers = 0;
  const toItem = (template: ContentTemplate): StoryTemplateItem => {
    const answers = (template.answers ?? []).map(toAnswer);
    correctAnswers += answers.filter(({ isCorrect }) => isCorrect).length;
    return { ...describe(template), ...judge(answers), totalCorrectAnswers: correctAnswers };
  };
  // Steps are numbered from 1 here, while the player's stepIndex counts from 0. The gradient's
  // parts are joined into the arguments of a CSS linear-gradient; an empty result makes
  // toWindowData use its default.
  return {
    id: String(content.id),
    name: content.title ?? '',
    icon: content.icon ?? '',
    priority: content.storyPriority ?? 0,
    steps: (content.steps ?? []).map(({ templates }, index) => ({
      step: index + 1,
      template: (templates ?? []).map(toItem),
      isComplete: false,
    })),
    isRead: false,
    isLiked: false,
    background: (background?.gradient ?? []).join(','),
    customBackground: background?.url ?? '',
    firebaseKey: '',
    shareFlag: !!content.allowShare,
    shareName: share?.title ?? '',
    shareDescription: share?.desc ?? '',
    shareLink: share?.link ?? '',
    allowRtm: !!content.allowRtm,
    campaignIdRtm: content.campaignIdRtm ?? '',
  };
}

function describe(
  template: ContentTemplate,
): Omit<StoryTemplateItem, 'answers' | 'isPoll' | 'totalCorrectAnswers'> {
  // An empty string falls through to the next field too, so an image with a blank value takes its
  // href. If all three are empty, the item becomes a reward.
  const value = template.value || template.href || template.title || '';
  return {
    name: typeOf(template, value),
    value,
    isAppPage: !template.openInBrowser,
    url: template.link ?? '',
    isArrow: !!template.showArrow,
    appID: { iOS: template.iosAppId ?? '', android: template.androidAppId ?? '' },
    backgroundColor: template.titleBackground ? `#${template.titleBackground}` : '',
    answerText: { title: template.titleAfterDone ?? '', text: template.bodyAfterDone ?? '' },
    isReward: !value,
    ussd: template.ussd ?? '',
  };
}

/** An item without any text is the reward of a quiz, whatever it calls itself. */
function typeOf({ type = '', multi }: ContentTemplate, value: string): StoryItemType | undefined {
  // Tested before the table, so a reward stays a plain quiz even when multi is set.
  if (!value) return StoryItemType.QUIZ;
  const itemType = ITEM_TYPES[type];
  return itemType === StoryItemType.QUIZ && multi ? StoryItemType.QUIZ_WITH_MULTI_ANSWER : itemType;
}

function judge(answers: readonly QuizAnswer[]): Pick<StoryTemplateItem, 'answers' | 'isPoll'> {
  // The length is needed because an empty list has no correct answer either, and a reward would
  // pass for a poll.
  return { answers, isPoll: answers.length > 0 && !answers.some(({ isCorrect }) => isCorrect) };
}

function toAnswer({ title, titleAfterSelection, bodyAfterSelection, isCorrect }: ContentAnswer): QuizAnswer {
  return {
    text: title ?? '',
    answerTextHeader: titleAfterSelection ?? '',
    answerTextBody: bodyAfterSelection ?? '',
    isCorrect: !!isCorrect,
  };
}
