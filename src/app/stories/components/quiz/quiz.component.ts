import {
  Component,
  DestroyRef,
  ElementRef,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { skip, takeUntil, timer } from 'rxjs';
import { StatisticOperation } from '../../../core/tables/statistic-operation';
import { StoryEvent } from '../../../device/analytics/tables/stories-event';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import { CheckIcon, CloseIcon } from '../../../kit/icons/kit-icons';
import { RkLottieComponent } from '../../../kit/lottie/rk-lottie.component';
import { AppAnimations } from '../../../kit/motion/app-animations';
import { RkMotionDirective } from '../../../kit/motion/rk-motion.directive';
import {
  RkSelectableButtonComponent,
  SelectableButtonState,
} from '../../../kit/selectable-button/rk-selectable-button.component';
import { StoriesService } from '../../services/stories.service';
import { StoryWindowService } from '../../services/story-window.service';
import { QuizAnswer, StoryItemType, StoryTemplateItem } from '../../tables/story';
import { QuizData } from '../../tables/story-window';
import { QuizRewardComponent } from '../quiz-reward/quiz-reward.component';

/** Milliseconds for which the chosen answer shows before the result. */
const RESULT_DELAY = 500;

/** The question of a step: a poll, a quiz with one or with several right answers, or the reward for all of them. */
@Component({
  selector: 'app-quiz',
  imports: [
    QuizRewardComponent,
    RkLottieComponent,
    RkMotionDirective,
    RkSelectableButtonComponent,
    TranslatePipe,
  ],
  templateUrl: './quiz.component.html',
  styleUrl: './quiz.component.scss',
})
export class QuizComponent {
  /** The number of steps in the whole story. */
  readonly stepsLength = input.required<number>();

  readonly triggerNextStep = output();

  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly player = inject(StoryWindowService);
  private readonly stories = inject(StoriesService);

  protected readonly animation = AppAnimations.fadeInOutFromBottom;
  protected readonly icons: Readonly<Record<SelectableButtonState, string>> = {
    [SelectableButtonState.DEFAULT]: '',
    [SelectableButtonState.SUCCESS]: 'check',
    [SelectableButtonState.ERROR]: 'close',
  };
  protected readonly quiz = toSignal(this.player.quizData$, { requireSync: true });
  /** Indexes of the answers that were chosen on this visit. */
  protected readonly chosen = linkedSignal<unknown, readonly number[]>({
    source: this.quiz,
    computation: () => [],
  });
  /** The answer that has ended the quiz. Null while it can still be answered. */
  protected readonly completion = linkedSignal(() => completionOf(this.quiz()));
  protected readonly isCheering = computed(() => {
    const item = this.quiz()?.templateItem;
    const chosen = this.chosen();
    const last = item?.answers[chosen.at(-1) ?? -1];
    return !!item && !this.completion() && !!last?.isCorrect && isOver(item, chosen);
  });
  /** The result in words, for those who do not see its colours. */
  protected readonly verdict = computed(() => {
    const { isPoll, answers } = this.quiz()?.templateItem ?? {};
    const last = answers?.[this.chosen().at(-1) ?? -1];
    return last && !isPoll
      ? { answer: last.text, key: last.isCorrect ? 'stories.right' : 'stories.wrong' }
      : null;
  });
  protected readonly nextButton = computed(() => {
    const { stepIndex = 0, templateItem } = this.quiz() ?? {};
    const stepsAfter = this.stepsLength() - stepIndex - 1;
    if (stepsAfter < 1 || (templateItem?.answers.length ?? 0) < 2) return null;
    return stepsAfter === 1 ? 'buttons.qo-to-results' : 'buttons.next-question';
  });

  constructor() {
    inject(IconRegistry).registerIcon([CheckIcon, CloseIcon]);
  }

  protected isMulti({ name }: StoryTemplateItem): boolean {
    return name === StoryItemType.QUIZ_WITH_MULTI_ANSWER;
  }

  protected stateOf({ isPoll, answers }: StoryTemplateItem, index: number): SelectableButtonState {
    if (!this.chosen().includes(index)) return SelectableButtonState.DEFAULT;
    return isPoll || answers[index].isCorrect ? SelectableButtonState.SUCCESS : SelectableButtonState.ERROR;
  }

  protected choose(quiz: QuizData, item: StoryTemplateItem, index: number): void {
    const chosen = this.chosen();
    if (this.completion() || chosen.includes(index) || isOver(item, chosen)) return;
    this.chosen.set([...chosen, index]);
    const { text, isCorrect } = item.answers[index];
    this.player.logEvent(StoryEvent.QUIZ_CLICKED, { answer: text, index: isCorrect });
    const isEnd = isOver(item, this.chosen());
    for (const operation of this.operationsOf(item, !chosen.length, isEnd)) {
      this.stories.sendQuizEvents(operation, quiz);
    }
    if (isEnd) this.completeSoon(quiz, item, index);
  }

  /** Ends the quiz after a moment, unless the subscriber leaves the step before that. */
  private completeSoon({ stepIndex }: QuizData, { answers }: StoryTemplateItem, index: number): void {
    const left$ = this.player.quizData$.pipe(skip(1));
    timer(RESULT_DELAY)
      .pipe(takeUntil(left$), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        // the focused answer is removed: without its focus, the player can focus the result
        this.host.querySelector<HTMLElement>(':focus')?.blur();
        this.completion.set({ answer: answers[index] });
        this.player.completeQuiz(stepIndex, index, answers[index].isCorrect);
      });
  }

  private operationsOf(item: StoryTemplateItem, isFirst: boolean, isEnd: boolean): StatisticOperation[] {
    if (!this.isMulti(item)) {
      return [
        item.isPoll ? StatisticOperation.OPERATION_POLL_CLICKED : StatisticOperation.OPERATION_QUIZ_CLICKED,
      ];
    }
    return [
      ...(isFirst ? [StatisticOperation.OPERATION_MULTI_QUIZ_FIRST_CLICK] : []),
      ...(isEnd ? [StatisticOperation.OPERATION_MULTI_QUIZ_COMPLETE] : []),
    ];
  }
}

/** Whether the quiz has ended: after one answer, or when all of several right ones are found. */
function isOver({ name, answers }: StoryTemplateItem, chosen: readonly number[]): boolean {
  const isAllFound = answers.every(({ isCorrect }, index) => !isCorrect || chosen.includes(index));
  return chosen.length > 0 && (name !== StoryItemType.QUIZ_WITH_MULTI_ANSWER || isAllFound);
}

/** The answer with which the quiz has ended before. If several were right, none is named. */
function completionOf(quiz: QuizData | null): { readonly answer?: QuizAnswer } | null {
  if (!quiz?.isComplete) return null;
  const { name, answers = [] } = quiz.templateItem ?? {};
  return { answer: name === StoryItemType.QUIZ ? answers[quiz.answerIndex ?? -1] : undefined };
}
