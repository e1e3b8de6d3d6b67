/*
 * Covers what home shows of money and allowances when the answers come, fail, stay silent or make
 * no sense, and how the app starts again when its own files are gone. Tests of kept figures share
 * one order: open home, wait for isCacheFilled, spoil the network, move the clock, reload. Without
 * that wait the reload could come before the figures were stored. For a deployment, expectNewStart
 * opens the panel, lets `deploy` take the files away, and expects the next missing file to load
 * the page anew.
 */
import type { Page } from '@playwright/test';
import { expect, keepFiles, signOut, test } from './signed-in.ts';
import type { Counter } from '../middleware/tables/counter.ts';

const buckets = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket';

const counter = (
  kind: Counter['kind'],
  unit: Counter['unit'],
  left: Counter['left'],
  of: Counter['of'],
  zones: Counter['zones'] = ['HOME'],
): Counter => ({ kind, unit, left, of, zones, name: { ua: 'Пакет', en: 'Package' } });

/**
 * Three zones in all, HOME, ABROAD and ROAMING, which is why the sorting list further down has
 * three cards.
 */
const counters = [
  counter('INTERNET', 'GB', 12.4, 20),
  counter('MINUTE', 'MINUTE', 620, 1000),
  counter('SMS/MMS', 'SMS/MMS', 3, 50),
  counter('MINUTE', 'MINUTE', 25, 60, ['ABROAD']),
  counter('INTERNET', 'GB', 'Unlimited', 'Unlimited', ['ROAMING']),
];

for (const { language, theme, texts } of [
  { language: 'ua', theme: 'light', texts: ['184.50 грн', '12.4 ГБ', '620 хв', '3 SMS'] },
  { language: 'en', theme: 'dark', texts: ['184.50 UAH', '12.4 GB', '620 min', '3 SMS'] },
] as const) {
  test(`money and allowances at a glance, in "${language}" on the ${theme} theme`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await openHome(await standIn.addSubscriber({ mainMoney: 184.5, counters }), { language, theme });
    for (const text of texts) await expect(page.locator('app-home')).toContainText(text);
    expect(await page.locator('body.dark').count()).toBe(theme === 'dark' ? 1 : 0);
  });
}

test('on the narrowest phone three allowances stand in one line, with their bars', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.setViewportSize({ width: 320, height: 640 });
  const minutes = counter('MINUTE', 'MINUTE', 1500, 1500);
  // Three counters of one zone, with four digits of minutes to make the line as tight as it gets
  // here.
  await openHome(await standIn.addSubscriber({ counters: [counters[0], minutes, counters[2]] }));
  const bars = page.locator('app-counters-details').first().locator('rk-progress-bar');
  await expect(bars).toHaveCount(3);
  const heights = await bars.evaluateAll((all) => all.map((bar) => bar.getBoundingClientRect().top));
  // Bars in one line share their top edge, so the set shrinks to one value; a bar that wrapped
  // would add a second.
  expect(new Set(heights).size).toBe(1);
});

test('counters that fail are asked for again, and fill their cards', async ({ page, standIn, openHome }) => {
  const profile = 'COUNTERS-DATA';
  await standIn.trouble({ method: 'GET', path: buckets, profile, status: 500, times: 2 });
  await openHome(await standIn.addSubscriber({ mainMoney: 184.5, counters }));

  await page.locator('app-counters').getByRole('button', { name: 'Оновити' }).click();
  await expect(page.locator('#available_GB_home')).toHaveText('12.4');
  await expect(page.locator('#available_balance')).toHaveText('184.50');
  // Two answers failed and the third filled the card, so three means that nothing was asked for
  // beyond that.
  expect((await standIn.counts())[`GET ${buckets} ${profile}`]).toBe(3);
});

test('money that did not come with the allowances is asked for again', async ({
  page,
  standIn,
  openHome,
}) => {
  // A successful but empty list, and for the profile COUNTERS alone: the allowances arrive while
  // the money is missing.
  await standIn.trouble({ method: 'GET', path: buckets, profile: 'COUNTERS', status: 200, body: [] });
  await openHome(await standIn.addSubscriber({ mainMoney: 184.5, counters }));
  await expect(page.locator('#available_balance')).toHaveText('184.50');
});

