/** What the rest of the app knows of the support chat. */
export const ChatStorageKey = {
  /** Rolled up while it goes on. */
  isChatHidden: 'isChatHidden',
  /** The button of the assistant shows the agent. */
  isChatInit: 'isChatInit',
  operatorStatus: 'operatorStatus',
} as const;
export type ChatStorageKey = (typeof ChatStorageKey)[keyof typeof ChatStorageKey];

/** Whether an agent is in the chat; "connection" waits for one. */
export const ChatConnectionState = {
  CONNECTION: 'connection',
  ONLINE: 'online',
  OFFLINE: 'offline',
} as const;
export type ChatConnectionState = (typeof ChatConnectionState)[keyof typeof ChatConnectionState];
