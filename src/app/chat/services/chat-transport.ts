import { InjectionToken } from '@angular/core';
import { ChatChannelData, ChatRequestData } from '../tables/chat-protocol';
import { openBayeuxLine } from './bayeux-line';

/** Hears what happens on a line, until the line is closed. */
export interface ChatLineListener {
  /** `secureKey` is that of a chat that goes on. */
  onHandshake(isSuccessful: boolean, secureKey?: string): void;
  /** Whether the line stands, told again and again. */
  onConnect(isSuccessful: boolean): void;
  /** The line tries no longer by itself. */
  onGivenUp(): void;
  onData(data: ChatChannelData): void;
}

/** The way to the support centre. It repairs itself, as far as it can. */
export interface ChatLine {
  handshake(): void;
  /** Nobody knows whether a message that was not accepted has arrived all the same. */
  publish(data: ChatRequestData, done: (isAccepted: boolean) => void): void;
  close(): void;
}

export type ChatTransport = (listener: ChatLineListener) => ChatLine;

export const CHAT_TRANSPORT = new InjectionToken<ChatTransport>('CHAT_TRANSPORT', {
  factory: () => openBayeuxLine,
});
