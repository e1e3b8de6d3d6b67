import { Service, inject, signal } from '@angular/core';
import { ChatStoreService } from '../../core/bus/chat-store.service';
import { StorageService } from '../../core/storage/storage.service';
import { ChatMessage, ChatSender, MessageDeliveryState } from '../tables/chat-message';
import { firstLinkOf } from './chat-markup';
import { ChatPartiesService } from './chat-parties.service';
import { LinkPreviewService } from './link-preview.service';

const HISTORY = 'chatHistory.';
/** Messages stored for each number. More would fill the phone's small storage, which the whole app needs. */
const LONGEST_HISTORY = 200;
const TYPING_TIME = 4000;

const stored: readonly ChatSender[] = [ChatSender.AGENT, ChatSender.CLIENT];

type NewMessage = Pick<ChatMessage, 'sender' | 'text'> & Partial<ChatMessage>;

/** The messages of a number: those of the running chat, and before them what was said earlier. */
@Service()
export class ChatMessagesService {
  private readonly parties = inject(ChatPartiesService);
  private readonly previews = inject(LinkPreviewService);
  private readonly storage = inject(StorageService);
  private readonly unread = inject(ChatStoreService).unread;

  private readonly list = signal<readonly ChatMessage[]>([]);
  private readonly typing = signal(false);
  private typingTimer?: ReturnType<typeof setTimeout>;
  private lastId = 0;
  /** How far the phone's clock is behind the support centre's, as their messages stand in one list. */
  private clockLag?: number;
  private isRead = false;

  /** The unsent text. It is kept while the chat is closed. */
  readonly draft = signal('');
  /** The messages, sorted by their time. */
  readonly messages = this.list.asReadonly();
  readonly isTyping = this.typing.asReadonly();

  /** Whether the subscriber sees the end of the list. */
  setRead(isRead: boolean): void {
    this.isRead = isRead;
    if (isRead) this.unread.set(0);
  }

  /** Shows what was said about the number in earlier chats. */
  restore(): void {
    const history = this.storage.get<ChatMessage[]>(this.historyKey) ?? [];
    // leaves out a greeting at the end, which nobody has answered
    const last = history.findLastIndex(({ isGreeting }) => !isGreeting);
    const messages = history.slice(0, last + 1).map((message, index) => ({
      ...message,
      id: `history-${index}`,
      // a text that was never delivered shows as failed, as its chat is over
      messageStatus: isWaiting(message) ? MessageDeliveryState.ERROR : message.messageStatus,
    }));
    this.list.set(messages);
  }

  add(message: NewMessage): ChatMessage {
    const added: ChatMessage = {
      id: `${++this.lastId}`,
      utcTime: this.now(),
      messageStatus: MessageDeliveryState.DELIVERED,
      ...message,
    };
    // a new message removes the card that says that the chat has ended
    const others = this.list().filter(({ sender }) => sender !== ChatSender.SYSTEM_ENDED);
    this.write([...others, added]);
    if (added.sender !== ChatSender.CLIENT) this.countUnread();
    if (stored.includes(added.sender) && !added.isGreeting) this.addPreview(added);
    return added;
  }

  change(id: string, changes: Partial<ChatMessage>): void {
    this.write(this.list().map((message) => (message.id === id ? { ...message, ...changes } : message)));
  }

  remove(id: string): void {
    this.write(this.list().filter((message) => message.id !== id));
  }

  find(isMeant: (message: ChatMessage) => boolean): ChatMessage | undefined {
    return this.list().find(isMeant);
  }

  /** Gives the greeting the time at which the chat began, unless somebody has answered it already. */
  stampGreeting(utcTime: number): void {
    const last = this.list().findLastIndex(({ isGreeting }) => isGreeting);
    if (
      !this.list()
        .slice(last + 1)
        .every(isWaiting)
    )
      return;
    this.write(
      this.list().map((message, index) =>
        message.isGreeting && last - index < 2 ? { ...message, utcTime } : message,
      ),
    );
  }

  /** Learns the support centre's clock from the time of an event. */
  noticeTime(utcTime: number): void {
    const lag = utcTime - Date.now();
    this.clockLag = Math.max(this.clockLag ?? lag, lag);
  }

  showTyping(): void {
    this.stopTyping();
    this.typing.set(true);
    this.typingTimer = setTimeout(() => this.stopTyping(), TYPING_TIME);
  }

  stopTyping(): void {
    clearTimeout(this.typingTimer);
    this.typing.set(false);
  }

  /** Empties the list. The stored messages stay. */
  forget(): void {
    this.stopTyping();
    this.list.set([]);
    this.draft.set('');
    this.unread.set(0);
    this.clockLag = undefined;
  }

  private write(messages: readonly ChatMessage[]): void {
    const sorted = [...messages].sort(byMoment);
    this.list.set(sorted);
    const history = sorted.filter(({ sender }) => stored.includes(sender)).slice(-LONGEST_HISTORY);
    if (this.parties.number) this.storage.set(this.historyKey, history);
  }

  private countUnread(): void {
    if (!this.isRead) this.unread.update((count) => count + 1);
  }

  private addPreview({ id, text, sender }: ChatMessage): void {
    const link = firstLinkOf(text, sender);
    if (link) this.previews.getLinkPreview(link).subscribe((preview) => this.change(id, { preview }));
  }

  /** The present time, but never before the last message: a new one has to stand below it. */
  private now(): number {
    return Math.max(Date.now() + (this.clockLag ?? 0), this.list().at(-1)?.utcTime ?? 0);
  }

  private get historyKey(): string {
    return HISTORY + this.parties.number;
  }
}

/** Sorts by time, with unsent messages at the end. */
function byMoment(one: ChatMessage, other: ChatMessage): number {
  return Number(isWaiting(one)) - Number(isWaiting(other)) || one.utcTime - other.utcTime;
}

function isWaiting({ messageStatus }: ChatMessage): boolean {
  return messageStatus === MessageDeliveryState.PENDING;
}
