import type { Page } from '@playwright/test';
import { passTime } from './pass-time.ts';
import { providePhone, tapPush } from './phone.ts';
import { expect, signIn, test } from './signed-in.ts';
import { amount, card, press } from './top-up.ts';

/**
 * A locator looks for its element anew at each use, so this one may be built before the page is
 * there and still holds after the page was left and opened again.
 */
const products = (page: Page) => page.locator('app-products');
const tab = (page: Page, name: string) => products(page).getByRole('tab', { name });
const plan = (page: Page) => page.locator('app-tariff app-plan-details-card');

/**
 * Needs the navigation panel on screen, and returns after the click without waiting for content.
 * The caller has to wait for what it wants to read.
 */
async function openProducts(page: Page): Promise<void> {
  await page.locator('app-navigation-panel').getByRole('button', { name: 'Мій тариф' }).click();
}

/** Goes back home, and waits until the page is gone. */
async function leave(page: Page): Promise<void> {
  await page.goBack();
  // Without this wait, a following openProducts could meet the old page and take its content for
  // newly loaded content.
  await expect(products(page)).toHaveCount(0);
}

test('who leaves before the plan has come causes no crash', async ({ page, standIn, openHome }) => {
  const crashes: string[] = [];
  // Listens before the app is opened, so that errors logged during the start count too. Messages
  // of other types are passed over.
  page.on('console', (message) => message.type() === 'error' && crashes.push(message.text()));
  const me = await standIn.addSubscriber();
  const path = '/product/api/product';
  // Twenty seconds are far longer than opening and leaving the page takes, so the page is gone
  // while the plan is still awaited.
  await standIn.trouble({ method: 'GET', path, profile: 'PRODUCT-INVENTORY.RATE-PLAN', delay: 20_000 });
  await openHome(me);
  await openProducts(page);
  await expect(tab(page, 'Мій тариф')).toBeVisible();
  await leave(page);
  await expect(page.locator('#available_balance')).toHaveText('184.50');
  expect(crashes).toEqual([]);
});

test('my tariff: the plan, what it costs and what goes well with it; a second look asks for nothing', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber());
  await expect(page.locator('#available_balance')).toHaveText('184.50');
  await openProducts(page);
  // A list of texts checks the number of tabs and their order as well, so an added or moved tab
  // fails here.
  await expect(products(page).getByRole('tab')).toHaveText([
    'Мій тариф',
    'Мої послуги',
    'Витрати',
    'Залишки',
  ]);
  await expect(plan(page)).toContainText('Легко');
  await expect(plan(page)).toContainText(/Вартість на 4 тижні\s*150 грн/);
  const boost = page.locator('app-tariff-boost');
  await expect(boost).toContainText('Прокачайте свій тариф');
  await expect(boost.getByRole('button').first()).toBeVisible();
  await tab(page, 'Мої послуги').click();
  await expect(page.locator('app-add-ons')).toContainText('Мої послуги');
  await tab(page, 'Залишки').click();
  await expect(page.locator('app-allowances-item').first()).toBeVisible();

  const calls: string[] = [];
  page.on('request', (request) => {
    // Without MIDDLEWARE_URL the prefix is empty and every request is counted, whatever its
    // address.
    if (request.url().startsWith(process.env['MIDDLEWARE_URL'] ?? '')) calls.push(request.url());
  });
  // a busy machine takes its time to open the cache
  await expect(async () => {
    // The block is tried again as a whole until it passes, so each attempt has to begin by leaving
    // the page.
    await leave(page);
    // Emptied in place because the listener keeps pushing to this same array. Calls made before
    // this visit, or in a failed attempt, must not count.
    calls.length = 0;
    await openProducts(page);
    await expect(plan(page)).toContainText('Легко');
    await tab(page, 'Мої послуги').click();
    // Asks for any visible character, so a card that is still blank does not pass as loaded.
    await expect(page.locator('app-add-ons rk-link-card').first()).toContainText(/\S/);
    await tab(page, 'Залишки').click();
    await expect(page.locator('app-allowances-item').first()).toBeVisible();
    // Comes last, when all three tabs have shown their content. It does not wait by itself: one
    // call made on the way fails the attempt.
    expect(calls).toEqual([]);
  }).toPass();

  await tab(page, 'Мій тариф').click();
  await products(page).getByRole('button', { name: 'Змінити тариф' }).click();
  await expect(page.locator('app-plans')).toContainText('Простір');
});

