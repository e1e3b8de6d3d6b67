import { InjectionToken } from '@angular/core';
import { ChatChannelData, ChatRequestData } from '../tables/chat-protocol';
import { openBayeuxLine } from './bayeux-line';

/** Hears what happens on a line, until the line is closed. */
export interface ChatLineListener {
  /** `secureKey` is the key of a chat that is still running. */
  onHandshake(isSuccessful: boolean, secureKey?: string): void;
  /** Called again and again, with whether the line still works. */
  onConnect(isSuccessful: boolean): void;
  /** The server has closed the line, or has agreed to its end. Called even after the line was closed. */
  onDisconnect(isSuccessful: boolean, isWanted: boolean): void;
  onData(data: ChatChannelData): void;
}

/** The connection to the support centre. It opens by itself, also after each break, until it is closed. */
export interface ChatLine {
  /** Sends a message. One that was not accepted may have arrived all the same. */
  publish(data: ChatRequestData, done: (isAccepted: boolean) => void): void;
  /** Asks anew after the network was away: the answer to the request before may never come. */
  renew(): void;
  close(): void;
}

export type ChatTransport = (listener: ChatLineListener) => ChatLine;

export const CHAT_TRANSPORT = new InjectionToken<ChatTransport>('CHAT_TRANSPORT', {
  factory: () => openBayeuxLine,
});
