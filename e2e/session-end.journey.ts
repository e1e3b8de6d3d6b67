import { createHash } from 'node:crypto';
import type { Page } from '@playwright/test';
import { noMoney } from '../middleware/state/barrings.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { flows } from './order-flows.ts';
import { expectToHear } from './pass-time.ts';
import { expect, keepFiles, signIn, signOut, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';
import { card, drawer, order, orderCount, payments } from './top-up.ts';

test.use({ permissions: ['notifications'] });

/** Asks for a code on the page that a sign-out has led to. */
async function askForCode(page: Page, { number }: Subscriber): Promise<void> {
  // fill waits for an editable field, so this may be called while the page is still starting anew
  // after the sign-out.
  await page.locator('app-sign-in input').fill(number);
  await page.getByRole('button', { name: 'Далі', exact: true }).click();
  await expect(page.locator('app-otp input')).toBeVisible();
}

/**
 * Goes through the real pages, unlike signIn, which writes the tokens straight into localStorage.
 * It counts on the offer of a PIN after the code, so it suits subscribers who have none; the one
 * with a PIN further down has to type it instead.
 */
async function signInByHand(page: Page, standIn: StandIn, subscriber: Subscriber): Promise<void> {
  const { number } = subscriber;
  await askForCode(page, subscriber);
  await page.locator('app-otp input').fill(await standIn.code(number));
  await page.getByRole('button', { name: 'Пропустити' }).click();
  await expect(page.locator('app-home')).toBeVisible();
}

/** Pays, and closes the drawer before the answer comes. The returned function lets the answer come. */
async function beginToPay(page: Page, standIn: StandIn): Promise<() => void> {
  // The empty function only gives the variable a type. The Promise constructor runs its callback
  // at once, so answer is the resolver before the function returns it.
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(`**${payments}`, async (route) => {
    // The request reaches the server here, so the order is placed and counted while the page still
    // waits for its answer.
    const response = await route.fetch();
    await isAnswered;
    // the page may be closed by now
    await route.fulfill({ response }).catch(() => undefined);
  });
  await order(page, '100');
  // The count turns 1 when the order has arrived. Closing the drawer earlier could leave an order
  // that was never sent.
  await expect.poll(async () => (await standIn.counts())[orderCount]).toBe(1);
  await page.keyboard.press('Escape');
  await expect(drawer(page)).toHaveCount(0);
  return answer;
}

// An empty list makes the subscriber pay on the page of the bank, a list with one card makes him
// pay with that card.
for (const cards of [[], [card]]) {
  const how = cards.length ? 'a saved card' : 'the page of the bank';
  test(`what one subscriber was paying by ${how} is nothing for the next one, and is booked once`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await page.clock.resume();
    await standIn.change({ settings: { timeOutRedesign: '60' } });
    const [me, next] = [
      await standIn.addSubscriber({ mainMoney: 50, cards }),
      await standIn.addSubscriber({ mainMoney: 20 }),
    ];
    await openHome(me);
    const answer = await beginToPay(page, standIn);
    await signOut(page);

    await signInByHand(page, standIn, next);
    // The answer to the first subscriber's payment comes in while the next one is already on his
    // home page.
    answer();
    // Time has to pass before the check for drawers and toasts, as a count of 0 holds at once when
    // a late one has not appeared yet.
    await page.clock.runFor(5000);
    await expect(page.locator('app-home')).toContainText('20.00');
    await expect(page.locator('rk-drawer, rk-toaster')).toHaveCount(0);

    await signOut(page);
    await signInByHand(page, standIn, me);
    // The saved card is charged without further steps, so 50 + 100 gives 150. Nobody fills in the
    // page of the bank, so there the balance stays at 50.
    await expect(page.locator('app-home')).toContainText(cards.length ? '150.00' : '50.00');
    expect((await standIn.counts())[orderCount]).toBe(1);
    expect((await standIn.subscriber(next.number)).mainMoney).toBe(20);
  });
}

