import type { Page } from '@playwright/test';
import { expect, test } from './signed-in.ts';

const page = (page: Page) => page.locator('app-person-registration');

test('a number is registered with a document from Diia', async ({ page: app, standIn, openHome }) => {
  const subscriber = await standIn.addSubscriber({ isRegistered: false });
  await openHome(subscriber);
  await app.goto('/primary/main/addons/diia');
  await app.locator('app-addon-diia-details rk-sticky-wrapper button').click();
  await app.locator('app-confirmation #submit-button').click();
  await expect(page(app)).toContainText('Введіть код з SMS');
  await page(app)
    .getByLabel('Введіть код')
    .pressSequentially(await standIn.code(subscriber.number));
  const diia = app.context().waitForEvent('page');
  await page(app).getByRole('button', { name: 'Перейти в застосунок Дія' }).click();
  await (await diia).locator('#yes').click();
  await (await diia).locator('#back').click();
  await page(app).getByRole('button', { name: 'Оновити статус підтвердження' }).click();
  await expect(page(app)).toContainText('Олена');
  await page(app).getByRole('button', { name: 'Зареєструвати' }).click();
  await expect(page(app)).toContainText('успішно зареєстровано');
});
