/** Who has written a message. Those of the app itself are not stored. */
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

/** What a site says about itself. */
export interface LinkPreview {
  readonly title: string;
  readonly description: string;
  readonly image: string;
  /** The address of the site, without the path of the page. */
  readonly url: string;
}

export interface ChatMessage {
  /** Needed as two messages may have the same time, or the same text. */
  readonly id: string;
  readonly sender: ChatSender;
  readonly text: string;
  /** Milliseconds. */
  readonly utcTime: number;
  readonly messageStatus: MessageDeliveryState;
  /** One of the two messages with which every chat begins. */
  readonly isGreeting?: boolean;
  readonly isRateAllowed?: boolean;
  /** The preview of the first link in the text. */
  readonly preview?: LinkPreview;
}
