/*
 * Shows the current step of a story and turns holds, clicks and keys into calls on
 * StoryWindowService. The service answers on two paths: storyWindowData$ gives the step to show,
 * from which views and announcement are built, and animation$ gives commands that follow passes on
 * to the progress bar. Focus, clicks and the space bar share one state, isStill. The service gets
 * the host and the drawer once the view exists, and is told when the component is destroyed.
 */
import {
  AfterViewInit,
  ChangeDetectorRef,
  Component,
  DOCUMENT,
  DestroyRef,
  ElementRef,
  afterEveryRender,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EMPTY, Subject, fromEvent, map, merge, scan, switchMap, timer } from 'rxjs';
import { readPrice } from '../../../core/common/readers';
import { toPlainText } from '../../../core/common/texts';
import { CatalogService } from '../../../core/settings/catalog.service';
import { SettingKey } from '../../../core/tables/setting-key';
import { RkIconButtonComponent } from '../../../kit/button/rk-icon-button.component';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { ChevronRightIcon } from '../../../kit/icons/kit-icons';
import { RkIconComponent } from '../../../kit/icons/rk-icon.component';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import { RkSegmentedProgressBarComponent } from '../../../kit/progress-bar/rk-segmented-progress-bar.component';
import { QuizComponent } from '../../components/quiz/quiz.component';
import { RkStoryWindowComponent } from '../../components/story-step/rk-story-window.component';
import { StoryButtonsService } from '../../services/story-buttons.service';
import { StoryWindowService } from '../../services/story-window.service';
import {
  StoryClickTarget,
  StoryPlayback,
  StoryPlaybackCommand,
  StoryWindowData,
  StoryWindowTemplateType,
} from '../../tables/story-window';
import { StoryAnimations } from './story-slides';

interface StoryView {
  readonly id: number;
  readonly data: StoryWindowData | null;
}

/** After HOLD milliseconds under a finger the story stops, after PAUSE that is reported as a pause. */
const HOLD = 150;
const PAUSE = 300;
const QUIZ_SECONDS = 30;