test('who has ordered another plan sees that next, whatever the products showed last', async ({
  page,
  standIn,
  openHome,
}) => {
  await providePhone(page, {});
  await openHome(await standIn.addSubscriber());
  await expect(page.locator('#available_balance')).toBeVisible();
  // Follows the selection: the same locator stands for expenses after the push and for the tariff
  // after the order.
  const shownTab = products(page).getByRole('tab', { selected: true });
  await tapPush(page, 'MobAppExpenses');
  await expect(shownTab).toHaveText('Витрати');
  await tapPush(page, 'MobAppTariffsList');
  await page.locator('app-plans rk-plan-card', { hasText: 'Простір' }).click();
  await page.locator('app-plan-details').getByRole('button', { name: 'Підключити' }).click();
  const question = page.locator('app-confirmation');
  await question.locator('#submit-button').first().click();
  // The text may be in the page more than once, and an expectation on a single element fails with
  // several matches, so hidden ones are left out.
  await expect(question.getByText('Змінюємо ваш тариф').filter({ visible: true })).toBeVisible();
  await question.getByRole('button', { name: 'ОК' }).filter({ visible: true }).last().click();
  await expect(shownTab).toHaveText('Мій тариф');
  // isVisible answers at once instead of waiting, so the callback tells the state at the moment it
  // is called.
  await passTime(page, () => plan(page).getByText('Простір').isVisible());
});

test('an open tab shows the allowances and the balance of the new plan once it has come', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ mainMoney: 600 });
  await standIn.change({ orderQuestions: 2 });
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/products');
  await products(page).getByRole('button', { name: 'Змінити тариф' }).click();
  await page.locator('app-plans rk-plan-card', { hasText: 'Простір' }).click();
  await page.locator('app-plan-details').getByRole('button', { name: 'Підключити' }).click();
  const question = page.locator('app-confirmation');
  await question.locator('#submit-button').first().click();
  await expect(question.getByText('Змінюємо ваш тариф').filter({ visible: true })).toBeVisible();
  await question.getByRole('button', { name: 'ОК' }).filter({ visible: true }).last().click();
  await tab(page, 'Залишки').click();
  const allowances = page.locator('app-allowances-details');
  // The old amount is seen first. The 50 ГБ expected afterwards can then only come from a change
  // in the open tab, as nothing reloads the page in between.
  await expect(allowances).toContainText('12.4 ГБ');
  await passTime(page, () => allowances.getByText('50 ГБ').first().isVisible());
  // The subscriber began with 600, so 550.00 means that 50 have been taken.
  await expect(products(page).locator('app-page-balance')).toContainText('550.00');
});

test('a top-up stands under expenses as soon as the header counts it', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 600, cards: [card], eventsADay: 0 }));
  await page.goto('/primary/main/products');
  await tab(page, 'Витрати').click();
  const expenses = page.locator('app-expenses');
  await expect(expenses).toContainText('Поповнення 0.00 грн');
  // Without exact, a button whose name merely contains this word would match too.
  await products(page).getByRole('button', { name: 'Поповнити', exact: true }).click();
  await amount(page).fill('100');
  await press(page, 'Далі').click();
  // 600 and the 100 paid make 700.00. The expenses tab stays open throughout, so the sum below has
  // to change without a new visit.
  await expect(products(page).locator('app-page-balance')).toContainText('700.00');
  await expect(expenses).toContainText('Поповнення 100.00 грн');
});

test('a package that has run out is had back on the spot', async ({ page, standIn, openHome }) => {
  const { number } = await standIn.addSubscriber({ plan: '4764', mainMoney: 260, counters: [] });
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/products');
  // The double click checks that the package is paid once: 260 less 200 leaves 60, while a second
  // payment would take another 200.
  await page
    .locator('app-tariff rk-dashboard-card')
    .getByRole('button', { name: 'Підключити за 200 грн' })
    .dblclick();
  await expect.poll(async () => (await standIn.subscriber(number)).package).toBe('active');
  await expect(plan(page).getByRole('radio').first()).toBeChecked();
  expect((await standIn.subscriber(number)).mainMoney).toBe(60);
});

test('who cannot pay for the package reads how much is missing', async ({ page, standIn, openHome }) => {
  // With 12 on the balance, 200 and 5 less 12 leave the 193 that are expected.
  await openHome(await standIn.addSubscriber({ plan: '4764', mainMoney: 12, counters: [] }));
  await page.goto('/primary/main/products');
  // 200 for the package, 5 in reserve
  await expect(page.locator('app-tariff rk-dashboard-card')).toContainText('193');
});

test('minutes abroad lead from home to where they can be used', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber());
  await page.locator('app-counters').getByText('Доступно за кордон').scrollIntoViewIfNeeded();
  await page
    .locator('app-counters-details', { hasText: 'Доступно за кордон' })
    .getByRole('button')
    .first()
    .click();
  const allowances = page.locator('app-allowances-details');
  await expect(allowances.getByRole('button', { name: 'Доступно за кордон' })).toHaveAttribute(
    'aria-pressed',
    'true',
  );
  // Exactly one heading may be left, which shows that the choice made on home also filters the
  // allowances here.
  await expect(allowances.locator('h2')).toHaveText(['Хвилини']);
  await allowances.getByRole('button', { name: 'Де діє пакет' }).click();
  await expect(page.getByRole('dialog')).toContainText('Польща');
  await page.getByRole('dialog').getByRole('button', { name: 'ОК' }).click();
});

