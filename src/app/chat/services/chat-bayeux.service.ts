import { Service, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, filter, map, skip } from 'rxjs';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { SharedService } from '../../core/bus/shared.service';
import { ChatConnectionState } from '../../core/tables/chat';
import { NetworkService } from '../../device/network.service';
import { ChatMessage, ChatSender, MessageDeliveryState } from '../tables/chat-message';
import { ChatChannelData, ChatRequest, ChatRequestData, ChatStatusCode } from '../tables/chat-protocol';
import { ChatEventsService } from './chat-events.service';
import { ChatFarewell } from './chat-farewell';
import { ChatLimitsService } from './chat-limits.service';
import { BayeuxTraceType, ChatLogsService } from './chat-logs.service';
import { ChatMessagesService } from './chat-messages.service';
import { ChatOutbox } from './chat-outbox';
import { ChatPartiesService } from './chat-parties.service';
import { ChatRequestService } from './chat-request.service';
import { CHAT_TRANSPORT, ChatLine } from './chat-transport';

/**
 * idle: nothing was written yet. starting: texts wait until the support centre lets the subscriber in.
 * active: texts are sent. restoring: the line was broken, and it is not known yet what has happened
 * meanwhile. ended: no more texts.
 */
export type ChatPhase = 'idle' | 'starting' | 'active' | 'restoring' | 'ended';

/** From which event on the support centre repeats a chat. The first one is the subscriber's own arrival. */
const Position = { NONE: -1, ARRIVAL: 1, RESUME: 2 } as const;

const MOST_HANDSHAKES = 5;
/** A number that the support centre can answer to. */
const HAS_NUMBER = /^\d{9,}$/;
/** Milliseconds. */
const Pause = { HICCUP: 3000, RETRY: 2000, TRANSCRIPT: 10_000, START: 30_000 } as const;

/**
 * The conversation with the support centre. It goes on behind other pages, until it ends or at a sign-out.
 */
@Service()
export class ChatBayeuxService {
  private readonly events = inject(ChatEventsService);
  private readonly limits = inject(ChatLimitsService);
  private readonly logs = inject(ChatLogsService);
  private readonly messages = inject(ChatMessagesService);
  private readonly network = inject(NetworkService);
  private readonly parties = inject(ChatPartiesService);
  private readonly requests = inject(ChatRequestService);
  private readonly store = inject(ChatStoreService);
  private readonly transport = inject(CHAT_TRANSPORT);

  private readonly currentPhase = signal<ChatPhase>('idle');
  private outbox = this.newOutbox();
  private line?: ChatLine;
  private isConnected = false;
  private isRequested = false;
  private failedHandshakes = 0;
  private secureKey = '';
  private position = 0;
  private farewell = new ChatFarewell();
  private retry?: ReturnType<typeof setTimeout>;
  private patience?: ReturnType<typeof setTimeout>;
  private hiccup?: ReturnType<typeof setTimeout>;

  readonly phase = this.currentPhase.asReadonly();
  readonly isRunning = computed(() => !['idle', 'ended'].includes(this.phase()));
  /** False once the agent has left. */
  readonly takesTexts = toSignal(
    this.store.get$('operatorStatus').pipe(map((status) => status !== ChatConnectionState.OFFLINE)),
    { requireSync: true },
  );

  constructor() {
    this.store.ownerLeft$.subscribe(() => this.forget());
    inject(SharedService)
      .getAppState()
      .pipe(filter(({ isActive }) => isActive && this.isConnected))
      .subscribe(() => this.catchUp());
    this.network.isNetworkConnected$
      .pipe(distinctUntilChanged(), skip(1))
      .subscribe((isOnline) => (isOnline ? this.line?.renew() : this.loseConnection()));
  }

  /** Sends a text. The first one begins a chat; the next ones wait until it has begun. */
  handleSendingMessage(text: string): void {
    if (!text || !this.parties.phone() || !this.takesTexts()) return;
    if (!this.isRunning()) this.start();
    else if (!this.isConnected) this.noteUnsent(ChatRequest.SEND_MESSAGE);
    const { id } = this.messages.add({
      sender: ChatSender.CLIENT,
      text,
      messageStatus: MessageDeliveryState.PENDING,
    });
    this.events.countText(text);
    this.outbox.add(id);
  }

  handleResendingMessage({ id, text }: ChatMessage): void {
    // after a double tap the message is gone already; without a chat it must not be removed
    if (!this.takesTexts() || !this.messages.find((message) => message.id === id)) return;
    this.outbox.forget(id);
    this.messages.remove(id);
    this.handleSendingMessage(text);
  }

