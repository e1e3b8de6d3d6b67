import { createHash } from 'node:crypto';
import type { Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import {
  awaitEnd,
  begin,
  button,
  chooseNumber,
  choosePlan,
  enterCard,
  orderNumber,
  pay,
  proveWithDiia,
  reject,
  reopen,
  sign,
  submit,
} from './sale.ts';
import { expect, signIn, signOut, test } from './signed-in.ts';

/**
 * The id of the account comes back in the tests below: one swaps it for another in the answer, one
 * expects it in the address of the page. Change them together.
 */
const contract: Partial<Subscriber> = {
  plan: 'CONTRACT350',
  accounts: [{ id: '300000000099', numbers: [] }],
};

/**
 * Does for a subscriber what begin and enterCard do for a guest. The home page must be open
 * already; at the end the plans are shown.
 */
async function beginAtHome(page: Page): Promise<void> {
  await page.context().grantPermissions(['notifications']);
  await button(page, 'Купити новий номер').click();
  await button(page, 'Далі').click();
  await enterCard(page);
}

test('a contract that would join somebody else’s account is given up', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber(contract);
  await openHome(me);
  await beginAtHome(page);
  await choosePlan(page, 'Контракт Зручний');
  await chooseNumber(page);
  await button(page, 'Далі').click();
  await proveWithDiia(page, 'yes');
  // the card was sold to somebody else
  await page.route(/v4\/productOrder\/[\w-]{36}$/, async (route) => {
    const response = await route.fetch();
    const order = (await response.text()).replace('300000000099', '300000000088');
    await route.fulfill({ response, body: order });
  });
  await button(page, 'Далі').click();
  await expect(page.locator('rk-drawer')).toContainText('Це не ваш особовий рахунок');
  await button(page, 'ОК').click();
  await expect(page).toHaveURL(/main\/home/);
  expect((await standIn.counts())[reject]).toBe(1);
});

test('what an owner has paid outlives the logout: strangers only learn whose it is', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber(contract);
  await openHome(me);
  await beginAtHome(page);
  await choosePlan(page, 'Легко');
  await chooseNumber(page);
  await button(page, 'Далі').click();
  await pay(page, 'later');
  await expect(page.locator('app-completion')).toContainText('Платіж іще обробляється');
  await button(page, 'Повернутися пізніше').click();
  await signOut(page);
  await expect(page.locator('app-sign-in input')).toBeVisible();

  await reopen(page);
  await expect(page.locator('rk-drawer')).toContainText('Це замовлення іншої людини');
  await button(page, 'ОК').click();
  await expect(button(page, 'Купити новий номер')).toBeVisible();
  // A request that was never made has no entry in the counts, hence undefined and not 0. The
  // stranger closed the message, and that must not give up the owner's order.
  expect((await standIn.counts())[reject]).toBeUndefined();

  await signIn(page, standIn, me);
  await page.goto('/primary/main/home');
  await button(page, 'Продовжити покупку номера').click();
  await expect(page.locator('app-completion')).toContainText('Платіж іще обробляється');
});

test('who signs in with an order under way says what becomes of it', async ({ page, standIn }) => {
  const me = await standIn.addSubscriber();
  await begin(page);
  await enterCard(page);
  await page.goto('/primary/auth/sign-in');
  await page.locator('app-sign-in input').fill(me.number);
  await button(page, 'Далі').click();
  await expect(page.locator('rk-drawer')).toContainText('незавершене замовлення');
  // The first answer only closes the question: the purchase can still be continued, and the
  // sign-in has not gone on. The same tap then asks again.
  await button(page, 'Скасувати').click();
  await expect(page.locator('rk-drawer')).toBeHidden();
  await expect(button(page, 'Продовжити покупку номера')).toBeVisible();
  await button(page, 'Далі').click();
  // A pattern, because the name of this button holds more than the one word, and a string would
  // have to match all of it.
  await button(page, /Так/).click();
  await expect(page.locator('app-otp input')).toBeVisible();
  expect((await standIn.counts())[reject]).toBe(1);
});

test('an order that failed says so, and makes room for the next', async ({ page, standIn }) => {
  await standIn.change({ failingOrders: ['MYTL-NEW-SALE'] });
  await orderNumber(page, 'Легко');
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
  await awaitEnd(page, page.getByText('Не вдалося оформити номер'));
  await button(page, 'ОК').click();
  await expect(button(page, 'Купити новий номер')).toBeVisible();
  expect((await standIn.counts())[submit]).toBe(1);
});

test('a number that joins the owner’s account is found there', async ({ page, standIn, openHome }) => {
  const me = await standIn.addSubscriber(contract);
  await openHome(me);
  await beginAtHome(page);
  await choosePlan(page, 'Контракт Зручний');
  const number = await chooseNumber(page);
  await button(page, 'Далі').click();
  await proveWithDiia(page, 'yes');
  await button(page, 'Далі').click();
  await page.locator('app-new-sale input').fill('olena@mail.example');
  await button(page, 'Далі').click();
  await sign(page);
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('до вашого рахунку');
  // The way in is given here because the default, reopen, starts from the sign-in page as a guest,
  // while this buyer is signed in and goes on from home.
  await awaitEnd(page, page.locator('app-greeting'), async () => {
    await page.goto('/primary/main/home');
    await button(page, 'Продовжити покупку номера').click();
  });
  await expect(page.locator('app-greeting')).toContainText('Номер підключено');
  await button(page, 'ОК').click();
  await expect(page).toHaveURL(/personal-account\/300000000099/);
  // Two digits are enough and do not depend on how the number is spaced: 631234567 gives 67, which
  // stays in one piece in 063 123 45 67.
  await expect(page.locator('app-billing-numbers')).toContainText(number.slice(-2));
});

test('who has a PIN enters it before anything of a purchase shows', async ({ page, standIn }) => {
  // The subscriber carries the PIN as a SHA3-256 hash in hex, not as its digits.
  const pin = createHash('sha3-256').update('2907').digest('hex');
  const me = await standIn.addSubscriber({ ...contract, pin });
  await page.context().grantPermissions(['notifications']);
  await signIn(page, standIn, me);
  // Runs in the browser, which does not see the variables of the test, so the number is passed in.
  // It needs a page of the app to be open, as localStorage belongs to its origin, and comes before
  // the next goto, so that the app starts with the mark set.
  await page.evaluate((number) => localStorage.setItem(`${number}.isPinUsed`, 'true'), me.number);
  await page.goto('/primary/connections/new-sale?state=return');
  await expect(page.locator('app-pin-touch')).toBeVisible();
  // Asks for no such element at all, which is stricter than hidden. It is checked once the PIN
  // page is there, since an empty page would pass as well.
  await expect(page.locator('app-new-sale')).toHaveCount(0);
});