test('where no figures come, that is said once, and nothing looks as if it were on its way', async ({
  page,
  standIn,
  subscriber,
  openHome,
}) => {
  // Nine refusals leave enough for repeated requests, so no figures slip through while the page
  // settles.
  await standIn.trouble({ method: 'GET', path: buckets, status: 500, times: 9 });
  await standIn.trouble({ method: 'GET', path: '/product/api/product', isSilent: true, times: 9 });
  await openHome(subscriber);
  const home = page.locator('app-home');
  // Balance and allowances both lack their figures, yet the button to ask again may stand there
  // once.
  await expect(home.getByRole('button', { name: 'Оновити' })).toHaveCount(1);
  await expect(home.locator('rk-skeleton, app-skeleton')).toHaveCount(0, { timeout: 5000 });
});

test('on a network that keeps silent the last figures show; who has none is told so', async ({
  page,
  standIn,
  openHome,
}) => {
  // Described here but put to use after the first visit, which has to fill the cache undisturbed.
  const silence = { method: 'GET', path: buckets, isSilent: true, times: 99 };
  await openHome(await standIn.addSubscriber({ counters }));
  await expect(page.locator('#available_GB_home')).toHaveText('12.4');
  await expect.poll(() => isCacheFilled(page)).toBe(true);
  await standIn.trouble(silence);
  await page.clock.fastForward('20:00');
  await page.reload();
  // the last figures show before the first request has timed out
  await expect(page.locator('#available_GB_home')).toHaveText('12.4', { timeout: 14_000 });
  await expect(page.locator('app-balance')).toContainText('Станом на');

  // The silence still holds, and this new subscriber has no figures from an earlier visit to fall
  // back on.
  await openHome(await standIn.addSubscriber());
  const again = page.locator('app-home').getByRole('button', { name: 'Оновити' });
  await expect(again).toBeVisible({ timeout: 14_000 });
});

for (const [name, body] of [
  ['the page of a portal', '<!doctype html>Wi-Fi'],
  ['an answer that has lost its content', ''],
]) {
  test(`${name} is no balance: the last figures stay`, async ({ page, standIn, openHome }) => {
    await openHome(await standIn.addSubscriber({ mainMoney: 184.5, counters }));
    await expect(page.locator('#available_balance')).toHaveText('184.50');
    await expect(page.locator('#available_GB_home')).toHaveText('12.4');
    await expect.poll(() => isCacheFilled(page)).toBe(true);
    // The status is 200, so nothing but the content tells the app that this is no balance.
    await standIn.trouble({ method: 'GET', path: buckets, status: 200, body, times: 9 });
    await page.clock.fastForward('05:00');
    await page.reload();
    await expect(page.locator('#available_balance')).toHaveText('184.50');
    await expect(page.locator('#available_GB_home')).toHaveText('12.4');
  });
}

test('a damaged cache is replaced by a new one', async ({ page, standIn, openHome }) => {
  const subscriber = await standIn.addSubscriber({ mainMoney: 184.5, counters });
  const balance = page.locator('#available_balance');
  await openHome(subscriber);
  await expect(balance).toHaveText('184.50');
  await expect.poll(() => isCacheFilled(page)).toBe(true);

  await page.goto('/static/webview-error.html');
  // the page that was left may hold the files for a moment
  await expect(() => page.evaluate(damageCache)).toPass();
  // Without this the flag of the first visit would satisfy the last check before a new cache
  // exists.
  await page.evaluate(() => localStorage.removeItem('isCacheFilled'));
  await openHome(subscriber);
  await expect(balance).toHaveText('184.50');
  await expect.poll(() => isCacheFilled(page)).toBe(true);
});

test('zones stay in the order that was chosen', async ({ page, standIn, openHome }) => {
  const subscriber = await standIn.addSubscriber({ counters });
  const first = page.locator('app-counters h2').first();
  await openHome(subscriber);
  await expect(first).toContainText('по Україні');

  await first.hover();
  await page.mouse.down();
  // The list appears while the button of the mouse is still down, so the release has to come after
  // it.
  const cards = page.locator('app-counters-sorting li');
  await expect(cards).toHaveCount(3);
  await page.mouse.up();
  await cards.last().hover();
  await page.mouse.down();
  // Ten steps give the drag moves in between, as a finger would, instead of one leap to the top of
  // the list.
  await page.mouse.move(180, 120, { steps: 10 });
  await page.mouse.up();
  await expect(cards.first()).toContainText('у роумінгу');
  await page.getByRole('button', { name: 'Зберегти порядок' }).click();
  await expect(cards).toHaveCount(0);
  await expect(first).toContainText('у роумінгу');

  await page.reload();
  await expect(first).toContainText('у роумінгу');

  // The order has to outlast a reload and also a sign-out, so it is checked after both.
  await signOut(page);
  await openHome(subscriber);
  await expect(first).toContainText('у роумінгу');
});

