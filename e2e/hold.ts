import type { Locator } from '@playwright/test';
import { expect } from './journey.ts';

/**
 * Holds something down until that has its effect. By the clock of the page: on a slow machine a second of ours may be too
 * short. What still moves slips from under the finger.
 */
export async function hold(element: Locator, effect: Locator): Promise<void> {
  const page = element.page();
  await expect(async () => {
    await element.hover();
    await page.mouse.down();
    await page.clock.runFor(1000);
    await page.mouse.up();
    await expect(effect).toBeVisible({ timeout: 2000 });
  }).toPass();
}
