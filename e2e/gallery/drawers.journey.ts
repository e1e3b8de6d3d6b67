import type { Page } from '@playwright/test';
import { expect, settle, test } from './gallery.ts';

/**
 * Taps a control and tells how far down the element is in the middle of its leaving motion; 0 when it goes without one.
 * The motion is held there, since a busy machine may draw no frame of it.
 */
const wayOut = (page: Page, element: string, control: string) =>
  page.evaluate(
    async ([element, control]) => {
      const shown = document.querySelector(element);
      const before = new Set(document.getAnimations());
      const start = shown?.getBoundingClientRect().top ?? 0;
      document.querySelector<HTMLElement>(control)?.click();
      while (shown?.isConnected) {
        const leaving = document
          .getAnimations()
          .filter(({ effect }) => effect instanceof KeyframeEffect && effect.target?.contains(shown))
          .filter((motion) => !before.has(motion));
        if (leaving.length) {
          for (const motion of leaving) {
            motion.pause();
            motion.currentTime = Number(motion.effect?.getComputedTiming().endTime) * 0.7;
          }
          const way = shown.getBoundingClientRect().top - start;
          for (const motion of leaving) motion.finish();
          return way;
        }
        await new Promise(requestAnimationFrame);
      }
      return 0;
    },
    [element, control] as const,
  );

test('a drawer slides out before it is removed', async ({ page }) => {
  await page.goto('/drawers?bare');
  await page.getByRole('button', { name: 'title and close control' }).tap();
  await expect(page.getByRole('dialog', { name: 'Умови послуги' })).toBeInViewport({ ratio: 1 });
  await settle(page);
  expect(await wayOut(page, 'rk-drawer .sheet', 'rk-drawer header button')).toBeGreaterThan(100);
  await expect(page.locator('rk-drawer')).toHaveCount(0);
  await expect(page.getByText('title and close control: {"event":0}')).toBeVisible();
});

test('a toaster slides out before it is removed', async ({ page }) => {
  await page.goto('/toasters?bare');
  await page.getByRole('button', { name: 'success' }).tap();
  await expect(page.getByRole('status')).toBeInViewport({ ratio: 1 });
  const toaster = 'rk-toaster[role=status]';
  await settle(page);
  expect(await wayOut(page, toaster, toaster)).toBeGreaterThan(20);
  await expect(page.locator(toaster)).toHaveCount(0);
});

for (const [path, control, shown] of [
  ['drawers', 'title and close control', 'rk-drawer .sheet'],
  ['toasters', 'success', 'rk-toaster.floating'],
] as const) {
  test(`nobody sees the end of a motion before its start: ${path}`, async ({ page }) => {
    await page.goto(`/${path}?bare`);
    const isMoving = page.evaluate(
      (shown) =>
        new Promise<boolean>((resolve) => {
          const look = () => {
            const motions = document.querySelector(shown)?.getAnimations();
            // only animations of the script, as styles have some of their own
            if (motions) resolve(motions.some(({ constructor }) => constructor === Animation));
          };
          new MutationObserver(look).observe(document.body, { childList: true });
        }),
      shown,
    );
    await page.getByRole('button', { name: control }).tap();
    expect(await isMoving).toBe(true);
  });
}

for (const name of ['plain', 'title and close control', 'no backdrop']) {
  test(`a notice keeps its time, and lies on no text of a question that opens under it: ${name}`, async ({
    page,
  }) => {
    await page.goto('/drawers?bare');
    await page.getByRole('button', { name: 'a notice' }).tap();
    const notice = page.locator('rk-toaster');
    await expect(notice).toBeInViewport({ ratio: 1 });
    await settle(page);
    const usual = await notice.boundingBox();
    await page.getByRole('button', { name }).tap();
    await settle(page);
    const isCovering = () =>
      notice.evaluate((element) => {
        const { top, bottom } = element.getBoundingClientRect();
        const words = document.querySelectorAll('rk-drawer :is(h2, h3, p, input, rk-button)');
        return [...words].some((word) => {
          const place = word.getBoundingClientRect();
          return place.height > 0 && place.top < bottom && top < place.bottom;
        });
      });
    await expect.poll(isCovering).toBe(false);
    await expect(notice).toBeInViewport({ ratio: 1 });
    await page.keyboard.press('Escape');
    await expect.poll(() => notice.boundingBox()).toEqual(usual);
  });
}

