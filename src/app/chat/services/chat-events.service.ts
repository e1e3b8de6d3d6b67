/*
 * Sorts the events of a chat by sender and passes their effects on to the services for limits,
 * messages, parties and reports. `begin` clears what the last chat left behind, `handle` then
 * takes the events one at a time, and `end` stops the timers and counts the closing. The agents
 * seen so far decide the operator's status in the store, which the limits read in turn to tell
 * whether the subscriber is still waiting.
 */
import { Service, inject } from '@angular/core';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { ChatConnectionState } from '../../core/tables/chat';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { SupportEvent } from '../../device/analytics/tables/chat-event';
import { ChatEventType, ChatSender } from '../tables/chat-message';
import { ChatEvent } from '../tables/chat-protocol';
import { ChatLimitsService } from './chat-limits.service';
import { firstLinkOf, toMarkup } from './chat-markup';
import { ChatMessagesService } from './chat-messages.service';
import { ChatOutbox } from './chat-outbox';
import { ChatPartiesService } from './chat-parties.service';
import { ChatReportService } from './chat-report.service';

/** Handles the events of a chat. The support centre may repeat them, but each one counts once. */
@Service()
export class ChatEventsService {
  private readonly limits = inject(ChatLimitsService);
  private readonly messages = inject(ChatMessagesService);
  private readonly parties = inject(ChatPartiesService);
  private readonly report = inject(ChatReportService);
  private readonly store = inject(ChatStoreService);

  /**
   * Indexes of the events handled since the last `forget`. If they were kept, an index that the
   * next chat uses again would be taken for a repeat and dropped.
   */
  private readonly known = new Set<number>();
  /** The ids of the chat's agents: one may hand the chat over to another. */
  private readonly agents = new Set<number>();
  private agentMessages = 0;

  /** The support centre has let the subscriber in. */
  hasBegun = false;

  /**
   * False while nobody has answered yet, and also when the operator has set no threshold, because
   * a comparison with NaN fails.
   */
  get isRateAllowed(): boolean {
    return this.limits.isRateAllowed(this.agentMessages);
  }

  begin(): void {
    this.forget();
    this.parties.operatorNickname = '';
    this.parties.chatId = '';
    this.report.begin();
    // Stops timers left from an earlier chat and resets the counts. The time limit itself starts
    // only with the first `setRunning(true)`.
    this.limits.begin();
  }

  /** Counts the end of the chat for the statistic. Called before the operator's status becomes OFFLINE. */
  end(): void {
    this.limits.end();
    this.messages.stopTyping();
    this.report.count(StatisticOperation.CHAT_LAST_MESSAGE);
    this.report.count(StatisticOperation.CHAT_DISCONNECT);
  }

  forget(): void {
    this.known.clear();
    this.agents.clear();
    this.agentMessages = 0;
    this.hasBegun = false;
    this.report.forget();
  }

  /** Answers false for an event that was handled before. */
  handle(event: ChatEvent, outbox: ChatOutbox): boolean {
    if (this.known.has(event.index)) return false;
    // Noted before the work is done, so an event whose handling throws is not tried again either.
    this.known.add(event.index);
    this.messages.noticeTime(event.utcTime);
    // The sender is checked first: the joining of an agent must not pass for the arrival of the
    // subscriber.
    if (event.from.type === ChatSender.AGENT) this.onAgent(event);
    else if (event.type === ChatEventType.PARTICIPANT_JOINED) this.onArrival(event);
    else if (event.type === ChatEventType.MESSAGE) {
      outbox.settle(event.text ?? '', event.utcTime);
      // counted last, so that a warning about the number of texts stands below the text
      this.limits.countText();
    }
    return true;
  }

  countText(text: string): void {
    this.report.log(SupportEvent.CHAT_USER_SEND_MESSAGE);
    // A text is logged as a picture or as a link, not as both; one that holds both counts as a
    // picture.
    if (toMarkup(text, ChatSender.CLIENT).hasImage) this.report.log(SupportEvent.CHAT_MEDIA_SEND);
    else if (firstLinkOf(text, ChatSender.CLIENT)) this.report.log(SupportEvent.CHAT_LINK_SEND);
  }

  private onArrival({ utcTime }: ChatEvent): void {
    // A further arrival has an index of its own and so gets past `known`. Without this check it
    // would count a second start and move the mark from which the wait for an agent is measured.
    if (this.hasBegun) return;
    this.hasBegun = true;
    this.report.count(StatisticOperation.CHAT_START);
    this.report.mark('clientOnline');
    this.messages.stampGreeting(utcTime);
  }

  private onAgent(event: ChatEvent): void {
    const { nickname, participantId } = event.from;
    // The name is the second part between semicolons: "7;Support;x" gives "Support", and a
    // nickname without a semicolon gives an empty name.
    this.parties.operatorNickname = nickname.split(';')[1] ?? '';
    // Whatever an agent does except leave proves that the agent is there, so a message is enough
    // even if no joining was seen. With agents 5 and 9 present, the leaving of 5 keeps the status
    // ONLINE; once 9 leaves too, it is OFFLINE.
    if (event.type === ChatEventType.PARTICIPANT_LEFT) this.agents.delete(participantId);
    else this.agents.add(participantId);
    this.store.set(
      'operatorStatus',
      this.agents.size ? ChatConnectionState.ONLINE : ChatConnectionState.OFFLINE,
    );
    switch (event.type) {
      case ChatEventType.PARTICIPANT_JOINED:
        return this.onAgentArrival();
      case ChatEventType.PARTICIPANT_LEFT:
        return this.report.log(SupportEvent.CHAT_RATE_SHOW);
      case ChatEventType.TYPING_STARTED:
        return this.messages.showTyping();
      case ChatEventType.MESSAGE:
        return this.onAgentMessage(event);
    }
  }

  private onAgentArrival(): void {
    this.limits.stopWaiting();
    // Set before `delta` is asked for the time between this mark and the subscriber's arrival.
    this.report.mark('agentOnline');
    this.report.log(SupportEvent.CHAT_OPERATOR_ONLINE, {
      delta_time_start_online: this.report.delta('agentOnline', 'clientOnline'),
    });
    this.report.count(StatisticOperation.CHAT_CONNECT);
  }

  private onAgentMessage({ text = '', utcTime }: ChatEvent): void {
    this.agentMessages++;
    // The statistic counts just the first answer of a chat, while the log below gets an entry for
    // every one.
    if (this.agentMessages === 1) this.report.count(StatisticOperation.CHAT_FIRST_MESSAGE);
    this.report.mark('agentMessage');
    this.report.log(SupportEvent.CHAT_AGENT_SEND_MESSAGE, {
      delta_time_operator_answer: this.report.delta('agentMessage', 'start'),
    });
    this.messages.stopTyping();
    this.messages.add({ sender: ChatSender.AGENT, text, utcTime });
  }
}
