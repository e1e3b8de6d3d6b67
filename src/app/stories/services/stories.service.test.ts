/*
 * Checks how StoryMapper turns content into steps, and how StoriesService sorts stories and keeps
 * what each owner did with them. The service runs with its real storage and mapper, while the
 * settings, the session and the statistics are replaced. Tests steer it through two shared
 * variables, settings and owner, which beforeEach resets together with localStorage.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { StatisticService } from '../../core/account/statistic.service';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { ContentAnswer, ContentStory, ContentTemplate } from '../tables/stories-content';
import { StoriesService } from './stories.service';
import { StoryMapper } from './story-mapper';

/**
 * Takes one flag per answer: quiz(true, false) is a question with two answers, the first of them
 * right.
 */
const quiz = (...right: boolean[]): ContentTemplate => ({
  type: 'quiz',
  title: 'Question',
  answers: right.map((isCorrect): ContentAnswer => ({ title: 'Answer', isCorrect })),
});
/**
 * Each template becomes a step of its own, so a story without templates has no steps.
 */
const story = (id: number, storyPriority: number, ...templates: ContentTemplate[]): ContentStory => ({
  id,
  storyPriority,
  title: `Story ${id}`,
  steps: templates.map((template) => ({ templates: [template] })),
});

describe('StoryMapper', () => {
  // Gives the first item of each step, in the order of the templates.
  const itemsOf = (...templates: ContentTemplate[]) =>
    new StoryMapper().mapStories([story(42, 1, ...templates)])[0].steps.map(({ template }) => template[0]);

  it('counts the right answers that a reward asks for', () => {
    // The total runs on from step to step: 1, then 1 + 1 = 2, then 2 + 2 = 4. The last quiz has no
    // answers, so it is the reward and keeps the 4.
    const items = itemsOf(quiz(true, false), quiz(false, true), quiz(true, true, false), { type: 'quiz' });
    expect(items.map(({ totalCorrectAnswers }) => totalCorrectAnswers)).toEqual([1, 2, 4, 4]);
    expect(items.map(({ isReward }) => isReward)).toEqual([false, false, false, true]);
  });

  // A quiz without a right answer is a poll.
  it.each<[string, ContentTemplate, string | undefined, boolean]>([
    ['a quiz', quiz(true, false), 'quiz', false],
    ['a poll', quiz(false, false), 'quiz', true],
    [
      'a quiz with several right answers',
      { ...quiz(true, true), multi: true },
      'quiz-with-multi-answer',
      false,
    ],
    ['a reward, whatever it calls itself', { type: 'text', multi: true }, 'quiz', false],
    ['a text', { type: 'text', value: 'Words' }, 'text', false],
    ['nothing that this app knows', { type: 'film', value: 'Film' }, undefined, false],
  ])('knows %s', (_, template, name, isPoll) => {
    expect(itemsOf(template)[0]).toMatchObject({ name, isPoll });
  });
});

describe('StoriesService', () => {
  const settings = signal<Record<string, string>>({});
  const send = vi.fn(() => of(true));
  // Read anew at each getParentSession call, so a test can change the owner while it keeps the
  // same service.
  let owner = '';

  // Within one test this returns the same instance every time.
  const setUp = () => TestBed.inject(StoriesService);
  const listOf = (...stories: ContentStory[]) =>
    setUp()
      .withOwnState(new StoryMapper().mapStories(stories))
      .map(({ id }) => id);

  // What was read or liked is kept in storage, so without the clearing one test would change the
  // order in the next.
  beforeEach(() => {
    localStorage.clear();
    send.mockClear();
    settings.set({ setStoriesStatistics: 'Y' });
    owner = '671112233';
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: CatalogService, useValue: { settings } },
        { provide: SessionService, useValue: { getParentSession: () => owner } },
        { provide: StatisticService, useValue: { set: send } },
      ],
    });
  });

  it('puts the unread first, then the important; equals keep their places, and what has no steps is no story', () => {
    const words = { type: 'text', value: 'Words' };
    const stories = [
      story(1, 1, words),
      story(2, 10, words),
      story(3, 5, words),
      story(4, 5, words),
      story(5, 9),
    ];
    // Priorities 10, 5, 5 and 1: stories 3 and 4 are equal and stay in the order given, and story
    // 5 is dropped despite its 9.
    expect(listOf(...stories)).toEqual(['2', '3', '4', '1']);
    setUp().addSeenStory({ id: '2', name: 'Story 2' });
    // Once read, story 2 goes last although its priority is the highest.
    expect(listOf(...stories)).toEqual(['3', '4', '1', '2']);
  });

  it('remembers for each owner what was read, liked and answered, and reports an end once', () => {
    const service = setUp();
    const read = { id: '7', name: 'Seven' };
    service.addSeenStory(read);
    service.addSeenStory(read);
    service.updateStoryLikeStorage('7');
    service.addCompletedQuizzes('7', 1, 2, true);
    // The second addSeenStory finds the story in the list and returns early. The like and the
    // answer send nothing.
    expect(send).toHaveBeenCalledOnce();

    owner = '671112244';
    expect(service.isSeenStoryOrSessionInList('7')).toBe(false);
    expect(service.getCompletedQuizzesByStoryId('7')).toEqual([]);
    // Two calls put the like on and take it off again for this owner, and the first owner's like
    // must survive that.
    service.updateStoryLikeStorage('7');
    service.updateStoryLikeStorage('7');
    expect(service.isLikedStoryInList('7')).toBe(false);

    owner = '671112233';
    expect(service.isLikedStoryInList('7')).toBe(true);
    expect(service.getCompletedQuizzesByStoryId('7')).toEqual([
      [{ storyId: '7', stepId: 1, answerIndex: 2, isCorrect: true }],
    ]);
  });

  // Undefined stands for a setting that is absent, and 'y' shows that only the capital letter
  // counts.
  it.each([undefined, 'N', 'y'])('reports nothing while the operator does not count stories: %s', (value) => {
    settings.set(value ? { setStoriesStatistics: value } : {});
    setUp().addSeenStory({ id: '7', name: 'Seven' });
    expect(send).not.toHaveBeenCalled();
  });
});