test('whose number may not use the app reads why, on the page with which it starts anew', async ({
  page,
  standIn,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: -12.4, barrings: [noMoney] });
  // The setting names the code of the very barring that the subscriber has, which is what shuts
  // this number out.
  await standIn.change({ settings: { mobAppBlocked: noMoney.code } });
  await signIn(page, standIn, me);
  await page.goto('/');
  await expect(page.locator('app-sign-in input')).toBeVisible();
  // The debt of 12.40 is rounded up to a whole 13.
  await expect(page.locator('rk-toaster')).toContainText('Поповніть рахунок на 13 грн');
  await page.reload();
  await expect(page.locator('app-sign-in input')).toBeVisible();
  // The reason is told once: after a reload, three seconds of page time bring no second toast.
  await page.clock.runFor(3000);
  await expect(page.locator('rk-toaster')).toHaveCount(0);
});

test('who signs out in a browser without a connection can sign in as soon as there is one', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  const [me, next] = [await standIn.addSubscriber(), await standIn.addSubscriber({ mainMoney: 20 })];
  await openHome(me);
  await expect(page.locator('app-home')).toContainText('Поповнити');
  // Signing out starts the app anew, which needs its files even while the browser is offline.
  await keepFiles(context);
  await context.setOffline(true);
  await signOut(page);
  // Waits for handlers that are still running, so that none is cut off in the middle of a file.
  await context.unrouteAll({ behavior: 'wait' });
  // Listens before the connection returns, since the new start may follow at once. A number typed
  // before that start would be lost with the old page.
  const start = page.waitForEvent('domcontentloaded');
  await context.setOffline(false);
  await start;
  await signInByHand(page, standIn, next);
  await expect(page.locator('app-home')).toContainText('20.00');
});

test('a slow network lets nobody sign in before the app has started anew, nor see a bank that answers late', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  await page.clock.resume();
  await openHome(await standIn.addSubscriber({ mainMoney: 50 }));
  const answer = await beginToPay(page, standIn);

  // Set up after the page loads of openHome, so that the flag tells of the start after the
  // sign-out and not of an earlier one.
  let hasStarted = false;
  page.once('domcontentloaded', () => (hasStarted = true));
  let load = () => {};
  const isLoaded = new Promise<void>((resolve) => (load = resolve));
  // Holds back the start page itself, which keeps the old page on view for as long as load is not
  // called.
  await context.route(`${process.env['APP_URL']}/`, async (route) => {
    await isLoaded;
    await route.continue();
  });
  const asked = page.waitForRequest(`${process.env['APP_URL']}/`);
  // Not awaited here: signOut ends when the sign-in page is visible, and that cannot come before
  // load is called.
  const signedOut = signOut(page);
  await asked;
  answer();
  await expect(page.locator('app-payment iframe')).toBeAttached();
  // The frame of the bank is in the document by now, so its presence proves nothing. What counts
  // is that the point in the middle of the screen belongs to no drawer.
  const top = await page.evaluate(() => document.elementFromPoint(180, 300)?.closest('rk-drawer') ?? null);
  expect(top).toBeNull();
  // Real time, not the page's clock. A sign-in page that showed too early would end signOut within
  // these two seconds, and hasStarted would still be false below.
  await new Promise((resolve) => setTimeout(resolve, 2000));
  load();
  await signedOut;
  expect(hasStarted).toBe(true);
});

test('a hidden tab does nothing more for who has signed out in another one', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  const [me, next] = [
    await standIn.addSubscriber({ mainMoney: 50 }),
    await standIn.addSubscriber({ mainMoney: 20 }),
  ];
  await openHome(me);
  const hidden = await context.newPage();
  await hidden.addInitScript(() => {
    // The init script runs in each document this tab loads, and sessionStorage belongs to the tab,
    // so the pretended state outlives the navigation that the sign-out causes.
    Object.defineProperty(document, 'visibilityState', {
      get: () => sessionStorage.getItem('visibility') ?? 'visible',
    });
  });
  await hidden.goto('/primary/main/home');
  await expect(hidden.locator('app-home')).toContainText('50.00');
  const show = (state: DocumentVisibilityState) =>
    hidden.evaluate((value) => {
      sessionStorage.setItem('visibility', value);
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);
  await show('hidden');
  await signOut(page);
  // The hidden tab must have left the home page before the next subscriber signs in, or it might
  // still show the former one's data.
  await expect(hidden).toHaveURL(/aside/);
  await signInByHand(page, standIn, next);
  await show('visible');
  await expect(hidden.locator('app-home')).toContainText('20.00');
});

