import { Component, DestroyRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { throwIfEmpty, timer } from 'rxjs';
import { OffersService } from '../../../bonuses/services/offers.service';
import { RtmOffer } from '../../../bonuses/tables/offers';
import { RtmButton } from '../../../bonuses/tables/rtm';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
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

  private readonly drawer = inject(DrawerRef);
  private readonly errors = inject(ErrorToasterService);
  private readonly offers = inject(OffersService);
  private readonly player = inject(StoryWindowService);
  private readonly stories = inject(StoriesService);
  private readonly wording = inject(WordingService);

  protected readonly reward = signal<Reward | null>(null);

  constructor() {
    timer(RESULT_DELAY)
      .pipe(takeUntilDestroyed(inject(DestroyRef)))
      .subscribe(() => this.workOut());
  }

  /** Also for whoever has closed the story and comes back before the operator has answered. */
  protected isTaken({ offer }: Reward): boolean {
    return this.player.takenGift() === giftOf(offer);
  }

  /** Without an answer of the operator the gift stays on offer. */
  protected receive(reward: Reward): void {
    if (this.isTaken(reward)) return;
    const { offer } = reward;
    const { storyId, stepIndex } = this.quiz();
    this.player.takenGift.set(giftOf(offer));
    this.offers
      .sendDuaResponse(RtmButton.OFFER_AGREE_BUTTON, offer.promotion)
      .pipe(throwIfEmpty())
      .subscribe({
        next: () => {
          this.stories.addCompletedQuizzes(storyId, stepIndex, 0, true);
          // the strip looks again, also when the player was closed before the answer came
          this.stories.setUpdatedStories([]);
          this.drawer.dismiss({ event: DrawerDismissEvent.CLOSE_DISMISS, data: { allowRtm: true } });
          timer(THANKS_DELAY).subscribe(() => this.offers.initToaster(offer));
        },
        error: (failure: unknown) => {
          this.player.takenGift.set(undefined);
          this.errors.explain(failure, this.wording.getWording(LinkKey.ERROR_RESPONSE_DUA).link);
        },
      });
  }

  private workOut(): void {
    const { campaignIdRtm = '', storyId, stepIndex } = this.quiz();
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
    this.report(reward, stepIndex);
  }

  private report({ offer, result, score }: Reward, stepIndex: number): void {
    switch (result) {
      case QuizResult.SKIPPED:
        this.player.completeQuiz(stepIndex, 0, false);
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

/** Others who use the phone may win the same. */
function giftOf({ promotion }: RtmOffer): string {
  return `${promotion.responseConfig.number} ${promotion.campaignId}`;
}

/** The operator reads "110" as: the third answer was wrong. */
function withAnswers({ promotion }: RtmOffer, answers: readonly CompletedQuiz[]): RtmOffer {
  const description = answers.map(({ isCorrect }) => (isCorrect ? '1' : '0')).join('');
  return { promotion: { ...promotion, responseConfig: { ...promotion.responseConfig, description } } };
}
