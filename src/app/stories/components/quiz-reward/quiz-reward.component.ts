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

/** Milliseconds between the arrival of the step and its result. */
const RESULT_DELAY = 500;
/** Milliseconds that the player takes to close, before the thanks show. */
const THANKS_DELAY = 500;

interface Reward {
  /** The offer with the subscriber's answers, which are part of every response to it. */
  readonly offer: RtmOffer;
  readonly result: QuizResult;
  /** How many answers were right, such as "2/3". */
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
    // an order for the gift that was sent earlier has just been accepted
    this.offers.removed$
      .pipe(
        filter(({ campaignId }) => campaignId === this.reward()?.offer.promotion.campaignId),
        filter(() => !this.isTaken()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.end());
  }

  /** Whether the gift is ordered already, maybe before the story was closed and opened again. */
  protected isOrdered({ offer: { promotion } }: Reward): boolean {
    const { campaignId, responseConfig } = promotion;
    return !!this.openOrders.find(OrderKind.OFFER, responseConfig.number ?? null, campaignId);
  }

  /** Orders the gift. If the story is closed before the answer, the ledger tells the outcome. */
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
        // a skipped quiz is not reported to the operator, as it can still be answered later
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

/** Adds the answers as digits: "110" means that only the third one was wrong. */
function withAnswers({ promotion }: RtmOffer, answers: readonly CompletedQuiz[]): RtmOffer {
  const description = answers.map(({ isCorrect }) => (isCorrect ? '1' : '0')).join('');
  return { promotion: { ...promotion, responseConfig: { ...promotion.responseConfig, description } } };
}
