/*
 * Buys things from an operator that works, answers or updates its lists slowly, and checks that
 * nothing is offered or charged a second time meanwhile. Each test sets up a subscriber and the
 * delays, orders through the page, and then lets time pass for the app and the operator together.
 * The moments of looking are chosen to fall inside or just after a delay, so the numbers of a test
 * belong together and must be changed together. Where charges are compared, that comes last,
 * because it drives the operator far ahead of the page.
 */
import type { Locator, Page } from '@playwright/test';
import type { Journey } from '../middleware/journeys.ts';
import { inDays } from '../middleware/state/dates.ts';
import { startingAddons } from '../middleware/state/orders.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { loseAnswers } from './lose-answers.ts';
import { passTime } from './pass-time.ts';
import { expect as expectSoon, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';

/** The checks take seven seconds by themselves, and more on a busy machine. */
const expect = expectSoon.configure({ timeout: 60_000 });

const home = '/primary/main/home';
/**
 * Matches on any host, but only an address that ends here, without a query.
 */
const orders = '**/ServiceActivationAndConfiguration/v4/service';
const CHANGING = 'Ваш тариф саме змінюється';
const television = '/primary/main/addons/tarnello-tv';
const addon = (code: string) => `/primary/main/addons/details?code=${code}`;

const button = (place: Locator, name: string | RegExp) => place.getByRole('button', { name, exact: true });
const drawer = (page: Page) => page.locator('rk-drawer').last();
const details = (page: Page) => page.locator('app-addon-details');
const activate = (page: Page) => button(details(page), 'Підключити');
/**
 * The pattern leaves the price open; the exact flag has no effect on a regular expression.
 */
const packageCard = (page: Page) => button(page.locator('app-diagnostics-card'), /^Підключити за/);
const yes = (page: Page) => button(drawer(page), 'ОК').first();

/**
 * Picks the card by its whole heading, so a tariff whose name merely contains this word does not
 * match.
 */
const tariff = (page: Page) =>
  page.locator('app-tv-tariff', { has: page.getByRole('heading', { name: 'Start', exact: true }) });

/** The checks are over. */
const isChecked = (page: Page) =>
  expect(page.locator('app-z-ez-header')).toContainText(/Усе гаразд|Ми знайшли проблему|неактивний/);
/**
 * Returns the pending check, so callers have to await it before they go on.
 */
const isUnderWay = (page: Page) => expect(details(page)).toContainText('Підключається');

/** The package has run out, and can be had by hand. */
const needy: Partial<Subscriber> = { plan: '4764', counters: [], package: 'available', mainMoney: 900 };

/** Minutes pass within seconds, for the app and for the operator. */
function letPass(page: Page, standIn: StandIn, { number }: Subscriber, seconds: number): Promise<void> {
  // Counts down in steps of five and answers true when nothing is left: 185 seconds take 37 calls.
  // A number that is not a multiple of five is rounded up, so 13 moves the operator by 15.
  let left = seconds;
  return passTime(page, async () => {
    await standIn.skip([number], 5);
    left -= 5;
    return left <= 0;
  });
}

/** Hryvnias that the number has paid, once the operator has carried out all orders. */
async function chargesOf(standIn: StandIn, { number }: Subscriber): Promise<number[]> {
  // Exceeds the longest order time used here, 310 seconds, so orders still under way get charged
  // too. Only the operator moves on, not the clock of the page, hence the place at the end of a
  // test.
  await standIn.skip([number], 600);
  return (await standIn.subscriber(number)).charges.map(({ amount }) => amount);
}

async function orderPlan(page: Page): Promise<void> {
  await page.goto('/primary/main/plans');
  await page.locator('app-plans rk-plan-card').filter({ hasText: 'Простір' }).click();
  await button(page.locator('app-plan-details'), 'Підключити').click();
  await yes(page).click();
  // Returns only when the app has confirmed the order, so that time passed afterwards counts from
  // there.
  await expect(drawer(page)).toContainText('Змінюємо ваш тариф');
}

async function orderAddon(page: Page, code: string): Promise<void> {
  await page.goto(addon(code));
  await activate(page).click();
  await yes(page).click();
  await isUnderWay(page);
}

// Timers of the page run by themselves from the start of each test here.
test.beforeEach(({ page }) => page.clock.resume());

interface Purchase {
  readonly what: string;
  readonly start: Partial<Subscriber>;
  /** How slowly the operator works and answers. */
  readonly operator: Partial<Journey>;
  readonly order: (page: Page) => Promise<void>;
  /**
   * Looks are made one after another on the same order. Their waits add up, and each look itself
   * takes five more seconds.
   */
  readonly looks: readonly {
    /** Seconds after the last look, or after the order; then the page is opened anew. */
    readonly after?: number;
    readonly address: string;
    /** What the page says while it must not offer the purchase. */
    readonly says: (page: Page) => Promise<unknown>;
    /**
     * Must match nothing at the time of the look.
     */
    readonly offer: (page: Page) => Locator;
  }[];
  /**
   * The complete list of charges: a second sale would add an entry, even one that the page never
   * showed.
   */
  readonly paid: readonly number[];
}

/**
 * Rows spread this first and may then override single values, such as the order time.
 */
const longWork: Partial<Journey> = { orderSeconds: 180, orderQuestions: 99, hasNamelessOrders: false };
/** Seconds for which home does not ask again to do what was just done. */
const SILENCE = 300;

/**
 * In the first row the look comes at 20 seconds and ends at 25, while the plan order takes 60. The
 * charge of 50 alone proves that no package was bought besides the plan.
 */
const purchases: readonly Purchase[] = [
  {
    what: 'a package that has run out, while another plan brings one',
    start: { ...needy, plan: 'EASY150' },
    operator: { orderSeconds: 60, orderQuestions: 99 },
    order: orderPlan,
    looks: [{ after: 20, address: home, says: isChecked, offer: packageCard }],
    paid: [50],
  },
  {
    what: 'a package in use, while another plan brings one',
    start: { mainMoney: 900 },
    operator: { orderSeconds: 60, orderQuestions: 99 },
    order: orderPlan,
    looks: [addon('PPMRCNNCTN'), addon('NETNIGHT')].map((address) => ({
      address,
      says: (page) => expect(details(page)).toContainText(CHANGING),
      // Counts enabled buttons only, so the page may keep a disabled one on view.
      offer: (page) => details(page).locator('rk-button[rk-primary] button:enabled'),
    })),
    paid: [50],
  },
  {
    what: 'the package, when the plan is late after long work',
    start: needy,
    operator: {
      ...longWork,
      orderSeconds: SILENCE + 10,
      bookLags: { 'product-inventory.rate-plan': 40 },
    },
    // The card has to vanish first, which shows that home has taken the order in.
    order: async (page) => {
      await packageCard(page).click();
      await expect(packageCard(page)).toHaveCount(0);
    },
    looks: [{ after: SILENCE + 15, address: home, says: isChecked, offer: packageCard }],
    paid: [200],
  },
  ...(
    [
      ['an add-on', 'NET5GB', 60],
      ['a year of service', 'YEARNUMBER', 200],
      ['gigabytes for abroad', 'ROAMEU5GB', 350],
    ] as const
  ).map(([name, code, price]) => ({
    what: `${name}, when the list is late after long work`,
    start: { mainMoney: 900 },
    operator: { ...longWork, bookLags: { services: 40 } },
    // These orders take 180 seconds and the list lags by 40. The look at 185 therefore falls after
    // the work, but before the list names the add-on.
    order: (page: Page) => orderAddon(page, code),
    looks: [{ after: 185, address: addon(code), says: isUnderWay, offer: activate }],
    paid: [price],
  })),
  {
    what: 'a TV tariff, when its list is late',
    start: { mainMoney: 900, television: [{ tariff: '30042', state: 'DEACTIVATED', end: inDays(-40) }] },
    operator: { bookLags: { tv: 180 } },
    order: async (page) => {
      await page.goto(television);
      await button(tariff(page), 'Підключити').click();
      await yes(page).click();
      await expect(drawer(page)).toContainText('Тариф «Start» підключено');
    },
    looks: [
      {
        after: 150,
        address: television,
        // At 150 seconds the operator's list, late by 180, cannot yet name the tariff, so the app
        // has to remember it.
        says: (page) => expect(tariff(page)).toContainText('Активний тариф'),
        offer: (page) => button(tariff(page), 'Підключити'),
      },
    ],
    paid: [99],
  },
];

for (const { what, start, operator, order, looks, paid } of purchases) {
  test(`nobody is sold twice: ${what}`, async ({ page, standIn, openHome }) => {
    const me = await standIn.addSubscriber(start);
    await standIn.change(operator);
    await openHome(me);
    await order(page);
    for (const { after = 0, address, says, offer } of looks) {
      // Without a wait the page is opened right after the order.
      if (after) await letPass(page, standIn, me, after);
      await page.goto(address);
      // Comes before the check for the offer, which would also pass on a page that has not loaded
      // yet.
      await says(page);
      // by then the app has asked how its order stands
      await letPass(page, standIn, me, 5);
      await expect(offer(page)).toHaveCount(0);
    }
    // Compares whole arrays, so an additional charge fails just as a missing one does.
    expect(await chargesOf(standIn, me)).toEqual(paid);
  });
}

// In both rows the app cannot follow its order: once it was accepted without a name, once the
// answer never arrived. The order itself goes through either way, so the price must be charged
// exactly once.
for (const { what, code, isLost, says, price } of [
  {
    what: 'a package that was accepted without a name',
    code: 'PPMRCNNCTN',
    isLost: false,
    says: 'підключимо пакет послуг',
    price: 150,
  },
  {
    what: 'an add-on whose answer got lost',
    code: 'NET5GB',
    isLost: true,
    says: 'Ще не знаємо, чи все вийшло',
    price: 60,
  },
]) {
  test(`${what} can be ordered again after two minutes, by a question alone`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const me = await standIn.addSubscriber({ mainMoney: 900 });
    // The order takes 300 seconds and is thus still under way when the app lets the user order
    // again at 130.
    await standIn.change({ orderSeconds: 300, orderQuestions: 99, hasNamelessOrders: true });
    await openHome(me);
    await page.goto(addon(code));
    await activate(page).click();
    // Set up just before the final yes, so that loading the page and opening the question go
    // undisturbed.
    if (isLost) await loseAnswers(page, orders, { times: 1 });
    await yes(page).click();
    await expect(drawer(page)).toContainText(says);
    // After 60 seconds the app still treats the order as running. The 70 below bring the total to
    // 130, just past two minutes.
    await letPass(page, standIn, me, 60);
    await page.goto(addon(code));
    await isUnderWay(page);
    await letPass(page, standIn, me, 70);
    await page.goto(addon(code));
    await activate(page).click();
    await yes(page).click();
    await expect(drawer(page)).toContainText('Замовити ще раз?');
    // Declining must leave the first order as the only one; the charges below would show a second.
    await button(drawer(page), 'Скасувати').click();
    expect(await chargesOf(standIn, me)).toEqual([price]);
  });
}

