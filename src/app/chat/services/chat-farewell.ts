import { ChatChannelData, ChatRequestData, ChatStatusCode } from '../tables/chat-protocol';

/**
 * Tells the support centre that the subscriber has left a chat. This may have to wait for a connection, even
 * for that of the next chat. The answers to it must then not be taken for news of the new chat.
 */
export class ChatFarewell {
  private request?: ChatRequestData;
  private endedKey = '';
  private isAnswerOpen = false;

  get isDue(): boolean {
    return !!this.request;
  }

  /** Notes that a chat is over. Without a request the support centre knows that already. */
  end(key: string, request?: ChatRequestData): void {
    this.endedKey = key || this.endedKey;
    this.request = request ?? this.request;
  }

  /** The request that has to be sent now, if any. */
  depart(): ChatRequestData | undefined {
    this.isAnswerOpen = this.isDue;
    return this.request;
  }

  arrive(): void {
    this.request = undefined;
  }

  /** The line is closed, so no answer will come. */
  hangUp(): void {
    this.isAnswerOpen = false;
  }

  /** Whether the support centre speaks of the chat that is over, perhaps as one that it does not know. */
  concerns({ secureKey, statusCode }: ChatChannelData): boolean {
    const isRefusal = this.isAnswerOpen && statusCode === ChatStatusCode.FAILED;
    const isOver = secureKey ? secureKey === this.endedKey : isRefusal;
    if (isOver) this.isAnswerOpen = false;
    return isOver;
  }
}
