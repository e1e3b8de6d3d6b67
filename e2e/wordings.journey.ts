/*
 * Follows the app while the operator's wordings fail, lack an entry or come late. Each test puts a
 * route before the request for the wordings, lets the app go as far as it can, and then lifts or
 * releases the route to see it recover. The purchase is also watched by watchForKeys, which
 * gathers raw keys and unfilled gaps from the page's text until the test reads them at its end.
 */
import type { Page } from '@playwright/test';
import { button, chooseNumber, choosePlan, enterCard, proveWithDiia, sign } from './sale.ts';
import { expect, test } from './signed-in.ts';

const wordings = '**/entity/api/functions/MYTL-LINKS*';

/** Notes whatever looks like a key or like a gap in a text. */
async function watchForKeys(page: Page): Promise<() => string[]> {
  // The text is searched anew at every change of the page, so one key is met many times; the set
  // keeps it once.
  const seen = new Set<string>();
  // The function and the script have to be in place before the first page opens. Both hold for
  // later navigations too, so the whole journey is watched.
  await page.exposeFunction('noteKey', (text: string) => seen.add(text));
  await page.addInitScript(() => {
    const look = () => {
      // Finds such as links.title, {name}, {{name}} and [object Object]. The body may not be there
      // yet when the first changes come, hence the empty list.
      const keys = document.body?.innerText.match(/links\.\S+|\{\{?\w+\}?\}|\[object Object\]/g) ?? [];
      for (const key of keys) (window as unknown as { noteKey(key: string): void }).noteKey(key);
    };
    // The document is observed because the script runs before there is a body. characterData also
    // catches a text that changes within its node.
    new MutationObserver(look).observe(document, { childList: true, subtree: true, characterData: true });
  });
  return () => [...seen];
}

test('a number is bought without the operator’s wordings, but no contract is signed that cannot be read', async ({
  page,
}) => {
  const keys = await watchForKeys(page);
  await page.route(wordings, (route) => route.fulfill({ status: 500, body: '' }));
  await page.context().grantPermissions(['notifications']);
  await page.goto('/primary/auth/sign-in');
  await button(page, 'Купити новий номер').click();
  await expect(page.locator('app-what-u-need')).toContainText('Угоду користувача');
  await button(page, 'Далі').click();
  await enterCard(page);
  await choosePlan(page, 'Контракт Зручний');
  await chooseNumber(page);
  await button(page, 'Далі').click();
  await expect(page.locator('app-person-verification')).toContainText('Через Дію');
  await proveWithDiia(page, 'yes');
  await button(page, 'Далі').click();
  await page.locator('app-new-sale input').fill('olena@mail.example');
  await button(page, 'Далі').click();
  await expect(page.locator('app-new-sale')).toContainText('Підпишіть договір');
  await sign(page);
  await expect(page.locator('rk-toaster')).toContainText('Не вдалося завантажити текст договору');
  // The signing has failed for want of the text. With the route gone the same button has to lead
  // on, without a new start of the sale.
  await page.unroute(wordings);
  await button(page, 'Далі').click();
  await expect(page.locator('app-new-sale')).toContainText('Готуємо ваш номер');
  expect(keys()).toEqual([]);
});

test('home tells of a package for which only the app has words, also when these come late', async ({
  page,
  standIn,
  openHome,
}) => {
  // The true answer is fetched and passed on with its status and headers, less the one entry, so
  // just that wording is missing.
  await page.route(wordings, async (route) => {
    const response = await route.fetch();
    const { links }: { links: { key: string }[] } = await response.json();
    const left = links.filter(({ key }) => key !== 'Tarnello_Voice_MonthCounter_ppm');
    await route.fulfill({ response, json: { links: left } });
  });
  const offer = page.locator('app-diagnostics-card').getByRole('button', { name: 'Підключити за 200 грн' });
  // 210 on the account covers the 200 of the offer.
  await openHome(
    await standIn.addSubscriber({ plan: '4764', counters: [], package: 'available', mainMoney: 210 }),
  );
  await expect(offer).toBeVisible({ timeout: 60_000 });

  // The executor of a promise runs at once, so arrive is already the resolver when the route is
  // set; the empty function only gives the variable a first value.
  let arrive = () => {};
  const arrived = new Promise<void>((resolve) => (arrive = resolve));
  await page.route('**/i18n/wordings-ua.json', async (route) => {
    await arrived;
    await route.fallback();
  });
  await page.reload();
  // The header is awaited while the file is still held back. Released earlier, the words would not
  // come late and the test would prove nothing.
  await expect(page.locator('app-z-ez-header')).toContainText('Усе гаразд', { timeout: 60_000 });
  arrive();
  await expect(offer).toBeVisible({ timeout: 60_000 });
});

test('shortcuts whose wordings have failed come while the app is open', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.route(wordings, (route) => route.fulfill({ status: 500, body: '' }));
  await openHome(await standIn.addSubscriber());
  await expect(page.locator('app-balance')).toContainText('грн');
  await page.clock.runFor(20_000);
  const shortcuts = page.getByRole('heading', { name: 'Швидкий доступ' });
  // The menu is awaited first, so that the missing shortcuts are not merely a page that has not
  // been drawn.
  await expect(page.getByRole('heading', { name: 'Меню' })).toBeVisible();
  await expect(shortcuts).toHaveCount(0);
  await page.unroute(wordings);
  // A minute of the page's own clock passes without a reload, so the app has to ask again by
  // itself.
  await page.clock.runFor(60_000);
  await expect(shortcuts).toBeVisible();
});
