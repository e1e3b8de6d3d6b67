import type { Page } from '@playwright/test';
import { noMoney } from '../middleware/state/barrings.ts';
import { loseAnswers } from './lose-answers.ts';
import { expectToHear } from './pass-time.ts';
import { expect, keepFiles, test } from './signed-in.ts';
import {
  amount,
  answerProvider,
  card,
  closePage,
  drawer,
  inFull,
  openTopUp,
  order,
  orderFor,
  orderCount,
  payments,
  press,
  statusCount,
  turnTo,
} from './top-up.ts';

/**
 * Picks the drawer by the confirmation inside it, so that it is not mistaken for the drawer of the
 * top-up itself.
 */
const question = (page: Page) => page.locator('rk-drawer', { has: page.locator('app-confirmation') });

test.beforeEach(async ({ page, standIn }) => {
  // From here the page's time flows by itself and its timers fire without help; tests move the
  // clock only to jump over a longer wait.
  await page.clock.resume();
  // otherwise the app offers an automatic top-up after each payment
  await standIn.change({ settings: { AutopaymentSHOWAndroid: 'false' } });
});

test('while the bank still thinks, nobody is asked to pay again; nor after a restart of the app', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await order(page, '100');
  await answerProvider(page, 'later');
  await closePage(page);
  await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
  await expect(drawer(page)).toContainText('Зараз на рахунку 50.00 грн');
  await press(page, 'Оновити').click();
  // The click only starts the request, hence the poll. A total of 2 means that the app had already
  // asked once before the button was pressed.
  await expect.poll(async () => (await standIn.counts())[statusCount]).toBe(2);
  await expect(press(page, 'Оновити')).toBeVisible();

  await page.reload();
  // This second attempt must lead back to the first payment. The order count of 1 at the end
  // proves that it sent no order of its own.
  await order(page, '100');
  await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
  await standIn.answerPayment('yes');
  // the drawer finds out by itself that the money has come
  await page.clock.runFor(20_000);
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  await press(page, 'ОК').click();
  // 50.00 before and one payment of 100 make 150.00; a payment booked twice would show 250.00.
  await expect(page.locator('app-home')).toContainText('150.00');
  expect((await standIn.counts())[orderCount]).toBe(1);
  await openTopUp(page);
  await expect(press(page, 'Далі')).toBeVisible();
});

test('the app is closed while the provider’s page is open: the balance is right at the next start', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await expect(page.locator('app-home')).toContainText('50.00');
  await order(page, '100');
  await answerProvider(page, 'yes');
  // The reload comes without closePage, so the running app never learns how the provider's page
  // ended and the new start has to find out the balance itself.
  await page.reload();
  await expect(page.locator('app-home')).toContainText('150.00');
});

