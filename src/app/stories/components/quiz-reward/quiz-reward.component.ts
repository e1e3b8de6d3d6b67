import { Component, DestroyRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { defaultIfEmpty, filter, timer } from 'rxjs';
import { OffersService } from '../../../bonuses/services/offers.service';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { OpenOrdersService } from '../../../core/orders/open-orders.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { RtmOffer } from '../../../core/tables/offers';
import { OrderKind } from '../../../core/tables/orders';
import { RtmButton } from '../../../core/tables/rtm';
import { StoryEvent } from '../../../device/analytics/tables/stories-event';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { DrawerDismissEvent } from '../../../kit/drawer/drawer-options';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { countCorrect, resultOf } from '../../services/quiz-result';
import { StoriesService } from '../../services/stories.service';
import { StoryWindowService } from '../../services/story-window.service';
import { CompletedQuiz, StoryTemplateItem } from '../../tables/story';
import { QuizResult } from '../../tables/story-content';
import { QuizData } from '../../tables/story-window';
import { QuizRewardTypePipe } from './quiz-reward-type.pipe';

/** The step is on view before its result is worked out. */
const RESULT_DELAY = 500;
/** The player is gone before the thanks appear. */
const THANKS_DELAY = 500;

interface Reward {
  /** With the answers, which every response to it carries. */
  readonly offer: RtmOffer;
  readonly result: QuizResult;
  /** "2/3". */
  readonly score: string;
}

/** Ends a story of quizzes: with a gift for whoever knew all answers. */
@Component({
  selector: 'app-quiz-reward',
  imports: [QuizRewardTypePipe, RkButtonComponent],
  templateUrl: './quiz-reward.component.html',
  styleUrl: './quiz-reward.component.scss',
})
export class QuizRewardComponent {
  readonly quiz = input.required<QuizData>();
  readonly item = input.required<StoryTemplateItem>();

  private readonly destroyRef = inject(DestroyRef);
  private readonly drawer = inject(DrawerRef);
  private readonly errors = inject(ErrorToasterService);
  private readonly offers = inject(OffersService);
  private readonly openOrders = inject(OpenOrdersService);
  private readonly player = inject(StoryWindowService);
  private readonly stories = inject(StoriesService);
  private readonly wording = inject(WordingService);

  protected readonly reward = signal<Reward | null>(null);
  protected readonly isTaken = signal(false);

  constructor() {
    timer(RESULT_DELAY)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.workOut());
    // an earlier yes has turned out to be accepted
    this.offers.removed$
      .pipe(
        filter(({ campaignId }) => campaignId === this.reward()?.offer.promotion.campaignId),
        filter(() => !this.isTaken()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.end());
  }

  /** On its way, maybe since before the story was closed. */
  protected isOrdered({ offer: { promotion } }: Reward): boolean {
    const { campaignId, responseConfig } = promotion;
    return !!this.openOrders.find(OrderKind.OFFER, responseConfig.number ?? null, campaignId);
  }

  /** Whoever closes the story before the answer hears it from the ledger. */
  protected receive({ offer }: Reward): void {
    if (this.isTaken()) return;
    this.isTaken.set(true);
    this.offers
      .accept({ promotion: offer.promotion, button: RtmButton.OFFER_AGREE_BUTTON })
      .pipe(takeUntilDestroyed(this.destroyRef), defaultIfEmpty(null))
      .subscribe({
        next: (answer) => {
          if (!answer) return this.isTaken.set(false);
          this.end();
          timer(THANKS_DELAY).subscribe(() => this.offers.initToaster(offer));
        },
        error: (failure: unknown) => {
          this.isTaken.set(false);
          this.errors.explain(failure, this.wording.getWording(LinkKey.ERROR_RESPONSE_DUA).link);
        },
      });
  }

  private end(): void {
    const { storyId, stepIndex } = this.quiz();
    this.stories.addCompletedQuizzes(storyId, stepIndex, 0, true);
    this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data: { allowRtm: true } });
  }

  private workOut(): void {
    const { campaignIdRtm = '', storyId } = this.quiz();
    const offer = this.player.getReward(campaignIdRtm);
    if (!offer) return;
    const [answers = []] = this.stories.getCompletedQuizzesByStoryId(storyId);
    const needed = this.item().totalCorrectAnswers;
    const reward: Reward = {
      offer: withAnswers(offer, answers),
      result: resultOf(answers, needed),
      score: `${countCorrect(answers)}/${needed}`,
    };
    this.reward.set(reward);
    this.report(reward);
  }

  private report({ offer, result, score }: Reward): void {
    switch (result) {
      case QuizResult.SKIPPED:
        // whoever comes back may answer the rest
        return this.player.logEvent(StoryEvent.RTM_QUIZ_SKIP);
      case QuizResult.FAILED:
        this.player.logEvent(StoryEvent.RTM_QUIZ_FAIL, { count: score });
        this.offers
          .sendDuaResponse(RtmButton.QUIZ_RESULT_NOT_SUCCESS, offer.promotion)
          .subscribe({ error: () => undefined });
        return;
      case QuizResult.SUCCESS:
        return this.player.logEvent(StoryEvent.RTM_QUIZ_SUCCESS);
    }
  }
}

/** The operator reads "110" as: the third answer was wrong. */
function withAnswers({ promotion }: RtmOffer, answers: readonly CompletedQuiz[]): RtmOffer {
  const description = answers.map(({ isCorrect }) => (isCorrect ? '1' : '0')).join('');
  return { promotion: { ...promotion, responseConfig: { ...promotion.responseConfig, description } } };
}
