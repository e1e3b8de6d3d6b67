import { expect, test } from './journey.ts';
import { loseAnswers } from './lose-answers.ts';
import { expectToHear } from './pass-time.ts';
import {
  begin,
  button,
  chooseNumber,
  choosePlan,
  enterAddress,
  enterCard,
  orderNumber,
  pay,
  reject,
  reopen,
  submit,
} from './sale.ts';
import { orderCount, payments, press, provider } from './top-up.ts';

/**
 * The `$` keeps this to the address where orders are made. Paths that go on with the id of an
 * order, such as those of reject and submit, do not match.
 */
const orders = /v4\/productOrder$/;

test('an order whose answer was lost is found by the same card', async ({ page }) => {
  await begin(page);
  await loseAnswers(page, orders, { method: 'POST', times: 1 });
  await button(page, 'Я вже маю нову SIM-карту').click();
  // Gives twelve digits, from 100000000000 up to 899999999999. The steps of enterCard are written
  // out here because it expects the plans right after the first tap, while here a message comes in
  // between.
  await page.locator('app-sim-card-check input').fill(String(Math.floor(1e11 + Math.random() * 8e11)));
  await button(page, 'Далі').click();
  // Closes the message about the lost answer. The field is not filled again, so the next tap sends
  // the same card.
  await button(page, 'ОК').click();
  await button(page, 'Далі').click();
  await expect(page.locator('app-available-plans')).toBeVisible();
});

test('who has given an order up, and never heard that it is over, can begin anew', async ({ page }) => {
  await begin(page);
  await enterCard(page);
  await loseAnswers(page, /operations\/reject/, { method: 'PUT', times: 1 });
  // the next look at the order gets no answer either
  await loseAnswers(page, '**/v4/productOrder/*', { method: 'GET', times: 1 });
  await page.locator('app-available-plans app-toolbar button').last().click();
  await button(page, 'Так').click();
  await button(page, 'ОК').click();
  // Passes only if the purchase is still kept on the sign-in page, for the app has not heard that
  // the order is over. The card entered next is a new one, as enterCard draws its own.
  await reopen(page);
  await enterCard(page);
});

test('an eSIM whose order got lost on the way stands in nobody’s way', async ({ page, standIn }) => {
  const email = `olena-${Date.now()}@mail.example`;
  // Loads the page anew each time, so nothing in memory survives between attempts. The code is
  // asked for after enterAddress, which waits until it has been sent.
  const order = async () => {
    await page.goto('/primary/connections/esim-sale');
    await enterAddress(page, email);
    await page.locator('app-esim-sale input').pressSequentially(await standIn.code(email));
  };
  await loseAnswers(page, orders, { method: 'POST', times: 1 });
  await order();
  await button(page, 'ОК').click();
  // The same address again: this attempt meets the order left by the first one and gives it back,
  // which is the one reject counted below. The third attempt is then free to reach the plans.
  await order();
  await expect(page.locator('rk-drawer')).toContainText('Час вийшов');
  await button(page, 'ОК').click();
  await expect(page).toHaveURL(/auth\/sign-in/);
  expect((await standIn.counts())[reject]).toBe(1);
  await order();
  await expect(page.locator('app-available-plans')).toBeVisible();
});

test('lost answers of a payment and of the order behind it cost nobody twice', async ({ page, standIn }) => {
  await begin(page);
  await enterCard(page);
  await choosePlan(page, 'Легко');
  await chooseNumber(page);
  await button(page, 'Далі').dblclick();
  await loseAnswers(page, `**${payments}`, { method: 'POST', times: 1 });
  await button(page, 'Поповнити').click();
  await press(page, 'Далі').click();
  await press(page, 'ОК').click();
  await loseAnswers(page, /operations\/submit/, { method: 'POST', times: 1 });
  // Begins the second payment, as the answer to the first was lost: that makes the 2 in the
  // counts. The answer to submit gets lost too, yet it must be counted once.
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
  await reopen(page);
  await expect(page.locator('app-completion').or(page.locator('app-greeting'))).toContainText(/номер/);
  const counts = await standIn.counts();
  // two payments were begun, but only the second one got as far as a card
  expect([counts[orderCount], counts[submit]]).toEqual([2, 1]);
});

test('a paid number that cannot be made is told of, after looks that failed, and its buyer begins anew', async ({
  page,
}) => {
  await orderNumber(page, 'Легко');
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
  let looks = 0;
  // A single star does not cross a slash, so this catches looks at one order but leaves its
  // operations alone.
  await page.route('**/v4/productOrder/*', async (route) => {
    looks++;
    // Looks 1 and 2 break off; from the third on, the real order comes back with its state changed
    // to failed.
    if (looks < 3) return route.abort();
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), state: 'failed' } });
  });
  // Each round moves the clock of the page on by 30 seconds. The short timeout ends a round early,
  // so that the next one can move it further.
  await expect(async () => {
    await page.clock.runFor(30_000);
    await expect(page.locator('rk-drawer')).toContainText('Не вдалося оформити номер', { timeout: 500 });
  }).toPass();
  await button(page, 'ОК').click();
  await expect(button(page, 'Купити новий номер')).toBeVisible();
});

test('who closes the app at the bank, and says yes there after all, pays once', async ({ page, standIn }) => {
  await orderNumber(page, 'Легко');
  await button(page, 'Поповнити').click();
  await press(page, 'Далі').click();
  await expect(provider(page).locator('#yes')).toBeVisible();
  await reopen(page);
  // the second payment begins before the app has heard of the yes to the first
  let answer = (): void => undefined;
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  // Holds back what the app asks about its order until answer() is called. It has to stand before
  // the tap on the payment button, or the app could hear of the yes too early.
  await page.route('**/v4/productOrder/*', async (route) => {
    await isAnswered;
    await route.fallback();
  });
  await button(page, 'Поповнити').click();
  await standIn.answerPayment('yes');
  answer();
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
  const counts = await standIn.counts();
  expect([counts[orderCount], counts[submit]]).toEqual([1, 1]);
});

test('what a guest has paid late is told to him after a restart, and once he has signed in', async ({
  page,
  standIn,
  subscriber,
}) => {
  await page.clock.resume();
  await orderNumber(page, 'Легко');
  await pay(page, 'later');
  await expect(page.locator('app-completion')).toContainText('Платіж іще обробляється');
  await page.goto('/primary/auth/sign-in');
  await page.locator('app-sign-in input').fill(subscriber.number);
  await button(page, 'Далі').click();
  await page.locator('app-otp input').fill(await standIn.code(subscriber.number));
  await button(page, 'Пропустити').click();
  await expect(page.locator('app-home')).toBeVisible();
  // The yes comes only once the home page is open, so the news cannot have been told before the
  // sign-in.
  await standIn.answerPayment('yes');
  await expectToHear(page, 'Готово: перша оплата нового номера');
});
