import type { Page } from '@playwright/test';
import { expect as expectSoon, test } from './signed-in.ts';

/** The cards come after the figures, much later on a busy machine. */
const expect = expectSoon.configure({ timeout: 60_000 });

const order = {
  method: 'POST',
  path: '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service',
  profile: 'CHANGE-SERVICE',
};
const orderCount = `${order.method} ${order.path} ${order.profile}`;
const answers = {
  method: 'POST',
  path: '/interaction/api/partyInteractionManagement/v1/partyInteraction',
  profile: 'DUA',
};

/**
 * hasText finds a part of the text, so a title must not occur within another card, or the locator
 * matches two.
 */
const card = (page: Page, title: string) => page.locator('rk-dynamic-card').filter({ hasText: title });
const banner = (page: Page) => page.locator('app-home-feed rk-notify-card');
const drawer = (page: Page) => page.locator('rk-drawer');
const box = (page: Page) => drawer(page).locator('button.box');

test('the bonus programme is joined once, however hastily; a refusal closes the box again', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ bonuses: null });
  await openHome(await standIn.subscriber(number));
  await expect(card(page, 'Витрати')).toBeVisible();
  await card(page, 'Бонуси').click();

  // This trouble is spent on one request, as the next order below goes through.
  await standIn.trouble({ ...order, status: 500 });
  await box(page).dblclick();
  await expect(drawer(page).last()).toContainText('Ще не знаємо, чи все вийшло');
  await drawer(page).last().getByRole('button', { name: 'ОК' }).click();
  // The refusal lay in a second drawer above the box; closing it must leave the first one, ready
  // for another try.
  await expect(drawer(page)).toHaveCount(1);
  await expect(drawer(page)).toContainText('Вітаємо в Tarnello Бонус');
  expect((await standIn.subscriber(number)).bonuses).toBeNull();

  await box(page).dblclick();
  await expect(drawer(page)).toContainText('Ваші перші бонуси!');
  await drawer(page).getByRole('button', { name: 'Далі' }).click();
  await expect(page).toHaveURL(/\/bonuses$/);
  // Four clicks, two orders: one that was refused and one that was accepted.
  expect((await standIn.counts())[orderCount]).toBe(2);
  expect((await standIn.subscriber(number)).bonuses).not.toBeNull();

  await page.goBack();
  await expect(card(page, 'Бонуси')).toContainText('Нараховуємо');
});

test('an offer is declined on the banner, and stays when the operator did not hear of it', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ offers: ['WEEKEND'] });
  await openHome(await standIn.subscriber(number));
  await expect(card(page, 'Для вас')).toContainText('Переглянути всі');
  await expect(banner(page)).toContainText('Вихідні без лічильника');

  await standIn.trouble({ ...answers, status: 500 });
  const decline = banner(page).getByRole('button', { name: 'Не цікаво' });
  await decline.click();
  await expect(page.locator('rk-toaster')).toBeVisible();
  // The first click met the 500 and the banner had to stay for this one.
  await decline.dblclick();
  await expect(banner(page)).toHaveCount(0);
  // toMatchObject compares the length of an array too, so a second answer from the double click
  // would fail here.
  expect((await standIn.subscriber(number)).offerAnswers).toMatchObject([
    { offer: 'WEEKEND', result: 'REFUSE_SHORT' },
  ]);
});

test('an offer that was opened and left is no news any more, but still there', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ offers: ['WEEKEND', 'FILMS'] });
  await openHome(await standIn.subscriber(number));
  await banner(page).getByRole('button', { name: 'Докладніше' }).click();
  await expect(page).toHaveURL(/\/offers\/details/);
  await expect(page.locator('app-offers-details')).toContainText('Безлімітний інтернет у суботу й неділю');
  await page.goBack();
  // WEEKEND stood on the banner first; once it was opened, FILMS takes its turn, while the
  // subscriber keeps both offers.
  await expect(banner(page)).toContainText('Кіно на вечір');
  expect((await standIn.subscriber(number)).offers).toEqual(['WEEKEND', 'FILMS']);
});

test('shortcuts lead where they say', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ offers: ['QUICK'] }));
  // Searched within the shortcuts, as a card of home bears the name 'Витрати' as well.
  const menu = (name: string) => page.locator('app-quick-access').getByRole('button', { name, exact: true });
  await menu('Нічний інтернет').click();
  await expect(page.locator('app-offers-details')).toContainText('Нічний інтернет за пів ціни');
  await page.goBack();
  await menu('Перейти на eSIM').click();
  await expect(page.locator('app-addon-details')).toContainText('eSIM');
  await page.goBack();
  await menu('Витрати').click();
  await expect(page).toHaveURL(/\/products/);
  await expect(page.locator('app-products')).toContainText('Витрати');
  await page.goBack();
  await menu('Роумінг').click();
  await expect(page).toHaveURL(/\/addons\?data=ROAMING/);
});
