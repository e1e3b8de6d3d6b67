/*
 * Orders plans and packages, accepts or declines offered ones, and loses connections and answers
 * on the way, to see that the app shows what the operator holds and orders nothing twice. Small
 * helpers lead to a plan, to the final question and to the list with the current plan in front.
 * The journeys then compare the screens with the operator's side, read through
 * `standIn.subscriber` and `standIn.counts`. Time in the page is moved on by `page.clock.runFor`,
 * so later questions to the operator come without real waiting.
 */
import type { Page } from '@playwright/test';
import { passTime } from './pass-time.ts';
import { expect, keepFiles, test } from './signed-in.ts';

const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';
/**
 * A key of `standIn.counts()`, made of the method, the path and the name of what is ordered. Its
 * value says how many such orders have arrived.
 */
const order = `POST ${orders} TARIFF-PLAN-CHANGE`;
const path = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
const qualification =
  '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification/self';
const question = 'GET /entity/api/functions/MYTL-EVENT-STATUS MYTL-EVENT-STATUS';
const running = 'Ваш тариф саме змінюється';

/**
 * Functions and not fixed locators, since each test has a page of its own.
 */
const cards = (page: Page) => page.locator('app-plans rk-plan-card');
const details = (page: Page) => page.locator('app-plan-details');
const drawer = (page: Page) => page.locator('app-confirmation');
const activate = (page: Page) => details(page).getByRole('button', { name: 'Підключити' });
/**
 * The drawer can hold more than one element with this id, and a locator that finds several would
 * refuse the click.
 */
const yes = (page: Page) => drawer(page).locator('#submit-button').first();
/**
 * Hidden copies of the text are left out, so a count of 0 means that no success is on the screen.
 */
const done = (page: Page) => drawer(page).getByText('Змінюємо ваш тариф').filter({ visible: true });

async function openPlan(page: Page, name: string): Promise<void> {
  // Loads the app anew, so what was kept only in the page's memory is gone before the plan is
  // opened.
  await page.goto('/primary/main/plans');
  await cards(page).filter({ hasText: name }).click();
  await expect(details(page).locator('app-plan-details-card')).toContainText(name);
}

/** Goes to the final question, tapping the button twice as some people do. */
async function askFor(page: Page, name: string): Promise<void> {
  await openPlan(page, name);
  await activate(page).dblclick();
  await expect(drawer(page)).toHaveCount(1);
  await expect(drawer(page)).toContainText(`на тариф «${name}»`);
}

/** The operator carries out what is ordered, and the app never hears of it. Ends when the order has arrived. */
function loseAnswer(page: Page, url: string, order: string, end: (page: Page) => Promise<unknown>) {
  // Has to be called before the tap that sends the order. The promise it gives is fulfilled when
  // the operator has answered, while `end` may still be running.
  return new Promise<void>((taken) => {
    void page.route(url, async (route) => {
      // Other requests go to the same address, such as the earlier answers to an offer; they pass
      // untouched, and only the one whose body holds `order` is cut off.
      if (!route.request().postData()?.includes(order)) return route.continue();
      // Sends the request on and keeps the answer here, so the operator has acted and the app does
      // not know.
      await route.fetch();
      taken();
      // A reload takes the waiting request with it, so both this step and the abort may fail
      // without harm to the journey.
      await end(page).catch(() => undefined);
      await route.abort().catch(() => undefined);
    });
  });
}

async function expectCurrent(page: Page, name: string): Promise<void> {
  await page.goto('/primary/main/plans');
  // The current plan is the first card, so the name has to be in that one and not just somewhere
  // in the list.
  await expect(cards(page).first()).toContainText(name);
}

test('a new plan is ordered once, shows at once and stays when the operator is done', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ mainMoney: 100 });
  await openHome(await standIn.subscriber(number));
  // Lets the operator say once that the order is still running, so that the state in between can
  // be seen after a restart.
  await standIn.change({ orderQuestions: 1 });
  await askFor(page, 'Простір');
  await yes(page).dblclick();
  await page.clock.runFor(4000);
  await expect(done(page)).toBeVisible();
  await drawer(page).getByRole('button', { name: 'ОК' }).filter({ visible: true }).last().click();
  const products = page.locator('app-products');
  await expect(products).toContainText('Простір');
  await expect(products).toContainText(running);
  // While one change runs, the button leads to a notice and not to a second order.
  await products.getByRole('button', { name: 'Змінити тариф' }).click();
  await expect(page.getByRole('dialog', { name: 'Тариф ще змінюється' })).toBeVisible();
  // One order, although both the button in the details and the one in the drawer were tapped
  // twice.
  expect((await standIn.counts())[order]).toBe(1);

  // a change that is under way also shows after a restart of the app
  await page.goto('/primary/main/plans');
  await expect(page.locator('app-plans')).toContainText(running);
  // Just the current plan is listed meanwhile; the others come back when the change is done.
  await expect(cards(page)).toHaveCount(1);
  // the first question finds it running
  await expect.poll(async () => (await standIn.counts())[question]).toBe(1);
  // Moves the page's clock on far enough for the app to ask again and hear that the change is
  // done.
  await page.clock.runFor(21_000);
  await expect(page.locator('app-plans')).not.toContainText(running);
  await expect(cards(page).filter({ hasText: 'Легко' })).toBeVisible();
  await expect(cards(page).first()).toContainText('Простір');
  // The plan took 50 of the 100 on the main balance.
  expect(await standIn.subscriber(number)).toMatchObject({ plan: 'SPACE250', mainMoney: 50 });
});

