import type { Locator, Page } from '@playwright/test';
import { noMoney } from '../middleware/state/barrings.ts';
import { startingAddons } from '../middleware/state/orders.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { expect as expectSoon, test } from './signed-in.ts';
import { amount, card, drawer as topUp, openTopUp, press, turnTo } from './top-up.ts';

/** The checks take seven seconds by themselves, and more on a busy machine. */
const expect = expectSoon.configure({ timeout: 60_000 });

const details = (page: Page) => page.locator('app-addon-details rk-sticky-wrapper rk-button button').first();
const drawer = (page: Page) => page.locator('rk-drawer').last();
/**
 * An exact name keeps a short label from also matching longer ones that contain it.
 */
const button = (place: Locator, name: string) => place.getByRole('button', { name, exact: true });

/**
 * Paying 85 brings these 120 to 205, which covers the package at 200.
 */
const withoutPackage: Partial<Subscriber> = {
  plan: '4764',
  counters: [],
  package: 'available',
  mainMoney: 120,
};

/** Pays the missing amount with the saved card. */
async function pay(page: Page, missing: number): Promise<void> {
  // Only compares, never fills in: the app must have worked out the amount itself, or the test
  // must have typed it before.
  await expect(amount(page)).toHaveValue(String(missing));
  await press(page, 'Далі').click();
  await press(page, 'ОК').click();
  // Waits until the drawer is gone, so that later steps do not act on it.
  await expect(topUp(page)).toHaveCount(0);
}

/** Pulls the page down, as subscribers do to see their new balance. */
async function pullDown(page: Page): Promise<void> {
  // Sends the refresher's event directly instead of dragging, so the result does not depend on
  // touch movements.
  await page
    .locator('app-home ion-refresher')
    .evaluate((refresher) => refresher.dispatchEvent(new CustomEvent('ionRefresh')));
}

/**
 * One row gives one test. The question is asked twice, before and after the payment, so ask must
 * work from both states of the page; yes is called once.
 */
interface Purchase {
  readonly what: string;
  /**
   * Spread last over the common subscriber, so a row can override its fields.
   */
  readonly start: Partial<Subscriber>;
  readonly address: string;
  /** Whole hryvnias that are missing. */
  readonly missing: number;
  /** The page is opened anew after the payment. */
  readonly isReopened?: boolean;
  /** Opens the question on the page, either for the missing money or for the final yes. */
  readonly ask: (page: Page) => Promise<void>;
  /** Gives the final yes. */
  readonly yes: (page: Page) => Promise<void>;
  /**
   * The main balance expected at the end. The add-on has 12 + 48 - 60 = 0, while the gift row has
   * 5 + 75 = 80 and expects all of it to remain.
   */
  readonly left: number;
}

const purchases: readonly Purchase[] = [
  {
    what: 'an add-on',
    start: { mainMoney: 12 },
    address: '/primary/main/addons/details?code=NET5GB',
    missing: 48,
    ask: (page) => details(page).click(),
    yes: (page) => button(drawer(page), 'ОК').click(),
    left: 0,
  },
  {
    what: 'another plan',
    start: { mainMoney: 12 },
    address: '/primary/main/plans',
    missing: 38,
    // The first call starts at the list and picks the card. This row is not reopened, so the
    // second call finds the details still open and only presses the button.
    ask: async (page) => {
      if (page.url().endsWith('/plans')) {
        await page.locator('app-plans rk-plan-card').filter({ hasText: 'Простір' }).click();
      }
      await button(page.locator('app-plan-details'), 'Підключити').click();
    },
    yes: (page) => button(drawer(page), 'ОК').first().click(),
    left: 0,
  },
  {
    what: 'a new package before its time',
    start: { mainMoney: 12 },
    address: '/primary/main/addons/details?code=PPMRCNNCTN',
    missing: 138,
    isReopened: true,
    ask: (page) => details(page).click(),
    yes: (page) => button(drawer(page), 'ОК').click(),
    left: 0,
  },
  {
    what: 'a gift for a friend',
    start: { mainMoney: 5, offers: ['FRIENDGIFT'] },
    address: '/primary/main/offers',
    missing: 75,
    isReopened: true,
    // Because this row is reopened, the second call starts from the list and has to pick the card
    // again.
    ask: async (page) => {
      if (page.url().endsWith('/offers')) {
        await page.locator('app-offers rk-offer-card', { hasText: '3 ГБ для друга' }).click();
      }
      await button(page.locator('app-recommendation'), 'Обрати друга').click();
    },
    // The locator is looked up anew for each action, so each step acts on the drawer that is last
    // at that moment.
    yes: async (page) => {
      await drawer(page).locator('input').fill('0631234567');
      await button(drawer(page), 'Обрати').click();
      await button(drawer(page), 'Відправити').click();
    },
    left: 80,
  },
];

