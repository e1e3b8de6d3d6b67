/*
 * Plays out how the purchase of a number ends when payment and order do not finish together: paid
 * late, rejected, unreadable, or forgotten by the phone. The journeys bring a purchase to its
 * payment, change what the order or the payment answers, and move the page's time on until the app
 * notices. What they protect is the money, so most end by counting payments and handed-over
 * orders. A kind of request that never came has no count at all, which is why those checks expect
 * `undefined` and not 0.
 */
import type { Page, Route } from '@playwright/test';
import { expectToHear, passTime } from './pass-time.ts';
import {
  begin,
  button,
  chooseNumber,
  choosePlan,
  enterAddress,
  enterCard,
  orderNumber,
  pay,
  proveWithBank,
  sign,
  submit,
} from './sale.ts';
import { expect, signIn, test } from './signed-in.ts';
import { answerProvider, closePage, orderCount, press } from './top-up.ts';

/** Begins a payment that the bank decides on later. */
async function payLate(page: Page): Promise<void> {
  // Ends with the payment still undecided; a journey settles it later with
  // `standIn.answerPayment`.
  await pay(page, 'later');
  await expect(page.locator('app-completion')).toContainText('Платіж іще обробляється');
}

/** The operator has ended the order, and says so whenever somebody looks. */
async function endOrder(page: Page, state: 'rejected' | 'failed'): Promise<void> {
  // The rest of the answer stays real, only `state` is replaced. The route stays in place, so
  // every later look at the order gives the same end.
  await page.route('**/v4/productOrder/*', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), state } });
  });
}

for (const buyer of ['guest', 'owner']) {
  test(`a number that the ${buyer} has paid late is ordered, whatever he does in the app`, async ({
    page,
    standIn,
    subscriber,
  }) => {
    const isOwner = buyer === 'owner';
    // The owner starts from his home page and has one more step before the card; from the guest's
    // side `orderNumber` does all of this. Both arrive at the same payment.
    if (isOwner) {
      await signIn(page, standIn, subscriber);
      await page.goto('/primary/main/home');
      await page.context().grantPermissions(['notifications']);
      await button(page, 'Купити новий номер').click();
      await button(page, 'Далі').click();
      await enterCard(page);
      await choosePlan(page, 'Легко');
      await chooseNumber(page);
      await button(page, 'Далі').click();
    } else await orderNumber(page, 'Легко');
    await payLate(page);
    // The page of the purchase is left before the bank decides, so the rest has to happen from
    // elsewhere in the app.
    await page.goto(isOwner ? '/primary/main/home' : '/primary/auth/sign-in');
    await expect(button(page, 'Продовжити покупку номера')).toBeVisible();
    await standIn.answerPayment('yes');
    // the first try to hand the order over does not arrive
    await page.route(/operations\/submit/, (route) => route.abort(), { times: 1 });
    await expectToHear(page, 'Готово: перша оплата нового номера');
    // The aborted try never leaves the browser and is not counted. Time passes until a further try
    // arrives; before that the count is `undefined`, which `!!` turns into false.
    await passTime(page, async () => !!(await standIn.counts())[submit]);
    await button(page, 'Продовжити покупку номера').click();
    // By now the number may be still in the making or already working, so either page will do.
    await expect(page.locator('app-completion').or(page.locator('app-greeting'))).toContainText(/номер/);
    const counts = await standIn.counts();
    // One payment and one order, in spite of the failed try.
    expect([counts[orderCount], counts[submit]]).toEqual([1, 1]);
  });
}

test('who has paid for a number that comes to nothing hears of it where he is, and again where he goes on', async ({
  page,
  standIn,
}) => {
  await orderNumber(page, 'Легко');
  await payLate(page);
  await page.goto('/primary/auth/sign-in');
  // The order has to be ended before the payment is confirmed, or the app could still find it open
  // and hand it over.
  await endOrder(page, 'rejected');
  await standIn.answerPayment('yes');
  await expectToHear(page, 'Не вдалося оформити номер');
  // Away from the purchase the news comes only as a reminder; the drawer waits until the purchase
  // is opened again.
  await expect(page.locator('rk-drawer')).toBeHidden();
  await button(page, 'Продовжити покупку номера').click();
  await expect(page.locator('rk-drawer')).toContainText('Не вдалося оформити номер');
  await button(page, 'ОК').click();
  await expect(button(page, 'Купити новий номер')).toBeVisible();
  expect((await standIn.counts())[submit]).toBeUndefined();
});

test('whoever looks at a paid number is led on once it works, although the page itself looks rarely', async ({
  page,
  standIn,
}) => {
  // With so long an interval the page's own looking is not what leads on in time; the rest of the
  // app has to.
  await standIn.change({ settings: { newNumberOutAppRetrayIntervalGetAccount: '36000' } });
  await orderNumber(page, 'Легко');
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
  await passTime(page, () => page.locator('app-greeting').isVisible());
  await expect(page.locator('app-greeting')).toContainText('Вітаємо в Tarnello');
});