test('offline the last figures show, also after a cold start with an expired token', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 184.5, counters }));
  await expect(page.locator('#available_balance')).toHaveText('184.50');
  await expect.poll(() => isCacheFilled(page)).toBe(true);

  await keepFiles(context);
  await page.evaluate(() => {
    // Makes the stored tokens expire after a second and keeps their other fields, so the cold
    // start finds a token that is present but too old.
    for (const key of Object.keys(localStorage).filter((name) => name.endsWith('.mw_token'))) {
      const token = JSON.parse(localStorage[key]);
      localStorage[key] = JSON.stringify({ ...token, expires_in: 1 });
    }
  });
  await context.setOffline(true);
  // some versions of Chromium are online again after a reload
  await context.route(`${process.env['MIDDLEWARE_URL']}/**`, (route) => route.abort());
  // An init script, since the reload gives the page a new navigator.
  await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { get: () => false }));
  await page.clock.fastForward('24:00:00');
  await page.reload();
  // the notice goes after a few seconds, the figures stay
  await expect(page.locator('app-messenger-top')).toContainText('Проблеми з інтернет-з’єднанням');
  await expect(page.locator('#available_balance')).toHaveText('184.50');
  await expect(page.locator('app-balance')).toContainText('Станом на');
  await expect(page.locator('#available_GB_home')).toHaveText('12.4');
});

test('a page that was open during a deployment loads again when it lacks a file', async ({
  page,
  subscriber,
  openHome,
}) => {
  await openHome(subscriber);
  await expectNewStart(page, () => deploy(page));
  await expect(page.locator('#available_balance')).toBeVisible();
});

test('a page that has lost a file twice loads again, once, and does so for a deployment, too', async ({
  page,
  subscriber,
  openHome,
}) => {
  let starts = 0;
  let areFilesLost = true;
  // Counts page loads, the first one included; the tests below compare with a number taken after
  // home has opened.
  page.on('request', (request) => request.isNavigationRequest() && starts++);
  // a file that many others import is lost
  await page.route(/\/home-[\w-]+\.js/, (route) => (areFilesLost ? route.abort() : route.fallback()));
  await openHome(subscriber);
  await expect(page.locator('#available_balance')).toBeVisible();
  const opened = starts;
  await expect.poll(() => starts).toBe(opened + 1);
  await expect(page.locator('#available_balance')).toBeVisible();
  // the file is still missing: the app says so, instead of starting again and again
  await expectMissingPage(page);
  // Still the one extra start from before, although the taps have asked for missing files again.
  expect(starts).toBe(opened + 1);
  // ten minutes later the app may start again for a lost file
  await page.clock.fastForward('10:01');
  const isLoadedAgain = page.waitForEvent('domcontentloaded');
  // The app may start anew in the middle of this click, which then fails; the wait for the new
  // document decides.
  await page
    .getByText('Налаштування')
    .click({ timeout: 5000 })
    .catch(() => undefined);
  await isLoadedAgain;

  // The route stays but lets requests through from now on. The reload gives the deployment a page
  // with all its files.
  areFilesLost = false;
  await page.reload();
  await expectNewStart(page, () => deploy(page));
});

test('a tap whose page does not come says so', async ({ page, subscriber, openHome }) => {
  await openHome(subscriber);
  await page.getByRole('button', { name: 'Ще' }).click();
  await expect(page.getByText('Налаштування')).toBeVisible();
  // Cut off after the menu has opened, so the code of the settings page is what cannot be fetched
  // any more.
  await page.route(`${process.env['APP_URL']}/**`, (route) => route.abort());
  await expectMissingPage(page);
});

