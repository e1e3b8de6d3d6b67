/*
 * Covers the time between a submitted contract and its paid account, when the app, the payment
 * provider and the operator may know different things. Each test first submits a contract and
 * waits for its account, then pays in the drawer, on a separate web page, elsewhere or not at all.
 * answerOrder makes the operator's answer lag behind or run ahead of the payment. The checks are
 * that money is not asked for twice, that a failed contract is not paid for, and that a payment
 * without a contract does not count for ever.
 */
import type { Page } from '@playwright/test';
import { DAY_MS, MINUTE_MS } from '../src/app/core/common/times.ts';
import { drawer, flow, pay, plans, submit, submitContract, waitForAccount } from './migration.ts';
import { hearReminders } from './reminders.ts';
import { button, payInDrawer } from './sale.ts';
import { expect, test } from './signed-in.ts';
import { orderCount, press } from './top-up.ts';

/**
 * Used both to set up the changed answer and to remove it; unroute finds the route by this same
 * pattern.
 */
const order = '**/productOrderingManagement/v4/productOrder/*';
/**
 * With this setting the payment opens as a web page of its own instead of a drawer in the app.
 */
const onWeb = { settings: { migrationPrpToPopIsVeroRazTopUpEnabled: 'true' } };

/** Opens the page of the web where the account is paid. */
async function openPage(page: Page, name: string): Promise<Page> {
  // The wait starts before the click, because a page that opens quickly would otherwise be missed.
  const opened = page.context().waitForEvent('page');
  await button(page, name).click();
  return opened;
}

async function answer(web: Page, what: 'yes' | 'no' | 'later'): Promise<void> {
  // The ids on the provider's page match the three answers. Waiting for its thanks makes sure that
  // the answer has arrived before the test goes on.
  await web.locator(`#${what}`).click();
  await expect(web.getByText('Дякуємо')).toBeVisible();
}

/** The order as the operator would answer about it in another state. */
async function answerOrder(page: Page, state: string): Promise<void> {
  await page.route(order, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), state } });
  });
}

test('the account of a signed contract can still be paid after days', async ({ page, standIn, openHome }) => {
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  await waitForAccount(page);
  await page.goto('/primary/main/plans');
  await expect(plans(page)).toContainText('Контракт майже готовий');
  await expect(plans(page)).not.toContainText('Доступні тарифи');
  // even a link does not open a plan that cannot be ordered now
  await page.goto('/primary/main/plans/DAY7');
  await expect(button(page, 'Поповнити рахунок')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Підключити' })).toBeHidden();

  await page.goto('/primary/main/plans');
  await page.clock.fastForward(2 * DAY_MS);
  await page.reload();
  await expect(plans(page)).toContainText('Контракт майже готовий');
  // a contract that nobody pays does not keep the number from other plans for ever
  await expect(plans(page)).toContainText('Доступні тарифи');
  // The offer of other plans does not end the old contract: payment goes on with the same order,
  // and the count below stays at one submission.
  await button(page, 'Поповнити рахунок').click();
  await expect(flow(page)).toContainText('Залишилося поповнити рахунок');
  await expect(page.locator('app-plans')).toBeHidden();
  await pay(page, '280');
  await expect(flow(page)).toContainText('Вітаємо з контрактом!');
  expect((await standIn.counts())[submit]).toBe(1);
});

test('an account is paid once on the web, whatever gets lost on the way back', async ({
  page,
  standIn,
  openHome,
}) => {
  await standIn.change(onWeb);
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  await waitForAccount(page);

  const refused = await openPage(page, 'Поповнити');
  await answer(refused, 'no');
  // This time the way back is used, so the app hears of the refusal and offers the payment again.
  await refused.locator('#back').click();
  await expect(page.locator('rk-toaster')).toContainText('Сталася помилка');
  await expect(flow(page)).toContainText('Залишилося поповнити рахунок');

  // the operator does not show the money yet, and the link back from the provider is not used
  await answerOrder(page, 'inProgress');
  const web = await openPage(page, 'Поповнити');
  await answer(web, 'yes');
  // The reload drops what the page held in memory. The next press still has to remember the
  // earlier payment and ask about it before another one opens.
  await page.reload();
  await button(page, 'Поповнити').click();
  await expect(drawer(page)).toContainText('Гроші не списано?');
  await button(page, 'Скасувати').click();
  await expect(drawer(page)).toBeHidden();

  // The operator's own answer comes through again and shows the account as paid, so the same
  // button now leads to the end of the flow and not to a payment.
  await page.unroute(order);
  await button(page, 'Поповнити').click();
  await expect(flow(page)).toContainText('Вітаємо з контрактом!');
  // The two pages are the app and the provider's page left open above; a further payment would
  // have made a third.
  expect(page.context().pages()).toHaveLength(2);
});

for (const open of ['page', 'payment']) {
  test(`nobody pays for a contract that has come to nothing while its ${open} was open`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const me = await standIn.addSubscriber();
    await openHome(me);
    await submitContract(page, standIn, me);
    await waitForAccount(page);
    if (open === 'payment') await button(page, 'Поповнити').click();
    // The press that must notice the failure differs: with the payment already open it is the
    // button inside it, otherwise the one that would open it.
    const next = open === 'payment' ? press(page, 'Далі') : button(page, 'Поповнити');
    // the page looks at the order by itself when it opens
    await expect(next).toBeEnabled();
    // The state changes after the app's first look at the order, so it is the press itself that
    // has to look again. Set earlier, the rejection would be found on opening.
    await answerOrder(page, 'rejected');
    await next.click();
    await expect(flow(page)).toContainText('Перехід не вдався');
    await expect(page.locator('app-refill')).toBeHidden();
    // A request that was not made has no entry in the counts, hence undefined and not 0.
    expect((await standIn.counts())[orderCount]).toBeUndefined();
  });
}

