/*
 * These browser tests check how the app follows a link that was stored under redirectUrl before it
 * starts, or that a page of another site hands over while it is open. Init scripts plant the link
 * as a JSON string, and openHome then starts the app. Several tests hold back the answer on which
 * the right page depends, so a link followed too early shows up as a wrong page. Settings and
 * delays must therefore be in place before openHome is called.
 */
import { expect, test } from './signed-in.ts';

test('a link that came before the sign-in opens its page once, above the home page', async ({
  page,
  subscriber,
  openHome,
}) => {
  await page.addInitScript(() => {
    // Init scripts run again at each page load. The mark in sessionStorage keeps the later goto
    // from planting the link anew, which would look like a link that opens twice.
    if (!sessionStorage.getItem('came')) localStorage.setItem('redirectUrl', '"/end-sessions"');
    sessionStorage.setItem('came', 'yes');
  });
  await openHome(subscriber);
  await expect(page).toHaveURL(/main\/end-sessions$/);
  await page.goto('/primary/main/home');
  await expect(page.locator('app-home')).toBeVisible();
  // A link that was not used up gets five seconds of page time to open before the address is read
  // again.
  await page.clock.runFor(5000);
  await expect(page).toHaveURL(/main\/home$/);
});

test('a link to a service waits until it is known that the number has a contract', async ({
  page,
  standIn,
  openHome,
}) => {
  await standIn.trouble({ method: 'GET', path: '/product/api/product', delay: 3000, times: 3 });
  await page.addInitScript(() => localStorage.setItem('redirectUrl', '"/services/MISSEDCALLS/ANTISPAM"'));
  await openHome(await standIn.addSubscriber({ schema: 'POP', plan: 'CONTRACT550' }));
  await expect(page.getByRole('heading', { name: 'Захист від спаму' }).last()).toBeVisible();
});

test('a short link that starts the app waits for the settings, which say where it leads', async ({
  page,
  standIn,
  subscriber,
  openHome,
}) => {
  // The setting's name ends in the last part of the short link, abc, and its value is the page
  // that must open.
  await standIn.change({ settings: { deepLinkabc: 'end-sessions' } });
  await standIn.trouble({ method: 'GET', path: '/entity/api/functions/MYTL-SETTINGS', delay: 1500 });
  await page.addInitScript(() => {
    if (!sessionStorage.getItem('came'))
      localStorage.setItem('redirectUrl', '"https://go.tarnello.example/abc"');
    sessionStorage.setItem('came', 'yes');
  });
  await openHome(subscriber);
  await expect(page).toHaveURL(/main\/end-sessions$/);
});

for (const { excluded, shown } of [
  { excluded: '1080', shown: 'Автопоповнення' },
  { excluded: '1733', shown: 'Ця послуга недоступна для вашого номера' },
]) {
  test(`a link to automatic top-ups waits until it is known whether the number may have them: ${shown}`, async ({
    page,
    standIn,
    openHome,
  }) => {
    // Both cases use the same plan and the same link, so only this setting decides between the
    // page and the refusal.
    await standIn.change({ settings: { showAutopaymentMarkCat: excluded } });
    await standIn.trouble({ method: 'GET', path: '/entity/api/functions/MYTL-SETTINGS', delay: 1500 });
    await page.addInitScript(() => localStorage.setItem('redirectUrl', '"/auto-payment"'));
    await openHome(await standIn.addSubscriber({ schema: 'POP', plan: 'CONTRACT550' }));
    await expect(page.locator('app-auto-payment, rk-toaster')).toContainText(shown);
  });
}

test('a page of another site leads back into the open app by a link', async ({
  page,
  context,
  subscriber,
  openHome,
}) => {
  await openHome(subscriber);
  await expect(page.locator('app-home')).toBeVisible();
  const other = await context.newPage();
  await expect(async () => {
    // the app listens for links only once its first page is there
    const link = encodeURIComponent('https://my.tarnello.example/end-sessions');
    // The changing query makes each attempt a full page load; with only the fragment after the #
    // the browser would stay on the loaded page and a retry would send nothing.
    await other.goto(`${process.env['APP_URL']}/static/link.html?${Date.now()}#${link}`);
    await expect(page).toHaveURL(/main\/end-sessions$/, { timeout: 2000 });
  }).toPass();
});
