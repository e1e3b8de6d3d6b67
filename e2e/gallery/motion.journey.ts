import type { Page } from '@playwright/test';
import { expect, test } from './gallery.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/motion?bare');
  await page.getByRole('button', { name: 'Card' }).waitFor();
});

/** Taps a button and notes how opaque the elements are in every frame; an absent one is `null`. */
const watchOpacity = (page: Page, button: string, elements: readonly string[], time: number) =>
  page.evaluate(
    async ({ button, elements, time }) => {
      const frames: (number | null)[][] = [];
      [...document.querySelectorAll('button')].find((one) => one.textContent.includes(button))?.click();
      const start = performance.now();
      while (performance.now() - start < time) {
        await new Promise(requestAnimationFrame);
        const shown = elements.map((element) => document.querySelector(element));
        frames.push(shown.map((element) => element && Number(getComputedStyle(element).opacity)));
      }
      return frames;
    },
    { button, elements, time },
  );

test('whatever leaves is removed when its motion has ended', async ({ page }) => {
  const triggers = page.locator('gallery-trigger');
  const boxes = page.locator('gallery-trigger .box');
  const count = await triggers.count();
  expect(count).toBeGreaterThan(30);
  await page.evaluate(async () => {
    const isShown = (trigger: Element) => trigger.querySelector('small')?.textContent !== 'void';
    for (const trigger of document.querySelectorAll('gallery-trigger')) {
      while (isShown(trigger)) {
        trigger.querySelector('button')?.click();
        await new Promise(requestAnimationFrame);
      }
    }
  });
  await expect(boxes).toHaveCount(0);
});

test('a card appears when what is inside has arrived, and leaves after it', async ({ page }) => {
  const elements = ['.card', '.card p'];
  const entering = await watchOpacity(page, 'Card', elements, 1500);
  expect(entering.filter(([card, line]) => card && line !== 1)).toEqual([]);
  expect(entering.at(-1)).toEqual([1, 1]);

  const leaving = await watchOpacity(page, 'Card', elements, 1500);
  expect(leaving.filter(([card, line]) => card !== null && card < 1 && line)).toEqual([]);
  expect(leaving.some(([card]) => card !== null && card > 0 && card < 1)).toBe(true);
  expect(leaving.at(-1)).toEqual([null, null]);
});

test('rows that change places in a hurry all end up in sight', async ({ page }) => {
  await page.evaluate(async () => {
    const mix = [...document.querySelectorAll('button')].find((one) => one.textContent.includes('Mix'));
    for (let time = 0; time < 40; time++) {
      mix?.click();
      await new Promise((resolve) => setTimeout(resolve, (time % 5) * 30));
    }
  });
  await page.waitForTimeout(1000);
  const looks = await page
    .locator('.row')
    .evaluateAll((rows: HTMLElement[]) =>
      rows.map((row) => `${getComputedStyle(row).opacity} ${row.offsetHeight}`),
    );
  expect(new Set(looks)).toEqual(new Set(['1 48']));
});

test('who asks for less motion gets none', async ({ page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  const frames = await watchOpacity(page, 'Card', ['.card', '.card p'], 1000);
  expect(frames.flat().filter((opacity) => opacity !== 0 && opacity !== 1)).toEqual([]);
  expect(frames.at(-1)).toEqual([1, 1]);
});

test('a motion tells where it has ended, unless another one took its place', async ({ page }) => {
  const trigger = page.locator('gallery-trigger', { hasText: 'agentStatusAnimation' });
  const settled = trigger.locator('output');
  await expect(settled).toHaveText('initial');
  await trigger.locator('button').evaluate(async (button: HTMLElement) => {
    button.click();
    await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    button.click();
  });
  await page.waitForTimeout(500);
  await expect(settled).toHaveText('initial');
  await expect(settled).toHaveText('move');
});