test('an order that comes to nothing leaves the plan that the number has', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 100 }));
  // The order is accepted and comes to nothing later, so the message that the plan is changing
  // still shows at first.
  await standIn.change({ failingOrders: ['SPACE250'] });
  await askFor(page, 'Простір');
  await yes(page).click();
  await page.clock.runFor(4000);
  await expect(done(page)).toBeVisible();
  await page.clock.runFor(21_000);
  await expectCurrent(page, 'Легко');
});

/** The middleware is out of reach, also for the next start. */
async function goOffline(page: Page): Promise<void> {
  const context = page.context();
  // Goes before the connection is cut: the app's own files must be at hand, or the next start
  // could not even load the page.
  await keepFiles(context);
  await context.setOffline(true);
  // some versions of Chromium are online again after a reload
  await context.route(`${process.env['MIDDLEWARE_URL']}/**`, (route) => route.abort());
  // Runs at the next loads of the page and puts a property on `navigator` itself, which hides the
  // browser's own value.
  await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { get: () => false }));
}

// In the three cases `ask` goes up to the last button and hands it over untapped. The test cuts
// the connection in between, so that the tap itself is the first thing to fail.
for (const { what, start, ask, told } of [
  {
    what: 'a plan that is ordered',
    start: {},
    ask: async (page: Page) => {
      await askFor(page, 'Простір');
      return yes(page);
    },
    told: 'Замовлення не надіслано, гроші не списано',
  },
  {
    what: 'an offered plan that is declined',
    start: { offeredPlan: 'SPACE250' },
    ask: async (page: Page) => {
      await openPlan(page, 'Простір');
      await activate(page).click();
      return drawer(page).getByRole('button', { name: 'Не цікаво' });
    },
    told: 'Проблеми з інтернет-з’єднанням',
  },
  {
    what: 'a package that is ordered',
    start: { plan: '4764', package: 'available' as const },
    // Nothing is opened here, as the button is on the home screen; the test waits for it to
    // appear.
    ask: async (page: Page) =>
      page.locator('app-diagnostics-card').getByRole('button', { name: 'Підключити за 200 грн' }),
    told: 'Замовлення не надіслано, гроші не списано',
  },
]) {
  test(`${what} without a connection leaves the figures on the screens, also after a restart`, async ({
    page,
    standIn,
    openHome,
  }) => {
    // `start` is spread last, so a case could also set another balance. The 600 is looked for
    // below.
    await openHome(await standIn.addSubscriber({ mainMoney: 600, ...start }));
    const figures = page.locator('app-counters, #available_balance');
    const bonuses = page.locator('app-home-cards').getByText('1 240');
    await expect(bonuses).toBeVisible();
    // on a busy machine the cache opens long after the answers, and a page that goes takes along what waits for it
    await page.waitForFunction(() => localStorage.getItem('isCacheFilled'));
    const before = await figures.allInnerTexts();
    // Makes sure that the figures had really loaded. Without this, empty texts before and after
    // would be equal and prove nothing.
    expect(before.join()).toMatch(/ГБ.*600/s);
    const button = await ask(page);
    await button.waitFor({ timeout: 60_000 });
    // Not earlier, because the way to the button still needs answers from the operator.
    await goOffline(page);
    await button.click();
    await expect(page.locator('rk-drawer, rk-toaster').filter({ hasText: told })).toBeVisible();
    await page.goto('/primary/main/home');
    // After this new start the operator cannot be reached, so the same figures have to come from
    // what the app has stored.
    await expect.poll(() => figures.allInnerTexts(), { timeout: 60_000 }).toEqual(before);
    await expect(bonuses).toBeVisible({ timeout: 60_000 });
    // A request that has not arrived has no entry at all, hence undefined and not 0.
    expect((await standIn.counts())[order]).toBeUndefined();
  });
}

