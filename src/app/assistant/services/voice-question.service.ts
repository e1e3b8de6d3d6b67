import { Service, inject } from '@angular/core';
import { EMPTY, Observable, defer, finalize, switchMap } from 'rxjs';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { SupportEvent } from '../../device/analytics/tables/chat-event';
import { NuboAnimationState } from '../../kit/nubo/nubo-animation-state';
import { RkVoiceCardComponent } from '../../kit/voice/rk-voice-card.component';
import { RkVoiceService } from '../../kit/voice/rk-voice.service';
import { VoiceType } from '../tables/voice';
import { NuboService } from './nubo.service';

/** Milliseconds for which the assistant holds his pose after the answer. */
const RELEASE_DELAY = 3000;

export interface VoiceQuestion {
  readonly type: VoiceType;
  readonly icon: string;
  readonly wording: LinkKey;
  /** Translation keys of the answers. */
  readonly accept: string;
  readonly decline: string;
  onAccept(): Observable<unknown>;
  onDecline?(): void;
  /** Called when another bubble replaces this one before it is answered. */
  onPushedAway?(): void;
}

/** Lets the assistant ask a question, for which he holds his pose, and does what the answer says. */
@Service()
export class VoiceQuestionService {
  private readonly analytics = inject(AnalyticsService);
  private readonly bubbles = inject(RkVoiceService);
  private readonly nubo = inject(NuboService);
  private readonly wording = inject(WordingService);

  ask(host: HTMLElement, question: VoiceQuestion): Observable<unknown> {
    const { name: title, link: description } = this.wording.getWording(question.wording);
    const primaryButtonText = this.wording.getTranslation(question.accept);
    const secondaryButtonText = this.wording.getTranslation(question.decline);
    const answers: Readonly<Partial<Record<string, () => Observable<unknown>>>> = {
      [primaryButtonText]: () => question.onAccept(),
      [secondaryButtonText]: () => {
        question.onDecline?.();
        return EMPTY;
      },
    };
    this.nubo.animationOptions$.next({ state: NuboAnimationState.FROWNING_PART_1, isPaused: true });
    return this.bubbles
      .init(RkVoiceCardComponent, host, {
        icon: question.icon,
        title,
        description,
        primaryButtonText,
        secondaryButtonText,
      })
      .pipe(
        switchMap((result) => {
          if (!result) {
            // the pose is not ended here, as the bubble that replaces this one has set its own
            question.onPushedAway?.();
            return EMPTY;
          }
          const answer = answers[result.event];
          if (answer) this.log(question.type, String(result.event));
          return defer(answer ?? (() => EMPTY)).pipe(finalize(() => this.release()));
        }),
      );
  }

  private log(initializer: VoiceType, action: string): void {
    this.analytics.logEvent(SupportEvent.NUBO_ACTION, { initializer, action });
  }

  private release(): void {
    this.nubo.animationOptions$.next({
      state: NuboAnimationState.FROWNING_PART_2,
      isPaused: false,
      startDelay: RELEASE_DELAY,
    });
  }
}
