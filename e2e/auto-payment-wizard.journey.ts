import type { Locator, Page, Request } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { HOUR_MS } from '../src/app/core/common/times.ts';
import { loseAnswers } from './lose-answers.ts';
import { pressBack, providePhone, tapPush } from './phone.ts';
import { expect, keepFiles, test } from './signed-in.ts';
import { answerProvider, card, closePage } from './top-up.ts';

const autoPayments = '/autopayment/api/v1/autopayment';
const cards = '/paymentmethod/tmf-api/paymentMethod/v4/paymentMethod';

const wizard = (page: Page) => page.locator('app-auto-payment-drawer');
const press = (page: Page, name: string) => wizard(page).getByRole('button', { name, exact: true });
const choose = (page: Page, name: string) => wizard(page).getByRole('button', { name }).click();

async function openRules(page: Page): Promise<void> {
  await page.goto('/primary/main/auto-payment');
  await expect(page.getByRole('button', { name: 'Додати автопоповнення' })).toBeVisible();
}

async function begin(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Додати автопоповнення' }).click();
}

/** Chooses a fixed amount, and goes on to the page with the days. */
async function chooseAmount(page: Page, amount: string): Promise<void> {
  await choose(page, 'Фіксована сума');
  await wizard(page).locator('rk-refill-input input').fill(amount);
  await press(page, 'Далі').click();
  await expect(wizard(page)).toContainText('Коли поповнювати?');
}

async function enterCard(page: Page, number: string): Promise<void> {
  await wizard(page).getByLabel('Номер картки').fill(number);
  await wizard(page).getByLabel('ММ/РР').fill('12/30');
  await wizard(page).getByLabel('CVV').fill('123');
  await press(page, 'Зберегти').click();
}

/** The rules in short: kind, amount and day of the month. */
function rulesOf({ autoPayments }: Subscriber): string[] {
  return autoPayments.flatMap(({ rules }) =>
    rules.map(({ amount, cycle }) =>
      [amount?.amountType, amount?.fixedValue, cycle.dayOfTheMonth].filter(Boolean).join(' '),
    ),
  );
}

test.beforeEach(async ({ page, standIn }) => {
  await page.clock.resume();
  await standIn.change({ settings: { autopaymentAppPayGpayTurnOn: 'false' } });
});

test('a fixed amount for the own number: too much is refused, and two taps make one rule', async ({
  page,
  standIn,
  openHome,
}) => {
  const mum = await standIn.addSubscriber();
  const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
  const me = await standIn.addSubscriber({ cards: [card], linked });
  await openHome(me);
  await openRules(page);
  await begin(page);
  await expect(wizard(page).locator('rk-user-picker')).toHaveCount(2);
  await press(page, 'Далі').dblclick();
  await choose(page, 'Фіксована сума');
  const amount = wizard(page).locator('rk-refill-input input');
  await amount.fill('501');
  await expect(wizard(page)).toContainText('більше за найбільшу дозволену суму');
  await expect(press(page, 'Далі')).toBeDisabled();
  await amount.fill('200');
  await press(page, 'Далі').click();
  await press(page, '15').click();
  // going back shows every choice as it was
  await press(page, 'Назад').click();
  await expect(amount).toHaveValue('200');
  await press(page, 'Далі').click();
  await expect(press(page, '15')).toHaveAttribute('aria-pressed', 'true');
  await press(page, 'Увімкнути автопоповнення').dblclick();
  await expect(wizard(page)).toContainText('Заявку прийнято');
  expect(rulesOf(await standIn.subscriber(me.number))).toEqual(['FIXED 200 15']);
  expect((await standIn.counts())[`POST ${autoPayments}`]).toBe(1);
  await press(page, 'Оновити').click();
  await expect(wizard(page)).toHaveCount(0);
  await expect(page.locator('app-auto-payment')).toContainText('200 грн');
});

