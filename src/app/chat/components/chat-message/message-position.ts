import { ChatMessage } from '../../tables/chat-message';

/** Where a message stands among those that one sender has written in a row. Its corners depend on it. */
export type MessagePosition = 'first' | 'middle' | 'last';

/** `messages` are those of one day, in their order. */
export function positionOf(messages: readonly ChatMessage[], index: number): MessagePosition {
  const { sender } = messages[index];
  if (messages[index - 1]?.sender !== sender) return 'first';
  return messages[index + 1]?.sender === sender ? 'middle' : 'last';
}