async function expectMissingPage(page: Page): Promise<void> {
  const settings = page.getByText('Налаштування');
  // the code that listens may still have been on its way
  await expect(async () => {
    // A second tap could close a menu that is already open, so the button is pressed only while
    // the entry is hidden. Each round may therefore begin in either state.
    if (!(await settings.isVisible()))
      await page.getByRole('button', { name: 'Ще' }).click({ timeout: 2000 });
    await settings.click({ timeout: 2000 });
    await expect(page.locator('rk-toaster')).toContainText('Сталася помилка', { timeout: 5000 });
  }).toPass();
}

/** The files of the open page are gone; the new build has its own. */
async function deploy(page: Page): Promise<void> {
  // The name of the running build's main script, which is swapped for another in what the page
  // fetches.
  const main = await page.locator('script[type=module]').getAttribute('src');
  let isDeployed = true;
  await page.route(`${process.env['APP_URL']}/**`, async (route) => {
    const type = route.request().resourceType();
    // A request for a document is the new start. From here everything passes, as the page now
    // belongs to the new build and its scripts must load.
    if (type === 'document') isDeployed = false;
    // Scripts of the old build are missing, as on a server that has replaced them.
    if (isDeployed && type === 'script') return route.fulfill({ status: 404 });
    if (!isDeployed || type !== 'fetch') return route.continue();
    const response = await route.fetch();
    // Whatever text the page fetches names main-NEW.js instead of its own script, so a look at the
    // current build shows that there is a newer one.
    return route.fulfill({ response, body: (await response.text()).replaceAll(main!, 'main-NEW.js') });
  });
}

async function expectNewStart(page: Page, lose: () => Promise<void>): Promise<void> {
  // The panel is opened while all files are there; the page behind 'Додати номер' is the one that
  // has to be missing.
  await page.getByRole('button', { name: 'Мої номери' }).click();
  const addNumber = page.getByRole('button', { name: 'Додати номер' });
  await expect(addNumber).toBeVisible();
  await lose();
  // Waited for before the tap, as the new document may arrive while the click is still running.
  const isLoadedAgain = page.waitForEvent('domcontentloaded');
  // home may notice the missing file first, and start again before the tap
  await addNumber.click({ timeout: 5000 }).catch(() => undefined);
  await isLoadedAgain;
}

function isCacheFilled(page: Page): Promise<boolean> {
  // The app sets the flag; as long as it is absent the comparison gives false, which suits the
  // polling.
  return page.evaluate(() => localStorage.getItem('isCacheFilled') === 'true');
}

/** Writes over the pages of the database, as a phone that loses power may do. What comes before them is the browser's. */
async function damageCache(): Promise<void> {
  // Defined inside because evaluate sends this function alone to the browser, without its
  // surroundings.
  const folder = async (parent: FileSystemDirectoryHandle, name: string) => parent.getDirectoryHandle(name);
  const root = await folder(await navigator.storage.getDirectory(), '.tl');
  const files = await folder(root, '.opaque');
  for await (const file of files.values()) {
    // Skips folders, and files that have nothing after their first 4096 bytes.
    if (!(file instanceof FileSystemFileHandle) || (await file.getFile()).size <= 4096) continue;
    // Without keepExistingData the file would start out empty, and the first 4096 bytes would be
    // lost too.
    const writable = await file.createWritable({ keepExistingData: true });
    // Eleven characters 500 times are 5500 bytes, so bytes 4096 to 9595 are overwritten.
    await writable.write({ type: 'write', position: 4096, data: 'no database'.repeat(500) });
    // What was written reaches the file when the stream is closed.
    await writable.close();
  }
}

test('the last balance stands there at once, says how old it is, and gives way to the new one', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 184.5 });
  const balance = page.locator('app-balance');
  await openHome(me);
  await expect(balance).toContainText('184.50');
  await expect(balance).not.toContainText('Станом на');

  await page.clock.fastForward('10:00');
  await standIn.changeSubscriber(me.number, { mainMoney: 42.1 });
  // Each trouble slows one call, hence two of them. Three seconds leave time to see the old
  // balance with its age before the new one replaces it.
  for (let call = 0; call < 2; call++) await standIn.trouble({ method: 'GET', path: buckets, delay: 3000 });
  await page.reload();
  await expect(balance).toContainText('184.50');
  await expect(balance).toContainText('Станом на');
  await expect(balance).toContainText('42.10');
  await expect(balance).not.toContainText('Станом на');
});
