import type { Page } from '@playwright/test';
import { expect } from './journey.ts';

/** The operator may need a while, and the app asks him every twenty seconds. */
export async function expectToHear(page: Page, text: string): Promise<void> {
  const told = page.locator('rk-toaster').filter({ hasText: text });
  // what takes minutes takes as many looks, however quick each is
  const patience = { intervals: [100], timeout: 60_000 };
  await expect
    .poll(async () => {
      await page.clock.runFor(5000);
      return told.count();
    }, patience)
    .toBeGreaterThan(0);
}
