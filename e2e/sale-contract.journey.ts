/*
 * Buys a number with a contract, from the choice of card and plan through proof of identity,
 * signature and payment to the greeting. The steps come from `sale.ts`, and their order matters,
 * since each one expects the page that the step before has led to. Between them the journeys
 * disturb the purchase by reopening the app, wrong codes, refusals, the back key or a phone
 * without the needed app, and check that it goes on where it stopped.
 */
import type { Page } from '@playwright/test';
import { MINUTE_MS } from '../src/app/core/common/times.ts';
import { expect, test } from './journey.ts';
import { pressBack, providePlugins } from './phone.ts';
import {
  awaitEnd,
  begin,
  button,
  chooseNumber,
  choosePlan,
  enterAddress,
  enterCard,
  orderNumber,
  pay,
  proveWithBank,
  proveWithDiia,
  reopen,
  sign,
  submit,
} from './sale.ts';

/**
 * Closes the notice again, so the page is as before and one can look any number of times.
 */
async function lookTooEarly(page: Page): Promise<void> {
  await button(page, 'Оновити статус підтвердження').click();
  await expect(page.locator('rk-drawer')).toContainText('Документ іще не надійшов');
  await button(page, 'ОК').click();
}

/** Waits until the operator has opened the account, and pays into it. */
async function payAccount(page: Page): Promise<void> {
  // Each try moves the page's clock on by five seconds, firing the timers due in between, and then
  // looks for at most one real second. With the usual longer timeout, a page that waits for its
  // next timer would hold up every try.
  await expect(async () => {
    await page.clock.runFor(5000);
    await expect(page.locator('app-completion')).toContainText('Майже готово', { timeout: 1000 });
  }).toPass();
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
}

test('a guest gets a contract with Diia: too early is no end, and each step is found again', async ({
  page,
  standIn,
}) => {
  await begin(page);
  await enterCard(page);
  await choosePlan(page, 'Контракт Зручний');
  const number = await chooseNumber(page);
  await expect(page.locator('app-phone-config')).toContainText('Проєкт договору');
  await button(page, 'Далі').click();

  // The "no" leaves the page without a document, so both looks that follow come too early. The
  // "yes" then has to work on the same page, without a new start.
  await proveWithDiia(page, 'no');
  await lookTooEarly(page);
  await lookTooEarly(page);
  await proveWithDiia(page, 'yes');
  await expect(page.locator('app-new-sale')).toContainText('Коваленко Олена Петрівна');
  await button(page, 'Далі').click();

  await page.locator('app-new-sale input').fill('olena@mail.example');
  await button(page, 'Далі').click();
  await expect(page.locator('app-new-sale')).toContainText('Підпишіть договір');
  // The app is opened anew before the signature and again after it. The purchase must come back at
  // the same step and, as the count at the end shows, be handed over only once.
  await reopen(page);
  await sign(page);
  await expect(page.locator('app-new-sale')).toContainText('Готуємо ваш номер');
  await reopen(page);
  await payAccount(page);
  await awaitEnd(page, page.locator('app-greeting'));
  await expect(page.locator('app-greeting')).toContainText('Вітаємо в Tarnello');
  expect((await standIn.counts())[submit]).toBe(1);
  // The chosen number now belongs to a subscriber, with the schema of a contract.
  expect((await standIn.subscriber(number)).schema).toBe('POP');
});

