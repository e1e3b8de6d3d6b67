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
  /** Between the opening and the first segment. */
  OPENING: 500,
  /** Between a change of story and its first segment. */
  NEXT_STORY: 350,
  /** A lifted finger may still cause a click within this time. */
  RELEASE: 50,
} as const;

/** The clock for the player's timers, which tests replace. */
export const STORY_CLOCK = new InjectionToken<SchedulerLike>('STORY_CLOCK', {
  factory: () => asyncScheduler,
});

/** A tap this close to the left edge, in pixels, goes back. */
const BACK_ZONE = 100;
/** A swipe goes back only if it ends more than this many pixels to the right. */
const BACK_DISTANCE = 10;
const CLOSE_DISTANCE = 60;

const CONTROLS = [
  'button',
  'a',
  'svg',
  '.text',
  ...Object.values(StoryClickTarget).map((id) => `#${id}`),
].join();

/** Runs the story player: decides which step shows, and what a tap, a swipe and the end of a segment do. */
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

  /** Commands for the bar of segments. */
  readonly animation$ = new Subject<StoryPlaybackCommand>();
  /** The step to draw; null between two stories. */
  readonly storyWindowData$ = new Subject<StoryWindowData | null>();
  readonly quizData$ = new BehaviorSubject<QuizData | null>(null);
  /** Whether the current move goes back. */
  readonly isPrevious$ = new BehaviorSubject(false);
  /** True from the opening until the first step starts. */
  readonly isStoriesInit$ = new BehaviorSubject(false);
  /** Opened by keyboard or screen reader: steps then change by hand only. */
  isUnhurried = false;

  /** The same list that the strip shows, so that it sees what is read, liked and answered here. */
  private stories: Story[] = [];
  private storyIndex = 0;
  private stepIndex = 0;
  /** The offers that reward quizzes, kept from the opening, as each load of offers replaces the list. */
  private rewards: readonly RtmOffer[] = [];
  private isOpen = false;
  /** A segment is running, so a tap can end it. */
  private isStepRunning = false;
  /** A finger holds the story, or another app is in front. A step that starts meanwhile waits too. */
  private isWaiting = false;
  private isTouch = false;
  private isSwipe = false;
  private drawer?: DrawerRef;
  /** The campaign of the last story, so that the operator is told only once of each visit. */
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

  /** Opens the player with one of the stories, and answers how it was closed. Shows an error if it fails. */
  initDrawer(
    stories: Story[],
    index: number,
    { isUnhurried = false, isWanted = (): boolean => true } = {},
  ): Observable<DrawerDismissResult<Pick<Story, 'allowRtm'>> | undefined> {
    // a double tap on a card must not open two players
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

  /** Starts the story, now that the player is drawn. */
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
   * A tap leads on, or back if it is near the left edge. Taps of a screen reader have no position and lead
   * on. Taps on controls, and the click that ends a long press, do not count.
   */
  handleClickEvent(event: Event): void {
    if (this.isTouch || (event.target instanceof Element && event.target.closest(CONTROLS))) return;
    this.move(event instanceof MouseEvent && event.detail > 0 && event.clientX - this.leftEdge < BACK_ZONE);
  }

  /** Where the app begins: in a wide window it is a column in the middle. */
  private get leftEdge(): number {
    return this.document.body.getBoundingClientRect().left;
  }

  /** Ends the running segment, which leads to another step. Does nothing between two stories. */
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

  /** The segment has ended, by its time or by a move: shows what comes next. */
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

  /** Stores the answer that has ended the quiz of a step. */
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

  /** Sends a response to the offer. Answers null if there is no offer. */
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

  /** Called when the player closes: stops it, and updates the strip with what was read. */
  beforeDestroy(): void {
    this.drawer = undefined;
    this.closed$.next();
    this.pictures.forget();
    this.storiesService.setUpdatedStories(this.storiesService.sortStories(this.stories));
  }

  /** Stops the story while a call, a web page or another app is in front. */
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
