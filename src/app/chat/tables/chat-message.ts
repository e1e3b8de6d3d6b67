/** Who speaks. What the app itself says is stored nowhere. */
export const ChatSender = {
  AGENT: 'Agent',
  CLIENT: 'Client',
  SYSTEM: 'System',
  /** Offers to allow notifications. */
  SYSTEM_PUSH: 'System-push',
  /** Tells that the chat has ended, and what can be done then. */
  SYSTEM_ENDED: 'System-ended',
} as const;
export type ChatSender = (typeof ChatSender)[keyof typeof ChatSender];

export const ChatEventType = {
  PARTICIPANT_JOINED: 'ParticipantJoined',
  TYPING_STARTED: 'TypingStarted',
  MESSAGE: 'Message',
  PARTICIPANT_LEFT: 'ParticipantLeft',
} as const;
export type ChatEventType = (typeof ChatEventType)[keyof typeof ChatEventType];

export const MessageDeliveryState = {
  PENDING: 'pending',
  DELIVERED: 'delivered',
  ERROR: 'error',
} as const;
export type MessageDeliveryState = (typeof MessageDeliveryState)[keyof typeof MessageDeliveryState];

/** What a site says of itself. */
export interface LinkPreview {
  readonly title: string;
  readonly description: string;
  readonly image: string;
  /** The site without the page. */
  readonly url: string;
}

export interface ChatMessage {
  /** Its own: two messages may share a moment, and a text may be said twice. */
  readonly id: string;
  readonly sender: ChatSender;
  readonly text: string;
  /** Milliseconds. */
  readonly utcTime: number;
  readonly messageStatus: MessageDeliveryState;
  /** One of the two that open every chat. */
  readonly isGreeting?: boolean;
  readonly isRateAllowed?: boolean;
  /** Of the first link in the text. */
  readonly preview?: LinkPreview;
}