test('a second quick tap orders nothing on a page that nobody has read', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ cards: [card] });
  await openHome(me);
  await openRules(page);
  await begin(page);
  await choose(page, 'Фіксована сума');
  await wizard(page).locator('rk-refill-input input').fill('100');
  const now = await page.evaluate(() => Date.now());
  await page.clock.pauseAt(now + 2000);
  await press(page, 'Далі').click();
  await page.clock.runFor(100);
  const { x, y, width, height } = (await press(page, 'Увімкнути автопоповнення').boundingBox())!;
  await page.mouse.click(x + width / 2, y + height / 2);
  await page.clock.resume();
  await press(page, '15').click();
  await press(page, 'Увімкнути автопоповнення').click();
  await expect(wizard(page)).toContainText('Заявку прийнято');
  expect(rulesOf(await standIn.subscriber(me.number))).toEqual(['FIXED 100 15']);
});

test('a top-up that a push has opened over the wizard leaves everything chosen in it', async ({
  page,
  standIn,
  openHome,
}) => {
  await providePhone(page, {});
  const me = await standIn.addSubscriber({ cards: [card] });
  await openHome(me);
  await page.locator('app-home').getByRole('button', { name: 'Автопоповнення' }).first().click();
  await begin(page);
  await choose(page, 'Фіксована сума');
  await wizard(page).locator('rk-refill-input input').fill('100');
  const reads = async () => (await standIn.counts())[`GET ${autoPayments} AUTO-PAYMENT`];
  const before = await reads();
  await tapPush(page, 'MobAppTopUp');
  const topUp = page.locator('app-refill');
  await topUp.locator('rk-refill-input input').fill('150');
  await expect.poll(reads).toBe(before + 2);
  await topUp.getByRole('button', { name: 'Далі', exact: true }).click();
  await expect(topUp).toContainText('Рахунок поповнено на 150 грн');
  await topUp.getByRole('button', { name: 'ОК', exact: true }).click();
  await expect(topUp).toHaveCount(0);
  await press(page, 'Далі').click();
  await press(page, 'Увімкнути автопоповнення').click();
  await expect(wizard(page)).toContainText('Заявку прийнято');
  expect(rulesOf(await standIn.subscriber(me.number))).toEqual(['FIXED 100 1']);
});

test('a new card is entered, confirmed and used at once, and nobody else learns of it', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber();
  const told: string[] = [];
  page.on('request', (request: Request) => {
    const isForCards = request.url().includes(cards) && request.method() === 'POST';
    told.push(request.url() + (isForCards ? '' : (request.postData() ?? '')));
  });
  page.on('console', (message) => told.push(message.text()));
  await openHome(me);
  await openRules(page);
  await begin(page);
  await choose(page, 'За тарифом');
  // the provider's form fails to load at first
  await page.route('**/provider/card-widget.js', (route) => route.abort(), { times: 1 });
  await press(page, 'Далі').click();
  await wizard(page).locator('app-content-tech-error button').click();

  // the bank refuses the first card
  await standIn.trouble({ method: 'POST', path: cards, status: 500, body: { errorKey: 'declined' } });
  await enterCard(page, '5375411122220834');
  await expect(page.locator('rk-toaster')).toContainText('Картку не збережено');
  await expect(wizard(page).getByLabel('Номер картки')).toHaveValue('');
  await enterCard(page, '4149411122225512');
  await answerProvider(page, 'yes');
  await closePage(page);
  await expect(wizard(page)).toContainText('Заявку прийнято');

  const { cards: saved, autoPayments: setups } = await standIn.subscriber(me.number);
  const confirmed = saved.filter(({ isConfirmed }) => isConfirmed);
  expect(confirmed.map(({ mask }) => mask)).toEqual(['4149 **** **** 5512']);
  expect(setups.map(({ paymentMethod }) => paymentMethod.id)).toEqual([confirmed[0].token]);
  expect(told.filter((text) => /41112222/.test(text))).toEqual([]);
});

