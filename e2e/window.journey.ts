/*
 * Runs the app in a window of 1440 by 900 with a mouse and no touch, and checks where it lies
 * there and how it takes clicks, the wheel and drags. The first two tests are of the plain
 * browser, where the app keeps to a column; the last provides a phone first and expects the full
 * width. Places are read by placeOf and stories are drawn aside by draw, both by the box that the
 * browser reports.
 */
import type { Locator, Page } from '@playwright/test';
import { providePhone } from './phone.ts';
import { expect, signIn, test } from './signed-in.ts';

test.use({ viewport: { width: 1440, height: 900 }, hasTouch: false, isMobile: false });

/**
 * The column stands in the middle of the window: (1440 - 430) / 2 = 505. A change of the viewport
 * or of the width changes x too.
 */
const column = { x: 505, width: 430 };

test('in a browser with a mouse all lies in a column as wide as a phone, and is clicked and drawn there', async ({
  page,
  subscriber,
  openHome,
}) => {
  await openHome(subscriber);
  await expect.poll(() => placeOf(page.locator('ion-app'))).toEqual(column);
  await page.getByRole('button', { name: 'Поповнити' }).click();
  await expect.poll(() => placeOf(page.getByRole('dialog'))).toEqual(column);
  await page.keyboard.press('Escape');

  // a wheel turned beside the column
  const end = page.getByRole('button', { name: 'Роумінг', exact: true });
  // x = 100 is left of the column, which begins at 505, so the wheel is turned over the bare
  // ground.
  await page.mouse.move(100, 400);
  // A turn of the wheel does not wait for the scrolling it causes, so the turn is repeated until
  // the last button shows. The short timeout keeps the tries close together.
  await expect(async () => {
    await page.mouse.wheel(0, 2000);
    await expect(end).toBeInViewport({ timeout: 500 });
  }).toPass();
  await page.mouse.wheel(0, -2000);
  await expect(end).not.toBeInViewport();

  const stories = page.locator('app-stories li');
  const last = stories.last();
  await expect(last).not.toBeInViewport({ ratio: 0.9 });
  await draw(page, stories.nth(1), -300);
  await expect(last).toBeInViewport({ ratio: 0.9 });
  // The button of the mouse goes up over the stories, and still no player may open: a drag is not
  // a click.
  await draw(page, last, 300);
  const player = page.locator('app-story-window');
  await expect(player).toHaveCount(0);

  await stories.first().click();
  const said = player.locator('[aria-live]');
  await expect(said).toContainText('Крок 1 з');
  // Positions count from the player's own corner: 300 is right of the middle of the column, 215,
  // and goes a step on, 40 is left of it and goes a step back.
  await player.click({ position: { x: 300, y: 130 } });
  await expect(said).toContainText('Крок 2 з');
  await player.click({ position: { x: 40, y: 130 } });
  await expect(said).toContainText('Крок 1 з');
});

test('around the column lies the chosen theme before the app is there', async ({
  page,
  standIn,
  subscriber,
}) => {
  // Without the main script only what the page brings before it can set the colour.
  await page.route(/\/main-.*\.js/, (route) => route.abort());
  const grounds: string[] = [];
  for (const theme of ['light', 'dark'] as const) {
    await signIn(page, standIn, subscriber, { theme });
    await page.goto('/');
    grounds.push(
      await page.evaluate(() => getComputedStyle(document.body).getPropertyValue('--color-window')),
    );
  }
  expect(grounds).toEqual(['#e4e4eb', '#08080b']);
});

test('a phone’s own app fills the window, whatever pointer there is', async ({ page }) => {
  await providePhone(page, {});
  await page.goto('/');
  await expect(page.locator('app-sign-in input')).toBeVisible();
  expect(await placeOf(page.locator('ion-app'))).toEqual({ x: 0, width: 1440 });
});

/**
 * A part without a box gives undefined for both, which equals no expected place, so a poll simply
 * asks again.
 */
async function placeOf(part: Locator) {
  const { x, width } = (await part.boundingBox()) ?? {};
  return { x, width };
}

/** Drags the part with the mouse, so many pixels to the right. */
async function draw(page: Page, part: Locator, way: number): Promise<void> {
  // Hovering scrolls the part into view and puts the mouse on its middle. The box is read after
  // that, as scrolling would have made it stale.
  await part.hover();
  const { x = 0, y = 0, width = 0, height = 0 } = (await part.boundingBox()) ?? {};
  const [middle, line] = [x + width / 2, y + height / 2];
  await page.mouse.down();
  await page.mouse.move(middle + way, line, { steps: 5 });
  await page.mouse.up();
}
