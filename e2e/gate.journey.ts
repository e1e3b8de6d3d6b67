import type { Page } from '@playwright/test';
import { expect, signIn, test } from './signed-in.ts';

const settings = { method: 'GET', path: '/entity/api/functions/MYTL-SETTINGS' };
const buckets = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket';

/** What the app asks the middleware for, in the order in which the requests leave. */
function followRequests(page: Page): string[] {
  // Returned empty and filled by the listener later, so callers have to wait for something on the
  // page before they read it.
  const asked: string[] = [];
  page.on('request', (request) => {
    const isPreflight = request.method() === 'OPTIONS';
    if (!isPreflight && request.url().startsWith(process.env['MIDDLEWARE_URL'] ?? '')) {
      // Playwright gives header names in lower case. A request without a profile is noted by its
      // path, so one list may hold both kinds of names.
      asked.push(request.headers()['profile'] ?? new URL(request.url()).pathname);
    }
  });
  return asked;
}

test('during technical works nothing but the figures is asked for, and their refusal ends no session', async ({
  page,
  standIn,
  subscriber,
}) => {
  await signIn(page, standIn, subscriber);
  await standIn.change({ settings: { TeckhScreenMW: 'true' } });
  // While the settings are held back for 800 ms, whatever the app asks for without waiting for
  // them has time to get into the list.
  await standIn.trouble({ ...settings, delay: 800 });
  await standIn.trouble({ method: 'GET', path: buckets, status: 401, times: 2 });
  const asked = followRequests(page);
  await page.goto('/');
  await expect(page.locator('app-tech-error')).toBeVisible();
  // The set drops repeats and the sorting drops the order; any fifth name means that something
  // more was asked for during the works.
  expect([...new Set(asked)].sort()).toEqual(['COUNTERS', 'COUNTERS-DATA', 'MYTL-LINKS', 'MYTL-SETTINGS']);

  await standIn.change({ settings: { TeckhScreenMW: 'false' } });
  // Playwright reads '20:00' as twenty minutes, not hours.
  await page.clock.fastForward('20:00');
  // repeated, as the code that listens may not be loaded yet
  await expect(async () => {
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await expect(page.locator('#available_balance')).toBeVisible({ timeout: 3000 });
  }).toPass();
});

test('works that begin while the app is put aside are met on the way back, and end no session', async ({
  page,
  standIn,
  subscriber,
}) => {
  const comeBack = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await signIn(page, standIn, subscriber);
  await page.goto('/');
  await expect(page.locator('#available_balance')).toBeVisible();
  await page.clock.runFor(5000);

  await standIn.change({ settings: { TeckhScreenMW: 'true' } });
  await page.clock.fastForward('20:00');
  // repeated, as the code that listens may not be loaded yet
  await expect(async () => {
    await comeBack();
    await expect(page.locator('app-tech-error')).toBeVisible({ timeout: 3000 });
  }).toPass();

  await standIn.change({ settings: { TeckhScreenMW: 'false' } });
  await page.clock.fastForward('20:00');
  await comeBack();
  await expect(page.locator('#available_balance')).toBeVisible();
});

test('works that begin while somebody uses the app withdraw no number and end no session', async ({
  page,
  standIn,
}) => {
  // The two balances differ, so the 42.10 at the end proves that her number is still linked and is
  // the one that was opened.
  const mum = await standIn.addSubscriber({ mainMoney: 42.1 });
  const link = { number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' } as const;
  await signIn(page, standIn, await standIn.addSubscriber({ mainMoney: 184.5, linked: [link] }));
  await page.goto('/');
  const balance = page.locator('#available_balance');
  await expect(balance).toHaveText('184.50');

  await standIn.change({ settings: { TeckhScreenMW: 'true' } });
  // both calls for her figures, each repeated once
  await standIn.trouble({ method: 'GET', path: buckets, status: 401, times: 4 });
  await page.getByRole('button', { name: 'Мої номери' }).click();
  await page.locator('app-navigation-panel').getByRole('button', { name: /^Мама/ }).click();
  await expect(page.locator('app-tech-error')).toBeVisible();
  await expect(page.locator('rk-drawer')).toHaveCount(0);

  await standIn.change({ settings: { TeckhScreenMW: 'false' } });
  // the app listens once its first page has come to rest
  await page.clock.runFor(5000);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(balance).toHaveText('42.10');
});

test('the balance waits for the answer of the settings, and for no clock', async ({
  page,
  standIn,
  subscriber,
}) => {
  await signIn(page, standIn, subscriber);
  // The links stay silent, so a balance that is asked for cannot have waited for them.
  await standIn.trouble({ method: 'GET', path: '/entity/api/functions/MYTL-LINKS', isSilent: true });
  // With the clock standing still no timeout of the app can run out, so it is the answer of the
  // settings that lets the balance go.
  await page.clock.pauseAt(Date.now() + 60_000);
  const asked = followRequests(page);
  // Begun before the page opens, as waitForRequest does not see requests that have already left.
  const balance = page.waitForRequest((request) => request.headers()['profile'] === 'COUNTERS');
  await page.goto('/');
  await balance;
  expect(asked.slice(0, 2).sort()).toEqual(['MYTL-LINKS', 'MYTL-SETTINGS']);
});

test('a guest waits for no settings', async ({ page, standIn, subscriber }) => {
  await standIn.trouble({ ...settings, isSilent: true });
  await page.goto('/');
  await page.locator('app-sign-in input').fill(subscriber.number);
  // Stopped after the number is typed: the code must be asked for although the settings are silent
  // and no timer can help.
  await page.clock.pauseAt(Date.now() + 60_000);
  const code = page.waitForRequest('**/otp/api/one-time-password/**');
  await page.getByRole('button', { name: 'Далі', exact: true }).click();
  await code;
});
