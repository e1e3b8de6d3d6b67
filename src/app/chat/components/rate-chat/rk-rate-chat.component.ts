/*
 * Takes the subscriber through the questions of a survey. `ChatSurveyService` loads them, holds
 * the current one and receives the answers, while the component keeps only the answer that is
 * chosen but not yet handed in. `submit` passes that answer on, and the next question starts
 * without one.
 */
import { Component, inject, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { rxResource } from '../../../core/common/rx-resource';
import { CatalogConstants } from '../../../core/settings/catalog-constants';
import { MwProfile } from '../../../core/tables/mw-profile';
import { RkButtonComponent } from '../../../kit/button/rk-button.component';
import { RkRadioComponent } from '../../../kit/radio/rk-radio.component';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { ActionCardComponent } from '../../../shell/action-card/action-card.component';
import { ContentTechErrorComponent } from '../../../shell/content-tech-error/content-tech-error.component';
import { ChatSurveyService } from '../../services/chat-survey.service';
import { ChatSurveyAnswer } from '../../tables/chat-survey';

/** Asks how the subscriber liked the chat, and thanks for the answer. */
@Component({
  selector: 'rk-rate-chat',
  imports: [
    ActionCardComponent,
    ContentTechErrorComponent,
    RkButtonComponent,
    RkRadioComponent,
    RkSpinnerComponent,
    TranslatePipe,
  ],
  providers: [ChatSurveyService],
  templateUrl: './rk-rate-chat.component.html',
  styleUrl: './rk-rate-chat.component.scss',
})
export class RkRateChatComponent {
  readonly triggerOk = output();

  /**
   * Provided by this component itself, so each survey has its own instance and takes over nothing
   * from an earlier one.
   */
  protected readonly survey = inject(ChatSurveyService);
  protected readonly questions = rxResource({ stream: () => this.survey.getQuestions() });
  protected readonly thanks = inject(CatalogConstants).chatRateSuccess;
  protected readonly profile = MwProfile.CHAT_SURVEY;
  /** The chosen answer. Reset with each question. */
  protected readonly chosen = linkedSignal<unknown, ChatSurveyAnswer | null>({
    source: this.survey.question,
    // Whatever was chosen is dropped when the question changes, so an old answer cannot be handed
    // in for a new question. In between, the signal can be set like any other.
    computation: () => null,
  });

  protected submit(): void {
    const answer = this.chosen();
    // Without a choice nothing is handed in, and the question stays.
    if (answer) this.survey.addQuestionReply(answer);
  }
}
