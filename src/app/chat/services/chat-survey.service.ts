/*
 * Leads through a survey: the questions are loaded, each answer adds a reply, and the number of
 * replies decides which question comes next. Replies stay in memory until the last question is
 * answered, and then go out in one request. The statistic counts an earlier answer at once, but
 * the last one only after that request has succeeded.
 */
import { Service, computed, inject, signal } from '@angular/core';
import { Observable, finalize, tap } from 'rxjs';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { SupportEvent } from '../../device/analytics/tables/chat-event';
import { ChatSurveyAnswer, ChatSurveyQuestion, ChatSurveyReply } from '../tables/chat-survey';
import { ChatApiService } from './chat-api.service';
import { ChatPartiesService } from './chat-parties.service';
import { ChatReportService } from './chat-report.service';

/** How many characters of a question the statistic gets. */
const QUESTION_START = 15;

/** Asks what somebody thinks of a chat, question by question, and sends all replies at once. */
@Service({ autoProvided: false })
export class ChatSurveyService {
  private readonly api = inject(ChatApiService);
  private readonly errors = inject(ErrorToasterService);
  private readonly parties = inject(ChatPartiesService);
  private readonly report = inject(ChatReportService);
  private readonly wording = inject(WordingService);

  private readonly start = new Date().toISOString();
  /**
   * Read once, so that the questions and the replies go with the same number even if the chat's
   * number changes or is cleared meanwhile.
   */
  private readonly phone = this.parties.number;
  private readonly questions = signal<readonly ChatSurveyQuestion[]>([]);
  private readonly replies = signal<readonly ChatSurveyReply[]>([]);

  /**
   * The count of replies is the index: after two replies this is questions[2], the third. It is
   * undefined while no questions are loaded.
   */
  readonly question = computed(() => this.questions()[this.replies().length]);
  readonly isSending = signal(false);
  readonly isCompleted = signal(false);

  getQuestions(): Observable<ChatSurveyQuestion[]> {
    return this.api.getChatSurvey(this.phone).pipe(tap((questions) => this.questions.set(questions)));
  }

  addQuestionReply(answer: ChatSurveyAnswer): void {
    const question = this.question();
    if (!question || this.isSending() || this.isCompleted()) return;
    const replies = [...this.replies(), this.toReply(question, answer)];
    // With three questions, the second answer makes two replies and moves on, while the third
    // makes three and goes on to the sending below.
    if (replies.length < this.questions().length) {
      // Has to come before the new replies are set, as the question's place is worked out from the
      // old count.
      this.countReply(question, answer);
      this.replies.set(replies);
      return;
    }
    // The last reply is not put into the signal, so its question stays current and a failed
    // sending can be repeated without a double reply. This flag keeps a second tap from sending
    // twice meanwhile.
    this.isSending.set(true);
    this.api
      .sendChatSurvey(this.phone, this.start, replies)
      .pipe(finalize(() => this.isSending.set(false)))
      .subscribe({
        next: () => {
          this.countReply(question, answer);
          this.isCompleted.set(true);
        },
        // nothing was sent: the same button can be tapped again
        error: (failure: unknown) =>
          this.errors.explain(failure, this.wording.getWording(LinkKey.MW_SERVER_ERROR).link),
      });
  }

  private toReply(question: ChatSurveyQuestion, answer: ChatSurveyAnswer): ChatSurveyReply {
    return {
      chatId: this.parties.chatId,
      startDate: new Date().toISOString(),
      loginOperator: this.parties.operatorNickname,
      questionId: question.id,
      question: question.question,
      answerId: answer.id,
      answer: answer.answer,
    };
  }

  /**
   * The place is one more than the replies so far, so the first answer is counted under 1. The
   * details given here replace the general values that the report would put into the same fields.
   */
  private countReply({ question }: ChatSurveyQuestion, answer: ChatSurveyAnswer): void {
    this.report.log(SupportEvent.CHAT_RATE_REPLY);
    this.report.count(StatisticOperation.CHAT_SURVEY_QUESTION + (this.replies().length + 1), {
      imei: question.slice(0, QUESTION_START),
      pageId: answer.id,
      uuid: answer.answer,
    });
  }
}
