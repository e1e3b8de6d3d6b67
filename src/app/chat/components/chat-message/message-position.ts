import { ChatMessage } from '../../tables/chat-message';

/** Where a message stands in a run of one sender's messages; its corners show it. */
export type MessagePosition = 'first' | 'middle' | 'last';

/** The messages are those of one day, in their order. */
export function positionOf(messages: readonly ChatMessage[], index: number): MessagePosition {
  const { sender } = messages[index];
  if (messages[index - 1]?.sender !== sender) return 'first';
  return messages[index + 1]?.sender === sender ? 'middle' : 'last';
}
