import type { Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { expectToHear } from './pass-time.ts';
import { loseAnswers } from './lose-answers.ts';
import { pressBack } from './phone.ts';
import { expect, keepFiles, test } from './signed-in.ts';

const path = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/transferBalance';
/**
 * Spread into `standIn.trouble` to say which request is hit. Both steps of a transfer match it, so
 * the moment of the call decides which one gets the trouble.
 */
const command = { method: 'POST', path } as const;
const sentCount = `POST ${path}`;

const drawer = (page: Page) => page.locator('app-money-transfer-drawer');
const press = (page: Page, name: string) => drawer(page).getByRole('button', { name, exact: true });
const code = (page: Page) => drawer(page).locator('rk-segmented-input input');
const entry = (page: Page) =>
  page.locator('app-addon-details rk-sticky-wrapper rk-button[rk-primary] button');

async function open(page: Page, friend: Subscriber, amount: string): Promise<void> {
  await page.goto('/primary/main/addons/details?code=PRPMNTRNSFR');
  await choose(page, friend, amount);
}

async function choose(page: Page, friend: Subscriber, amount: string): Promise<void> {
  // The double tap is deliberate: if it opened two directories, the locators below would match
  // twice and Playwright would fail on them.
  await entry(page).dblclick();
  const directory = page.locator('app-modal-phone-directory');
  // Subscribers carry their number without the leading zero, and the search is given it with one.
  await directory.locator('app-search-bar input').fill(`0${friend.number}`);
  await directory.getByRole('button', { name: 'Обрати', exact: true }).click();
  await drawer(page).locator('rk-refill-input input').fill(amount);
}

// Lets the page's clock run on by itself, so that the app's timers fire without each test moving
// the time.
test.beforeEach(({ page }) => page.clock.resume());

test('money goes to a friend once, however hastily the buttons are tapped', async ({
  page,
  standIn,
  openHome,
}) => {
  const friend = await standIn.addSubscriber({ mainMoney: 0 });
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await page.locator('app-quick-access').getByText('Переказ коштів').click();
  await choose(page, friend, '40');
  // The total is the sum plus a fee of 5: 40 + 5 = 45. Out of 50 that leaves the 5.00 expected on
  // the home page further down.
  await expect(drawer(page)).toContainText('45.00 грн');
  await press(page, 'Переказати кошти').dblclick();
  await expect(code(page)).toBeVisible();
  await code(page).fill(await standIn.code(me.number));
  await expect(drawer(page)).toContainText(`40 грн уже в дорозі на номер`);
  await press(page, 'ОК').click();
  await expect(drawer(page)).toHaveCount(0);
  // what is left is too little for the next transfer
  await expect(entry(page)).toBeDisabled();
  await page.goto('/primary/main/home');
  await expect(page.locator('app-home')).toContainText('5.00');
  expect((await standIn.subscriber(friend.number)).mainMoney).toBe(40);
  // One request for the code and one that carries it. A second tap that got through anywhere would
  // make this 3.
  expect((await standIn.counts())[sentCount]).toBe(2);
});

test('what the account cannot bear is said before anything is sent', async ({ page, standIn, openHome }) => {
  const friend = await standIn.addSubscriber();
  await openHome(await standIn.addSubscriber({ mainMoney: 50 }));
  // 3001 is one above the limit of 3 000, so the message and the disabled button come from the
  // amount alone, before any tap.
  await open(page, friend, '3001');
  await expect(drawer(page)).toContainText('Максимальна сума переказу = 3 000 грн');
  await expect(press(page, 'Переказати кошти')).toBeDisabled();
  // nothing jumps while the amount is typed
  await drawer(page)
    .locator('app-money-transfer-amount')
    .evaluate((form) => {
      const heights = new Set<number>();
      // A ResizeObserver reports once as soon as it starts to observe, so the set gets the present
      // height even if nothing changes. It hangs on `window` because a later `evaluate` has to
      // read it.
      new ResizeObserver(() => heights.add(form.clientHeight)).observe(form);
      Object.assign(window, { heights });
    });
  await drawer(page).locator('rk-refill-input input').fill('41');
  await expect(drawer(page).locator('.total')).toContainText('46.00 грн');
  await expect(drawer(page)).not.toContainText('Максимальна');
  // One entry means the form kept its height while the limit message went away; any other height
  // would have been added as a second one.
  expect(await page.evaluate(() => [...(Reflect.get(window, 'heights') as Set<number>)])).toHaveLength(1);
  await press(page, 'Переказати кошти').click();
  // 41 + 5 = 46 leaves 4 of the 50, which is refused, while the transfer of 40 in the test above
  // leaves 5 and goes through.
  await expect(page.locator('rk-toaster')).toContainText('має лишитися хоча б кілька гривень');
  await expect(press(page, 'Переказати кошти')).toBeDisabled();
  // The count has no entry until a first request arrives, hence undefined and not 0.
  expect((await standIn.counts())[sentCount]).toBeUndefined();
});

test('a wrong code moves nothing, and can be made good twice', async ({ page, standIn, openHome }) => {
  const friend = await standIn.addSubscriber();
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await open(page, friend, '40');
  await press(page, 'Переказати кошти').click();
  for (const isLast of [false, false, true]) {
    await expect(code(page)).toBeVisible();
    // Read anew in each round, because trying again asks for another code.
    const right = await standIn.code(me.number);
    await code(page).fill(right === '1111' ? '2222' : '1111');
    await expect(drawer(page)).toContainText('Неправильний код');
    if (isLast) await expect(press(page, 'Спробувати ще раз')).toHaveCount(0);
    else await press(page, 'Спробувати ще раз').dblclick();
  }
  await press(page, 'ОК').click();
  expect((await standIn.subscriber(me.number)).mainMoney).toBe(50);
  // Three rounds of two requests each, one for a code and one with the wrong code. The double taps
  // on the retry button must add none.
  expect((await standIn.counts())[sentCount]).toBe(6);
});

test('the money has gone and the answer is lost: nobody is invited to send it again', async ({
  page,
  standIn,
  openHome,
}) => {
  const friend = await standIn.addSubscriber({ mainMoney: 0 });
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await open(page, friend, '40');
  // without an answer to the first request no money has moved, so the button works again
  await standIn.trouble({ ...command, status: 504 });
  await press(page, 'Переказати кошти').click();
  // Waiting for the toaster makes sure the 504 has been dealt with before the second tap, which
  // then is a new request.
  await expect(page.locator('rk-toaster')).toBeVisible();
  await press(page, 'Переказати кошти').click();
  await expect(code(page)).toBeVisible();

  // Set up after the code field is there, so the request that brought it still got its answer and
  // just the one with the code loses it.
  await loseAnswers(page, `**${path}`);
  await code(page).fill(await standIn.code(me.number));
  // the app finds out by the balance that the money has gone
  await expect(drawer(page)).toContainText('40 грн уже в дорозі на номер');
  await press(page, 'ОК').click();
  expect((await standIn.subscriber(friend.number)).mainMoney).toBe(40);
});

test('money that goes after everybody has stopped waiting shows at the next look', async ({
  page,
  standIn,
  openHome,
}) => {
  const friend = await standIn.addSubscriber({ mainMoney: 0 });
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await open(page, friend, '40');
  await press(page, 'Переказати кошти').click();
  await expect(code(page)).toBeVisible();
  // Listens before the code is typed, since the request may leave at once. The request is kept so
  // that the test can send it itself later.
  const isSent = page.waitForRequest(`**${path}`);
  await page.route(`**${path}`, (route) => route.abort());
  await code(page).fill(await standIn.code(me.number));
  await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
  await expect(drawer(page)).toContainText('Зараз на рахунку 50.00 грн');
  await expect(press(page, 'Спробувати ще раз')).toHaveCount(0);
  await press(page, 'ОК').click();
  await expect(drawer(page)).toHaveCount(0);
  // no more money can go to the same friend until the end is known
  await page.unroute(`**${path}`);
  await choose(page, friend, '40');
  await press(page, 'Переказати кошти').click();
  await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
  // Sends the kept request from outside the page. Now the 40 really moves, and the app can learn
  // of it just by looking at the balance at the next start.
  await page.request.fetch(await isSent);
  await press(page, 'ОК').click();
  await page.goto('/primary/main/home');
  await expect(page.locator('rk-toaster')).toContainText('Готово: переказ 40 грн на номер');
  await expect(page.locator('app-home')).toContainText('5.00');
  await expect(page.locator('app-home')).not.toContainText('50.00');
});

test('who closes the app while the money leaves hears at the next start that it has gone', async ({
  page,
  standIn,
  openHome,
}) => {
  const friend = await standIn.addSubscriber({ mainMoney: 0 });
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await open(page, friend, '40');
  await press(page, 'Переказати кошти').click();
  await expect(code(page)).toBeVisible();
  // Comes after the code field has shown, so the delay falls on the request with the code. It
  // keeps the answer away long enough for the page to be left first.
  await standIn.trouble({ ...command, delay: 1500 });
  const left = page.waitForRequest(`**${path}`);
  await code(page).fill(await standIn.code(me.number));
  // Without this wait the page could be left before the request was made, and no money would move.
  await left;
  await page.goto('/primary/main/home');
  await expectToHear(page, 'Готово: переказ 40 грн на номер');
  expect((await standIn.subscriber(friend.number)).mainMoney).toBe(40);
});

test('without a connection no step is lost, and each can be taken again', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  const friend = await standIn.addSubscriber({ mainMoney: 0 });
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await page.goto('/primary/main/addons/details?code=PRPMNTRNSFR');
  // The page has to be loaded and its button ready while there is still a connection, as it could
  // not be opened offline.
  await expect(entry(page)).toBeEnabled();
  await keepFiles(context);
  await context.setOffline(true);
  await choose(page, friend, '40');
  await press(page, 'Переказати кошти').click();
  const toaster = page.locator('rk-toaster', { hasText: 'Проблеми з інтернет-з’єднанням' });
  // The click waits for the toaster to appear, so the failed attempt is over before the connection
  // comes back.
  await toaster.click();
  await context.setOffline(false);
  await press(page, 'Переказати кошти').click();
  await expect(code(page)).toBeVisible();

  const digits = await standIn.code(me.number);
  await context.setOffline(true);
  await code(page).fill(digits);
  await toaster.click();
  await expect(code(page)).toHaveValue('');
  await context.setOffline(false);
  await code(page).fill(digits);
  await expect(drawer(page)).toContainText('40 грн уже в дорозі');
  expect((await standIn.subscriber(friend.number)).mainMoney).toBe(40);
  // The two offline attempts are not counted; the two made with a connection are.
  expect((await standIn.counts())[sentCount]).toBe(2);
});

