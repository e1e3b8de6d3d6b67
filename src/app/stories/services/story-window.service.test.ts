/*
 * Plays whole visits through the real StoryWindowService, with a virtual clock and test doubles
 * for the drawer and most services. The suite takes the part of the bar of segments: it records
 * the commands from animation$ and answers FINISH by reporting the end of the segment. What the
 * player draws is read from the first item of the step. A story must be opened and its delay must
 * pass before taps count. The last suite checks toWindowData alone, without a player.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, Observable, Subject, VirtualTimeScheduler, of, throwError } from 'rxjs';
import { OffersService } from '../../bonuses/services/offers.service';
import { SharedService } from '../../core/bus/shared.service';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { DrawerDismissResult } from '../../kit/drawer/drawer-options';
import { ModuleDrawerInjectorService } from '../../kit/drawer/module-drawer-injector.service';
import { Story, StoryItemType, StoryTemplateItem } from '../tables/story';
import { StoryPlayback } from '../tables/story-window';
import { StoriesService } from './stories.service';
import { StoryPicturesService } from './story-pictures.service';
import { toWindowData } from './story-view';
import { STORY_CLOCK, StoryWindowService } from './story-window.service';

/**
 * A plain text item; whatever a test passes replaces the defaults.
 */
const item = (value: string, more: Partial<StoryTemplateItem> = {}): StoryTemplateItem => ({
  name: StoryItemType.TEXT,
  value,
  isAppPage: true,
  url: '',
  isArrow: false,
  appID: { iOS: '', android: '' },
  answers: [],
  backgroundColor: '',
  answerText: { title: '', text: '' },
  isReward: false,
  isPoll: false,
  ussd: '',
  totalCorrectAnswers: 0,
  ...more,
});
/**
 * The text of each step is the id and the step's number, so 'b2' on view means the second step of
 * story b.
 */
const story = (id: string, steps: number, more: Partial<Story> = {}): Story => ({
  id,
  name: `Story ${id}`,
  icon: '',
  priority: 1,
  steps: Array.from({ length: steps }, (_, index) => ({
    step: index + 1,
    template: [item(`${id}${index + 1}`)],
    isComplete: false,
  })),
  isRead: false,
  isLiked: false,
  background: '',
  customBackground: '',
  firebaseKey: '',
  shareFlag: false,
  shareName: '',
  shareDescription: '',
  shareLink: '',
  allowRtm: false,
  campaignIdRtm: '',
  ...more,
});