test('the connection is lost in the middle: the same payment is asked for, not a new one', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  // a top-up begins with a look at the number's blocks, which home has asked for by then
  await expect
    .poll(async () => Object.keys(await standIn.counts()).some((name) => name.endsWith('PRODUCT-BASED-DATA')))
    .toBe(true);
  await openTopUp(page);
  await amount(page).fill('100');
  // The connection goes twice. This time it goes before the order can leave, so the drawer may say
  // that no money was taken. The second time the provider has already said yes, so the drawer may
  // only say that money is possibly on its way.
  await context.setOffline(true);
  await press(page, 'Далі').click();
  await expect(drawer(page)).toContainText('гроші не списано');
  await context.setOffline(false);
  await press(page, 'Спробувати ще раз').click();
  await press(page, 'Далі').click();
  await answerProvider(page, 'yes');
  await context.setOffline(true);
  await closePage(page);
  await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
  await context.setOffline(false);
  await press(page, 'Оновити').click();
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('who opens the top-up without a connection pays by the saved card once there is one', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50, cards: [card] });
  await openHome(me);
  await expect(page.locator('app-home')).toContainText('50.00');
  await keepFiles(context);
  await context.setOffline(true);
  await openTopUp(page);
  await amount(page).fill('100');
  const method = drawer(page).locator('.choice').last();
  await expect(method).toContainText('Банківська картка');
  // A missing list of saved cards must not block the form: the button is enabled while the card's
  // digits are still unknown. Once the connection is back the same row shows 5512, and the payment
  // ends without a visit to the provider's page.
  await expect(press(page, 'Далі')).toBeEnabled();
  await expect(method).not.toContainText('5512');
  await context.setOffline(false);
  await expect(method).toContainText('5512');
  await press(page, 'Далі').click();
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('a card has paid and the answer is lost: the balance is read before anybody can pay again', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50, cards: [card] });
  await openHome(me);
  await expect(page.locator('app-home')).toContainText('50.00');
  // No number of times is given, so every answer from this address is lost, not just the first.
  // The charge itself still happens, and the app can learn of it only from the balance.
  await loseAnswers(page, `**${payments}`);
  await order(page, '100');
  // The balance has grown from 50 to 150, exactly the 100 that was ordered, and that stands in for
  // the lost answer.
  await expect(drawer(page)).toContainText('Зараз на рахунку 150.00 грн');
  await press(page, 'ОК').click();
  await expect(page.locator('app-home')).toContainText('150.00');
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('whoever opens the top-up again while the balance is read does not get to pay twice', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50, cards: [card] });
  await standIn.change({ settings: { timeOutRedesign: '60' } });
  await openHome(me);
  await expect(page.locator('app-home')).toContainText('50.00');
  await loseAnswers(page, `**${payments}`);
  let isAsked = false;
  // The executor of a promise runs at once, so answer is already the real resolve function when
  // the route below is set up. The empty function only gives the variable its type and a first
  // value.
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  // Set after home has shown its balance, so that the first read is not caught. Of the later ones
  // only the first request with this profile is held; the rest fall through, which lets the
  // refresh below get its answer while the older one still waits.
  await page.route('**/prepayBalanceManagement/v4/bucket', async (route) => {
    if (isAsked || route.request().headers()['profile'] !== 'MMA-AND-AMA') return route.fallback();
    isAsked = true;
    const response = await route.fetch();
    await isAnswered;
    await route.fulfill({ response });
  });
  await order(page, '100');
  // The drawer may be closed only once the balance read is under way, otherwise the test would
  // miss the moment it is about.
  await expect.poll(() => isAsked).toBe(true);
  await page.keyboard.press('Escape');
  await expect(drawer(page)).toHaveCount(0);

  await openTopUp(page);
  await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
  await press(page, 'Оновити').click();
  await expect(drawer(page)).toContainText('Гроші вже на рахунку');
  // The wait begins before answer() is called, or the event could pass unnoticed. The late answer
  // must then neither bring the drawer back nor lead to a second order.
  const late = page.waitForEvent('requestfinished', (request) => request.url().endsWith('/v4/bucket'));
  answer();
  await late;
  await press(page, 'ОК').click();
  await expect(drawer(page)).toHaveCount(0);
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('a card is charged while the app is closed: the next start knows of it', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50, cards: [card] });
  await openHome(me);
  await expect(page.locator('app-home')).toContainText('50.00');
  let isCharged = false;
  await page.route(`**${payments}`, async (route) => {
    await route.fetch();
    isCharged = true;
  });
  await order(page, '100');
  await expect.poll(() => isCharged).toBe(true);
  await page.reload();
  await expect(page.locator('rk-toaster')).toContainText('Готово: поповнення на 100 грн');
  await expect(page.locator('app-home')).toContainText('150.00');
  await openTopUp(page);
  // Once the payment is settled the form is offered again: the memory of it must not outlive its
  // result.
  await expect(press(page, 'Далі')).toBeVisible();
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('money that may still come is remembered while the top-up of another number is open', async ({
  page,
  standIn,
  openHome,
}) => {
  const mum = await standIn.addSubscriber({ mainMoney: 42.1 });
  const me = await standIn.addSubscriber({
    mainMoney: 50,
    cards: [card],
    linked: [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' }],
  });
  await openHome(me);
  await expect(page.locator('app-home')).toContainText('50.00');
  await page.route(`**${payments}`, (route) => route.abort(), { times: 1 });
  await order(page, '100');
  await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
  await press(page, 'ОК').click();
  await turnTo(page, /^Мама/);
  await expect(page.locator('app-home')).toContainText('42.10');
  await openTopUp(page);
  // another number can be topped up, although a payment for the first one is still open
  await amount(page).fill('20');
  await expect(press(page, 'Далі')).toBeEnabled();
  await page.keyboard.press('Escape');
  await turnTo(page, /Мій номер/);
  // Home must show this number's balance again before the top-up is opened, otherwise the drawer
  // could still belong to the other number.
  await expect(page.locator('app-home')).toContainText('50.00');
  await openTopUp(page);
  await expect(drawer(page)).toContainText('Можливо, 100 грн уже в дорозі');
});

test('a lost answer about a friend’s top-up never invites to pay again; after two minutes a question comes first', async ({
  page,
  standIn,
  openHome,
}) => {
  const friend = await standIn.addSubscriber({ mainMoney: 0 });
  await openHome(await standIn.addSubscriber({ mainMoney: 50, cards: [card] }));
  await loseAnswers(page, `**${payments}`);
  await orderFor(page, friend.number, '100');
  // The first round presses the refresh button, after which the same message has to come back; the
  // second round closes the drawer with it still showing. In neither may the button for another
  // try appear.
  for (const next of ['Оновити', 'ОК']) {
    await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
    await expect(press(page, 'Спробувати ще раз')).toHaveCount(0);
    await press(page, next).click();
  }
  // The clock jumps before the reload, so the app starts with a payment that is already two
  // minutes old and asks instead of simply warning.
  await page.clock.fastForward('02:00');
  await page.reload();
  await orderFor(page, friend.number, '100');
  await expect(question(page)).toContainText('Можливо, 100 грн уже в дорозі. Сплатити ще раз?');
  await expect(question(page).getByRole('button', { name: 'Сплатити ще 100 грн' })).toBeVisible();
  await question(page).getByRole('button', { name: 'Скасувати' }).click();
  await expect(question(page)).toHaveCount(0);
  // The first payment did arrive, 0 + 100 = 100. A second one would have made 200.
  expect((await standIn.subscriber(friend.number)).mainMoney).toBe(100);
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('money that a bank books late is not paid twice without a question, and stands for no second payment', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50, cards: [card] });
  await openHome(me);
  await expect(page.locator('app-home')).toContainText('50.00');
  await page.route(`**${payments}`, (route) => route.abort(), { times: 1 });
  await order(page, '100');
  await expect(drawer(page)).toContainText('Зараз на рахунку 50.00 грн. Поки не платіть ще раз');
  await page.clock.fastForward('02:00');
  // after a while the drawer lets the subscriber pay again
  await expect(drawer(page)).toContainText('можна сплатити ще раз');
  await page.route(`**${payments}`, (route) => route.abort(), { times: 1 });
  await press(page, 'Спробувати ще раз').click();
  await press(page, 'Далі').click();
  await expect(question(page)).toContainText('Можливо, 100 грн уже в дорозі. Сплатити ще раз?');
  await question(page).getByRole('button', { name: 'Сплатити ще 100 грн' }).click();
  await expect(drawer(page)).toContainText('Поки не платіть ще раз');
  // The bank books late: 50 becomes 150, which covers one payment of 100 while two are open. The
  // drawer must count that money once and go on warning about the other payment.
  await standIn.changeSubscriber(me.number, { mainMoney: 150 });
  await press(page, 'Оновити').click();
  await expect(drawer(page)).toContainText('Поки не платіть ще раз');
  await press(page, 'ОК').click();
  await expect(page.locator('app-home')).toContainText('150.00');
});

