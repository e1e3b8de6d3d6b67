import { TestBed } from '@angular/core/testing';
import { BrowserService } from './browser.service';
import { BROWSER } from './plugins/browser';

describe('BrowserService', () => {
  it.each([
    { link: ' https://tarnello.example/ offers ', opens: 'https://tarnello.example/offers' },
    { link: '   ', opens: undefined },
    { link: 'java\nscript:alert(1)', opens: undefined },
  ])('opens $opens for "$link"', async ({ link, opens }) => {
    const open = vi.fn((_options: { url: string }) => Promise.resolve());
    const browser = { open, addListener: async () => ({ remove: async () => {} }) };
    TestBed.configureTestingModule({ providers: [{ provide: BROWSER, useValue: browser }] });
    const answer = vi.fn();
    TestBed.inject(BrowserService).openBrowser(link).subscribe(answer);
    await vi.waitFor(() => expect(answer).toHaveBeenCalledExactlyOnceWith(opens ? true : null));
    expect(open.mock.lastCall?.[0].url).toBe(opens);
  });
});