describe('StoryWindowService', () => {
  let player: StoryWindowService;
  let clock: VirtualTimeScheduler;
  let element: HTMLElement;
  // The first item of the step drawn last, or 'closed' after the drawer was dismissed.
  let shown: string;
  /** Whether the bar of segments is running, and the commands it got, without those that ended at once. */
  let isRunning: boolean;
  let commands: StoryPlayback[];
  let events: string[];
  let answers: unknown[];
  let result$: Subject<DrawerDismissResult>;
  // Kept in a variable and read at each opening, so that a test can make the opening fail.
  let openDrawer: () => Observable<DrawerDismissResult>;
  const toast = vi.fn();
  const seen = vi.fn();
  // Closing has to call beforeDestroy, which stops the player's timers and its watch on swipes.
  // The result goes out before that, while the player still has its drawer.
  const drawer = {
    dismiss: (result?: DrawerDismissResult) => {
      if (result) result$.next(result);
      result$.complete();
      player.beforeDestroy();
      shown = 'closed';
    },
  };

  // Runs the timers due up to and including the end. The flush leaves the clock at the last timer
  // that ran, so it is set to the end by hand; otherwise later delays would count from too early a
  // time.
  const pass = (milliseconds: number) => {
    const end = clock.frame + milliseconds;
    clock.maxFrames = end;
    clock.flush();
    clock.frame = end;
  };
  // The 500 milliseconds are StoryDelay.OPENING, so the first segment has just started when this
  // returns.
  const open = (stories: Story[], index = 0) => {
    player.initDrawer(stories, index).subscribe();
    player.initView(element, drawer);
    pass(500);
  };
  const point = (type: string, clientX: number, clientY = 0) =>
    element.dispatchEvent(new PointerEvent(type, { clientX, clientY, isPrimary: true, bubbles: true }));
  // The finger goes down at 200 and moves 30 pixels in the wanted direction before it is lifted.
  // swipe(10, 0) thus passes 230 and ends at 210, a swipe that comes back almost to its start.
  const swipe = (x: number, y: number) => {
    point('pointerdown', 200, 200);
    point('pointermove', 200 + Math.sign(x) * 30, 200 + Math.sign(y) * 30);
    point('pointerup', 200 + x, 200 + y);
  };
  // A detail of 1 marks the click of a pointer, whose position counts. The default of 200 lies
  // outside the 100 pixels that lead back.
  const tap = (clientX = 200) => player.handleClickEvent(new MouseEvent('click', { clientX, detail: 1 }));
  const timeOut = () => {
    isRunning = false;
    player.listenToAnimationDone();
  };

  beforeEach(() => {
    clock = new VirtualTimeScheduler();
    element = document.createElement('div');
    [events, answers, commands, isRunning, shown] = [[], [], [], false, ''];
    result$ = new Subject();
    openDrawer = () => result$;
    // The two mocks are made once for the suite, so their calls would otherwise carry over from
    // test to test.
    seen.mockClear();
    toast.mockClear();
    const promotion = { campaignId: 'quiz' };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: STORY_CLOCK, useValue: clock },
        { provide: AnalyticsService, useValue: { logEvent: (name: string) => events.push(name) } },
        { provide: ErrorToasterService, useValue: { show: toast } },
        { provide: ModuleDrawerInjectorService, useValue: { initStoryWindow: () => openDrawer() } },
        { provide: StoryPicturesService, useValue: { load: () => undefined, forget: () => undefined } },
        {
          provide: OffersService,
          useValue: {
            quizRtm: [{ promotion }],
            removed$: EMPTY,
            // The button is noted when the method is called, whether or not the answer is
            // subscribed to.
            sendDuaResponse: (button: string) => of(answers.push(button)),
          },
        },
        {
          provide: StoriesService,
          useValue: {
            addSeenStory: ({ id }: Story) => seen(id),
            setStatistic: () => undefined,
            setUpdatedStories: () => undefined,
            sortStories: (list: Story[]) => list,
          },
        },
      ],
    });
    player = TestBed.inject(StoryWindowService);
    // Both streams are plain subjects that replay nothing, so these subscriptions must stand
    // before any story is opened. Null means that the bar is gone between two stories, and a
    // FINISH then has nothing to end.
    player.storyWindowData$.subscribe((data) => {
      if (data) shown = data.template[0].value;
      else isRunning = false;
    });
    player.animation$.subscribe(({ action }) => {
      // Noted before the reaction, because FINISH leads at once to the START of the next step, and
      // the list must keep that order. It also means that a tap within a story has done all its
      // work when it returns.
      commands.push(action);
      if (action === StoryPlayback.START) isRunning = true;
      if (action === StoryPlayback.FINISH && isRunning) timeOut();
    });
  });

  // The number is how many taps come before the action, starting from b1. Several rows sit on both
  // sides of a limit: 99 is less than 100 pixels from the edge and goes back, 100 goes on; a swipe
  // of 10 to the right goes on, 11 goes back; 60 down changes nothing, 61 closes. Going back to
  // another story leads to its first step, so a1 and not a2.
  it.each<[string, number, () => void, string]>([
    ['a tap at the left edge goes back a step', 1, () => tap(99), 'b1'],
    ['a tap beside the left edge goes on', 1, () => tap(100), 'b3'],
    ['a tap of a screen reader goes on', 1, () => player.handleClickEvent(new MouseEvent('click')), 'b3'],
    ['a step whose time is over goes on', 1, () => timeOut(), 'b3'],
    ['the last step is followed by the next story', 2, () => tap(), 'c1'],
    ['the first step follows the beginning of the story before', 0, () => tap(0), 'a1'],
    ['a swipe passes over the steps that are left', 0, () => swipe(-40, 0), 'c1'],
    ['a swipe that ended almost where it began goes on', 0, () => swipe(10, 0), 'c1'],
    ['a swipe to the right goes back a whole story', 1, () => swipe(11, 0), 'a1'],
    ['a short way down changes nothing', 1, () => swipe(0, 60), 'b2'],
    ['a long way down closes', 1, () => swipe(0, 61), 'closed'],
    ['a way up changes nothing', 1, () => swipe(0, -200), 'b2'],
  ])('%s', (_case, step, act, expected) => {
    // Starts with the middle story, so that there is a neighbour on either side.
    open([story('a', 2), story('b', 3), story('c', 2)], 1);
    for (let index = 0; index < step; index++) tap();
    act();
    expect(shown).toBe(expected);
  });

  it('closes after the last story, and starts the first one anew when somebody wants back', () => {
    open([story('a', 2)]);
    // Before the first story there is nothing, so its index stays 0 and the story starts anew.
    // That counts as a change of story, hence the 350 milliseconds before the next taps.
    tap(0);
    expect(shown).toBe('a1');
    pass(350);
    tap();
    tap();
    expect(shown).toBe('closed');
    expect(events).not.toContain('stories_close');
    // The opening is logged when the drawer delivers its result, which happens here on dismissal,
    // so it comes last.
    expect(events.at(-1)).toBe('stories_open_main');
  });

  it('takes hasty taps between two stories for none, and the next step keeps its direction', () => {
    open([story('a', 1), story('b', 3)]);
    tap();
    tap(0);
    swipe(-100, 0);
    expect(shown).toBe('b1');
    pass(350);
    // Had the swipe been taken, its mark would have stayed set, as no running segment was there to
    // end. This timeout would then pass over the rest of b and, with no story after it, close the
    // player.
    timeOut();
    expect(shown).toBe('b2');
  });

  // A longer story is marked when its last but one step is left forwards. With three steps that is
  // index 1, so the first tap does not count and the second does. The swipe leaves index 0 of two
  // steps, which is also the last but one, but a swipe never marks.
  it.each<[string, number, () => void, string[]]>([
    ['of one step counts as read when it starts', 1, () => undefined, ['a']],
    ['is not read before its last step', 3, () => tap(), []],
    ['is read with its last step', 3, () => [tap(), tap()], ['a']],
    ['is not read when the last step is passed over', 2, () => swipe(-100, 0), []],
  ])('a story %s', (_case, steps, act, expected) => {
    const stories = [story('a', steps), story('b', 2)];
    open(stories);
    act();
    expect(seen.mock.calls.flat()).toEqual(expected);
    // The player writes to the very objects it was given, so the strip that shares them sees the
    // change.
    expect(stories[0].isRead).toBe(expected.length > 0);
  });

  it('waits under a resting finger, and does not take its end for a tap', () => {
    open([story('a', 3)]);
    player.handleTouchStart();
    player.handleTouchEnd();
    tap();
    expect(shown).toBe('a1');
    // No FINISH among them, so the tap right after the release was not taken.
    expect(commands.slice(-2)).toEqual([StoryPlayback.PAUSE, StoryPlayback.PLAY]);
    // Lets StoryDelay.RELEASE run out, after which a tap counts again.
    pass(50);
    tap();
    expect(shown).toBe('a2');
  });

  it('waits also with a step that starts under a resting finger', () => {
    open([story('a', 1), story('b', 2)]);
    tap();
    player.handleTouchStart();
    // The finger came down between the two stories. The step still gets its START, as the bar
    // needs the new index, and the pause follows directly.
    pass(350);
    expect(commands.slice(-2)).toEqual([StoryPlayback.START, StoryPlayback.PAUSE]);
  });

  it('leaves taps on controls to these', () => {
    open([story('a', 3)]);
    element.innerHTML = '<button><span>Like</span></button><p>Words</p>';
    // The player does not listen for clicks itself, so the test connects them.
    element.addEventListener('click', (event) => player.handleClickEvent(event));
    // The click lands on the span, and the button is found among its ancestors.
    element.querySelector('span')?.click();
    expect(shown).toBe('a1');
  });

  it('lets no time pass while the app is in the background', () => {
    open([story('a', 2)]);
    const shared = TestBed.inject(SharedService);
    shared.setAppState({ isActive: false });
    expect(commands.at(-1)).toBe(StoryPlayback.PAUSE);
    shared.setAppState({ isActive: true });
    expect(commands.at(-1)).toBe(StoryPlayback.PLAY);
  });

  it('tells the operator once of each visit to a story with a reward', () => {
    const reward = { campaignIdRtm: 'quiz' };
    open([story('a', 1, reward), story('b', 1), story('c', 1, { campaignIdRtm: 'unknown' })]);
    // The taps lead from a to b, a, b, c, b and a. The first return to a sends nothing, because b
    // has no campaign and the player still remembers 'quiz'. Story c replaces that with 'unknown',
    // for which there is no offer and so no answer, and the last return to a counts as a new
    // visit. Together with the opening that makes two.
    for (const way of [200, 0, 200, 200, 0, 0]) {
      tap(way);
      pass(350);
    }
    expect(shown).toBe('a1');
    expect(answers).toEqual(['quizGoToDetail', 'quizGoToDetail']);
  });

  it('does nothing more once it is closed', () => {
    open([story('a', 2), story('b', 2)]);
    swipe(-100, 0);
    // Closes while the 350 milliseconds before the next story are still running; that timer must
    // not start a segment afterwards.
    player.handleCloseStories(true);
    const count = commands.length;
    pass(1000);
    player.listenToAnimationDone();
    swipe(-100, 0);
    expect(commands).toHaveLength(count);
    expect(shown).toBe('closed');
  });

  it('opens one player for a double tap, and says so when it cannot be loaded', () => {
    const [first, second] = [vi.fn(), vi.fn()];
    player.initDrawer([story('a', 1)], 0).subscribe({ complete: first });
    player.initDrawer([story('a', 1)], 0).subscribe({ complete: second });
    // The second call gets an empty stream that completes at once, while the first lasts as long
    // as the drawer is open.
    expect(second).toHaveBeenCalled();
    expect(first).not.toHaveBeenCalled();
    // Ends the first opening, which frees the player; until then another call would be turned away
    // before it reached the drawer.
    result$.complete();

    vi.spyOn(console, 'warn').mockReturnValue();
    openDrawer = () => throwError(() => new Error('offline'));
    player.initDrawer([story('a', 1)], 0).subscribe();
    expect(toast).toHaveBeenCalledOnce();
    openDrawer = () => result$;
    player.initDrawer([story('a', 1)], 0).subscribe({ complete: first });
    expect(first).toHaveBeenCalled();
  });
});

