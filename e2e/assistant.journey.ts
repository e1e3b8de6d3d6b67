import type { Page } from '@playwright/test';
import { expect, test } from './signed-in.ts';

const faq = '/entity/api/functions/MYTL-FAQ';
const dashboard = (page: Page) => page.locator('app-nubo-dashboard');
const openAssistant = (page: Page) => page.locator('#navigation-panel-item-2').click();

/** The phone's own key; whoever came last answers it. */
const pressBack = (page: Page) =>
  page.evaluate(() => {
    const handlers: { priority: number; answer: (next: () => void) => void }[] = [];
    const register = (priority: number, answer: (next: () => void) => void) =>
      handlers.push({ priority, answer });
    document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
    handlers.sort((one, other) => one.priority - other.priority);
    const ask = () => handlers.pop()?.answer(ask);
    ask();
  });

test('the assistant answers where the money has gone', async ({ page, standIn, openHome }) => {
  let answer = () => {};
  const isAsked = new Promise<void>((resolve) => (answer = resolve));
  await page.route(`**${faq}`, async (route) => {
    await isAsked;
    await route.continue();
  });
  await openHome(await standIn.addSubscriber(), { language: 'en' });
  await openAssistant(page);
  const cards = dashboard(page).locator('rk-link-card');
  await expect(dashboard(page).getByRole('heading', { name: "Hello, I'm Nubo" })).toBeVisible();
  await expect(cards).toHaveCount(7);
  await expect(cards.first()).toHaveAttribute('aria-busy', 'true');

  answer();
  await expect(cards).toContainText([
    /widget/,
    /tariffs/,
    /extra GB/,
    /money/,
    /eSIM/,
    /new numbers/,
    /store/,
  ]);
  await cards.filter({ hasText: 'money' }).click();
  await expect(page.getByRole('tab', { name: 'Expenses' })).toHaveAttribute('aria-selected', 'true');

  await pressBack(page);
  await expect(page.locator('#navigation-panel-item-2')).toBeVisible();
  await expect(dashboard(page)).toHaveCount(0);
});

test('the assistant leads to the cards of a SIM and to the numbers, and goes with the back key', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber(), { language: 'en' });
  await openAssistant(page);
  await dashboard(page).getByRole('button', { name: 'eSIM' }).click();
  await expect(page.locator('app-addons')).toContainText('SIM');
  await pressBack(page);
  await expect(page.locator('app-addons')).toHaveCount(0);

  await dashboard(page).getByRole('button', { name: 'new numbers' }).click();
  await expect(page.locator('app-product-accounts')).toBeVisible();
  await expect(dashboard(page)).toHaveCount(0);
  await pressBack(page);

  await openAssistant(page);
  await expect(dashboard(page)).toBeVisible();
  await pressBack(page);
  await expect(dashboard(page)).toHaveCount(0);
  await expect(page).toHaveURL(/\/home$/);
});

test('an assistant who has lost his answers says so, lets go, and tries again', async ({
  page,
  standIn,
  openHome,
}) => {
  await standIn.trouble({ method: 'GET', path: faq, profile: 'MYTL-FAQ', status: 500, times: 4 });
  await openHome(await standIn.addSubscriber(), { language: 'en' });
  await openAssistant(page);
  const failed = dashboard(page).locator('app-content-tech-error');
  await expect(failed).toBeVisible();
  await dashboard(page).getByRole('button', { name: 'Close' }).click();
  await expect(dashboard(page)).toHaveCount(0);

  await openAssistant(page);
  await failed.getByRole('button').click();
  await expect(dashboard(page).getByRole('button', { name: 'money' })).toBeVisible();
});