for (const open of ['page', 'payment']) {
  test(`nobody pays for an order that has ended while its ${open} was open`, async ({ page, standIn }) => {
    await orderNumber(page, 'Легко');
    await expect(page.locator('app-completion')).toContainText('Майже готово');
    if (open === 'payment') await button(page, 'Поповнити').click();
    // The order ends at one of two moments: before the payment is opened, or while it is open and
    // only "Далі" is left to press.
    const next = open === 'payment' ? press(page, 'Далі') : button(page, 'Поповнити');
    // The button must be ready before the order ends, so that the tap itself is what meets the
    // ended order.
    await expect(next).toBeEnabled();
    await endOrder(page, 'rejected');
    await next.click();
    await expect(page.locator('app-confirmation')).toContainText('Час вийшов');
    await button(page, 'ОК').click();
    await expect(button(page, 'Купити новий номер')).toBeVisible();
    await expect(page.locator('rk-drawer')).toHaveCount(0);
    expect((await standIn.counts())[orderCount]).toBeUndefined();
  });
}

test('an order that cannot be read keeps nobody from paying', async ({ page }) => {
  await orderNumber(page, 'Легко');
  await expect(page.locator('app-completion')).toContainText('Майже готово');
  // Only reading fails. Other methods are handed on with `fallback`, so that the order can still
  // be changed.
  await page.route('**/v4/productOrder/*', (route) =>
    route.request().method() === 'GET' ? route.abort() : route.fallback(),
  );
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
});

test('while the order of a number is looked at once more, nobody closes its payment by a tap or a key', async ({
  page,
}) => {
  await orderNumber(page, 'Легко');
  await button(page, 'Поповнити').click();
  // The handler is the promise's own `resolve`: the request is caught and held until
  // `order.continue()`, which keeps the page in the middle of its look. Later requests pass
  // freely.
  const isAsked = new Promise<Route>((ask) => void page.route('**/v4/productOrder/*', ask, { times: 1 }));
  await press(page, 'Далі').click();
  const order = await isAsked;
  await expect(page.locator('.rk-cover')).toHaveCSS('opacity', '1');
  // A click on the locator would wait until nothing covers the button. The mouse presses at its
  // middle instead and hits whatever lies on top: at x 10 and width 40 that is 30.
  const { x, y, width, height } = (await press(page, 'Закрити').boundingBox())!;
  await page.mouse.click(x + width / 2, y + height / 2);
  await press(page, 'Закрити').focus();
  for (const key of ['Escape', 'Enter', 'Tab', 'Space']) await page.keyboard.press(key);
  // The button is still there and still has the focus, so neither the tap nor a key has closed the
  // payment or moved on from it.
  await expect(press(page, 'Закрити')).toBeFocused();
  await order.continue();
  await answerProvider(page, 'yes');
  await closePage(page);
  await press(page, 'ОК').click();
});

test('a contract that is paid is not asked for its money by a phone that has forgotten that', async ({
  page,
  standIn,
}) => {
  // The time makes the address new for each run, so no earlier purchase can belong to it. Both
  // orders below use the same one.
  const email = `olena-${Date.now()}@mail.example`;
  const order = async () => {
    await page.goto('/primary/connections/esim-sale');
    await enterAddress(page, email);
    await page.locator('app-esim-sale input').pressSequentially(await standIn.code(email));
  };
  await order();
  await choosePlan(page, 'Контракт Зручний');
  await chooseNumber(page);
  await button(page, 'Далі').click();
  await proveWithBank(page, 'yes');
  await button(page, 'Далі').click();
  await sign(page);
  await expect(async () => {
    await page.clock.runFor(5000);
    await expect(page.locator('app-completion')).toContainText('Майже готово', { timeout: 1000 });
  }).toPass();
  // the operator takes his time
  await standIn.change({ orderQuestions: 1000 });
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
  // the phone has lost all data of the app, but it still has the same device id
  const device = await page.evaluate(() => localStorage.getItem('_capuid') ?? '');
  // This page has the same origin and therefore the same storage, but the app does not run on it
  // and cannot write its data back.
  await page.goto('/static/webview-error.html');
  await page.evaluate((name) => {
    localStorage.clear();
    localStorage.setItem('_capuid', name);
  }, device);
  // The same address and device lead straight back to the payment of the first purchase, not to
  // the choice of a plan.
  await order();
  await expect(page.locator('app-completion')).toContainText('Ми не знаємо, чи номер уже оплачено');
  // Paying again first asks whether the money was really not taken; whoever cancels does not reach
  // the payment.
  await button(page, 'Поповнити').click();
  await expect(page.locator('rk-drawer')).toContainText('Гроші не списано?');
  await button(page, 'Скасувати').click();
  await expect(page.locator('app-refill')).toBeHidden();
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('a purchase that the operator does not answer about keeps nobody from signing in', async ({
  page,
  subscriber,
}) => {
  await begin(page);
  await enterCard(page);
  await page.goto('/primary/auth/sign-in');
  await expect(button(page, 'Продовжити покупку номера')).toBeVisible();
  // The purchase is already known on the sign-in page when the server falls silent, so the
  // question about it still comes.
  await page.route('**/productOrderingManagement/**', (route) => route.abort());
  await page.locator('app-sign-in input').fill(subscriber.number);
  await button(page, 'Далі').click();
  await expect(page.locator('rk-drawer')).toContainText('незавершене замовлення');
  await button(page, /Так/).click();
  await expect(page.locator('app-otp input')).toBeVisible();
  // The code is asked for although nothing could be learnt or changed about the order, and no
  // drawer is left in the way.
  await expect(page.locator('rk-drawer')).toBeHidden();
});