test('an order whose answer got lost is not made twice', async ({ page, standIn, openHome }) => {
  const me = await standIn.addSubscriber({ cards: [card] });
  await openHome(me);
  await openRules(page);
  await begin(page);
  await chooseAmount(page, '100');
  // the operator accepts the order, and the phone never hears of it
  await loseAnswers(page, `**${autoPayments}`, { method: 'POST', times: 1 });
  await press(page, 'Увімкнути автопоповнення').click();
  // the app finds the new rule in the list
  await expect(wizard(page)).toContainText('Заявку прийнято');
  expect(rulesOf(await standIn.subscriber(me.number))).toEqual(['FIXED 100 1']);
});

test('without a connection the wizard stays where it is, and goes on when there is one', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  const mum = await standIn.addSubscriber();
  const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
  const me = await standIn.addSubscriber({ cards: [card], linked });
  await openHome(me);
  await openRules(page);
  await keepFiles(context);
  const tryTwice = async (tap: () => Promise<void>, next: string) => {
    await context.setOffline(true);
    await tap();
    const news = page.locator('rk-drawer', { hasText: 'Замовлення не надіслано, гроші не списано' });
    await news.getByRole('button', { name: 'ОК', exact: true }).click();
    await expect(news).toHaveCount(0);
    await context.setOffline(false);
    await tap();
    await expect(wizard(page)).toContainText(next);
  };
  await begin(page);
  await expect(wizard(page).locator('rk-user-picker')).toHaveCount(2);
  await tryTwice(() => press(page, 'Далі').click(), 'Оберіть спосіб');
  await tryTwice(() => choose(page, 'Фіксована сума'), 'Вкажіть суму');
  await wizard(page).locator('rk-refill-input input').fill('100');
  await press(page, 'Далі').click();
  await tryTwice(() => press(page, 'Увімкнути автопоповнення').click(), 'Заявку прийнято');
  expect(rulesOf(await standIn.subscriber(me.number))).toEqual(['FIXED 100 1']);
  expect((await standIn.counts())[`POST ${autoPayments}`]).toBe(1);
});

test('a small phone keeps the amount, the card and their buttons above its keyboard', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await openHome(await standIn.addSubscriber());
  await openRules(page);
  await begin(page);
  await choose(page, 'Фіксована сума');
  const stands = async (field: Locator, button: Locator) => {
    await field.click();
    // the keyboard takes the lower 300 pixels
    await page.setViewportSize({ width: 360, height: 340 });
    await expect(field).toBeInViewport({ ratio: 1 });
    await expect(button).toBeInViewport({ ratio: 1 });
    const [upper, lower] = [await field.boundingBox(), await button.boundingBox()];
    expect(upper!.y + upper!.height).toBeLessThanOrEqual(lower!.y);
  };
  const amount = wizard(page).locator('rk-refill-input input');
  await stands(amount, press(page, 'Далі'));
  await amount.pressSequentially('100');
  await press(page, 'Далі').click();
  await page.setViewportSize({ width: 360, height: 640 });
  await stands(wizard(page).getByLabel('CVV'), press(page, 'Зберегти'));
});

test('an answer that comes after the drawer was closed does not disturb the next one', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ cards: [card] });
  await openHome(me);
  await openRules(page);
  await begin(page);
  await chooseAmount(page, '100');
  await standIn.trouble({ method: 'POST', path: autoPayments, delay: 4000 });
  await press(page, 'Увімкнути автопоповнення').click();
  await expect.poll(async () => (await standIn.counts())[`POST ${autoPayments}`]).toBe(1);
  await press(page, 'Закрити').click();
  await expect(wizard(page)).toHaveCount(0);
  await begin(page);
  await expect(wizard(page)).toContainText('Оберіть спосіб');
  // the list under the drawer shows when the answer has come
  await expect(page.locator('app-auto-payment')).toContainText('100 грн');
  await expect(wizard(page)).toContainText('Оберіть спосіб');
  expect(rulesOf(await standIn.subscriber(me.number))).toEqual(['FIXED 100 1']);
});