  /** Ends the chat for the subscriber. Without a connection the support centre is told later. */
  disconnect(): void {
    if (!this.isRunning()) return;
    this.finish(this.secureKey ? this.request(ChatRequest.DISCONNECT, Position.NONE) : undefined);
    if (!this.farewell.isDue) this.hangUp();
    else if (this.isConnected) this.sendFarewell();
    else this.noteUnsent(ChatRequest.DISCONNECT);
  }

  /** Forgets a chat that is over, so that another one can begin. */
  reset(): void {
    if (this.isRunning()) return;
    this.enter('idle');
    this.parties.phone.set(null);
  }

  private start(): void {
    this.hangUp();
    this.outbox = this.newOutbox();
    this.isRequested = false;
    this.failedHandshakes = 0;
    this.secureKey = '';
    this.events.begin();
    this.enter('starting');
    this.line = this.transport({
      onHandshake: (isSuccessful, secureKey) => this.onHandshake(isSuccessful, secureKey),
      onConnect: (isSuccessful) => this.onConnect(isSuccessful),
      onDisconnect: (isSuccessful, isWanted) => this.onDisconnect(isSuccessful, isWanted),
      onData: (data) => this.onData(data),
    });
  }

  private onHandshake(successful: boolean, secureKey = ''): void {
    this.logs.log(BayeuxTraceType.RESPONSE, 'handshake', { successful });
    if (!successful) {
      this.loseConnection();
      // tries without a network do not count
      const isStarting = this.phase() === 'starting' && this.network.isNetworkConnected;
      if (isStarting && ++this.failedHandshakes >= MOST_HANDSHAKES) this.giveUp();
      return;
    }
    this.failedHandshakes = 0;
    if (this.isRequested) this.secureKey ||= secureKey;
    // on a new line the support centre knows nothing of an earlier request
    this.isRequested = false;
    this.catchUp();
  }

  private onConnect(successful: boolean): void {
    this.logs.log(BayeuxTraceType.RESPONSE, 'connect', { successful });
    if (!successful) return this.loseConnection();
    if (!this.isConnected) this.catchUp();
  }

  private onDisconnect(successful: boolean, isWanted: boolean): void {
    this.logs.log(BayeuxTraceType.RESPONSE, 'disconnect', { successful });
    if (!isWanted) this.loseConnection();
  }

  private loseConnection(): void {
    this.isConnected = false;
    this.outbox.close();
    if (this.phase() === 'active') this.enter('restoring');
    // says that the chat is cut off only after a while, as most breaks are short
    this.hiccup ??= setTimeout(() => this.store.isCutOff.set(true), Pause.HICCUP);
  }

  private findConnection(): void {
    clearTimeout(this.hiccup);
    this.hiccup = undefined;
    this.store.isCutOff.set(false);
  }

  /** The line is open, perhaps again: sends what has waited, and asks what has happened meanwhile. */
  private catchUp(): void {
    this.isConnected = true;
    this.findConnection();
    clearTimeout(this.retry);
    this.sendFarewell();
    if (!this.isRunning()) return;
    if (this.secureKey) this.askTranscript();
    else if (this.isRequested) this.awaitBeginning();
    else this.requestChat();
  }

  private requestChat(): void {
    if (!HAS_NUMBER.test(this.parties.chatNumber)) {
      this.logs.log(BayeuxTraceType.ERROR, 'phone number is undefined', {
        operation: ChatRequest.REQUEST_CHAT,
      });
      return this.giveUp();
    }
    this.isRequested = true;
    this.publish(this.request(ChatRequest.REQUEST_CHAT, this.position), (isAccepted) => {
      this.isRequested = isAccepted;
      if (isAccepted) this.awaitBeginning();
      else this.retryLater();
    });
  }

  private awaitBeginning(): void {
    if (this.phase() !== 'starting') return;
    this.waitFor(Pause.START, () => this.isConnected && this.giveUp());
  }

  private askTranscript(): void {
    this.outbox.close();
    if (this.phase() === 'active') this.enter('restoring');
    const from = this.events.hasBegun ? Position.RESUME : Position.ARRIVAL;
    const request = this.request(ChatRequest.REQUEST_NOTIFICATIONS, from, '');
    this.publish(request, (isAccepted) => {
      if (!isAccepted) this.retryLater();
      else if (!this.events.hasBegun) this.awaitBeginning();
      else if (!this.outbox.isInDoubt) this.goOn();
      else {
        this.waitFor(Pause.TRANSCRIPT, () => {
          this.outbox.giveUpDoubtful();
          this.goOn();
        });
      }
    });
  }

  private sendFarewell(): void {
    const farewell = this.farewell.depart();
    if (!farewell) return;
    this.publish(farewell, (isAccepted) => {
      if (!isAccepted) return this.retryLater();
      this.farewell.arrive();
      if (!this.isRunning()) this.hangUp();
    });
  }