test('who signs out while an add-on is being connected gets in again, and hears only then that it has failed', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.clock.resume();
  const [{ ask, address, begun = '' }] = flows;
  const pin = createHash('sha3-256').update('2907').digest('hex');
  const me = await standIn.addSubscriber({ mainMoney: 184.5, pin });
  await standIn.change({ failingOrders: ['NET5GB'], orderQuestions: 1000 });
  await openHome(me);
  await page.goto(address);
  await (await ask(page, standIn, me.number)).click();
  await expect(page.locator('rk-drawer', { hasText: begun })).toBeVisible();
  await page.goto('/primary/main/home');
  await signOut(page);
  // Counted after the sign-out, so calls made while the session lasted do not matter.
  const before = await standIn.counts();
  const expectSilence = async () => {
    await page.clock.runFor(45_000);
    await expect(page.locator('rk-toaster')).toHaveCount(0);
    const after = await standIn.counts();
    // A call that was never made is undefined in both counts, and toBe accepts that too.
    for (const call of ['GET /entity/api/functions/MYTL-EVENT-STATUS', 'GET /product/api/product']) {
      expect(after[call]).toBe(before[call]);
    }
  };

  await askForCode(page, me);
  await expectSilence();
  await page.locator('app-otp input').fill(await standIn.code(me.number));
  const keys = page.locator('app-pin-touch rk-virtual-keyboard');
  await expect(keys).toBeVisible();
  // The right code alone is not enough: until the PIN is typed, the app must neither ask about the
  // order nor tell of it.
  await expectSilence();
  for (const digit of '2907') await keys.getByRole('button', { name: digit, exact: true }).click();
  await expect(page.locator('app-home')).toBeVisible();
  await expectToHear(page, 'Не виконано');
  await expect(page.locator('app-home')).toBeVisible();
});

for (const [what, told] of [
  ['another plan', 'Готово: новий тариф'],
  ['a gift for a friend', 'Готово: подарунок другові'],
]) {
  test(`${what}: who has signed out before the answer came hears of the end when he is back`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await page.clock.resume();
    const flow = flows.find((one) => one.what === what);
    if (!flow) throw new Error(`Nobody orders ${what}`);
    const me = await standIn.addSubscriber(flow.start);
    await standIn.change({ orderSeconds: 0 });
    await openHome(me);
    await page.goto(flow.address);
    const yes = await flow.ask(page, standIn, me.number);
    const operator = `${process.env['MIDDLEWARE_URL']}/**`;
    let isLineDead = false;
    await page.route(operator, async (route) => {
      // Requests pass until one carries the sign of this order. A request without a body has no
      // sign and passes as well.
      if (!isLineDead && !route.request().postData()?.includes(flow.sign)) return route.fallback();
      // the order arrives; its answer does not, nor can the app find out what became of it
      if (!isLineDead) await route.fetch();
      isLineDead = true;
      await route.abort();
    });
    await yes.click();
    await expect.poll(async () => flow.count(await standIn.subscriber(me.number))).toBe(1);
    await page.goto('/primary/main/home');
    await signOut(page);
    const left = await page.evaluate(() => JSON.stringify(localStorage));
    // A note of the open order has to outlive the sign-out, or nothing could be told later; the
    // texts in the next check must not be in it.
    expect(left).toContain('openOrders');
    expect(left).not.toMatch(/631234567|Простір|для друга/);

    // The line is mended before the reload, so that the sign-in and the question about the order
    // get through.
    await page.unroute(operator);
    await page.reload();
    await signInByHand(page, standIn, me);
    await expectToHear(page, told);
  });
}