test('who closes in the middle is asked first, and hears of money that is on its way', async ({
  page,
  standIn,
  openHome,
}) => {
  const friend = await standIn.addSubscriber({ mainMoney: 0 });
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await open(page, friend, '40');
  await press(page, 'Переказати кошти').click();
  await expect(code(page)).toBeVisible();
  // Moves the page 61 seconds on, which brings the countdown for another SMS below one minute. If
  // it began anew after the question, it would show more than `00:`.
  await page.clock.fastForward('01:01');
  // Both ways out, the close button and Back, must ask the question, and Back from the question
  // must return to the code.
  for (const leave of [() => press(page, 'Закрити').click(), () => pressBack(page)]) {
    await leave();
    await expect(drawer(page)).toContainText('Скасувати переказ?');
    await pressBack(page);
    await expect(code(page)).toBeVisible();
    // the wait for another SMS does not begin anew
    await expect(drawer(page)).toContainText('повторно: 00:');
  }

  let answer = () => {};
  // The executor runs at once, so `answer` is the real `resolve` before the route below can need
  // it.
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(`**${path}`, async (route) => {
    const response = await route.fetch();
    await isAnswered;
    await route.fulfill({ response });
  });
  await code(page).fill(await standIn.code(me.number));
  await expect(drawer(page).locator('rk-spinner')).toBeVisible();
  await press(page, 'Закрити').click();
  await expect(drawer(page)).toHaveCount(0);
  // Released after the drawer has gone, so the news has no place left but the toaster.
  answer();
  await expect(page.locator('rk-toaster', { hasText: 'Готово: переказ 40 грн на номер' })).toBeVisible();
  expect((await standIn.subscriber(friend.number)).mainMoney).toBe(40);
});