describe('toWindowData', () => {
  it.each([
    ['https://pictures.test/a b.png', 'url("https://pictures.test/a%20b.png")'],
    [
      'https://pictures.test/a(1).png?x="), url(\\evil',
      'url("https://pictures.test/a(1).png?x=%22),%20url(%5Cevil")',
    ],
    ['https://', null],
    ['', null],
  ])('keeps the address %s of a background within its quotes', (customBackground, expected) => {
    // The second address carries a quotation mark and a backslash in its query. Both must come out
    // percent-encoded, or the CSS value would end early.
    const background = toWindowData(story('a', 1, { customBackground }), 0).backgroundSettings
      .customBackground;
    expect(background).toBe(expected && `no-repeat center/cover ${expected}`);
  });

  it('draws what it knows, and lets the texts point at a quiz that wants it', () => {
    // Five items go in and three come out: the quiz and the item without a name have no window
    // type. The quiz stands after the text, and its arrow still reaches that text, but not the
    // picture or the button.
    const template = [
      item('Words', { backgroundColor: '#d8232a' }),
      item('Picture', { name: StoryItemType.IMAGE }),
      item('Question', { name: StoryItemType.QUIZ_WITH_MULTI_ANSWER, isArrow: true }),
      item('From the future', { name: undefined }),
      item('*101#', { name: StoryItemType.USSD_BUTTON }),
    ];
    const data = toWindowData(story('a', 1, { steps: [{ step: 1, template, isComplete: false }] }), 0);
    expect(data.isQuizTemplate).toBe(true);
    expect(data.template).toEqual([
      { name: 'subtitle', value: 'Words', backgroundColor: '#d8232a', isArrow: true, isArrowMargin: true },
      { name: 'image', value: 'Picture' },
      { name: 'button', value: '*101#' },
    ]);
  });
});
