import type { Page } from '@playwright/test';
import { expect } from './journey.ts';

/** The operator may need a while, and the app asks him every twenty seconds. */
export async function expectToHear(page: Page, text: string): Promise<void> {
  const told = page.locator('rk-toaster').filter({ hasText: text });
  await expect
    .poll(async () => {
      await page.clock.runFor(5000);
      return told.count();
    })
    .toBeGreaterThan(0);
}
