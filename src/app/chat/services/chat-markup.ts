import { escapeHtml } from '../../core/common/placeholders';
import { ChatSender } from '../tables/chat-message';

/** An address of a picture; its host may have a port. */
const IMAGE = String.raw`https?:(?:\/\/[\w.-]+:\d+)?[/|.\-\w\s]+\.(?:png|jpe?g)`;
const LINK = String.raw`https?:\/\/(?:www\.)?[-\w@:%.+~#=]{1,256}\.[a-z\d()]{1,6}\b[-\w()@:%+.~#?&/=]*`;
/** Markup in the operator's texts, including links that are marked as such already. */
const MARKUP = String.raw`<a\b[^]*?<\/a>|<[^>]*>`;

export interface ChatMarkup {
  /** The text as markup, not yet sanitised. */
  readonly html: string;
  readonly hasImage: boolean;
  /** The text is nothing but a picture. */
  readonly isImage: boolean;
}

/**
 * Turns the pictures in a text, or else its links, into markup. Only the operator's texts may hold markup of
 * their own; what the subscriber types stays plain text.
 */
export function toMarkup(text: string, sender: ChatSender): ChatMarkup {
  const isClient = sender === ChatSender.CLIENT;
  const hasImage = new RegExp(IMAGE, 'i').test(text);
  const draw = hasImage ? drawImage : (address: string) => drawLink(address, sender);
  const pattern = hasImage ? IMAGE : LINK;
  let html = '';
  let end = 0;
  // all in one pass, or an address within a link that was just made would be replaced once more
  for (const { 0: part, index } of text.matchAll(patternFor(pattern, isClient))) {
    html += keep(text.slice(end, index), isClient) + (part.startsWith('<') ? leadOut(part) : draw(part));
    end = index + part.length;
  }
  return {
    html: html + keep(text.slice(end), isClient),
    hasImage,
    isImage: new RegExp(`^\\s*${IMAGE}\\s*$`, 'i').test(text),
  };
}

export function firstLinkOf(text: string, sender: ChatSender): string | undefined {
  if (new RegExp(IMAGE, 'i').test(text)) return undefined;
  return [...text.matchAll(patternFor(LINK, sender === ChatSender.CLIENT))]
    .map(([part]) => part)
    .find((part) => !part.startsWith('<'));
}

function patternFor(address: string, isClient: boolean): RegExp {
  return new RegExp(isClient ? address : `${MARKUP}|${address}`, 'gi');
}

function keep(text: string, isClient: boolean): string {
  return isClient ? escapeHtml(text) : text;
}

/** Opens links in another window: in this one they would end the app, and the chat with it. */
function leadOut(markup: string): string {
  return markup.replace(/^<a\b/i, '<a target="_blank"');
}

function drawImage(address: string): string {
  return `<img class="chat-image" src="${escapeHtml(address)}" alt="image-from-client">`;
}

function drawLink(address: string, sender: ChatSender): string {
  const link = escapeHtml(address);
  return `<a class="chat-link ${sender}" href="${link}" target="_blank">${link}</a>`;
}
