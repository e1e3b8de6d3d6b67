/*
 * Drives the quiz component by tapping answers and moving fake time, then checks the heading, the
 * reported operations and the call that completes the quiz. The helper create turns a list of
 * right and wrong flags into a mapped story and returns the tools for one test. The two mocks are
 * shared by the tests, so they are cleared before each.
 */
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { LottieLoader } from '../../../kit/lottie/lottie-loader.service';
import { StoriesService } from '../../services/stories.service';
import { StoryMapper } from '../../services/story-mapper';
import { StoryWindowService } from '../../services/story-window.service';
import { ContentTemplate } from '../../tables/stories-content';
import { QuizData } from '../../tables/story-window';
import { QuizComponent } from './quiz.component';

describe('QuizComponent', () => {
  const completeQuiz = vi.fn();
  const sendQuizEvents = vi.fn();

  function create(right: readonly boolean[], multi = false, stored: Partial<QuizData> = {}) {
    const answers = right.map((isCorrect, index) => ({
      title: `Answer ${index}`,
      titleAfterSelection: `After ${index}`,
      isCorrect,
    }));
    const template: ContentTemplate = {
      type: 'quiz',
      title: 'Question',
      titleAfterDone: 'Done',
      multi,
      answers,
    };
    const [story] = new StoryMapper().mapStories([{ id: 1, steps: [{ templates: [template] }] }]);
    // The component reads its quiz with requireSync, so a value must be there on subscription.
    // Fields in stored override the defaults, for example to start with a completed quiz.
    const quizData$ = new BehaviorSubject<QuizData | null>({
      templateItem: story.steps[0].template[0],
      isComplete: false,
      stepIndex: 0,
      firebaseKey: '',
      storyId: '1',
      ...stored,
    });
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: LottieLoader, useValue: { load: async () => undefined } },
        { provide: StoriesService, useValue: { sendQuizEvents } },
        { provide: StoryWindowService, useValue: { quizData$, completeQuiz, logEvent: () => {} } },
      ],
    });
    const fixture = TestBed.createComponent(QuizComponent, {
      bindings: [inputBinding('stepsLength', () => 3)],
    });
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    const after = (milliseconds: number) => {
      vi.advanceTimersByTime(milliseconds);
      fixture.detectChanges();
    };
    return {
      after,
      fixture,
      // Renders after each tap with 0 ms passed, so several taps in a row use up none of the 500
      // ms before the result.
      tap: (...indexes: number[]) => {
        for (const index of indexes) {
          element.querySelectorAll<HTMLElement>('rk-selectable-button button')[index].click();
          after(0);
        }
      },
      heading: () => element.querySelector('h2')?.textContent,
      operations: () => sendQuizEvents.mock.calls.map(([operation]) => operation),
    };
  }

  beforeEach(() => {
    vi.useFakeTimers();
    // Without this, calls from an earlier test would break the checks for exactly one call or
    // none.
    vi.clearAllMocks();
  });

  afterEach(() => vi.useRealTimers());

  it.each([
    ['a poll', [false, false, false], 'Сториз - Опрос пройден', false],
    ['a quiz', [true, false], 'Сториз - Квиз пройден', false],
    ['a quiz', [false, true], 'Сториз - Квиз пройден', true],
  ])('takes the first answer to %s: %s', (_, right, operation, isCorrect) => {
    const { tap, after, heading, operations } = create(right);
    // Answer 1 ends the quiz at once, though its result shows later. The tap on answer 0 falls
    // into that gap and must be ignored.
    tap(1, 0);
    expect(heading()).toBe('Question');
    after(500);
    expect(heading()).toBe('After 1');
    expect(completeQuiz).toHaveBeenCalledExactlyOnceWith(0, 1, isCorrect);
    expect(operations()).toEqual([operation]);
  });

  it('wants every right answer, and counts none of them twice', () => {
    const { tap, after, operations } = create([true, false, true, false], true);
    // Leaves 0 and 1 chosen: the repeated 0 is dropped, and the wrong 1 does not end the quiz.
    // Answer 2 is still to be found, so no time limit completes it.
    tap(0, 0, 1);
    after(1000);
    expect(completeQuiz).not.toHaveBeenCalled();
    // Answer 2 is the last right one and ends the quiz, so 3 is ignored. Only the first and the
    // final choice send an operation, hence two operations for three choices.
    tap(2, 3);
    after(500);
    expect(completeQuiz).toHaveBeenCalledExactlyOnceWith(0, 2, true);
    expect(operations()).toEqual(['Сториз - Мультиквиз первое нажатие', 'Сториз - Мультиквиз пройден']);
  });

  it('leaves a question open whose step was left at once', () => {
    const { tap, after, fixture } = create([true, false]);
    tap(0);
    // Destroying the component cancels the pending timer, which would otherwise complete the quiz
    // 500 ms after the tap.
    fixture.destroy();
    after(1000);
    expect(completeQuiz).not.toHaveBeenCalled();
  });

  // With one right answer the stored index 1 selects the heading "After 1". With several, no
  // single answer is named and the general "Done" shows.
  it.each([
    [false, 'After 1'],
    [true, 'Done'],
  ])('shows what was answered earlier; with several right answers: %s', (multi, heading) => {
    expect(create([true, true], multi, { isComplete: true, answerIndex: 1 }).heading()).toBe(heading);
  });
});