  private onData(data: ChatChannelData): void {
    this.logs.log(BayeuxTraceType.RESPONSE, 'refresh', data);
    const { secureKey, statusCode, messages = [], errors = [], chatEnded } = data;
    if (this.farewell.concerns(data) || !this.isRunning()) return;
    if (secureKey && !this.secureKey) {
      this.secureKey = secureKey;
      this.parties.chatId = secureKey;
    }
    if (statusCode === ChatStatusCode.OK) {
      const isTranscript = (messages[0]?.index ?? 0) <= Math.max(this.position, Position.RESUME);
      for (const event of messages) {
        if (this.events.handle(event, this.outbox)) this.position = event.index;
      }
      if (isTranscript || this.phase() === 'starting') this.goOn();
    }
    if (chatEnded) this.end();
    else if (statusCode === ChatStatusCode.FAILED && errors.length) this.onRefusal();
  }

  /** Sends texts again, once the subscriber is in the chat and all its events are known. */
  private goOn(): void {
    if (!this.events.hasBegun) return;
    clearTimeout(this.patience);
    this.enter('active');
    this.outbox.open();
  }

  /** The support centre has ended the chat. */
  private end(): void {
    const isRateAllowed = this.events.isRateAllowed;
    const text = this.limits.farewell();
    this.finish();
    this.hangUp();
    this.messages.add({ sender: ChatSender.SYSTEM_ENDED, text, isRateAllowed });
  }

  /** The support centre does not know this chat any more: the next text begins another one. */
  private onRefusal(): void {
    if (this.phase() === 'starting') return this.giveUp();
    this.end();
    this.enter('idle');
    this.store.set('operatorStatus', ChatConnectionState.CONNECTION);
  }

  /** The chat could not begin. Its texts show as failed, and can be sent again. */
  private giveUp(): void {
    this.outbox.end();
    this.limits.end();
    this.hangUp();
    this.enter('idle');
  }

  private finish(farewell?: ChatRequestData): void {
    this.outbox.end();
    this.events.end();
    this.position = Position.NONE;
    this.farewell.end(this.secureKey, farewell);
    this.secureKey = '';
    this.store.set('operatorStatus', ChatConnectionState.OFFLINE);
    this.enter('ended');
  }

  /** The owner has signed out: deletes the conversation and ignores whatever still arrives. */
  private forget(): void {
    if (this.secureKey && this.isConnected) {
      this.publish(this.request(ChatRequest.DISCONNECT, Position.NONE), () => undefined);
    }
    this.hangUp();
    this.farewell = new ChatFarewell();
    this.secureKey = '';
    this.position = 0;
    this.limits.end();
    // the messages go first, or the outbox would store them again as failed
    this.parties.forget();
    this.messages.forget();
    this.outbox.end();
    this.events.forget();
    this.enter('idle');
  }

  private hangUp(): void {
    clearTimeout(this.retry);
    clearTimeout(this.patience);
    this.line?.close();
    this.line = undefined;
    this.farewell.hangUp();
    this.findConnection();
    this.isConnected = false;
  }

  private retryLater(): void {
    clearTimeout(this.retry);
    // without a connection nothing is tried: its return calls `catchUp` itself
    this.retry = setTimeout(() => this.isConnected && this.catchUp(), Pause.RETRY);
  }

  private waitFor(time: number, giveUp: () => void): void {
    clearTimeout(this.patience);
    this.patience = setTimeout(giveUp, time);
  }

  private publish(data: ChatRequestData, done: (isAccepted: boolean) => void): void {
    this.logs.log(BayeuxTraceType.REQUEST, data.operation, data);
    if (!this.line) {
      this.noteUnsent(data.operation);
      return done(false);
    }
    this.line.publish(data, (successful) => {
      this.logs.log(BayeuxTraceType.RESPONSE, 'publish', { successful });
      done(successful);
    });
  }

  private noteUnsent(operation: ChatRequest): void {
    this.logs.log(BayeuxTraceType.ERROR, 'Bayeux client disabled', { operation });
  }

  private enter(phase: ChatPhase): void {
    this.currentPhase.set(phase);
    this.limits.setRunning(phase === 'active');
  }

  private request(operation: ChatRequest, transcriptPosition: number, message?: string): ChatRequestData {
    return this.requests.create(operation, { transcriptPosition, secureKey: this.secureKey, message });
  }

  private newOutbox(): ChatOutbox {
    return new ChatOutbox(
      this.messages,
      (text, done) => this.publish(this.request(ChatRequest.SEND_MESSAGE, this.position, text), done),
      () => this.retryLater(),
    );
  }
}
