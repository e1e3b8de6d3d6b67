import type { Page, Request } from '@playwright/test';
import { expect } from './journey.ts';

/** Lets minutes pass within seconds, until `isReached`. */
export async function passTime(page: Page, isReached: () => Promise<boolean>): Promise<void> {
  const running = new Set<Request>();
  const end = (request: Request) => running.delete(request);
  page
    .on('request', (request) => running.add(request))
    .on('requestfinished', end)
    .on('requestfailed', end);
  // each look moves the clock by 5 s, so long waits need many looks, however fast the machine is
  const patience = { intervals: [100], timeout: 60_000 };
  await expect
    .poll(async () => {
      // else the page's clock would run ahead of answers that really take their time
      const isAnswered = expect.poll(() => running.size, { intervals: [50], timeout: 1000 }).toBe(0);
      await isAnswered.catch(() => undefined);
      await page.clock.runFor(5000);
      return isReached();
    }, patience)
    .toBe(true);
}

/** Waits until a toaster tells how an order has ended. */
export function expectToHear(page: Page, text: string): Promise<void> {
  const told = page.locator('rk-toaster').filter({ hasText: text });
  return passTime(page, async () => (await told.count()) > 0);
}

/** Brings the app back to the foreground. */
export const comeBack = (page: Page) =>
  page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));

/** The app is put aside over night, and looked at again. */
export async function sleep(page: Page): Promise<void> {
  await page.clock.fastForward('08:00:00');
  await comeBack(page);
}