test.describe('in a wide window', () => {
  test.use({ viewport: { width: 1440, height: 900 }, hasTouch: false, isMobile: false });

  test('a notice lies on no button of the column', async ({ page }) => {
    await page.goto('/drawers?bare');
    await page.getByRole('button', { name: 'a notice' }).click();
    await page.getByRole('button', { name: 'full height' }).click();
    await settle(page);
    const isCovering = () =>
      page.locator('rk-toaster').evaluate((notice) => {
        const { top, bottom } = notice.getBoundingClientRect();
        return [...document.querySelectorAll('rk-drawer rk-button')].some((button) => {
          const place = button.getBoundingClientRect();
          return place.top < bottom && top < place.bottom;
        });
      });
    await expect.poll(isCovering, { timeout: 5000 }).toBe(false);
  });
});

test('a notice stands above the top question, though another one lies behind it', async ({ page }) => {
  await page.goto('/drawers?bare');
  await page.getByRole('button', { name: 'a notice' }).tap();
  await page.getByRole('button', { name: 'full height' }).tap();
  await settle(page);
  await page.getByRole('button', { name: 'Ще одна шторка' }).tap();
  const isAbove = () =>
    page.evaluate(() => {
      const question = [...document.querySelectorAll('[role="dialog"]')].at(-1)?.getBoundingClientRect();
      const notice = document.querySelector('rk-toaster')?.getBoundingClientRect();
      return !!question && !!notice && notice.top >= 0 && notice.bottom <= question.top;
    });
  await expect(page.getByRole('dialog', { name: 'Друга шторка' })).toBeVisible();
  await settle(page);
  await expect.poll(isAbove).toBe(true);
});

test('while somebody types into a question, a notice lies neither on the field nor behind the keyboard', async ({
  page,
}) => {
  await page.goto('/drawers?bare');
  await page.getByRole('button', { name: 'a notice' }).tap();
  await page.getByRole('button', { name: 'plain' }).tap();
  await page.getByRole('button', { name: 'Клавіатура' }).tap();
  // as the app does when the phone's keyboard opens
  await page.evaluate(() => {
    document.documentElement.classList.add('keyboard-open');
    document.documentElement.style.setProperty('--keyboard', '280px');
  });
  const edges = (selector: string) =>
    page.locator(selector).evaluate((element) => {
      const { top, bottom } = element.getBoundingClientRect();
      return { top, bottom };
    });
  await expect(async () => {
    const notice = await edges('rk-toaster');
    const field = await edges('rk-drawer input');
    expect(notice.top).toBeGreaterThanOrEqual(0);
    expect(notice.bottom).toBeLessThanOrEqual(740 - 280);
    expect(notice.bottom <= field.top || field.bottom <= notice.top).toBe(true);
  }).toPass({ timeout: 6000 });
});

test('the keyboard stays in the top drawer, and Escape closes one after the other', async ({ page }) => {
  await page.goto('/drawers?bare');
  const opener = page.getByRole('button', { name: 'plain' });
  await opener.press('Enter');
  await page.getByRole('button', { name: 'Ще одна шторка' }).press('Enter');
  const top = page.getByRole('dialog', { name: 'Друга шторка' });
  await expect(top).toBeFocused();
  for (let press = 0; press < 8; press++) {
    await page.keyboard.press('Tab');
    await expect(page.locator('rk-drawer').first().locator(':focus')).toHaveCount(0);
    await expect(page.locator('gallery-root :focus')).toHaveCount(0);
  }
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(opener).toBeFocused();
});

test('long content scrolls under its header, and leaves the page where it is', async ({ page }) => {
  await page.goto('/drawers?bare');
  await page.getByRole('button', { name: 'long content' }).tap();
  const title = page.getByRole('heading', { name: 'Умови послуги' });
  await expect(title).toBeInViewport({ ratio: 1 });
  await settle(page);
  const place = await title.boundingBox();
  await page.mouse.move(180, 400);
  await page.mouse.wheel(0, 5000);
  await expect(page.getByRole('button', { name: 'Підключити' })).toBeInViewport({ ratio: 1 });
  expect(await title.boundingBox()).toEqual(place);
  expect(await page.evaluate(() => document.querySelector('gallery-root')?.scrollTop)).toBe(0);
});

test('what a drawer of full height holds reaches from its header to the end of the screen', async ({
  page,
}) => {
  await page.goto('/drawers?bare');
  await page.getByRole('button', { name: 'full height' }).tap();
  const sheet = page.getByRole('dialog');
  await expect(sheet).toBeInViewport({ ratio: 1 });
  const [header, content, height] = await sheet.evaluate((element) => [
    element.querySelector('header')?.getBoundingClientRect().bottom,
    element.querySelector('gallery-drawer-content')?.getBoundingClientRect(),
    window.innerHeight,
  ]);
  expect(content).toMatchObject({ top: header, bottom: height });
});