for (const { what, start, address, missing, isReopened, ask, yes, left } of purchases) {
  test(`the money for ${what} is paid once, however late the balance is`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await page.clock.resume();
    const me = await standIn.addSubscriber({ extraMoney: 0, cards: [card], eventsADay: 0, ...start });
    // The lag is in place before home opens, and orders themselves take no time, so only the late
    // balance can lead the app astray.
    await standIn.change({
      bookLags: { 'mma-and-ama': 90 },
      orderSeconds: 0,
      settings: { AutopaymentSHOWAndroid: 'false' },
    });
    await openHome(me);
    await page.goto(address);
    await ask(page);
    await button(drawer(page), 'Поповнити').click();
    await pay(page, missing);
    // A full load drops what the page held in memory; the payment must still count afterwards.
    if (isReopened) await page.goto(address);
    await ask(page);
    await yes(page);
    await expect.poll(async () => (await standIn.subscriber(me.number)).mainMoney).toBe(left);
    // Counted after the balance has settled. A second entry would mean that the missing money was
    // paid twice.
    expect((await standIn.subscriber(me.number)).topUps).toHaveLength(1);
  });
}

test('home asks for no money that was paid, also when it is pulled down while the operator is still booking it', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.clock.resume();
  const { number } = await standIn.addSubscriber({ ...withoutPackage, cards: [card], eventsADay: 0 });
  await standIn.change({ bookLags: { counters: 90 }, settings: { AutopaymentSHOWAndroid: 'false' } });
  await openHome(await standIn.subscriber(number));
  const home = page.locator('app-home');
  const next = page.locator('app-diagnostics-card').getByRole('button');
  await expect(next).toHaveText('Поповнити');
  await next.click();
  await pay(page, 85);
  // 120 + 85 = 205 must show although the counters lag, and must still show after the refresh
  // below, which may bring the old figure.
  await expect(home).toContainText('205.00');
  await pullDown(page);
  await expect(next).toHaveText('Підключити за 200 грн');
  await expect(home).toContainText('205.00');
  await next.click();
  await expect.poll(async () => (await standIn.subscriber(number)).package).toBe('active');
  expect((await standIn.subscriber(number)).topUps).toHaveLength(1);
});

test('a travel add-on that is about to end is brought back once its money has come, and asks for no more', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.clock.resume();
  // 5 + 345 = 350, so a final balance of 0 means that the add-on took exactly what was paid in.
  const me = await standIn.addSubscriber({
    mainMoney: 5,
    extraMoney: 0,
    cards: [card],
    ...startingAddons(['ROAMEU5GB', 0.5]),
  });
  await standIn.change({ orderSeconds: 0, settings: { AutopaymentSHOWAndroid: 'false' } });
  await openHome(me);
  // Waits for the result of the checks on home before leaving it.
  await expect(page.locator('app-z-ez-header')).toContainText('знайшли');
  await page.goto('/primary/main/addons/details?code=ROAMEU5GB');
  const notice = page.locator('app-addon-details rk-notify-card');
  await button(notice, 'Поповнити').click();
  await pay(page, 345);
  await button(notice, 'Відновити').click();
  await button(drawer(page), 'ОК').first().click();
  await expect.poll(async () => (await standIn.subscriber(me.number)).mainMoney).toBe(0);
});

