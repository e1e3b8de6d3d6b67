import type { Page } from '@playwright/test';
import { loseAnswers } from './lose-answers.ts';
import { button } from './sale.ts';
import { expect, test } from './signed-in.ts';

const register = 'POST /customer/api/customerManagement/v3/customer MSISDN-REGISTRATION';
const registration = (page: Page) => page.locator('app-person-registration');
const row = (page: Page) => page.locator('app-registration-row');

const begin = (page: Page) => page.locator('app-addon-diia-details rk-sticky-wrapper button');

/**
 * Types key by key, so the field gets keyboard events for each digit, as from a person.
 */
const enter = (page: Page, code: string) =>
  registration(page).getByLabel('Введіть код').pressSequentially(code);

async function openDiia(page: Page): Promise<Page> {
  // The wait starts before the click and is not awaited here, or the new page could open
  // unnoticed.
  const diia = page.context().waitForEvent('page');
  await button(page, 'Перейти в застосунок Дія').click();
  return diia;
}

async function share(diia: Page): Promise<void> {
  await diia.locator('#yes').click();
  await diia.locator('#back').click();
}

test('a number is registered with a document from Diia, after a look too early', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ isRegistered: false });
  await openHome(me);
  await page.goto('/primary/main/addons/diia');
  // the button has the operator's text
  await expect(begin(page)).toHaveText('Зареєструвати номер');
  await begin(page).click();
  await page.locator('app-confirmation #submit-button').click();
  await expect(registration(page)).toContainText('Введіть код з SMS');
  await enter(page, await standIn.code(me.number));
  const diia = await openDiia(page);
  // Nothing has been shared yet, so this look finds no document, and its message has to be closed
  // before going on.
  await button(page, 'Оновити статус підтвердження').click();
  await button(page, 'ОК').click();
  await share(diia);
  await button(page, 'Оновити статус підтвердження').click();
  await expect(registration(page)).toContainText('Олена');

  // the number is registered, and the app never hears of it
  await loseAnswers(page, /\/v3\/customer(\?|$)/);
  await button(page, 'Зареєструвати').click();
  await expect(registration(page)).toContainText('успішно зареєстровано');
  await page.reload();
  await expect(registration(page)).toContainText('успішно зареєстровано');
  await button(page, 'ОК').click();
  await expect(page.locator('app-home')).toBeVisible();
  await page.goto('/primary/main/profile');
  await expect(row(page)).toContainText('Зареєстровано');
  // Neither the lost answer nor the reload may send the registration a second time.
  expect((await standIn.counts())[register]).toBe(1);
});

test('a document is taken from Diia also where nobody says how long a request for it lives', async ({
  page,
  standIn,
  openHome,
}) => {
  await standIn.change({ settings: { DIIAexpirationTime: null } });
  const me = await standIn.addSubscriber({ isRegistered: false });
  await openHome(me);
  await page.goto('/primary/main/addons/diia');
  await begin(page).click();
  await page.locator('app-confirmation #submit-button').click();
  await enter(page, await standIn.code(me.number));
  await share(await openDiia(page));
  await button(page, 'Оновити статус підтвердження').click();
  await expect(registration(page)).toContainText('Олена');
});

test('a registration is found again after a restart; wrong data end it, and Diia takes the document back', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ isRegistered: false });
  await openHome(me);
  await page.goto('/primary/main/addons/diia');
  await expect(begin(page)).toBeEnabled();
  await page.goto('/primary/main/profile');
  await row(page).getByRole('button', { name: 'Зареєструвати номер' }).click();
  await button(page, 'Далі').click();
  await expect(registration(page)).toContainText('Введіть код з SMS');
  const code = await standIn.code(me.number);
  // Surely a wrong code: should the real one be 0000, 1111 is typed instead.
  await enter(page, code === '0000' ? '1111' : '0000');
  await expect(page.locator('rk-toaster')).toContainText('Код не підійшов');
  await enter(page, code);
  await share(await openDiia(page));

  // Loading the address starts the app anew, so the registration has to be found again from what
  // was kept.
  await page.goto('/primary/main/profile');
  await row(page).getByRole('button', { name: 'Продовжити' }).click();
  await expect(registration(page)).toContainText('Олена');
  await button(page, 'Мої дані неправильні').click();
  await button(page, 'Скасувати реєстрацію номера').click();
  await button(page, 'Так').click();
  await expect(page.locator('app-home')).toBeVisible();
  await page.goto('/primary/main/addons/diia');
  await expect(begin(page)).toBeEnabled();
  await expect(page.locator('app-addon-diia-details')).not.toContainText(/продовж/i);
  await page.goto('/primary/main/profile');
  await expect(row(page).getByRole('button', { name: 'Зареєструвати номер' })).toBeVisible();
  // The request for the document is deleted once, by the cancelling above.
  expect((await standIn.counts())['DELETE /diia/api/document-request/:request']).toBe(1);
});