test('an eSIM with a contract: the e-mail’s code, the bank’s yes, and a profile that is installed at the second try', async ({
  page,
  standIn,
}) => {
  // The part that both sets of plugins share; only the result of installing the profile differs.
  const eSim = { isEnabled: { eSim: true } };
  await providePlugins(page, { EsimPlugin: { ...eSim, eSimAdd: { code: 'interrupted' } } });
  await begin(page);
  await page.locator('app-sim-card-sale').getByText('Нова eSIM').click();
  await enterAddress(page, 'olena@mail.example');
  // Makes sure that the code is wrong: if the real one happens to be 0000, 1111 is typed,
  // otherwise 0000.
  const wrong = (await standIn.code('olena@mail.example')) === '0000' ? '1111' : '0000';
  await page.locator('app-esim-sale input').pressSequentially(wrong);
  await expect(page.locator('rk-toaster')).toContainText('Код не підійшов');
  // Nothing empties the field here, so the refused code must be gone from it by itself.
  await page.locator('app-esim-sale input').pressSequentially(await standIn.code('olena@mail.example'));
  await choosePlan(page, 'Контракт Зручний');
  await chooseNumber(page);
  await button(page, 'Далі').click();
  await proveWithBank(page, 'yes');
  await expect(page.locator('app-new-sale')).toContainText('Коваленко Олена Петрівна');
  await button(page, 'Далі').click();
  await sign(page);
  await payAccount(page);
  await awaitEnd(page, page.locator('app-greeting'));
  await button(page, 'Активувати eSIM').click();
  await expect(page.locator('app-greeting')).toContainText('Не вдалося встановити eSIM');

  // The page is loaded again right after this, and now installing succeeds. The purchase is found
  // from the sign-in page, whose button may carry either of two labels.
  await providePlugins(page, { EsimPlugin: { ...eSim, eSimAdd: { success: true } } });
  await page.goto('/primary/auth/sign-in');
  await button(page, /eSIM|покупку/).click();
  await button(page, 'Активувати eSIM').click();
  await expect(page.locator('app-greeting')).toContainText('Ваш номер');
});

test('who leaves while the number is being prepared is not interrupted, and finds it again', async ({
  page,
}) => {
  await orderNumber(page, 'Контракт Зручний');
  await proveWithDiia(page, 'yes');
  await button(page, 'Далі').click();
  await page.locator('app-new-sale input').fill('olena@mail.example');
  await button(page, 'Далі').click();
  const order = '**/productOrderingManagement/v4/productOrder/*';
  // The real answer is passed on with the account number under another name, so that the page
  // keeps waiting for it. The order itself stays untouched, and once the route is removed the
  // purchase can go on.
  await page.route(order, async (route) => {
    const response = await route.fetch();
    // the account is not open yet
    const body = (await response.text()).replaceAll('"ACCOUNT_NUMBER"', '"NOT_YET"');
    await route.fulfill({ response, body });
  });
  await sign(page);
  await expect(page.locator('app-new-sale')).toContainText('Готуємо ваш номер');
  // the back key does nothing until the contract is handed over
  await expect(async () => {
    await pressBack(page);
    await expect(button(page, 'Продовжити покупку номера')).toBeVisible({ timeout: 2000 });
  }).toPass();
  // Five minutes of the page's timers run while the account still seems closed, and no drawer may
  // open over the sign-in page.
  await page.clock.runFor(5 * MINUTE_MS);
  await expect(page.locator('rk-drawer')).toBeHidden();
  await page.unroute(order);
  await button(page, 'Продовжити покупку номера').click();
  await payAccount(page);
});

test('who has no Diia goes to the bank, also after a no', async ({ page }) => {
  // The phone says that it cannot open the other app, which leaves the bank as the way to go on.
  await providePlugins(page, { AppLauncher: { canOpenUrl: { value: false }, openUrl: {} } });
  await orderNumber(page, 'Контракт Зручний');
  await page.locator('app-person-verification').getByText('Через Дію').click();
  await expect(page.locator('rk-drawer')).toContainText('Потрібен застосунок Дія');
  await button(page, 'Закрити').click();
  await proveWithBank(page, 'no');
  await button(page, 'Оновити статус підтвердження').click();
  await expect(page.locator('app-new-sale')).toContainText('Банк не відповів');
  await button(page, 'ОК').click();
  // After the refusal the same way can be taken again, this time with another person's data.
  await proveWithBank(page, 'another');
  await expect(page.locator('app-new-sale')).toContainText('Шевчук Марко Іванович');
  // Looking at what to do about wrong data and coming back must not lose the person; only the back
  // key after that returns to the choice of proof.
  await button(page, 'Мої дані неправильні').click();
  await button(page, 'Назад').click();
  await expect(page.locator('app-new-sale')).toContainText('Шевчук Марко Іванович');
  await pressBack(page);
  await expect(page.locator('app-person-verification')).toContainText('Через Дію');
});
