import { ChatMessage, ChatSender, MessageDeliveryState } from '../tables/chat-message';
import { ChatMessagesService } from './chat-messages.service';

/** Milliseconds in which the support centre has to repeat a text. After that it counts as lost. */
const ECHO_PATIENCE = 20_000;
const MOST_TRIES = 5;

type Publish = (text: string, done: (isAccepted: boolean) => void) => void;

/**
 * The texts of one chat. They leave one after the other, so that they arrive in their order, and count as delivered when
 * the support centre repeats them.
 */
export class ChatOutbox {
  private waiting: string[] = [];
  /** The ids of this chat's texts. Earlier chats in the list may have texts with the same words. */
  private readonly own = new Set<string>();
  private readonly timers = new Map<string, ReturnType<typeof setTimeout>>();
  private isOpen = false;
  private isBusy = false;
  private tries = 0;

  constructor(
    private readonly messages: ChatMessagesService,
    private readonly publish: Publish,
    /** Called when a text may or may not have arrived. It then waits until the outbox is opened again. */
    private readonly onDoubt: () => void,
  ) {}

  add(id: string): void {
    this.own.add(id);
    this.waiting.push(id);
    this.sendNext();
  }

  /** A text was sent without an answer: before it can be sent again, it must be known whether it arrived. */
  get isInDoubt(): boolean {
    return this.tries > 0;
  }

  /** Nobody can tell whether the text has arrived: it shows as failed, and can be sent again by hand. */
  giveUpDoubtful(): void {
    if (this.isInDoubt) this.fail(this.waiting[0]);
  }

  /** Sends the waiting texts, now that the chat takes them. */
  open(): void {
    this.isOpen = true;
    this.sendNext();
  }

  close(): void {
    this.isOpen = false;
  }

  /** The support centre has repeated a text, which shows that it has arrived. */
  settle(text: string, utcTime: number): void {
    const message = this.messages.find(
      (candidate) => this.isUndelivered(candidate) && candidate.text === text,
    );
    if (!message) return;
    this.forget(message.id);
    this.messages.change(message.id, { utcTime, messageStatus: MessageDeliveryState.DELIVERED });
  }

  /** Removes a text, for example because it is sent anew. */
  forget(id: string): void {
    if (this.waiting[0] === id) this.tries = 0;
    this.waiting = this.waiting.filter((other) => other !== id);
    clearTimeout(this.timers.get(id));
    this.timers.delete(id);
  }

  /** The chat is over: texts that have not arrived show as failed. */
  end(): void {
    for (const id of [...this.waiting, ...this.timers.keys()]) this.fail(id);
    this.own.clear();
    this.isOpen = false;
    this.isBusy = false;
  }

  private sendNext(): void {
    const id = this.waiting[0];
    const text = this.messages.find((message) => message.id === id)?.text;
    if (!this.isOpen || this.isBusy || !text) return;
    this.isBusy = true;
    this.tries++;
    this.publish(text, (isAccepted) => {
      this.isBusy = false;
      if (isAccepted) this.awaitEcho(id);
      else if (this.tries >= MOST_TRIES) this.fail(id);
      else return this.doubt();
      this.sendNext();
    });
  }

  private doubt(): void {
    this.close();
    this.onDoubt();
  }

  private awaitEcho(id: string): void {
    // the support centre may have repeated the text before it answered
    if (!this.waiting.includes(id)) return;
    this.forget(id);
    this.timers.set(
      id,
      setTimeout(() => this.fail(id), ECHO_PATIENCE),
    );
  }

  private fail(id: string): void {
    this.forget(id);
    this.messages.change(id, { messageStatus: MessageDeliveryState.ERROR });
  }

  private isUndelivered({ id, sender, messageStatus }: ChatMessage): boolean {
    return (
      sender === ChatSender.CLIENT && messageStatus !== MessageDeliveryState.DELIVERED && this.own.has(id)
    );
  }
}