for (const isLost of [false, true]) {
  const what = `a gigabyte that was bought anew${isLost ? ', by an order whose answer got lost,' : ''}`;
  test(`${what} no longer counts as used up, however late its counter is`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const me = await standIn.addSubscriber({ mainMoney: 900, ...startingAddons(['ROAMEU1GB', 5, 0]) });
    await openHome(me);
    const issue = page.locator('app-next-issue').getByRole('button', { name: 'Докладніше' });
    await issue.click();
    // Looked up anew at each use, so it also serves after the page has been opened again.
    const again = button(details(page), 'Відновити');
    // Set after the app has found the used-up counter. From here on the new counter is what comes
    // late.
    await standIn.change({ bookLags: { 'counters-data': 60 } });
    await again.click();
    if (isLost) await loseAnswers(page, orders, { times: 1 });
    await yes(page).click();
    await expect(drawer(page)).toContainText('Гарної подорожі');
    // At 40 seconds the counter, late by 60, is not there yet; the second 40 below leads past it.
    await letPass(page, standIn, me, 40);
    await page.goto(home);
    await isChecked(page);
    await expect(issue).toHaveCount(0);
    await page.goto(addon('ROAMEU1GB'));
    await isUnderWay(page);
    await expect(again).toHaveCount(0);
    await letPass(page, standIn, me, 40);
    // The page is not reloaded here, so it has to notice the new counter by itself. The button
    // must stay away afterwards as well.
    await expect(details(page)).not.toContainText('Підключається');
    await expect(again).toHaveCount(0);
    expect(await chargesOf(standIn, me)).toEqual([120]);
  });
}