test('a refusal is told, and nothing looks like a success', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 100 }));
  await askFor(page, 'Простір');
  // Set once the final question is open, so the refusal meets the order that the tap sends.
  await standIn.trouble({
    method: 'POST',
    path: orders,
    status: 400,
    body: { error: 'error.activation.product.not.available' },
  });
  await yes(page).click();
  await expect(page.getByRole('dialog', { name: 'Наразі недоступно' })).toBeVisible();
  // Gives a late message of success ten seconds to turn up before its absence is checked.
  await page.clock.runFor(10_000);
  await expect(done(page)).toHaveCount(0);
  await expect(drawer(page)).toHaveCount(1);
  await expectCurrent(page, 'Легко');
});

// Two ways to miss the answer: the page stays and the request breaks off after five seconds of its
// clock, or the page is loaded anew while the request is under way.
for (const [what, end] of [
  ['an answer that gets lost', (page: Page) => page.clock.runFor(5000)],
  ['a reload before the answer', (page: Page) => page.reload()],
] as const) {
  test(`after ${what} the app shows what the operator holds`, async ({ page, standIn, openHome }) => {
    const { number } = await standIn.addSubscriber({ mainMoney: 100 });
    await standIn.change({ orderSeconds: 3 });
    await openHome(await standIn.subscriber(number));
    await askFor(page, 'Простір');
    // The route must stand before the tap, and `isTaken` is awaited after it; awaited here, it
    // would wait forever.
    const isTaken = loseAnswer(page, `**${orders}`, 'TARIFF-PLAN-CHANGE', end);
    await yes(page).dblclick();
    await isTaken;
    await expect(done(page)).toHaveCount(0);
    // Waits for the change on the operator's side first, as the app can show the new plan no
    // sooner than that.
    await expect.poll(async () => (await standIn.subscriber(number)).plan).toBe('SPACE250');
    await expectCurrent(page, 'Простір');
    await expect(page.locator('app-plans')).not.toContainText(running);
    // Neither the double tap nor the lost answer may lead to a second order.
    expect((await standIn.counts())[order]).toBe(1);
  });

  test(`after ${what} nobody can accept an offered plan again`, async ({ page, standIn, openHome }) => {
    await openHome(await standIn.addSubscriber({ offeredPlan: 'SPACE250' }));
    await openPlan(page, 'Простір');
    await activate(page).click();
    // the first price, and the one that follows
    await expect(drawer(page).locator('dl').first().locator('dd')).toHaveText(['125 грн', '250 грн']);
    // All answers to an offer go to this address. Only the final consent is lost, and the earlier
    // steps get through.
    const isTaken = loseAnswer(page, `**${path}?profile=DUA`, 'AGREE_DETAIL', end);
    await drawer(page).getByRole('button', { name: 'Погоджуюся' }).click();
    await isTaken;
    await expect(details(page)).toContainText('Поточний тариф');
    // With the button gone, there is nothing left to accept the offer with a second time.
    await expect(activate(page)).toHaveCount(0);
    await expectCurrent(page, 'Простір');
    await expect(page.locator('app-plans')).not.toContainText('Тільки для вас');
  });
}

test('a contract knows no days without a package, though the operator does not say how it is paid', async ({
  page,
  standIn,
  openHome,
}) => {
  // Takes the payment scheme out of the real answer and leaves the rest as it is. The text to
  // remove includes the comma after it, so the answer stays valid JSON.
  await page.route(`**${qualification}?processType=prp-to-pop*`, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replaceAll('"paymentSchema":"POP",', '') });
  });
  await openHome(await standIn.addSubscriber());
  await openPlan(page, 'Простір');
  const daily = details(page).getByRole('radio', { name: 'На день' });
  // Shows that the locator finds the choice of days where there is one; otherwise the count of 0
  // below would say little.
  await expect(daily).toBeVisible();
  await openPlan(page, 'Контракт Вільний');
  // Waits until the details of the contract are drawn, since the choice would also be absent from
  // a page still loading.
  await expect(details(page)).toContainText('80 ГБ');
  await expect(daily).toHaveCount(0);
});

test('too little money leads to a top-up, not to an order', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 12, extraMoney: 0 }));
  await openPlan(page, 'Простір');
  await activate(page).dblclick();
  await expect(drawer(page)).toHaveCount(1);
  await drawer(page).getByRole('button', { name: 'Поповнити' }).click();
  // The plan costs 50 and 12 are there, so 38 are missing. The other balance is set to 0 to keep
  // it out of the sum.
  await expect(page.locator('app-refill input').first()).toHaveValue('38');
  expect((await standIn.counts())[order]).toBeUndefined();
});