test('money that was paid for another number counts there, too, as soon as one turns to it', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.clock.resume();
  const mum = await standIn.addSubscriber({ ...withoutPackage, eventsADay: 0 });
  // The const assertion keeps the access value a literal type instead of a plain string.
  const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' } as const];
  await standIn.change({ bookLags: { counters: 90 }, settings: { AutopaymentSHOWAndroid: 'false' } });
  await openHome(await standIn.addSubscriber({ mainMoney: 50, cards: [card], linked }));
  const next = page.locator('app-diagnostics-card').getByRole('button');
  // Visiting this number first makes the app see its old balance of 120, which the later payment
  // has to outweigh.
  await turnTo(page, /^Мама/);
  await expect(next).toHaveText('Поповнити');
  await turnTo(page, /Мій номер/);
  // Waits for the own balance, so that the top-up opens for the own number and the recipient is
  // then changed by hand.
  await expect(page.locator('#available_balance')).toHaveText('50.00');
  await openTopUp(page);
  await topUp(page).getByRole('button', { name: 'Мій номер' }).click();
  await topUp(page).locator('rk-user-picker', { hasText: 'Мама' }).click();
  // Typed here because the helper only compares the amount.
  await amount(page).fill('85');
  await pay(page, 85);
  await turnTo(page, /^Мама/);
  await expect(page.locator('#available_balance')).toHaveText('205.00');
  await expect(next).toHaveText('Підключити за 200 грн');
});

// The texts are titles and switches at once: the test looks for "connection" and "ago" in them and
// compares the first one whole. Rewording them can change which steps run.
for (const way of [
  'paid elsewhere',
  'paid here, where the phone has lost its connection meanwhile',
  'paid a while ago',
]) {
  test(`a blocked number asks for no more money while the block is still listed: ${way}`, async ({
    page,
    context,
    standIn,
    openHome,
  }) => {
    await page.clock.resume();
    // The debt of 12.40 is rounded up to the 13 that the warning asks for. Paying it leaves 0.60,
    // the balance set below for a payment made elsewhere.
    const start = { mainMoney: -12.4, barrings: [noMoney], cards: [card], eventsADay: 0 };
    const { number } = await standIn.addSubscriber(start);
    // Long enough for the block to stay listed through the steps below, even with the leap of
    // three minutes.
    await standIn.change({
      bookLags: { 'product-based-data': 600 },
      settings: { AutopaymentSHOWAndroid: 'false' },
    });
    await openHome(await standIn.subscriber(number));
    const warning = page.locator('app-diagnostics-card');
    await expect(warning).toContainText('Поповніть рахунок на 13 грн');
    if (way === 'paid elsewhere') await standIn.changeSubscriber(number, { mainMoney: 0.6 });
    else {
      await button(warning, 'Поповнити').click();
      await press(page, 'Далі').click();
      await expect(press(page, 'ОК')).toBeVisible();
      if (way.includes('connection')) {
        // later than the last look at the balance, so that the app looks again when it is online
        await page.clock.fastForward('00:15');
        // Waiting begins before the connection drops, so the answer cannot slip by unnoticed. It
        // is awaited only after the return online.
        const looked = page.waitForResponse((answer) => answer.url().endsWith('/v4/bucket'));
        await context.setOffline(true);
        // The browser must have noticed the loss first; otherwise switching straight back might
        // give the app no change to react to.
        await page.waitForFunction(() => !navigator.onLine);
        await context.setOffline(false);
        await looked;
      }
      await press(page, 'ОК').click();
      await expect(topUp(page)).toHaveCount(0);
    }
    if (way.includes('ago')) await page.clock.fastForward('03:00');
    // After a lost connection the app has already looked again by itself; the other ways need the
    // pull.
    if (!way.includes('connection')) await pullDown(page);
    // the next look finds the block still there
    await button(warning, 'Оновити').click();
    await expect(warning).toContainText('розблокується автоматично');
    await page.goto('/primary/main/addons/details?code=NET5GB');
    await details(page).click();
    await expect(drawer(page)).toContainText('розблокується автоматично');
    // Absence counts only once the text above is on view; a drawer not yet open would pass as
    // well.
    await expect(button(drawer(page), 'Поповнити')).toHaveCount(0);
  });
}

test('a balance that was old before the payment is asked for anew', async ({ page, standIn, openHome }) => {
  await page.clock.resume();
  const { number } = await standIn.addSubscriber({ mainMoney: 500, cards: [card], eventsADay: 0 });
  await standIn.change({ settings: { AutopaymentSHOWAndroid: 'false' } });
  await openHome(await standIn.subscriber(number));
  const balance = page.locator('#available_balance');
  await expect(balance).toHaveText('500.00');
  await openTopUp(page);
  // calls cost money while the drawer stays open
  await standIn.changeSubscriber(number, { mainMoney: 440 });
  // Makes the known balance ten minutes old before the payment.
  await page.clock.fastForward('10:00');
  await amount(page).fill('100');
  await pay(page, 100);
  await expect(balance).toHaveText('540.00');
});
