import { randomUUID } from 'node:crypto';
import type { Browser, BrowserContextOptions, Page } from '@playwright/test';
import { signIn } from '../e2e/signed-in.ts';
import { StandIn } from '../e2e/stand-in.ts';
import { journeyHeader } from '../middleware/journeys.ts';

/** Opens a page as a cheap phone would: small, with nothing cached, and four times slower than this machine. */
export async function onPhone<T>(
  browser: Browser,
  read: (page: Page) => Promise<T>,
  options?: BrowserContextOptions,
): Promise<T> {
  const context = await browser.newContext({
    viewport: { width: 360, height: 740 },
    locale: 'uk-UA',
    ...options,
  });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  try {
    return await read(page);
  } finally {
    await context.close();
  }
}

/** Opens a phone on which somebody has signed in. */
export function asOwner<T>(
  browser: Browser,
  baseURL: string,
  read: (page: Page) => Promise<T>,
  delay?: number,
) {
  const journey = randomUUID();
  const start = async (page: Page) => {
    const standIn = new StandIn(page.request, journey);
    await signIn(page, standIn, await standIn.addSubscriber());
    await standIn.change({ delay });
    return read(page);
  };
  return onPhone(browser, start, { baseURL, extraHTTPHeaders: { [journeyHeader]: journey } });
}

/** Milliseconds from the start of the page until it has the element. */
export async function timeTo(page: Page, selector: string): Promise<number> {
  const shown = await page.waitForFunction(
    (selector) => document.querySelector(selector) && performance.now(),
    selector,
    { timeout: 60_000 },
  );
  return Number(await shown.jsonValue());
}
