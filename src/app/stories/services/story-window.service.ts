import { DOCUMENT, InjectionToken, Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  BehaviorSubject,
  EMPTY,
  Observable,
  SchedulerLike,
  Subject,
  asyncScheduler,
  catchError,
  finalize,
  of,
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { OffersService } from '../../bonuses/services/offers.service';
import { AppState } from '../../core/bus/messages';
import { SharedService } from '../../core/bus/shared.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { RtmOffer } from '../../core/tables/offers';
import { RtmButton } from '../../core/tables/rtm';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { StoryEvent } from '../../device/analytics/tables/stories-event';
import { DrawerDismissEvent, DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { DrawerRef } from '../../kit/drawer/drawer-ref';
import { ModuleDrawerInjectorService } from '../../kit/drawer/module-drawer-injector.service';
import { Swipe, swipesOver } from '../../kit/gesture/swipes';
import { Story, StoryStep, StoryTemplateItem } from '../tables/story';
import {
  QuizData,
  StoryClickTarget,
  StoryPlayback,
  StoryPlaybackCommand,
  StoryWindowData,
} from '../tables/story-window';
import { asTaken } from './quiz-result';
import { StoriesService } from './stories.service';
import { targetOf } from './story-moves';
import { StoryPicturesService } from './story-pictures.service';
import { findItem, picturesOf, toQuizData, toStepType, toWindowData } from './story-view';

/** Milliseconds. */
export const StoryDelay = {
  /** From the opening to the first segment. */
  OPENING: 500,
  /** From one story to the first segment of the next. */
  NEXT_STORY: 350,
  /** The click of a finger that has lifted comes within it. */
  RELEASE: 50,
} as const;

/** What the player's waiting goes by. */
export const STORY_CLOCK = new InjectionToken<SchedulerLike>('STORY_CLOCK', {
  factory: () => asyncScheduler,
});

/** A tap closer to the left edge, in pixels, goes back. */
const BACK_ZONE = 100;
/** A swipe that ends at most so far to the right goes on. */
const BACK_DISTANCE = 10;
const CLOSE_DISTANCE = 60;

const CONTROLS = [
  'button',
  'a',
  'svg',
  '.text',
  ...Object.values(StoryClickTarget).map((id) => `#${id}`),
].join();

/** Tells the stories: which step is shown, what a tap, a swipe and the end of a segment mean, and what was read. */
@Service()
export class StoryWindowService {
  private readonly analytics = inject(AnalyticsService);
  private readonly clock = inject(STORY_CLOCK);
  private readonly document = inject(DOCUMENT);
  private readonly drawers = inject(ModuleDrawerInjectorService);
  private readonly errors = inject(ErrorToasterService);
  private readonly offers = inject(OffersService);
  private readonly pictures = inject(StoryPicturesService);
  private readonly shared = inject(SharedService);
  private readonly storiesService = inject(StoriesService);
  private readonly translate = inject(TranslateService);

  /** What the bar of segments does. */
  readonly animation$ = new Subject<StoryPlaybackCommand>();
  /** Null between two stories. */
  readonly storyWindowData$ = new Subject<StoryWindowData | null>();
  readonly quizData$ = new BehaviorSubject<QuizData | null>(null);
  /** The move under way goes back. */
  readonly isPrevious$ = new BehaviorSubject(false);
  /** From the opening until the first step starts. */
  readonly isStoriesInit$ = new BehaviorSubject(false);
  /** Opened with the keyboard or a screen reader: whoever reads so sets the pace. */
  isUnhurried = false;

  /** The list of the strip itself, which sees what is read, liked and answered here. */
  private stories: Story[] = [];
  private storyIndex = 0;
  private stepIndex = 0;
  /** The offers that reward quizzes, as they were at the opening: every load of offers replaces them. */
  private rewards: readonly RtmOffer[] = [];
  private isOpen = false;
  /** A segment has started, and nothing has ended it yet. */
  private isStepRunning = false;
  /** A finger rests, or another app is in front: a step that starts meanwhile waits, too. */
  private isWaiting = false;
  private isTouch = false;
  private isSwipe = false;
  private drawer?: DrawerRef;
  /** The campaign whose story was shown last: the operator hears of each visit once. */
  private visitedCampaign?: string;
  private readonly closed$ = new Subject<void>();

  constructor() {
    this.offers.removed$.subscribe(({ campaignId }) => {
      this.rewards = this.rewards.map((reward) =>
        reward.promotion.campaignId === campaignId ? asTaken(reward) : reward,
      );
    });
  }

  private get story(): Story {
    return this.stories[this.storyIndex];
  }

  private get step(): StoryStep {
    return this.story.steps[this.stepIndex];
  }

  /** Opens the player at one of the stories; delivers how it was closed. What cannot be loaded has been explained. */
  initDrawer(
    stories: Story[],
    index: number,
    { isUnhurried = false, isWanted = (): boolean => true } = {},
  ): Observable<DrawerDismissResult<Pick<Story, 'allowRtm'>> | undefined> {
    // the second tap on a card must not open a second player
    if (this.isOpen) return EMPTY;
    this.isOpen = true;
    this.isUnhurried = isUnhurried;
    this.stories = stories;
    this.storyIndex = index;
    this.stepIndex = 0;
    this.rewards = this.offers.quizRtm;
    this.isStoriesInit$.next(true);
    return this.drawers.initStoryWindow<Pick<Story, 'allowRtm'>>(isWanted).pipe(
      tap(() => this.logEvent(StoryEvent.OPEN)),
      catchError((error: unknown) => {
        console.warn('The stories did not open', error);
        this.errors.show(this.translate.instant('disconnected'));
        return EMPTY;
      }),
      finalize(() => (this.isOpen = false)),
    );
  }

  /** The player is drawn and listens. */
  initView(element: HTMLElement, drawer: DrawerRef): void {
    this.drawer = drawer;
    this.isPrevious$.next(false);
    this.isStepRunning = this.isWaiting = this.isTouch = this.isSwipe = false;
    this.visitedCampaign = undefined;
    this.stepIndex = 0;
    this.publish();
    this.startWatch();
    this.after(StoryDelay.OPENING, () => this.startStep());
    swipesOver(element)
      .pipe(takeUntil(this.closed$))
      .subscribe((swipe) => this.handleSwipe(swipe));
    this.shared
      .getAppState()
      .pipe(takeUntil(this.closed$))
      .subscribe((state) => this.handleAppStateChanges(state));
  }

  /**
   * A tap goes on, near the left edge back; that of a screen reader has no place. Controls answer for themselves; the
   * click that ends a hold is none.
   */
  handleClickEvent(event: Event): void {
    if (this.isTouch || (event.target instanceof Element && event.target.closest(CONTROLS))) return;
    this.move(event instanceof MouseEvent && event.detail > 0 && event.clientX - this.leftEdge < BACK_ZONE);
  }

  /** In a wide window the app is a column in the middle. */
  private get leftEdge(): number {
    return this.document.body.getBoundingClientRect().left;
  }

  /** Ends the running segment, which leads to the step before or after it. Between two stories nothing happens. */
  move(isPrevious = false, isSwipe = false): void {
    if (!this.isStepRunning) return;
    this.isStepRunning = false;
    this.isSwipe = isSwipe;
    this.isPrevious$.next(isPrevious);
    this.animation$.next({ action: StoryPlayback.FINISH });
  }

  handleTouchStart(): void {
    this.pause();
    this.isTouch = true;
  }

  handlePauseLogEvent(): void {
    this.logEvent(StoryEvent.PAUSE);
  }

  handleTouchEnd(): void {
    this.play();
    this.after(StoryDelay.RELEASE, () => (this.isTouch = false));
  }

  /** The segment is over, by its time or by a move. */
  listenToAnimationDone(): void {
    if (!this.drawer) return;
    const { isSwipe, storyIndex, stepIndex } = this;
    const isPrevious = this.isPrevious$.value;
    const stepCounts = this.stories.map(({ steps }) => steps.length);
    this.isStepRunning = this.isSwipe = false;

    if (!isPrevious && !isSwipe && stepIndex === stepCounts[storyIndex] - 2) this.markRead();
    const target = targetOf({ isPrevious, isSwipe }, { storyIndex, stepIndex }, stepCounts);
    if (!target) {
      this.handleCloseStories(false);
    } else if ('step' in target) {
      this.changeStep(target.step);
    } else {
      this.changeStory(target.story);
      const direction = isPrevious ? StoryEvent.PREVIOUS_STORY : StoryEvent.NEXT_STORY;
      if (!isSwipe) this.logEvent(`${StoryEvent.CLICK}${direction}`);
    }
  }

  pause(): void {
    this.isWaiting = true;
    this.animation$.next({ action: StoryPlayback.PAUSE });
  }

  play(): void {
    this.isWaiting = false;
    this.animation$.next({ action: StoryPlayback.PLAY });
  }

  handleCloseStories(logClose: boolean): void {
    if (logClose) this.logEvent(StoryEvent.STORIES_CLOSE);
    this.drawer?.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data: this.story });
  }

  /** The first item of the step that plays this role: a `StoryBlockType`. */
  getStepTemplateItemByClassification(kind: string): StoryTemplateItem | undefined {
    return findItem(this.step, kind);
  }

  handleLikeClick(isLiked: boolean): void {
    const { story } = this;
    story.isLiked = isLiked;
    this.storiesService.setStatistic({
      serviceCode: story.id,
      status: isLiked ? '1' : '-1',
      operationId: isLiked ? StatisticOperation.OPERATION_ID_LIKE : StatisticOperation.OPERATION_ID_DISLIKE,
      uuid: '',
    });
    this.logEvent(isLiked ? StoryEvent.LIKE_ON : StoryEvent.LIKE_OFF);
    this.storiesService.updateStoryLikeStorage(story.id);
  }

  /** The quiz of a step is answered for good. */
  completeQuiz(stepIndex: number, answerIndex: number, isCorrect: boolean): void {
    const { story } = this;
    Object.assign(story.steps[stepIndex], { isComplete: true, answerIndex });
    this.logEvent(StoryEvent.QUIZ_COMPLETE);
    this.storiesService.addCompletedQuizzes(story.id, stepIndex, answerIndex, isCorrect);
  }

  /** The offer that rewards the quizzes of a campaign. */
  getReward(campaignId: string): RtmOffer | undefined {
    return this.rewards.find(({ promotion }) => promotion.campaignId === campaignId);
  }

  /** Answers null when there is nothing to answer to. */
  sendDuaResponse(campaignId: string, button: RtmButton): Observable<unknown> {
    const reward = this.getReward(campaignId);
    return reward ? this.offers.sendDuaResponse(button, reward.promotion) : of(null);
  }

  /** Tells the analytics what happened in the story and step on view. */
  logEvent(name: string, extras: EventParams = {}): void {
    if (!this.stories.length) return;
    const { story, step, stepIndex } = this;
    this.analytics.logEvent(name, {
      id: story.id,
      totalSteps: String(story.steps.length),
      step: String(stepIndex),
      stepType: toStepType(step),
      title: story.name,
      ...extras,
    });
  }

  /** The player is closing: nothing moves on any more, and the strip hears what was read. */
  beforeDestroy(): void {
    this.drawer = undefined;
    this.closed$.next();
    this.pictures.forget();
    this.storiesService.setUpdatedStories(this.storiesService.sortStories(this.stories));
  }

  /** No time passes while a call, a web page or another app is in front. */
  private handleAppStateChanges({ isActive }: AppState): void {
    if (isActive) this.play();
    else this.pause();
  }

  private handleSwipe({ axis, x, y }: Swipe): void {
    if (axis === 'x') {
      const isPrevious = x > BACK_DISTANCE;
      const direction = isPrevious ? StoryEvent.PREVIOUS_STORY : StoryEvent.NEXT_STORY;
      this.logEvent(`${StoryEvent.SWIPE}${direction}`);
      this.move(isPrevious, true);
    } else if (y > CLOSE_DISTANCE) {
      this.logEvent(`${StoryEvent.SWIPE}${StoryEvent.STORIES_CLOSE}`);
      this.handleCloseStories(false);
    }
  }

  private changeStep(stepIndex: number): void {
    this.isPrevious$.next(false);
    this.stepIndex = stepIndex;
    this.publish();
    this.startStep();
    this.logEvent(StoryEvent.START_WATCH);
  }

  private changeStory(storyIndex: number): void {
    this.storyWindowData$.next(null);
    this.storyIndex = storyIndex;
    this.stepIndex = 0;
    this.publish();
    this.startWatch();
    this.after(StoryDelay.NEXT_STORY, () => {
      this.startStep();
      this.isPrevious$.next(false);
    });
  }

  private publish(): void {
    const { story, stepIndex } = this;
    this.quizData$.next(toQuizData(story, stepIndex));
    this.storyWindowData$.next(toWindowData(story, stepIndex));
    this.pictures.load([
      ...picturesOf(story, stepIndex + 1),
      ...picturesOf(this.stories[this.storyIndex + 1], 0),
    ]);
  }

  private startWatch(): void {
    const { id, name, isRead, campaignIdRtm } = this.story;
    this.logEvent(StoryEvent.START_WATCH);
    if (campaignIdRtm && campaignIdRtm !== this.visitedCampaign) {
      this.visitedCampaign = campaignIdRtm;
      this.sendDuaResponse(campaignIdRtm, RtmButton.QUIZ_GO_TO_DETAIL).subscribe({
        error: (error: unknown) => console.warn('The operator was not told of the visit', error),
      });
    }
    if (isRead) return;
    this.storiesService.setStatistic({
      serviceCode: id,
      status: name,
      operationId: StatisticOperation.OPERATION_WATCH_STORY_START,
    });
  }

  private startStep(): void {
    if (this.isStoriesInit$.value) this.isStoriesInit$.next(false);
    if (this.story.steps.length === 1) this.markRead();
    this.isStepRunning = true;
    this.animation$.next({ action: StoryPlayback.START, stepIndex: this.stepIndex });
    if (this.isWaiting) this.pause();
  }

  private markRead(): void {
    this.story.isRead = true;
    this.storiesService.addSeenStory(this.story);
    this.logEvent(StoryEvent.WATCHED);
  }

  private after(delay: number, action: () => void): void {
    timer(delay, this.clock).pipe(takeUntil(this.closed$)).subscribe(action);
  }
}