test('an account whose payment was late is not asked for its money again', async ({
  page,
  standIn,
  openHome,
}) => {
  // Listening starts before the app opens, so that reminders set early on are heard too.
  const reminders = await hearReminders(page);
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  await waitForAccount(page);
  // the operator does not see the money yet
  await answerOrder(page, 'inProgress');
  await button(page, 'Поповнити').click();
  // The payment stays undecided until answerPayment below. The order is reported as inProgress to
  // the end of the test, so the news can come just from the payment.
  await payInDrawer(page, 'later');

  await page.goto('/primary/main/plans');
  await expect(plans(page)).toContainText('Контракт майже готовий');
  await standIn.answerPayment('yes');
  // the page shows it, whichever part of the app finds it out
  await expect(async () => {
    // A round moves page time by 20 seconds, which lets the app's own timers ask again; the short
    // timeout leaves room for many rounds.
    await page.clock.runFor(20_000);
    await expect(plans(page)).toContainText('Ви переходите на контракт', { timeout: 500 });
  }).toPass();
  await expect(plans(page)).not.toContainText('Контракт майже готовий');
  // As long as the wait after which migration.journey.ts hears a reminder, so one left over from
  // the unpaid account would have shown up.
  await page.clock.fastForward(11 * MINUTE_MS);
  expect(reminders).toEqual([]);
});

test('a payment that only a link has told of is asked for again when the contract does not come', async ({
  page,
  standIn,
  openHome,
}) => {
  await standIn.change(onWeb);
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  await waitForAccount(page);
  const web = await openPage(page, 'Поповнити');
  // The provider has not decided, so the money has not come; the success in the link below is a
  // mere claim.
  await answer(web, 'later');
  // Encoded, the whole link travels as one value behind the # of the page that opens it.
  const link = encodeURIComponent('https://my.tarnello.example/top-up/pa?status=success');
  const other = await page.context().newPage();
  await other.goto(`${process.env['APP_URL']}/static/link.html#${link}`);
  await expect(flow(page)).toContainText('Вітаємо з контрактом!');
  await button(page, 'ОК').click();
  await expect(plans(page)).toContainText('Ви переходите на контракт');

  // The app believed the link for a while, but after two days without a contract it goes back to
  // asking for the payment.
  await page.clock.fastForward(2 * DAY_MS);
  await page.reload();
  await expect(plans(page)).toContainText('Контракт майже готовий');
});

test('whose account was paid elsewhere is not reminded to pay it', async ({ page, standIn, openHome }) => {
  const reminders = await hearReminders(page);
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  await waitForAccount(page);
  await flow(page).locator('app-toolbar button').last().click();
  await button(page, 'Поповнити пізніше').click();
  await expect(plans(page)).toContainText('Контракт майже готовий');
  // Nothing was paid through the app, so the order's state is the one sign that the account has
  // its money.
  await answerOrder(page, 'completed');
  // the subscriber comes back from paying; tried again, as the app may not have asked even once by then
  await expect(async () => {
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await expect(plans(page)).toContainText('Ви переходите на контракт', { timeout: 1000 });
  }).toPass();
  await expect(plans(page)).not.toContainText('Контракт майже готовий');
  const link = encodeURIComponent('https://my.tarnello.example/my-tariff');
  const other = await page.context().newPage();
  await other.goto(`${process.env['APP_URL']}/static/link.html#${link}`);
  await expect(page.locator('app-products')).toContainText('Ви переходите на контракт');
  // The subscriber stays on the page the link opened, and no reminder to pay calls him away from
  // it.
  await page.clock.fastForward(11 * MINUTE_MS);
  await expect(page.locator('app-products')).toBeVisible();
  expect(reminders).toEqual([]);
});