test('a reload in the middle orders nothing', async ({ page, standIn, openHome }) => {
  const me = await standIn.addSubscriber({ cards: [card] });
  await openHome(me);
  await openRules(page);
  await begin(page);
  await chooseAmount(page, '100');
  // the back key goes one step back
  await pressBack(page);
  await expect(wizard(page).locator('rk-refill-input input')).toHaveValue('100');
  await page.reload();
  await expect(page.getByRole('button', { name: 'Додати автопоповнення' })).toBeVisible();
  await expect(wizard(page)).toHaveCount(0);
  expect((await standIn.subscriber(me.number)).autoPayments).toEqual([]);
  // after the reload, no other page has loaded the plan for the wizard
  await begin(page);
  await choose(page, 'За тарифом');
  await expect(wizard(page)).toContainText('Сума за поточним тарифом');
});

test('a postpaid number pays its bill, one rule only', async ({ page, standIn, openHome }) => {
  const me = await standIn.addSubscriber({ schema: 'POP', cards: [card] });
  await openHome(me);
  await openRules(page);
  await begin(page);
  await expect(wizard(page)).toContainText('Оплата рахунку');
  await press(page, 'Увімкнути автопоповнення').click();
  await press(page, 'Оновити').click();
  await expect(wizard(page)).toHaveCount(0);
  await begin(page);
  await expect(wizard(page)).toContainText('Більше правил додати не можна');
  await press(page, 'Завершити налаштування').click();
  await expect(page.locator('app-home')).toBeVisible();
});

test('what is checked for a second number does not leak into the products', async ({
  page,
  standIn,
  openHome,
}) => {
  const mum = await standIn.addSubscriber({ plan: 'DAY7', addons: [{ code: 'NETSOCIAL' }] });
  const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
  await openHome(await standIn.addSubscriber({ cards: [card], linked }));
  const openProducts = () =>
    page.locator('app-navigation-panel').getByRole('button', { name: 'Мій тариф' }).click();
  const plan = page.locator('app-tariff app-plan-details-card');
  await openProducts();
  await expect(plan).toContainText('Легко');
  await page.getByRole('tab', { name: 'Мої послуги' }).click();
  const addons = page.locator('app-add-ons rk-link-card');
  await expect(addons.first()).toContainText(/\S/);
  const own = await addons.allTextContents();

  // without a reload, which would hide what the wizard leaves behind for another number
  await page.goBack();
  await page.locator('app-home').getByRole('button', { name: 'Автопоповнення' }).first().click();
  await begin(page);
  await wizard(page).locator('rk-user-picker', { hasText: 'Мама' }).click();
  await press(page, 'Далі').click();
  await choose(page, 'За тарифом');
  await expect(wizard(page)).toContainText('Поповнення за тарифом');
  await press(page, 'Закрити').click();
  await page.goBack();
  await openProducts();
  await expect(plan).toContainText('Легко');
  await page.getByRole('tab', { name: 'Мої послуги' }).click();
  await expect(addons).toHaveText(own);
});

test('a package that is paid for tomorrow is topped up by hand once more', async ({
  page,
  standIn,
  openHome,
}) => {
  const packageEnd = new Date(Date.now() + 30 * HOUR_MS).toISOString();
  const me = await standIn.addSubscriber({ mainMoney: 95, packageEnd, cards: [card] });
  await openHome(me);
  await openRules(page);
  await begin(page);
  await choose(page, 'За тарифом');
  await expect(wizard(page)).toContainText('Сума за поточним тарифом');
  await press(page, 'Увімкнути автопоповнення').click();
  await expect(wizard(page)).toContainText('пакет оновлюється вже завтра');
  await press(page, 'Поповнити').click();
  await expect(page.locator('app-refill rk-refill-input input')).toHaveValue(/^[1-9]\d*$/);
  expect(rulesOf(await standIn.subscriber(me.number))).toEqual(['RATE_PLAN']);
});
