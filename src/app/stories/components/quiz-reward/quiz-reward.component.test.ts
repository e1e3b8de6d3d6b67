import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OffersService } from '../../../bonuses/services/offers.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { StoriesService } from '../../services/stories.service';
import { StoryMapper } from '../../services/story-mapper';
import { StoryWindowService } from '../../services/story-window.service';
import { toQuizData } from '../../services/story-view';
import { QuizRewardComponent } from './quiz-reward.component';

describe('QuizRewardComponent', () => {
  afterEach(() => vi.useRealTimers());

  it('takes a gift once, also for whoever comes back before the operator has answered', () => {
    vi.useFakeTimers();
    const answer$ = new Subject();
    const sendDuaResponse = vi.fn(() => answer$);
    const offer = { promotion: { characteristic: { offerAgreeButton: 'Take it' } } };
    const player = { getReward: () => offer, logEvent: () => undefined, takenGift: signal(undefined) };
    TestBed.configureTestingModule({
      providers: [
        { provide: DrawerRef, useValue: { dismiss: () => undefined } },
        { provide: ErrorToasterService, useValue: { explain: () => undefined } },
        { provide: OffersService, useValue: { sendDuaResponse } },
        { provide: StoriesService, useValue: { getCompletedQuizzesByStoryId: () => [] } },
        { provide: StoryWindowService, useValue: player },
        { provide: WordingService, useValue: { getWording: () => ({ link: '' }) } },
      ],
    });
    const [story] = new StoryMapper().mapStories([
      { id: 1, campaignIdRtm: 'gift', steps: [{ templates: [{}] }] },
    ]);
    const open = () => {
      const fixture = TestBed.createComponent(QuizRewardComponent, {
        bindings: [
          inputBinding('quiz', () => toQuizData(story, 0)),
          inputBinding('item', () => story.steps[0].template[0]),
        ],
      });
      fixture.detectChanges();
      vi.advanceTimersByTime(500);
      fixture.detectChanges();
      const take = () => {
        fixture.nativeElement.querySelector('button').click();
        fixture.detectChanges();
      };
      return { fixture, take };
    };

    const first = open();
    first.take();
    first.fixture.destroy();
    const { take } = open();
    take();
    expect(sendDuaResponse).toHaveBeenCalledOnce();

    answer$.error(new Error('refused'));
    TestBed.tick();
    take();
    expect(sendDuaResponse).toHaveBeenCalledTimes(2);
  });
});