/** Runs in the browser: notes whether home ever sells the package from now on. */
function watchHome(): void {
  // Looks once per frame, because an offer that flashes up briefly would escape a check made at
  // the end. After a find it stops and leaves a mark on the window; a page load would wipe out
  // both the mark and the watch.
  const look = () => {
    const isSold = document.querySelector('app-diagnostics-card')?.textContent.includes('Підключити за');
    if (isSold) Object.assign(window, { isSold });
    else requestAnimationFrame(look);
  };
  look();
}

test('home does not sell the package once more while it waits for the plan that shows it', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber(needy);
  await standIn.change({ ...longWork, orderSeconds: SILENCE + 10 });
  await openHome(me);
  await packageCard(page).click();
  await expect(packageCard(page)).toHaveCount(0);
  // 305 seconds lie past the silence of 300 and before the end of the order at 310. The app must
  // now rely on more than its silence.
  await letPass(page, standIn, me, SILENCE + 5);
  await page.evaluate(watchHome);
  // Holds back the answers about products by a second, which widens the gap in which home could
  // show the package for sale. The delay runs in the test process, so it is real time and not the
  // page's clock.
  await page.route('**/product/api/product?*', async (route) => {
    await new Promise((later) => setTimeout(later, 1000));
    await route.continue();
  });
  await letPass(page, standIn, me, 30);
  // 900 - 200 = 700. Together with the date below this shows that the package has arrived, so the
  // watch has covered the whole wait.
  await expect(page.locator('app-home')).toContainText('700.00');
  await expect(page.locator('#end-date')).toContainText('Пакет оновиться');
  // The mark is created only on a find, so undefined means that the package was not seen for sale.
  expect(await page.evaluate(() => Reflect.get(window, 'isSold'))).toBeUndefined();
});

