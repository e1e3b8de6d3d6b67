/*
 * Two journeys through the purchase of an eSIM, on a phone whose installations end as providePhone
 * is told. Both prove an e-mail address, choose a plan and a number, and pay. The first then fails
 * to install, comes back and succeeds, with the sale gone from storage at the end. The second
 * wipes the storage after paying and proves the same address again, which must lead back to the
 * one purchase and not start another.
 */
import type { Page } from '@playwright/test';
import { providePhone } from './esim-phone.ts';
import { expect, test } from './journey.ts';
import { button, pay, reject, submit } from './sale.ts';
import type { StandIn } from './stand-in.ts';

/** Journeys that run at the same time read the mail of their own. */
const email = `olena-${process.pid}@mail.example`;
/**
 * Lists the storage keys that begin with newSale; an empty list means that nothing of the sale is
 * left on the phone.
 */
const storedSale = (page: Page) =>
  page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('newSale')));

/** Goes from the offer of an eSIM to the list of plans. */
async function enterAddress(page: Page, standIn: StandIn): Promise<void> {
  await order(page, standIn);
  await expect(page.locator('app-available-plans')).toBeVisible();
}

/** Proves an address with a code, the first of which is wrong. */
async function order(page: Page, standIn: StandIn): Promise<void> {
  await page.goto('/primary/connections/esim-sale');
  // The wait is set up before the click, since an answer that came first would be missed. Reading
  // the code after it makes sure that the request has been handled.
  const sent = page.waitForResponse('**/otp/api/one-time-password');
  await page.getByLabel('Введіть e-mail').fill(email);
  await button(page, 'Далі').click();
  await sent;
  const code = await standIn.code(email);
  const field = page.getByLabel('Введіть код');
  // Wrong whatever the code is: for 1111 it types 2222, for any other code 1111.
  await field.pressSequentially(code === '1111' ? '2222' : '1111');
  // what was wrong has gone from the boxes
  await expect(field).toHaveValue('');
  // Typing has to wait for the empty field above, or these digits would mix with the wrong ones.
  await field.pressSequentially(code);
}

async function choose(page: Page): Promise<void> {
  await page.locator('app-available-plans rk-plan-card', { hasText: 'Легко' }).click();
  await button(page, 'Обрати').click();
  await button(page, 'Підтвердити').click();
  await page.locator('app-number-sale').getByRole('radio').first().click();
  await button(page, 'Далі').click();
  const summary = page.locator('app-phone-config');
  await expect(summary).toContainText('eSIM');
  // Looked up within the summary, because the step before it has a button of the same name.
  await summary.getByRole('button', { name: 'Далі' }).click();
}

/** Opens the sale again, as the card of an unfinished purchase does. */
async function comeBack(page: Page): Promise<void> {
  // Opens the address again whenever the greeting has not shown within five seconds, until it
  // does.
  await expect(async () => {
    await page.goto('/primary/connections/new-sale?state=return');
    await expect(page.locator('app-greeting')).toBeVisible({ timeout: 5000 });
  }).toPass();
}

test('an eSIM that was bought waits until it is on the phone, also after a restart', async ({
  page,
  standIn,
}) => {
  // One outcome for each attempt, in order: the first tap and the retry break, and the one after
  // coming back succeeds. The returned list grows with each attempt.
  const installed = await providePhone(page, [{ code: 'BROKEN' }, { code: 'BROKEN' }, { success: true }]);
  await enterAddress(page, standIn);
  await choose(page);
  await pay(page);
  await comeBack(page);

  const greeting = page.locator('app-greeting');
  await page.reload();
  await expect(greeting).toContainText(email);
  await button(page, 'Активувати eSIM').click();
  await expect(greeting).toContainText('Не вдалося встановити');
  await button(page, 'Спробувати ще раз').click();
  // The click does not wait for the installation, so the second attempt is polled for before the
  // page is left.
  await expect.poll(() => installed.length).toBe(2);

  await comeBack(page);
  // Activation codes of eSIMs begin with LPA, and none may stand in the address of the page.
  expect(page.url()).not.toContain('LPA');
  await button(page, 'Активувати eSIM').click();
  await expect(greeting).toContainText('Вашу eSIM встановлено');
  // A set drops what is equal, so a size of one means that the attempts all installed the same
  // eSIM.
  expect(new Set(installed).size).toBe(1);
  await expect.poll(() => storedSale(page)).toEqual([]);
  await button(page, 'ОК').click();
  await expect(page.locator('app-sign-in')).toBeVisible();
});

test('a paid eSIM is found again on a phone that has forgotten all of it', async ({ page, standIn }) => {
  await providePhone(page, [{ success: true }]);
  await enterAddress(page, standIn);
  await choose(page);
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');

  // the phone has lost all data of the app, but it still has the same device id
  const device = await page.evaluate(() => localStorage.getItem('_capuid') ?? '');
  // Leaves the app but stays on its origin: localStorage is still the same one, and the sale's
  // page is no longer there to write to it during the wipe.
  await page.goto('/static/webview-error.html');
  // The callback runs in the browser and cannot see the test's variables, so the id is handed over
  // as an argument.
  await page.evaluate((name) => {
    localStorage.clear();
    localStorage.setItem('_capuid', name);
  }, device);
  // Calls order and not enterAddress, which would wait for the list of plans that a returning
  // buyer should not get.
  await order(page, standIn);
  // The number may still be in activation or already done, so either page will do. The call to
  // first avoids a strict mode error should both be there.
  await expect(page.locator('app-completion').or(page.locator('app-greeting')).first()).toBeVisible();
  const counts = await standIn.counts();
  // One submission although the address was proved twice; undefined means that no rejection was
  // counted at all.
  expect([counts[submit], counts[reject]]).toEqual([1, undefined]);
});
