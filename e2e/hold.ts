import type { Locator } from '@playwright/test';

/** Holds something down by the clock of the page: on a slow machine a second of ours may be too short. */
export async function hold(element: Locator): Promise<void> {
  const page = element.page();
  await element.hover();
  await page.mouse.down();
  await page.clock.runFor(1000);
  await page.mouse.up();
}