test('a link leads to what is left in roaming, in Kyiv time', async ({ page, standIn }) => {
  await signIn(page, standIn, await standIn.addSubscriber({ plan: 'SPACE250' }));
  // localStorage belongs to an origin, so this has to follow signIn, and it has to precede the
  // loading of home that is to lead on to the stored path. The value is stored as JSON, with its
  // quotes.
  await page.evaluate(() => localStorage.setItem('redirectUrl', JSON.stringify('/allowances-roam')));
  await page.goto('/primary/main/home');
  const allowances = page.locator('app-allowances-details');
  await expect(allowances).toContainText('Інтернет у роумінгу');
  await expect(allowances).toContainText('Час указано за Києвом');
});

const qualification =
  '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification/self';
const buckets = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket';

// Each row becomes one test. Path and profile together pick out the request that fails, and
// content is a text that shows the tab has loaded in the end.
for (const { name, path, profile, content } of [
  {
    name: 'Мій тариф',
    path: '/product/api/product',
    profile: 'PRODUCT-INVENTORY.RATE-PLAN',
    content: 'Легко',
  },
  { name: 'Мої послуги', path: qualification, profile: 'SERVICES', content: 'Пропущені дзвінки' },
  { name: 'Залишки', path: buckets, profile: 'COUNTERS-DATA', content: 'Хвилини на інші мережі' },
]) {
  test(`"${name}" that did not load says so, and is asked for again`, async ({ page, standIn }) => {
    await signIn(page, standIn, await standIn.addSubscriber());
    // Kept in a constant because unroute removes a handler only when given the same matcher that
    // route got.
    const isMeant = (url: URL) => url.pathname === path;
    await page.route(isMeant, (route) => {
      const request = route.request();
      if (request.method() !== 'GET' || request.headers()['profile'] !== profile) return route.continue();
      // The header lets a page of another origin read the answer. Without it the browser would
      // report a failed request instead of status 500.
      return route.fulfill({ status: 500, headers: { 'access-control-allow-origin': '*' } });
    });
    await page.goto('/primary/main/products');
    await tab(page, name).click();
    const failed = page.locator('rk-tabs app-content-tech-error');
    await expect(failed).toBeVisible();
    // The route has to go before the click, or the second request would fail like the first.
    await page.unroute(isMeant);
    await failed.getByRole('button').click();
    await expect(page.locator('rk-tabs')).toContainText(content);
    await expect(failed).toHaveCount(0);
  });
}

test('each tab begins at its top, however far the last one was scrolled', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber());
  await page.goto('/primary/main/products');
  const compare = page.getByRole('button', { name: 'Порівняти тарифи' });
  const last = page.locator('app-tariff').getByText('За кордоном');
  await expect(last).toBeVisible();
  await last.scrollIntoViewIfNeeded();
  // Makes sure that the scrolling did move the page. Otherwise the last check would pass without
  // proving anything.
  await expect(compare).not.toBeInViewport();
  for (const name of ['Залишки', 'Мій тариф']) await page.getByRole('tab', { name, exact: true }).click();
  // Waits until the tariff is drawn down to this text again, so that the position is judged on a
  // page long enough to be scrolled.
  await expect(last).toBeVisible();
  await expect(compare).toBeInViewport();
});

test('who has nothing reads so', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ counters: [], addons: [] }));
  await page.goto('/primary/main/products');
  await tab(page, 'Мої послуги').click();
  await expect(page.locator('app-add-ons')).toContainText('Активних послуг поки немає');
  await tab(page, 'Залишки').click();
  await expect(page.locator('app-allowances-details rk-empty-page')).toBeVisible();
});

test('a contract is a contract on home, in its menu and among the products', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ schema: 'POP', plan: 'CONTRACT550', creditLimit: 300 }));
  await expect(page.locator('#available_balance')).toBeVisible();
  // a contract has no additional money
  await expect(page.locator('app-balance')).not.toContainText('Дод. рах.');
  await page.locator('app-navigation-panel').getByRole('button', { name: 'Мої номери' }).click();
  await expect(page.locator('app-navigation-panel')).toContainText('Особові рахунки');
  await page.goto('/primary/main/products');
  await expect(plan(page)).toContainText(/550 грн/);
  // only a prepaid plan knows days without its package
  await expect(plan(page).locator('rk-segment')).toHaveCount(0);
});