for (const { what, button, told, answer, plan, current } of [
  {
    what: 'declined',
    button: 'Не цікаво',
    told: 'Більше не пропонуватимемо',
    answer: 'DISAGREE',
    plan: 'EASY150',
    current: 'Легко',
  },
  {
    what: 'accepted',
    button: 'Погоджуюся',
    told: 'Новий тариф уже ваш',
    answer: 'AGREE_DETAIL',
    plan: 'SPACE250',
    current: 'Простір',
  },
]) {
  test(`a plan offered to one number is ${what} once, and goes`, async ({ page, standIn, openHome }) => {
    const { number } = await standIn.addSubscriber({ offeredPlan: 'SPACE250' });
    await openHome(await standIn.subscriber(number));
    const answers: string[] = [];
    page.on('request', (request) => {
      if (!request.url().includes(`${path}?profile=DUA`)) return;
      // Takes the result out of the first item of the body, so the list shows the steps in the
      // order in which they were sent.
      const [{ responseItemResult }] = request.postDataJSON().promotionQualificationResponseItem;
      answers.push(responseItemResult);
    });
    await openPlan(page, 'Простір');
    await activate(page).dblclick();
    await drawer(page).getByRole('button', { name: button }).dblclick();
    await page.clock.runFor(4000);
    await expect(page.locator('rk-toaster, app-confirmation').getByText(told)).toBeVisible();
    await expect(details(page)).toHaveCount(0);
    await expect(page.locator('app-plans')).not.toContainText('Тільки для вас');
    // the operator is asked now and then whether he is done
    await passTime(page, () => cards(page).first().getByText(current).isVisible());
    // Three steps, each sent once in spite of the double taps; only the last differs between
    // declining and accepting.
    expect(answers).toEqual(['GO_TO_DETAIL', 'PRE_AGREE', answer]);
    expect((await standIn.subscriber(number)).plan).toBe(plan);
    // An accepted offer changes the plan through its own address, without an ordinary order.
    expect((await standIn.counts())[order]).toBeUndefined();
  });
}

test('plans that did not load can be asked for again', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber());
  const profile = 'PRODUCT-OFFERING.AVAILABLE-RATE-PLAN';
  // contracts are asked for in the same place
  await standIn.change({ settings: { migrationPrpToPopIsEnable: 'false' } });
  // The first two requests fail and later ones are answered, so the button has something to fetch.
  await standIn.trouble({ method: 'GET', path: qualification, profile, status: 500, times: 2 });
  await page.goto('/primary/main/plans');
  // Without the offers the current plan still shows, and the error stands beside it.
  await expect(cards(page)).toHaveCount(1);
  await page.locator('app-plans app-content-tech-error').getByRole('button').click();
  await expect(cards(page).filter({ hasText: 'Простір' })).toBeVisible();
});

test('home and its menu of numbers show a contract as one', async ({ page, standIn, openHome }) => {
  await openHome(
    await standIn.addSubscriber({ schema: 'POP', plan: 'CONTRACT550', role: 'PA Administrator' }),
  );
  // The key has something before `.segment`, so it is searched for by its end. The result is the
  // pair of key and value, and the value is JSON, with quotes of its own.
  const segment = () =>
    page.evaluate(() => Object.entries(localStorage).find(([key]) => key.endsWith('.segment')));
  await expect.poll(segment).toContain('"POP"');
  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await expect(panel).toContainText('Особові рахунки');
});

test('the plans do not move when the balance above them comes', async ({ page, subscriber, openHome }) => {
  await openHome(subscriber);
  // the parts of the page come one after the other
  await page.route('**/chunk-*.js', async (route) => {
    await new Promise((later) => setTimeout(later, 100));
    await route.continue();
  });
  await page.goto('/primary/main/plans');
  await expect(page.locator('app-plans #product-balance')).toBeVisible();
  const moved = await page.evaluate(() => {
    const observer = new PerformanceObserver(() => undefined);
    // `buffered` also hands over the shifts from before the observer existed, and `takeRecords`
    // fetches them at once, without waiting for the callback.
    observer.observe({ type: 'layout-shift', buffered: true });
    const shifts = observer.takeRecords() as unknown as { sources: { node: Node | null }[] }[];
    const nodes = shifts.flatMap(({ sources }) => sources.map(({ node }) => node));
    // A node that has left the page is null, and a text node is no element; both are dropped
    // before `matches` is called.
    return nodes.filter((node) => node instanceof Element && node.matches('app-plans [page]')).length;
  });
  expect(moved).toBe(0);
});
