import type { Page } from '@playwright/test';
import { inDays } from '../middleware/state/dates.ts';
import { expect, test } from './signed-in.ts';

const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';
const order = { method: 'POST', path: orders, profile: 'CHANGE-SERVICE' } as const;
const orderCount = `POST ${orders} CHANGE-SERVICE`;

const card = (page: Page, name: string) => page.locator('app-addons rk-link-card').filter({ hasText: name });
const submit = (page: Page) =>
  page.locator('app-addon-details rk-sticky-wrapper rk-button[rk-primary] button');
const drawer = (page: Page) => page.locator('rk-drawer');
const answer = (page: Page, name: string) => drawer(page).getByRole('button', { name, exact: true });

test.beforeEach(({ page }) => page.clock.resume());

test('an add-on is ordered once, however hastily it is tapped, and then under way', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber({ mainMoney: 184.5 });
  await openHome(subscriber);
  await page.goto('/primary/main/addons');
  await page.getByRole('button', { name: 'Інтернет', exact: true }).click();
  await expect(card(page, 'Переадресація')).toHaveCount(0);
  await card(page, '+5 ГБ').dblclick();
  await expect(submit(page)).toHaveText('Увімкнути');

  await standIn.trouble({ ...order, delay: 3000 });
  await submit(page).dblclick();
  await answer(page, 'ОК').dblclick();
  await expect(drawer(page)).toContainText('Вмикаємо послугу');
  expect((await standIn.counts())[orderCount]).toBe(1);
  await answer(page, 'ОК').last().click();

  await expect(page.locator('app-addon-details')).toHaveCount(0);
  await expect(card(page, '+15 ГБ')).toBeVisible();
  await expect(card(page, '+5 ГБ')).toHaveCount(0);
  expect((await standIn.subscriber(subscriber.number)).mainMoney).toBe(124.5);
});

test('a suspended add-on says why, and can be switched off, also by who hesitated', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber({
    addons: [{ code: 'NETSOCIAL', nextPayment: inDays(-1), isSuspended: true }],
  });
  await openHome(subscriber);
  await page.goto('/primary/main/addons/details?code=NETSOCIAL');
  await expect(page.locator('rk-notify-card')).toContainText('призупинено');
  await submit(page).click();
  await answer(page, 'Скасувати').click();
  await expect(drawer(page)).toHaveCount(0);
  await submit(page).click();
  await answer(page, 'ОК').click();
  await expect(drawer(page)).toContainText('Вимикаємо послугу');
  expect((await standIn.subscriber(subscriber.number)).addons).toEqual([]);
});

test('what stands in the way is said before any order', async ({ page, standIn, openHome }) => {
  const subscriber = await standIn.addSubscriber({ mainMoney: 12, addons: [{ code: 'FORWARDING' }] });
  await openHome(subscriber);
  await page.goto('/primary/main/addons/details?code=VOICEMAIL');
  await submit(page).click();
  await expect(drawer(page)).toContainText('спершу вимкніть');
  await answer(page, 'ОК').click();
  await page.goto('/primary/main/addons/details?code=NET5GB');
  await submit(page).click();
  await expect(drawer(page)).toContainText('Бракує коштів');
  expect((await standIn.counts())[orderCount]).toBeUndefined();
});

for (const { how, trouble } of [
  { how: 'refused', trouble: { status: 400, body: { error: 'error.activation.product.excluded' } } },
  { how: 'lost on its way', trouble: { status: 504 } },
  { how: 'accepted and not carried out', trouble: null },
]) {
  test(`an order that is ${how} is explained, and nothing looks done`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await openHome(await standIn.addSubscriber({ mainMoney: 184.5 }));
    await page.goto('/primary/main/addons/details?code=NET5GB');
    if (trouble) await standIn.trouble({ ...order, ...trouble });
    else await standIn.change({ failingOrders: ['NET5GB'] });
    await submit(page).click();
    await answer(page, 'ОК').click();
    await expect(drawer(page).locator('img[src*="warning"]')).toBeVisible();
    // the question has gone
    await expect(drawer(page)).toHaveCount(1);
    await expect(drawer(page)).not.toContainText('Вмикаємо послугу');
    await answer(page, 'ОК').click();
    await expect(submit(page)).toHaveText('Увімкнути');
    await expect(submit(page)).toBeEnabled();
  });
}

test('a reload while an order is under way ends on what the operator holds', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 184.5 }));
  await page.goto('/primary/main/addons/details?code=NET5GB');
  await standIn.trouble({ ...order, delay: 2000 });
  await submit(page).click();
  await answer(page, 'ОК').click();
  await expect.poll(async () => (await standIn.counts())[orderCount]).toBe(1);
  await page.reload();
  await page.clock.fastForward('03:00');
  await page.reload();
  await expect(submit(page)).toHaveText('Вимкнути');
  expect((await standIn.counts())[orderCount]).toBe(1);
});
