import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, NEVER, Subject, of, throwError } from 'rxjs';
import { OffersService } from '../../bonuses/services/offers.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { StoriesService } from '../../stories/services/stories.service';
import { StoryMapper } from '../../stories/services/story-mapper';
import { HomeStoriesService } from './home-stories.service';

const content = [
  { id: 1, steps: [{}] },
  { id: 2, steps: [{}], allowRtm: true, campaignIdRtm: 'gift' },
];

const question = { type: 'quiz', title: 'Question', answers: [{ isCorrect: true }] };
const quiz = {
  id: 3,
  steps: [{ templates: [question] }, { templates: [question] }, { templates: [{}] }],
  allowRtm: true,
  campaignIdRtm: 'gift',
};

describe('HomeStoriesService', () => {
  it.each<[string, readonly [stepId: number, isCorrect: boolean][], boolean]>([
    ['not played yet', [], true],
    ['closed half-way', [[0, true]], true],
    [
      'one answer is wrong',
      [
        [0, true],
        [1, false],
      ],
      false,
    ],
    [
      'the gift was won',
      [
        [0, true],
        [1, true],
      ],
      true,
    ],
    [
      'the gift was taken',
      [
        [0, true],
        [1, true],
        [2, true],
      ],
      false,
    ],
  ])('keeps a quiz on view for as long as there is something to win; %s', (_, answers, isShown) => {
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent: () => {} } },
        {
          provide: OffersService,
          useValue: { quizRtm: [{ promotion: { campaignId: 'gift' } }], removed$: NEVER },
        },
      ],
    });
    const stories = TestBed.inject(StoriesService);
    vi.spyOn(stories, 'getStories').mockReturnValue(of(new StoryMapper().mapStories([quiz])));
    for (const [stepId, isCorrect] of answers) stories.addCompletedQuizzes('3', stepId, 0, isCorrect);
    let shown: readonly unknown[] = [];
    TestBed.inject(HomeStoriesService)
      .load({ key: '1080' }, of(null))
      .subscribe((list) => (shown = list));
    expect(shown).toHaveLength(isShown ? 1 : 0);
  });

  it('shows a quiz with a gift while the gift is offered, also when the offer comes late, until it was played', () => {
    const offers = { quizRtm: [{ promotion: { campaignId: 'gift' } }], removed$: NEVER };
    const shown = { ...offers, quizRtm: [] as typeof offers.quizRtm };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent: () => {} } },
        { provide: OffersService, useValue: shown },
      ],
    });
    const stories = TestBed.inject(StoriesService);
    const list = stories.withOwnState(new StoryMapper().mapStories(content));
    const load = vi.spyOn(stories, 'getStories').mockReturnValue(of(list));
    const offers$ = new BehaviorSubject<unknown>(null);
    const seen: string[] = [];
    const home = TestBed.inject(HomeStoriesService);
    const subscription = home
      .load({ key: '1080' }, offers$)
      .subscribe((answer) => seen.push(answer.map(({ id }) => id).join()));
    expect(seen.at(-1)).toBe('1');

    shown.quizRtm = offers.quizRtm;
    offers$.next(null);
    expect(seen.at(-1)).toBe('1,2');

    stories.addCompletedQuizzes('2', 0, 0, true);
    // the player of another number has closed
    stories.setUpdatedStories([]);
    expect(seen.at(-1)).toBe('1');

    load.mockReturnValue(throwError(() => new Error('offline')));
    home.refresh();
    expect(seen.at(-1)).toBe('1');
    subscription.unsubscribe();

    home.load({ key: '1080' }, new Subject()).subscribe((answer) => seen.push(`none: ${answer.length}`));
    expect(seen.at(-1)).toBe('none: 0');
  });
});