/** The story player. With a keyboard, a screen reader or less motion, steps change by hand only. */
@Component({
  selector: 'app-story-window',
  imports: [
    QuizComponent,
    RkIconButtonComponent,
    RkIconComponent,
    RkMotionDirective,
    RkSegmentedProgressBarComponent,
    RkStoryWindowComponent,
    TranslatePipe,
  ],
  templateUrl: './story-window.component.html',
  styleUrl: './story-window.component.scss',
  host: {
    '(click)': 'onClick($event)',
    '(pointerdown)': 'touch$.next(true)',
    '(pointerup)': 'onRelease()',
    '(pointercancel)': 'onRelease()',
    '(focusin)': 'onFocus($event)',
    '(contextmenu)': '$event.preventDefault()',
  },
})
export class StoryWindowComponent implements AfterViewInit {
  private readonly changes = inject(ChangeDetectorRef);
  private readonly document = inject(DOCUMENT);
  private readonly drawer = inject(DrawerRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly translate = inject(TranslateService);
  private readonly bar = viewChild(RkSegmentedProgressBarComponent);
  private readonly step = viewChild<string, ElementRef<HTMLElement>>('step', { read: ElementRef });

  protected readonly buttons = inject(StoryButtonsService);
  protected readonly player = inject(StoryWindowService);
  protected readonly closeId = StoryClickTarget.CLOSE;
  protected readonly storyAnimationTime = 7000;
  /**
   * In milliseconds: a reading of 20 gives 20000, while zero or an unreadable setting falls back
   * to QUIZ_SECONDS and gives 30000.
   */
  protected readonly quizLiveTime =
    (readPrice(inject(CatalogService).settings()[SettingKey.QUIZ_LIVE_TIME]) || QUIZ_SECONDS) * 1000;
  protected readonly touch$ = new Subject<boolean>();

  /** Steps do not end by themselves for whoever uses the keyboard or wants less motion. */
  protected readonly isStill = signal(
    this.player.isUnhurried || matchMedia('(prefers-reduced-motion: reduce)').matches,
  );

  /**
   * The id grows only on null, so all steps between two nulls share one: data, data, null, data
   * gives the ids 0, 0, 1, 1. Without a null between them, two stories would count as the same
   * view.
   */
  private readonly view = toSignal(
    this.player.storyWindowData$.pipe(
      scan<StoryWindowData | null, StoryView>(({ id }, data) => ({ id: data ? id : id + 1, data }), {
        id: 0,
        data: null,
      }),
    ),
  );
  /**
   * Holds one entry at most, and none before the first data or while the data is null.
   */
  protected readonly views = computed(() => {
    const view = this.view();
    return view?.data ? [{ id: view.id, data: view.data }] : [];
  });

  protected readonly slide = StoryAnimations.newStory;
  /** Where stories come from and go to. Read only when one does, as the direction is known by then. */
  protected readonly positions = directions(this.player);

  /**
   * Pictures are left out, and empty texts are dropped before full stops are added, so that no
   * lone stop remains: 'News', '' and 'Hello!' become 'News. Hello!'.
   */
  protected readonly announcement = computed(() => {
    const story = this.view()?.data;
    if (!story) return '';
    const place = this.translate.instant('stories.step', {
      step: story.stepIndex + 1,
      count: story.stepsLength,
    });
    const words = story.template.filter(({ name }) => name !== StoryWindowTemplateType.IMAGE);
    const question = this.player.quizData$.value?.templateItem?.value ?? '';
    const texts = [...words.map(({ value }) => value), question].map(toPlainText);
    return [story.title, place, ...texts].filter(Boolean).map(toSentence).join(' ');
  });

  constructor() {
    inject(IconRegistry).registerIcon([ChevronRightIcon]);
    inject(DestroyRef).onDestroy(() => this.player.beforeDestroy());
    this.player.animation$.pipe(takeUntilDestroyed()).subscribe((command) => this.follow(command));
    // A press starts both timers, and switchMap drops them on release. A touch of 100 ms reaches
    // neither call, one of 200 ms only handleTouchStart, and one of 400 ms handlePauseLogEvent as
    // well.
    this.touch$
      .pipe(
        switchMap((isDown) =>
          isDown ? merge(timer(HOLD).pipe(map(() => HOLD)), timer(PAUSE).pipe(map(() => PAUSE))) : EMPTY,
        ),
        takeUntilDestroyed(),
      )
      .subscribe((time) =>
        time === HOLD ? this.player.handleTouchStart() : this.player.handlePauseLogEvent(),
      );
    // `capture`, as the drawer would take some of the keys for itself
    fromEvent<KeyboardEvent>(this.document, 'keydown', { capture: true })
      .pipe(takeUntilDestroyed())
      .subscribe((event) => this.onKey(event));
    // when the focused answer or button is removed, the focus goes to the new step
    afterEveryRender({
      read: () => {
        // The body is the active element when nothing else has the focus, so a focus that is still
        // in place is never taken away.
        if (this.document.activeElement !== this.document.body) return;
        this.step()?.nativeElement.focus({ preventScroll: true });
      },
    });
  }

  /**
   * The view queries are resolved by now, which they are not yet in the constructor.
   */
  ngAfterViewInit(): void {
    this.player.initView(this.host, this.drawer);
  }

  protected onClick(event: MouseEvent): void {
    // a click without a press comes from a screen reader: steps then wait for the next one
    if (event.detail === 0) this.isStill.set(true);
    this.player.handleClickEvent(event);
  }

  protected onRelease(): void {
    // Drops the timers still running before the service hears of the release. handleTouchEnd also
    // follows a tap too short for handleTouchStart.
    this.touch$.next(false);
    this.player.handleTouchEnd();
  }

  protected onFocus({ target }: FocusEvent): void {
    // An element with tabindex -1 cannot be reached with Tab but can be focused from code, so such
    // a focus does not count as use of the keyboard.
    if (target instanceof Element && target.matches(':focus-visible:not([tabindex="-1"])'))
      this.isStill.set(true);
  }

  private onKey(event: KeyboardEvent): void {
    // The listener is on the whole document, so keys arrive here even while the player or
    // something around it is inert.
    if (this.host.closest('[inert]')) return;
    // Space already presses a focused button. There it must neither toggle isStill nor have its
    // default action prevented, or the button would get no click.
    const isOnButton = event.target instanceof Element && !!event.target.closest('button');
    if (event.key === 'ArrowRight') this.player.move();
    else if (event.key === 'ArrowLeft') this.player.move(true);
    else if (event.key === 'Escape') this.player.handleCloseStories(true);
    else if (event.key === ' ' && !isOnButton) this.isStill.update((isStill) => !isStill);
    else return;
    event.preventDefault();
  }

  private follow({ action, stepIndex = 0 }: StoryPlaybackCommand): void {
    if (action === StoryPlayback.START) {
      // the bar needs the duration of the new step before it starts
      this.changes.detectChanges();
      // Read only after detectChanges, so that a bar created in that very run is found too.
      this.bar()?.startSegmentAnimation(stepIndex);
    } else if (action === StoryPlayback.PAUSE) this.bar()?.pauseSegmentAnimation();
    else if (action === StoryPlayback.PLAY) this.bar()?.playSegmentAnimation();
    else this.bar()?.finishSegmentAnimation();
  }
}

/**
 * While isStoriesInit$ is true both ends are '0', so nothing moves. After that, going on enters
 * from 100% and leaves to -100%, and going back does the reverse.
 */
function directions({ isStoriesInit$, isPrevious$ }: StoryWindowService) {
  const side = (forwards: string, backwards: string) =>
    isStoriesInit$.value ? '0' : isPrevious$.value ? backwards : forwards;
  // Getters look at the subjects on each read. Plain properties would keep the direction that held
  // when the component was created.
  return {
    get initialPosition() {
      return side('100%', '-100%');
    },
    get endPosition() {
      return side('-100%', '100%');
    },
  };
}

/**
 * 'Story 1' gets a full stop, 'Ready?' stays as it is.
 */
function toSentence(text: string): string {
  return /[.!?…]$/.test(text) ? text : `${text}.`;
}
