/** What the stored state of the support chat holds. */
export const ChatStorageKey = {
  isChatHidden: 'isChatHidden',
  isChatInit: 'isChatInit',
  isSessionActive: 'isSessionActive',
  operatorStatus: 'operatorStatus',
  operatorNickname: 'operatorNickname',
  selectedPhone: 'selectedPhone',
  sessionSecureKey: 'sessionSecureKey',
  sessionSecureKeyStatistic: 'sessionSecureKeyStatistic',
} as const;
export type ChatStorageKey = (typeof ChatStorageKey)[keyof typeof ChatStorageKey];

/** Whether an agent is in the chat; "connection" waits for one. */
export const ChatConnectionState = {
  CONNECTION: 'connection',
  ONLINE: 'online',
  OFFLINE: 'offline',
} as const;
export type ChatConnectionState = (typeof ChatConnectionState)[keyof typeof ChatConnectionState];
