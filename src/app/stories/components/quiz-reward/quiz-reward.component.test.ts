/*
 * Mounts the reward step with stubbed services and taps its button, to check that one gift cannot
 * be ordered twice at the same time. The answer to the order is a subject, so the test decides
 * when it fails. Story and quiz data go through the real mapper, and fake timers skip the wait
 * before the result.
 */
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { EMPTY, Subject } from 'rxjs';
import { OffersService } from '../../../bonuses/services/offers.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { OpenOrdersService } from '../../../core/orders/open-orders.service';
import { WordingService } from '../../../core/settings/wording.service';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { StoriesService } from '../../services/stories.service';
import { StoryMapper } from '../../services/story-mapper';
import { toQuizData } from '../../services/story-view';
import { StoryWindowService } from '../../services/story-window.service';
import { QuizRewardComponent } from './quiz-reward.component';

describe('QuizRewardComponent', () => {
  afterEach(() => vi.useRealTimers());

  it('takes a gift once, and again only after a refusal', () => {
    vi.useFakeTimers();
    const answer$ = new Subject();
    // Both orders get this same subject. The second one therefore fails as soon as it is
    // subscribed, which does not matter, as only the calls are counted.
    const accept = vi.fn(() => answer$);
    const promotion = {
      campaignId: 'gift',
      responseConfig: {},
      characteristic: { offerAgreeButton: 'Take it' },
    };
    const player = { getReward: () => ({ promotion }), logEvent: () => undefined };
    // The component subscribes to removed$ in its constructor, so it needs an observable; EMPTY
    // never reports the gift as accepted elsewhere.
    TestBed.configureTestingModule({
      providers: [
        { provide: DrawerRef, useValue: { dismiss: () => undefined } },
        { provide: ErrorToasterService, useValue: { explain: () => undefined } },
        { provide: OffersService, useValue: { accept, removed$: EMPTY } },
        { provide: OpenOrdersService, useValue: { find: () => undefined } },
        { provide: StoriesService, useValue: { getCompletedQuizzesByStoryId: () => [] } },
        { provide: StoryWindowService, useValue: player },
        { provide: WordingService, useValue: { getWording: () => ({ link: '' }) } },
      ],
    });
    const [story] = new StoryMapper().mapStories([
      { id: 1, campaignIdRtm: 'gift', steps: [{ templates: [{}] }] },
    ]);
    const fixture = TestBed.createComponent(QuizRewardComponent, {
      bindings: [
        inputBinding('quiz', () => toQuizData(story, 0)),
        inputBinding('item', () => story.steps[0].template[0]),
      ],
    });
    fixture.detectChanges();
    // The reward stays null until RESULT_DELAY, 500 ms, has passed.
    vi.advanceTimersByTime(500);
    fixture.detectChanges();
    const take = () => {
      fixture.nativeElement.querySelector('button').click();
      fixture.detectChanges();
    };
    take();
    // The first order is still unanswered and isTaken is true, so this tap must not reach accept.
    take();
    expect(accept).toHaveBeenCalledOnce();
    // The error handler sets isTaken back to false, which makes the next tap count again.
    answer$.error(new Error('refused'));
    fixture.detectChanges();
    take();
    expect(accept).toHaveBeenCalledTimes(2);
  });
});