for (const { what, start, title, accept } of [
  {
    what: 'an offer',
    start: { offers: ['WEEKEND'] },
    title: 'Вихідні',
    accept: (page: Page) => button(page.locator('app-offers-details'), 'Хочу').click(),
  },
  {
    what: 'a gift for a friend',
    start: { offers: ['FRIENDGIFT'], mainMoney: 500 },
    title: '3 ГБ для друга',
    // A gift needs a recipient: the number is entered and chosen before it can be sent.
    accept: async (page: Page) => {
      await button(page.locator('app-recommendation'), 'Обрати друга').click();
      await drawer(page).locator('input').fill('0631234567');
      await button(drawer(page), 'Обрати').click();
      await button(drawer(page), 'Відправити').click();
    },
  },
]) {
  test(`${what} that was accepted is not offered again, however long the operator still names it`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { offers } = start;
    // The second offer stays on the list. Its card proves at the end that the page has loaded and
    // is not simply empty.
    const me = await standIn.addSubscriber({ ...start, offers: [...offers, 'FILMS'] });
    // Far longer than the 180 seconds that pass below, so the operator still names the accepted
    // offer at the last look.
    await standIn.change({ bookLags: { dua: 800 } });
    await openHome(me);
    await page.goto('/primary/main/offers');
    const cards = page.locator('app-offers rk-offer-card');
    await cards.filter({ hasText: title }).click();
    await accept(page);
    await expect.poll(async () => (await standIn.subscriber(me.number)).offers).not.toContain(offers[0]);
    await letPass(page, standIn, me, 180);
    await page.goto('/primary/main/offers');
    await expect(cards).toHaveText([/Кіно/]);
  });
}

test('a new plan stays on view until the operator names it, and is no longer on offer', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 900 });
  // The operator names the new plan after 150 seconds. The look at 130 falls before that, and the
  // 40 seconds added below lead past it.
  await standIn.change({ bookLags: { 'product-inventory.rate-plan': 150 } });
  await openHome(me);
  await orderPlan(page);
  const plans = page.locator('app-plans');
  const cards = plans.locator('rk-plan-card');
  // what the app keeps of a plan lasts for two minutes
  await letPass(page, standIn, me, 130);
  await page.goto('/primary/main/plans');
  // An array demands exactly as many cards as it has entries, so no other plan may be on offer
  // yet.
  await expect(cards).toHaveText([/Простір/]);
  await expect(plans).toContainText(CHANGING);
  await letPass(page, standIn, me, 40);
  await expect(plans).not.toContainText(CHANGING);
  await expect(cards.first()).toContainText('Простір');
  // With the change complete, other plans can be chosen again.
  await expect(cards.filter({ hasText: 'Легко' })).toBeVisible();
  expect(await chargesOf(standIn, me)).toEqual([50]);
});

test('bonuses that were exchanged stay spent, however long the operator takes to count them', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ bonuses: 80 });
  // The work ends at 180 seconds and the count follows 60 later, at 240. The looks at 150, 210 and
  // 270 thus fall into the work, into the lag and after both.
  await standIn.change({ orderSeconds: 180, orderQuestions: 99, bookLags: { bonus: 60 } });
  await openHome(me);
  const bonuses = page.locator('app-bonuses');
  // Serves twice: it starts the real exchange, and later tries another one that has to be refused.
  const redeem = async () => {
    await page.goto('/primary/main/bonuses/details?code=GIFT1GB');
    await button(page.locator('app-bonuses-detail'), 'Обміняти').click();
  };
  await redeem();
  await yes(page).click();
  await expect(drawer(page)).toContainText('Бонуси списано');
  for (const seconds of [150, 60, 60]) {
    await letPass(page, standIn, me, seconds);
    await page.goto('/primary/main/bonuses');
    // 80 less the 50 spent. The figure must hold at all three looks, whatever the operator reports
    // by then.
    await expect(bonuses).toContainText('У вас 30 бонусів');
    await redeem();
    // The remaining 30 do not cover another 50, so the app must refuse instead of asking for the
    // final yes.
    await expect(drawer(page)).toContainText('Бракує бонусів');
  }
  // The operator's own record agrees that the bonuses were taken once.
  expect((await standIn.subscriber(me.number)).bonuses).toBe(30);
});
