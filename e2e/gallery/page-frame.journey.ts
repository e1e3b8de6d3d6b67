import type { Page } from '@playwright/test';
import { expect, test } from './gallery.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/page-frame?bare');
  await expect(page.locator('#product-balance')).toHaveText('1 184.50');
});

const topOf = async (page: Page, selector: string) => (await page.locator(selector).boundingBox())?.y ?? NaN;

test('a page that is pulled down loads again, and comes back up', async ({ page, context }) => {
  const start = await topOf(page, '.product-header');
  const finger = await context.newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 180, y }] });
  await touch('touchStart', 300);
  for (let y = 310; y <= 400; y += 10) await touch('touchMove', y);
  await touch('touchEnd');
  await expect(page.getByRole('progressbar')).toBeInViewport();
  expect(await topOf(page, '.product-header')).toBeGreaterThan(start + 40);

  await expect(page.getByRole('progressbar')).toHaveCount(0);
  await expect.poll(() => topOf(page, '.product-header')).toBe(start);
});

test('a notice moves the page down bit by bit, and gives the room back', async ({ page }) => {
  const steps = await page.evaluate(async () => {
    const toolbar = document.querySelector('app-toolbar header');
    const tops: number[] = [];
    [...document.querySelectorAll('button')].find((one) => one.textContent.includes('зник'))?.click();
    for (const start = performance.now(); performance.now() - start < 700;) {
      await new Promise(requestAnimationFrame);
      tops.push(toolbar?.getBoundingClientRect().top ?? NaN);
    }
    return tops;
  });
  expect(steps.at(-1)).toBe(75);
  expect(steps.some((top) => top > 5 && top < 70)).toBe(true);
  await expect.poll(() => topOf(page, 'app-toolbar header'), { timeout: 8000 }).toBe(0);
});

test('the titles of the tabs stay in view under the toolbar, which then shows its line', async ({ page }) => {
  await expect(page.locator('app-toolbar .lined')).toHaveCount(0);
  await page.mouse.move(180, 400);
  await page.mouse.wheel(0, 900);
  await expect(page.locator('app-toolbar .lined')).toHaveCount(1);
  await expect(page.getByRole('tab', { name: 'Витрати' })).toBeInViewport({ ratio: 1 });
});
