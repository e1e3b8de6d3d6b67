import { type Page, expect, test as base } from '@playwright/test';
import { slowDown } from '../pace.ts';

export { expect };

/** Checks of the kit in a real browser, on the pages of the gallery. An error on the page fails them. */
export const test = base.extend({
  baseURL: ({}, use) => use(process.env['GALLERY_URL']),
  page: async ({ page }, use) => {
    const errors: Error[] = [];
    page.on('pageerror', (error) => errors.push(error));
    await slowDown(page);
    await use(page);
    expect(errors).toEqual([]);
  },
});

/** Waits until all animations have ended, but for those that never do. */
export async function settle(page: Page): Promise<void> {
  await page.evaluate(async () => {
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    const isEnding = ({ effect }: Animation) => effect?.getComputedTiming().endTime !== Infinity;
    const ends = document.getAnimations().filter(isEnding);
    await Promise.allSettled(ends.map(({ finished }) => finished));
  });
}
