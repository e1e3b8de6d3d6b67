import type { Locator } from '@playwright/test';
import { expect } from './journey.ts';

/**
 * Holds an element down until that has its effect. Measured by the page's clock, as a second of ours may be
 * too short on a slow machine. An element that still moves would slip from under the finger.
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
