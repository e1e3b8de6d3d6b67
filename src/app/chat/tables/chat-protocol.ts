import { ChatEventType } from './chat-message';

/** What the app asks of the support centre. */
export const ChatRequest = {
  REQUEST_CHAT: 'requestChat',
  REQUEST_NOTIFICATIONS: 'requestNotifications',
  SEND_MESSAGE: 'sendMessage',
  DISCONNECT: 'disconnect',
} as const;
export type ChatRequest = (typeof ChatRequest)[keyof typeof ChatRequest];

export interface ChatRequestData {
  readonly operation: ChatRequest;
  /** The number that the question is about, with its country code. */
  readonly id: string;
  readonly nickname: string;
  readonly transcriptPosition: number;
  readonly userData: ChatUserData;
  readonly secureKey: string;
  readonly message?: string;
}

export interface ChatUserData {
  readonly interests: 'javascript';
  readonly push_notification_type: 'customhttp';
  readonly push_notification_deviceid: string;
  readonly FirstName: string;
  readonly PhoneNumber: string;
  readonly ChildNumber: '';
  readonly Version: string;
}

export const ChatStatusCode = { OK: 0, OFFLINE: 1, FAILED: 2 } as const;

/** One thing that happened in a chat. */
export interface ChatEvent {
  readonly type: ChatEventType;
  readonly from: {
    readonly type: string;
    /** For an agent, the part after the semicolon is the name to show. */
    readonly nickname: string;
    readonly participantId: number;
  };
  /** The position of the event in the chat. */
  readonly index: number;
  readonly utcTime: number;
  readonly text?: string;
}

export interface ChatChannelData {
  readonly secureKey?: string;
  readonly statusCode: number;
  readonly messages?: readonly ChatEvent[];
  readonly errors?: readonly unknown[];
  readonly chatEnded?: boolean;
}
