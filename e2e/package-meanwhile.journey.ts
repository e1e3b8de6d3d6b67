/*
 * Changes the state or the price of a package on the server after the app has shown it, then taps
 * the button that is out of date and looks at what was charged. The journeys share one order of
 * steps: open the page, change the server, move the page's clock on, tap. The list of charges is
 * the final proof, since it shows a wrong price as well as a double order.
 */
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { button, charges, drawer } from './order-flows.ts';
import { sleep } from './pass-time.ts';
import { expect, test } from './signed-in.ts';

/**
 * 600 is enough for the package at its old price of 200 and at its new one of 260, so a missing
 * charge is never due to a lack of money.
 */
const packageWanted: Partial<Subscriber> = {
  plan: '4764',
  counters: [],
  package: 'available',
  mainMoney: 600,
};
/**
 * Names the request for the plan. One journey makes its answer late, another makes it fail.
 */
const plan = { method: 'GET', path: '/product/api/product', profile: 'PRODUCT-INVENTORY.RATE-PLAN' };

// Each row changes one thing and leaves the other undefined: the first the state of the package,
// the second its price.
for (const { what, change, prices, told } of [
  { what: 'is in use by now', change: { package: 'active' }, told: 'Пакет послуг уже діє' },
  { what: 'costs more by now', prices: { 4764: 260 }, told: 'Ціна пакета змінилася' },
] as const) {
  test(`the package that ${what} is not ordered by a tap on yesterday’s home`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber(packageWanted);
    await openHome(await standIn.subscriber(number));
    const card = page.locator('app-diagnostics-card');
    await expect(button(card, 'Підключити за 200 грн')).toBeVisible();
    // after so short a time, home shows what it did before
    await page.clock.runFor(15_000);
    // In the row about the price `change` is undefined. Spreading that gives an empty object, so
    // the subscriber stays as they were.
    await standIn.changeSubscriber(number, { ...change });
    await standIn.change({ prices });
    // the card of yesterday stands there until the plan is known
    await standIn.trouble({ ...plan, delay: 1000 });
    // Eight hours pass and the app comes to the foreground. The tap follows at once, while the
    // plan is still held up by the delay of one second.
    await sleep(page);
    await button(card, 'Підключити за 200 грн').click();
    await expect(page.locator('rk-toaster')).toContainText(told);
    await expect(button(card, 'Підключити за 200 грн')).toHaveCount(0);
    // The tap on the old price orders nothing. It takes a second tap, on a button that names 260,
    // to buy the package.
    if (prices) await button(card, 'Підключити за 260 грн').click();
    // A list of exactly `[260]` rules out a charge at the old price as well as a second one.
    const paid = prices ? [260] : [];
    await expect.poll(async () => charges(await standIn.subscriber(number))).toEqual(paid);
  });
}

test('the page of issues orders no package that costs more than its button says', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber(packageWanted);
  await openHome(await standIn.subscriber(number));
  await page.locator('app-home').getByText('Пакет послуг неактивний').first().click();
  const issue = page.locator('app-issue');
  await expect(button(issue, 'Підключити за 200 грн')).toBeVisible();
  await standIn.change({ prices: { 4764: 260 } });
  // Only the clock moves here. Unlike `sleep`, this sends no `visibilitychange`, so the page is
  // not told that somebody has come back to it.
  await page.clock.fastForward('08:00:00');
  // This tap brings up the new price in place of an order, and the charges stay empty.
  await button(issue, 'Підключити за 200 грн').click();
  await expect(button(issue, 'Підключити за 260 грн')).toBeVisible();
  expect(charges(await standIn.subscriber(number))).toEqual([]);
});

for (const { isDearer, paid } of [
  { isDearer: false, paid: 150 },
  { isDearer: true, paid: 190 },
]) {
  const news = isDearer ? 'asks anew when it costs more by now' : 'orders it at once';
  test(`the card that renews the package early names the price, and ${news}`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber({ mainMoney: 600 });
    await openHome(await standIn.subscriber(number));
    // Puts the state of the card into storage under the subscriber's number. The code runs in the
    // page, so `Date.now()` follows the page's clock, and 600,000 ms make the state valid for ten
    // minutes.
    await page.evaluate((owner) => {
      const state = { validFor: Date.now() + 600_000, step: 1 };
      localStorage.setItem(`${owner}.additionalPPMCardState`, JSON.stringify(state));
    }, number);
    // A full load, so that the app starts afresh with the state that was just stored.
    await page.goto('/primary/main/products');
    const order = button(page.locator('app-tariff-boost'), 'Підключити за 150 грн');
    await expect(order).toBeVisible();
    if (isDearer) {
      await standIn.change({ prices: { EASY150: 190 } });
      // Five of the ten minutes go by, so the card is still valid when its price of 150 is out of
      // date.
      await page.clock.fastForward('00:05:00');
    }
    await order.click();
    if (isDearer) {
      await expect(drawer(page)).toContainText('190 грн');
      // The question names 190, and nothing may be charged until it is confirmed.
      expect(charges(await standIn.subscriber(number))).toEqual([]);
      await button(drawer(page), 'ОК').first().click();
    }
    // Polled, because the charge reaches the server some time after the tap. The list holds one
    // entry, 150 or 190.
    await expect.poll(async () => charges(await standIn.subscriber(number))).toEqual([paid]);
  });
}

test('a package of which nobody can say how it stands is not ordered', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber(packageWanted);
  await openHome(await standIn.subscriber(number));
  const order = button(page.locator('app-diagnostics-card'), 'Підключити за 200 грн');
  await expect(order).toBeVisible();
  // With `times: 99`, asking again fails as well, so the state of the package remains unknown.
  await standIn.trouble({ ...plan, status: 500, times: 99 });
  await page.clock.fastForward('08:00:00');
  await order.click();
  await expect(drawer(page)).toContainText('Не вдалося замовити');
  expect(charges(await standIn.subscriber(number))).toEqual([]);
});
