/*
 * Asks the middleware for what the chat needs around the conversation: the two gate flags, the
 * survey questions and the sending of survey replies. The reading requests go through `get`, with
 * `getList` on top where a list is expected, while the survey replies build their own URL and
 * body. Both ways end in `requireAnswer`, which turns a null from the transporter into an error,
 * so callers have to handle a failing observable.
 */
import { Service, inject } from '@angular/core';
import { Observable, forkJoin, map } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { Characteristic, characteristicToObject } from '../../core/common/lists';
import { sortByOrder } from '../../core/common/readers';
import { TransporterService } from '../../core/middleware/transporter.service';
import { ChannelId, ContentType, HttpMethod } from '../../core/tables/http';
import { MwProfile } from '../../core/tables/mw-profile';
import { ChatSurveyQuestion, ChatSurveyReply } from '../tables/chat-survey';

/** Whether somebody may use the chat now. */
export interface ChatGates {
  readonly isTechScreen: boolean;
  readonly isHooligan: boolean;
}

/** The chat's requests to the middleware. Each one is for the number that the question is about. */
@Service()
export class ChatApiService {
  private readonly transporter = inject(TransporterService);

  getTechScreenAndHooligan(phone: string): Observable<ChatGates> {
    // Both requests run side by side, and the result comes once both have answered. If either
    // fails, the whole observable fails and neither flag is given.
    return forkJoin({ isTechScreen: this.isTechScreen(phone), isHooligan: this.isHooligan(phone) });
  }

  /** The questions in the order in which they are asked. Their answers are in order too. */
  getChatSurvey(phone: string): Observable<ChatSurveyQuestion[]> {
    const path = `/entity/api/functions/${MwProfile.CHAT_SURVEY}`;
    return this.getList<ChatSurveyQuestion>(path, MwProfile.CHAT_SURVEY, phone).pipe(
      map((questions) =>
        sortByOrder(questions, ({ priority }) => priority).map((question) => ({
          ...question,
          answers: sortByOrder(question.answers ?? [], ({ priority }) => priority),
        })),
      ),
    );
  }

  sendChatSurvey(
    phone: string,
    startDateTime: string,
    items: readonly ChatSurveyReply[],
  ): Observable<unknown> {
    const profile = MwProfile.SEND_CHAT_SURVEY;
    const url = `${Environment.rkUrl}/interaction/api/partyInteractionManagement/v1/partyInteraction?profile=${profile}`;
    // The end is the moment of this call, not of the subscription, in UTC. The start goes out as
    // the caller gave it.
    const body = {
      channel: [{ id: ChannelId.CHANNEL_ID }],
      interactionDate: { startDateTime, endDateTime: new Date().toISOString() },
      items,
    };
    const headers = { accept: ContentType.JSON, profile };
    return this.transporter.of(HttpMethod.POST, { url, headers, body, phone }).pipe(map(requireAnswer));
  }

  private isTechScreen(phone: string): Observable<boolean> {
    const path = `/entity/api/functions/${MwProfile.TECH_SCREEN}`;
    return this.get<{ techScreenActive?: boolean }>(path, MwProfile.TECH_SCREEN, phone).pipe(
      map(({ techScreenActive }) => !!techScreenActive),
    );
  }

  private isHooligan(phone: string): Observable<boolean> {
    const path = '/customer/api/customerManagement/v3/customer/self';
    // The flag is a text among the first customer's characteristics: `TRUE` and `true` both give
    // true, and a missing entry becomes an empty text and gives false. With an empty list
    // `customer` is undefined, hence the optional access.
    return this.getList<{ characteristic?: Characteristic<string>[] }>(path, MwProfile.HOOLIGAN, phone).pipe(
      map(([customer]) => characteristicToObject(customer?.characteristic)['hooliganCheck'] ?? ''),
      map((check) => String(check).toLowerCase() === 'true'),
    );
  }

  /** An answer without a body counts as an empty list. */
  private getList<T>(path: string, profile: MwProfile, phone: string): Observable<T[]> {
    // A null has already failed in `get`, so the empty list stands for an answer that is not an
    // array, not for a call that was not sent.
    return this.get<T[] | object>(path, profile, phone).pipe(
      map((answer) => (Array.isArray(answer) ? answer : [])),
    );
  }

  private get<T>(path: string, profile: MwProfile, phone: string): Observable<T> {
    const headers = { accept: ContentType.JSON, profile };
    return this.transporter
      .of<T>(HttpMethod.GET, { url: Environment.rkUrl + path, headers, phone })
      .pipe(map(requireAnswer));
  }
}

/** Fails without an answer: then the request was never sent. */
function requireAnswer<T>(answer: T | null): T {
  // Just null fails here; undefined, false or an empty text pass through.
  if (answer === null) throw new Error('The call was not sent');
  return answer;
}