test('a number that was blocked for want of money asks for no more once a late payment has come', async ({
  page,
  standIn,
  openHome,
}) => {
  const start = { mainMoney: -12.4, barrings: [noMoney], cards: [card] };
  await openHome(await standIn.addSubscriber(start));
  const home = page.locator('app-home');
  // The debt of 12.40 is asked for in whole hryvnias, rounded up to 13. Once paid, -12.40 + 13
  // leaves the 0.60 expected at the end.
  await expect(home).toContainText('Поповніть рахунок на 13 грн');
  await standIn.change({ paymentQuestions: 2 });
  await home.locator('rk-dashboard-card').getByRole('button').click();
  await press(page, 'Далі').click();
  await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
  await press(page, 'ОК').click();
  // The drawer is closed by now, so the news of the late payment has to reach the subscriber
  // without it.
  await expectToHear(page, 'Готово: поповнення на 13 грн');
  await expect(home).toContainText('0.60');
  await expect(home).not.toContainText('Поповніть рахунок');
});

test('a clock that is put back lets nobody pay again for money that may be on its way', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 50, cards: [card] }));
  await expect(page.locator('app-home')).toContainText('50.00');
  await page.route(`**${payments}`, (route) => route.abort(), { times: 1 });
  await order(page, '100');
  await expect(drawer(page)).toContainText('Поки не платіть ще раз');
  // Puts the clock back by 3,600,000 ms, one hour. The payment now seems to lie in the future, and
  // a plain comparison of times could give a misleading age.
  await page.clock.setSystemTime(Date.now() - 3_600_000);
  await page.reload();
  await order(page, '100');
  await expect(drawer(page)).toContainText('Поки не платіть ще раз');
  // Two minutes on the changed clock are enough to be let through again; the subscriber does not
  // have to wait until the lost hour has passed.
  await page.clock.fastForward('02:00');
  await press(page, 'Спробувати ще раз').click();
  await press(page, 'Далі').click();
  await question(page).getByRole('button', { name: 'Сплатити ще 100 грн' }).click();
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
});

test('a payment ends without its drawer, and says so', async ({ page, standIn, openHome }) => {
  const me = await standIn.addSubscriber({ mainMoney: 50, cards: [card], topUpGift: 150 });
  await standIn.change({ settings: { timeOutRedesign: '60', RTMonTopUpNewN: 'true' } });
  await openHome(me);
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  // The payment is made at once and only its answer is kept back until answer() is called, which
  // leaves time to close one drawer and open another in between.
  await page.route(`**${payments}`, async (route) => {
    const response = await route.fetch();
    await isAnswered;
    await route.fulfill({ response });
  });
  await order(page, '100');
  await expect(drawer(page).locator('rk-spinner')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(drawer(page)).toHaveCount(0);
  // a new drawer waits for the same payment; no second one can begin
  await openTopUp(page);
  await expect(press(page, 'Далі')).toBeDisabled();
  await page.keyboard.press('Escape');
  await expect(drawer(page)).toHaveCount(0);
  answer();
  // No drawer is open to show the result, so the toaster does. It names the full number too,
  // because nothing else on the screen says which one was topped up.
  await expect(page.locator('rk-toaster')).toContainText('Рахунок поповнено на 100 грн');
  await expect(page.locator('rk-toaster')).toContainText(inFull(me.number));
  // Only the 100 that was paid counts here; the gift of 150 is not added to this balance.
  await expect(page.locator('app-home')).toContainText('150.00');
  expect((await standIn.counts())[orderCount]).toBe(1);
});
