/*
 * Keeps the numbered events of one chat and sends them to the subscriber's present session.
 * `happen` stores an event before it sends it, so what a broken connection loses can be sent
 * again: `follow` sets the new session, then `retell` repeats the events from a given position.
 * `end` closes the log for good.
 */
import { randomUUID } from 'node:crypto';
import type { ServerSession } from 'cometd-nodejs-server';

type Speaker = 'Agent' | 'Client';
type EventType = 'ParticipantJoined' | 'TypingStarted' | 'Message' | 'ParticipantLeft';

interface ChatEvent {
  readonly type: EventType;
  readonly from: { readonly type: Speaker; readonly nickname: string; readonly participantId: number };
  readonly index: number;
  readonly utcTime: number;
  readonly text: string;
}

/** A conversation as the support centre keeps it. It goes on even if the subscriber's connection breaks. */
export class SupportChat {
  readonly key = randomUUID();
  readonly events: ChatEvent[] = [];
  hasEnded = false;

  private readonly number: string;
  private readonly channel: string;
  /** The connection on which the subscriber was last heard. */
  private session: ServerSession;

  constructor(number: string, channel: string, session: ServerSession) {
    this.number = number;
    this.channel = channel;
    this.session = session;
  }

  follow(session: ServerSession): void {
    this.session = session;
  }

  happen(speaker: Speaker, type: EventType, text = ''): void {
    if (this.hasEnded) return;
    const from =
      speaker === 'Agent'
        ? { type: speaker, nickname: 'agent-7;Олена', participantId: 2 }
        : { type: speaker, nickname: this.number, participantId: 1 };
    const event = { type, from, index: this.events.length + 1, utcTime: Date.now(), text };
    this.events.push(event);
    this.tell({ statusCode: 0, messages: [event] });
  }

  /**
   * Counts from 1 and includes the position itself: after five events, 4 sends the events 4 and 5,
   * and 6 sends an empty list.
   */
  retell(position: number): void {
    this.tell({
      statusCode: 0,
      messages: this.events.filter(({ index }) => index >= position),
      ...(this.hasEnded && { chatEnded: true }),
    });
  }

  end(whoLeaves: Speaker): void {
    if (this.hasEnded) return;
    // Has to come before the flag is set, as `happen` ignores everything once the chat has ended.
    this.happen(whoLeaves, 'ParticipantLeft');
    this.hasEnded = true;
    this.tell({ statusCode: 0, messages: [], chatEnded: true });
  }

  private tell(data: object): void {
    this.session.deliver(null, this.channel, { secureKey: this.key, ...data });
  }
}
