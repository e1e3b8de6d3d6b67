/*
 * Compares the markup made from typed texts with the exact HTML expected, then passes some through
 * Angular's sanitiser, and checks which link is picked for a preview.
 */
import { DomSanitizer } from '@angular/platform-browser';
import { SecurityContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ChatSender } from '../tables/chat-message';
import { firstLinkOf, toMarkup } from './chat-markup';

const { AGENT, CLIENT } = ChatSender;
/**
 * Expects the address unescaped in both places, so it suits only addresses without characters such
 * as "&".
 */
const link = (address: string, sender = CLIENT as string) =>
  `<a class="chat-link ${sender}" href="${address}" target="_blank">${address}</a>`;
const image = (address: string) => `<img class="chat-image" src="${address}" alt="image-from-client">`;

describe('the markup of a message', () => {
  // In the third row, replacing one address after the other would also hit the start of the longer
  // one. In the fifth, the picture turns off links for the whole text, so the first address stays
  // as typed. The sixth needs the pattern's branch for ports, as a colon is not allowed elsewhere
  // in the address.
  it.each([
    [
      'what the subscriber types is text',
      CLIENT,
      '<b>5 > 3</b> & "you"',
      '&lt;b&gt;5 &gt; 3&lt;/b&gt; &amp; &quot;you&quot;',
    ],
    ['the operator may mark', AGENT, '<b>Done</b>', '<b>Done</b>'],
    [
      'one address begins the other',
      CLIENT,
      'https://a.com or https://a.com/page',
      `${link('https://a.com')} or ${link('https://a.com/page')}`,
    ],
    [
      'a link that is one already',
      AGENT,
      '<a href="https://a.com">https://a.com</a>',
      '<a target="_blank" href="https://a.com">https://a.com</a>',
    ],
    [
      'a picture beats a link',
      CLIENT,
      'https://a.com: https://b.com/c.PNG',
      `https://a.com: ${image('https://b.com/c.PNG')}`,
    ],
    [
      'a picture of a host with a port',
      CLIENT,
      'http://127.0.0.1:8100/a.jpeg',
      image('http://127.0.0.1:8100/a.jpeg'),
    ],
  ])('%s', (_, sender, text, html) => {
    expect(toMarkup(text, sender).html).toBe(html);
  });

  it('survives the sanitiser, which takes everything that runs', () => {
    // Sent as the agent, because only then does `toMarkup` leave the tags in place and the
    // sanitiser has something to remove.
    const { html } = toMarkup(
      '<img src=x onerror=alert(1)><script>alert(2)</script> https://a.com/?a=1&b=2',
      AGENT,
    );
    const shown = TestBed.inject(DomSanitizer).sanitize(SecurityContext.HTML, html);
    expect(shown).not.toMatch(/alert|script/);
    expect(shown).toContain('href="https://a.com/?a=1&amp;b=2"');
    expect(shown).toContain('target="_blank"');
  });

  it('finds the link that has a preview', () => {
    // The comma ends the address, as the link pattern does not include it.
    expect(firstLinkOf('See https://a.com/page, please', CLIENT)).toBe('https://a.com/page');
    // A text with a picture has no link to preview.
    expect(firstLinkOf('https://a.com/picture.png', CLIENT)).toBeUndefined();
  });
});
