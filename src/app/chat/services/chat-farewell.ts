import { ChatChannelData, ChatRequestData, ChatStatusCode } from '../tables/chat-protocol';

/**
 * Tells the support centre that the subscriber has left a chat. That waits for a connection, maybe for that of the next
 * chat, where the answers to it must not be taken for news of the new one.
 */
export class ChatFarewell {
  private request?: ChatRequestData;
  private endedKey = '';
  private isAnswerOpen = false;

  get isDue(): boolean {
    return !!this.request;
  }

  /** A chat is over; without a request the support centre knows. */
  end(key: string, request?: ChatRequestData): void {
    this.endedKey = key || this.endedKey;
    this.request = request ?? this.request;
  }

  /** What leaves now. */
  depart(): ChatRequestData | undefined {
    this.isAnswerOpen = this.isDue;
    return this.request;
  }

  arrive(): void {
    this.request = undefined;
  }

  /** On another line nobody answers. */
  hangUp(): void {
    this.isAnswerOpen = false;
  }

  /** Whether the support centre speaks of a chat that is over, maybe to say that it knows it no longer. */
  concerns({ secureKey, statusCode }: ChatChannelData): boolean {
    const isRefusal = this.isAnswerOpen && statusCode === ChatStatusCode.FAILED;
    const isOver = secureKey ? secureKey === this.endedKey : isRefusal;
    if (isOver) this.isAnswerOpen = false;
    return isOver;
  }
}
