import { InjectionToken } from '@angular/core';
import { ChatChannelData, ChatRequestData } from '../tables/chat-protocol';
import { openBayeuxLine } from './bayeux-line';

/** Hears what happens on a line, until the line is closed. */
export interface ChatLineListener {
  /** `secureKey` is that of a chat that goes on. */
  onHandshake(isSuccessful: boolean, secureKey?: string): void;
  /** Whether the line stands, told again and again. */
  onConnect(isSuccessful: boolean): void;
  /** The server has closed the line, or has answered that it may be closed: that is told also after its end. */
  onDisconnect(isSuccessful: boolean, isWanted: boolean): void;
  onData(data: ChatChannelData): void;
}

/** The way to the support centre. It opens by itself, and again whenever it was broken, until it is closed. */
export interface ChatLine {
  /** Nobody knows whether a message that was not accepted has arrived all the same. */
  publish(data: ChatRequestData, done: (isAccepted: boolean) => void): void;
  /** The network has come back: an answer that was on its way before may never come. */
  renew(): void;
  close(): void;
}

export type ChatTransport = (listener: ChatLineListener) => ChatLine;

export const CHAT_TRANSPORT = new InjectionToken<ChatTransport>('CHAT_TRANSPORT', {
  factory: () => openBayeuxLine,
});
