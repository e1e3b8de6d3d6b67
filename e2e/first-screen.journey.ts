/*
 * Checks what a user sees while the app starts or reloads: stored answers without a network, an
 * unbroken splash screen, own words in place of missing ones, a page that fits the phone, and no
 * raw text keys. The tests create the difficult moment themselves, by failing or holding back
 * single requests or by watching the page from its first script on.
 */
import { journeyHeader } from '../middleware/journeys.ts';
import { providePhone } from './phone.ts';
import { expect, signIn, test } from './signed-in.ts';

/**
 * Only the beginning of a path: adding SETTINGS or LINKS names the content whose answers are
 * disturbed.
 */
const functions = '/entity/api/functions/MYTL-';

test('the first screen shows what was fetched, also when the network no longer answers', async ({
  page,
  standIn,
}) => {
  const offer = page.getByText('Саме час обрати новий номер');
  await standIn.change({
    wordings: { newCustomerLoginScreenCardText: { name: 'Саме час обрати новий номер', link: 'Обрати' } },
  });
  await page.goto('/');
  await expect(offer).toBeVisible();
  // The answers are stored beside the screen, not before it.
  await page.waitForFunction(() => localStorage.getItem('isCacheFilled'));

  for (const content of ['SETTINGS', 'LINKS']) {
    await standIn.trouble({ method: 'GET', path: functions + content, isSilent: true, times: 10 });
  }
  // Past the time for which the stored answers count as fresh.
  await page.clock.fastForward('12:00');
  await page.reload();
  await expect(offer).toBeVisible();
});

test('the splash stands whole until the first page comes in from under it', async ({ page }) => {
  await page.addInitScript(() => {
    const looks: number[][] = [];
    const look = () => {
      const splash = document.querySelector('app-splash-screen');
      // Notes two opacities in every frame, first of the whole splash and then of its background.
      // A missing background counts as 0, since Number(null) is 0.
      const parts = [splash, splash?.querySelector('.background')].map(
        (part) => part && Number(getComputedStyle(part).opacity),
      );
      if (splash) looks.push(parts.map(Number));
      requestAnimationFrame(look);
    };
    look();
    Object.assign(window, { looks });
  });
  await page.goto('/');
  await expect(page.locator('app-splash-screen')).toHaveCount(0);
  const looks = await page.evaluate(() => Reflect.get(window, 'looks') as number[][]);
  // Without this, an empty list would pass the next check although nothing had been seen.
  expect(looks.length).toBeGreaterThan(0);
  // The background has to be gone before the whole begins to fade: [1, 0.5] and [0.5, 0] are fine,
  // [0.8, 0.3] is not.
  expect(looks.filter(([whole, ground]) => ground > 0 && whole < 1)).toEqual([]);
});

test('where the wordings of the operator do not come, our own words stand in for them', async ({
  page,
  standIn,
  subscriber,
}) => {
  await signIn(page, standIn, subscriber);
  await standIn.trouble({ method: 'GET', path: `${functions}LINKS`, status: 500, times: 20 });
  await page.goto('/primary/main/auto-payment');
  await expect(page.getByText('Забудьте про поповнення вручну')).toBeVisible();
  // A text that was not found would show its key, which begins with links.
  await expect(page.locator('app-auto-payment')).not.toContainText('links.');
});

for (const width of [320, 390, 430, 800]) {
  test(`nothing lies outside an Android phone that is ${width} px wide`, async ({ browser, journey }) => {
    // A context made by hand gets nothing from the fixtures, so the address and the header of the
    // journey are passed on here, and it is closed at the end.
    const context = await browser.newContext({
      baseURL: process.env['APP_URL'],
      extraHTTPHeaders: { [journeyHeader]: journey },
      viewport: { width, height: 800 },
      isMobile: true,
      hasTouch: true,
    });
    const page = await context.newPage();
    await providePhone(page, {});
    await page.goto('/');
    await expect(page.locator('app-sign-in input')).toBeVisible();
    const [seen, drawn] = await page.evaluate(() => [
      window.visualViewport?.width ?? 0,
      document.documentElement.getBoundingClientRect().width,
    ]);
    // One pixel of rounding is allowed: at 320 the page may be 321 wide, but not 319.
    expect(drawn).toBeLessThanOrEqual(seen + 1);
    expect(drawn).toBeGreaterThan(seen - 1);
    await context.close();
  });
}

test('figures that are faster than the texts wait for them', async ({ page, standIn, subscriber }) => {
  await signIn(page, standIn, subscriber);
  let release = () => {};
  // The executor runs at once, so release is the real function before the route can need it.
  const isReleased = new Promise<void>((resolve) => (release = resolve));
  await page.route('**/i18n/ua.json', async (route) => {
    await isReleased;
    await route.continue();
  });
  const figures = page.waitForResponse(/prepayBalanceManagement.*bucket/);
  // Returns as soon as the navigation has begun, and does not wait for a page whose texts are held
  // back.
  await page.goto('/primary/main/home', { waitUntil: 'commit' });
  // Waits for the whole body, not just the headers, so the figures have arrived before the texts
  // are let go.
  await (await figures).finished();
  release();
  const home = page.locator('app-home');
  await expect(home).toContainText('Витрати');
  await expect(home).not.toContainText('products.tabs');
});
