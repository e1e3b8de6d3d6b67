import { ChatMessage, ChatSender, MessageDeliveryState } from '../tables/chat-message';
import { ChatMessagesService } from './chat-messages.service';

/** A text that has left and does not come back within this time has not arrived. */
const ECHO_PATIENCE = 20_000;
const MOST_TRIES = 5;

type Publish = (text: string, done: (isAccepted: boolean) => void) => void;

/**
 * The texts of one chat. They leave one after the other, so that they arrive in their order, and count as delivered when
 * the support centre repeats them.
 */
export class ChatOutbox {
  private waiting: string[] = [];
  /** All texts of the chat: those of earlier chats may have the same words. */
  private readonly own = new Set<string>();
  private readonly timers = new Map<string, ReturnType<typeof setTimeout>>();
  private isOpen = false;
  private isBusy = false;
  private tries = 0;

  constructor(
    private readonly messages: ChatMessagesService,
    private readonly publish: Publish,
    /** Nobody knows whether a text has arrived: it waits until the outbox is opened again. */
    private readonly onDoubt: () => void,
  ) {}

  add(id: string): void {
    this.own.add(id);
    this.waiting.push(id);
    this.sendNext();
  }

  /** A text may have arrived without an answer. Before it leaves again, whoever knows must have told. */
  get isInDoubt(): boolean {
    return this.tries > 0;
  }

  /** Nobody tells: only the subscriber can decide to send such a text again. */
  giveUpDoubtful(): void {
    if (this.isInDoubt) this.fail(this.waiting[0]);
  }

  /** The chat takes texts. */
  open(): void {
    this.isOpen = true;
    this.sendNext();
  }

  close(): void {
    this.isOpen = false;
  }

  /** The support centre repeats a text. */
  settle(text: string, utcTime: number): void {
    const message = this.messages.find(
      (candidate) => this.isUndelivered(candidate) && candidate.text === text,
    );
    if (!message) return;
    this.forget(message.id);
    this.messages.change(message.id, { utcTime, messageStatus: MessageDeliveryState.DELIVERED });
  }

  /** Takes back a text that shall be sent anew. */
  forget(id: string): void {
    if (this.waiting[0] === id) this.tries = 0;
    this.waiting = this.waiting.filter((other) => other !== id);
    clearTimeout(this.timers.get(id));
    this.timers.delete(id);
  }

  /** The chat is over: what has not arrived says so. */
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
    // the echo may have come first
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
