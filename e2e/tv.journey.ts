import type { Page } from '@playwright/test';
import { inDays } from '../middleware/state/dates.ts';
import { expect, test } from './signed-in.ts';
import { card as savedCard, drawer as topUp, press as pressInTopUp } from './top-up.ts';
import type { TelevisionSubscription } from '../middleware/tables/television.ts';

const subscriptions = '/subscription/api/subscriptions';
const activation = { method: 'POST', path: `${subscriptions}/activation` } as const;
const deactivation = { method: 'POST', path: `${subscriptions}/deactivation` } as const;
/**
 * Builds the key under which `standIn.counts()` keeps a request, from the same object that
 * `standIn.trouble` takes, so the two cannot drift apart.
 */
const countOf = ({ method, path }: typeof activation | typeof deactivation) => `${method} ${path}`;

const tv = (page: Page) => page.locator('app-tarnello-tv');
const details = (page: Page) => page.locator('app-tv-tariff-details');
const tariff = (page: Page, name: string) =>
  tv(page)
    .locator('app-tv-tariff')
    .filter({ has: page.getByRole('heading', { name, exact: true }) });
const activate = (page: Page, name: string) => tariff(page, name).getByRole('button', { name: 'Підключити' });
/**
 * Matches whatever drawers are open, the top-up included. An action on it needs `first()` or
 * `last()` as soon as there may be two.
 */
const drawer = (page: Page) => page.locator('rk-drawer');
const answer = (page: Page, name: string) => drawer(page).getByRole('button', { name, exact: true });

/** The free trial of the cheapest tariff is over. */
const formerly: TelevisionSubscription = { tariff: '30042', state: 'DEACTIVATED', end: inDays(-40) };
const running: TelevisionSubscription = { tariff: '30042', state: 'ACTIVE', end: inDays(12) };

test.beforeEach(async ({ page, standIn }) => {
  await page.clock.resume();
  await standIn.change({ settings: { AutopaymentSHOWAndroid: 'false' } });
});

test('a new subscriber tries a tariff for free, once, and is led to the TV app', async ({
  page,
  standIn,
  openHome,
}) => {
  // With no money at all, an activation that goes through shows that the trial asks for none.
  const { number } = await standIn.addSubscriber({ mainMoney: 0, extraMoney: 0 });
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/addons');
  await page.getByRole('button', { name: 'Кіно, книжки, музика', exact: true }).click();
  await page.locator('app-addons rk-link-card').filter({ hasText: 'Tarnello TV' }).dblclick();
  await expect(tv(page).getByRole('button', { name: 'Спробувати безкоштовно' })).toBeVisible();
  await expect(tariff(page, 'Start')).toContainText('Перші 7 днів безкоштовно');

  await activate(page, 'Start').dblclick();
  // The double tap must open one question, not two on top of each other.
  await expect(drawer(page)).toHaveCount(1);
  await expect(drawer(page)).toContainText('Спробуйте тариф «Start» безкоштовно');
  // Keeps the order under way for 1.5 seconds, so the second of the two quick taps falls while the
  // first is still unanswered. The count of 1 below shows that it ordered nothing more.
  await standIn.trouble({ ...activation, delay: 1500 });
  await answer(page, 'ОК').first().dblclick();
  await expect(drawer(page)).toContainText('Тариф «Start» підключено');
  expect((await standIn.counts())[countOf(activation)]).toBe(1);

  // Set on the context because the store opens in a new page, which a route on `page` would not
  // cover. The empty body keeps the test away from the real store.
  await page.context().route('https://play.google.com/**', (route) => route.fulfill({ body: '' }));
  // Starts to wait before the tap, or the popup could open unnoticed.
  const store = page.waitForEvent('popup');
  await answer(page, 'Встановити застосунок Tarnello TV').click();
  await (await store).waitForURL(/id=example\.tarnello\.tv/);
  await expect(drawer(page)).toHaveCount(0);
  await expect(tariff(page, 'Start')).toContainText('Активний тариф');
  await expect(tariff(page, 'Start')).toBeInViewport();
  await expect(tariff(page, 'Start')).toContainText('Безкоштовно до:');
  await expect(activate(page, 'Start')).toHaveCount(0);

  // the question names the tariff that is replaced
  await activate(page, 'Pro').click();
  await expect(drawer(page)).toContainText('Замінити підписку «START»?');
  await answer(page, 'Скасувати').click();
  await expect(drawer(page)).toHaveCount(0);
});

test('who lacks the money tops up what is missing, and the tariff follows by itself', async ({
  page,
  standIn,
  openHome,
}) => {
  // The ended subscription takes the free trial away, so Start has to be paid for and 10.5 is not
  // enough.
  const subscriber = await standIn.addSubscriber({
    mainMoney: 10.5,
    extraMoney: 0,
    cards: [savedCard],
    television: [formerly],
  });
  await openHome(subscriber);
  await page.goto('/primary/main/addons/tarnello-tv');
  await activate(page, 'Start').click();
  await expect(drawer(page)).toContainText('Бракує коштів');
  // 99 − 10.50 = 88.50 is missing. The top-up then offers whole hryvnias, rounded up to 89.
  await expect(drawer(page)).toContainText('88.50 грн');
  await answer(page, 'Поповнити рахунок').dblclick();
  await expect(topUp(page).locator('rk-refill-input input')).toHaveValue('89');
  await pressInTopUp(page, 'Далі').click();
  await expect(topUp(page)).toContainText('Рахунок поповнено на 89 грн');
  // No further tap on the tariff follows: closing the finished top-up is enough for the activation
  // to go out.
  await pressInTopUp(page, 'ОК').click();

  // the drawer of the top-up may still be sliding out behind it
  await expect(drawer(page).last()).toContainText('Тариф «Start» підключено');
  await answer(page, 'ОК').last().click();
  await expect(tariff(page, 'Start')).toContainText('Активний тариф');
  expect((await standIn.counts())[countOf(activation)]).toBe(1);
  // 10.5 + 89 − 99 = 0.5, so the tariff was paid for once, with the money that had just come.
  expect((await standIn.subscriber(subscriber.number)).mainMoney).toBe(0.5);
});

test('a top-up for another tariff does not end the running one unasked', async ({
  page,
  standIn,
  openHome,
}) => {
  // Start is running while Pro has already ended once, so Pro is not free either and choosing it
  // leads to the top-up.
  const start = {
    mainMoney: 10.5,
    extraMoney: 0,
    cards: [savedCard],
    television: [running, { ...formerly, tariff: '30094' }],
  };
  const { number } = await standIn.addSubscriber(start);
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/addons/tarnello-tv');
  await activate(page, 'Pro').click();
  await answer(page, 'Поповнити рахунок').click();
  await pressInTopUp(page, 'Далі').click();
  await pressInTopUp(page, 'ОК').click();
  await expect(drawer(page).last()).toContainText('Замінити підписку «START»?');
  // The money is there, but replacing Start needs its own consent: nothing may be ordered until
  // this question is answered.
  expect((await standIn.counts())[countOf(activation)]).toBeUndefined();
  await answer(page, 'ОК').last().click();
  await expect(drawer(page).last()).toContainText('Тариф «Pro» підключено');
});

test('a top-up that was given up orders nothing, nor does a later one', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber({
    mainMoney: 10.5,
    extraMoney: 0,
    cards: [savedCard],
    television: [{ ...formerly, state: 'SUSPENDED' }],
  });
  await openHome(subscriber);
  await page.goto('/primary/main/addons/tarnello-tv');
  await tv(page).getByRole('button', { name: 'Поповнити' }).click();
  await expect(topUp(page)).toBeVisible();
  // Leaves the top-up without paying. The wish to revive the suspended tariff must be dropped with
  // it.
  await page.keyboard.press('Escape');
  await expect(topUp(page)).toHaveCount(0);

  await tv(page).getByRole('button', { name: 'Закрити' }).click();
  await page.locator('app-home').getByRole('button', { name: 'Поповнити', exact: true }).click();
  await topUp(page).locator('rk-refill-input input').fill('200');
  await pressInTopUp(page, 'Далі').click();
  await expect(topUp(page)).toContainText('Рахунок поповнено на 200 грн');
  await pressInTopUp(page, 'ОК').click();
  // 10.5 + 200 = 210.5, more than the tariff costs. The balance is untouched by it, and the
  // missing count below shows that no order was even tried.
  await expect(page.locator('app-home')).toContainText('210.50');
  expect((await standIn.counts())[countOf(activation)]).toBeUndefined();
});

test('a tariff is switched off on its own page; a refusal changes nothing', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ television: [running] }));
  await page.goto('/primary/main/products');
  await page.getByText('Мої послуги', { exact: true }).click();
  await page.locator('app-products').getByText('Tarnello TV', { exact: true }).click();
  await tariff(page, 'Start').getByRole('button', { name: 'Детальніше' }).dblclick();
  await expect(details(page)).toContainText('Екрани водночас');
  await expect(details(page)).toContainText('Додаткові можливості');

  // A locator is looked up afresh at each use, so this one still serves for the second attempt
  // after the refusal.
  const off = details(page).getByRole('button', { name: 'Відключити' });
  // Hits the next deactivation and no more, so the first attempt is refused and the second one
  // succeeds.
  await standIn.trouble({ ...deactivation, status: 400, body: { error_description: 'Not today' } });
  await off.dblclick();
  await answer(page, 'ОК').first().click();
  await expect(drawer(page).locator('img[src*="warning"]')).toBeVisible();
  await answer(page, 'ОК').last().click();
  // Nothing may be left open after the refusal, or `first()` in the second attempt could pick a
  // stale drawer.
  await expect(drawer(page)).toHaveCount(0);

  await off.click();
  await answer(page, 'ОК').first().dblclick();
  await expect(drawer(page)).toContainText('Підписку відключено');
  await answer(page, 'ОК').last().click();
  await expect(details(page)).toHaveCount(0);
  await expect(tv(page).getByRole('button', { name: 'Обрати тариф' })).toBeVisible();
  // what is paid for is not paid for again
  await expect(activate(page, 'Start')).toBeEnabled();
  // The refused request counts as well as the successful one. The double taps must not raise the
  // number above 2.
  expect((await standIn.counts())[countOf(deactivation)]).toBe(2);
});

test('a tariff that was switched on is not offered again while the operator’s list is old', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber();
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/addons/tarnello-tv');
  await activate(page, 'Start').click();
  // From here on the list of subscriptions comes back empty, although the activation itself
  // succeeds. It is set after the page has loaded, and lasts for 99 requests so that it outlives
  // the reload as well.
  await standIn.trouble({ method: 'GET', path: subscriptions, status: 200, body: [], times: 99 });
  await answer(page, 'ОК').first().click();
  await expect(drawer(page)).toContainText('Тариф «Start» підключено');
  await answer(page, 'ОК').last().click();
  await expect(tariff(page, 'Start')).toContainText('Активний тариф');
  await page.reload();
  // After the reload the operator still reports nothing, so the app must have kept the order
  // itself.
  await expect(tariff(page, 'Start')).toContainText('Активний тариф');
  await expect(activate(page, 'Start')).toHaveCount(0);
});

for (const fate of ['is late', 'gets lost'] as const) {
  test(`the page of a tariff that was bought offers it no more, also when the answer ${fate}`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await openHome(await standIn.addSubscriber({ mainMoney: 900, extraMoney: 0, television: [formerly] }));
    const money = page.locator('#available_balance');
    // The balance has to be on show before the purchase, so that 801.00 at the end proves it was
    // brought up to date.
    await expect(money).toHaveText('900.00');
    await page.goto('/primary/main/addons/tarnello-tv');
    await tariff(page, 'Start').getByRole('button', { name: 'Детальніше' }).click();
    await details(page).getByRole('button', { name: 'Підключити' }).click();
    let end = () => {};
    const closed = new Promise<void>((resolve) => (end = resolve));
    await page.route(`**${activation.path}`, async (route) => {
      const response = await route.fetch();
      await closed;
      await (fate === 'gets lost' ? route.abort() : route.fulfill({ response }));
    });
    await answer(page, 'ОК').first().click();
    // Waits until the order has arrived; closing the drawer earlier might test a purchase that was
    // not yet sent.
    await expect.poll(async () => (await standIn.counts())[countOf(activation)]).toBe(1);
    await page.keyboard.press('Escape');
    await expect(drawer(page)).toHaveCount(0);
    // The answer comes or fails when the drawer is already closed, so the page below has to change
    // without anybody watching the order.
    end();
    await expect(details(page).getByRole('button', { name: 'Відключити' })).toBeVisible();
    await expect(details(page)).toContainText('Активний тариф');
    await details(page).getByRole('button', { name: 'Закрити' }).click();
    // 900 − 99 = 801, also when the answer was lost.
    await expect(money).toHaveText('801.00');
  });
}

test('money that has come is not asked for again: it brings the suspended tariff back', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({
    mainMoney: 10.5,
    extraMoney: 0,
    cards: [savedCard],
    television: [{ ...formerly, state: 'SUSPENDED' }],
  });
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/addons/tarnello-tv');
  // Set before the top-up, because the activation follows it unasked. That first order is refused,
  // yet the 89 just paid in stays on the account.
  await standIn.trouble({ ...activation, status: 400, body: { error_description: 'Not today' } });
  const notice = tv(page).locator('rk-notify-card');
  await notice.getByRole('button', { name: 'Поповнити' }).click();
  await pressInTopUp(page, 'Далі').click();
  await pressInTopUp(page, 'ОК').click();
  await expect(drawer(page).last().locator('img[src*="warning"]')).toBeVisible();
  await answer(page, 'ОК').last().click();

  // With 10.5 + 89 = 99.5 on the account the notice offers to switch the tariff on, where it asked
  // for a top-up before.
  await notice.getByRole('button', { name: 'Підключити' }).dblclick();
  await expect(drawer(page)).toContainText('Підключити тариф «Start» за 99 грн');
  await answer(page, 'ОК').first().dblclick();
  await expect(drawer(page)).toContainText('Тариф «Start» підключено');
  await expect(notice).toHaveCount(0);
  // 99.5 − 99 = 0.5: the refused order took nothing and the second one was charged once, in spite
  // of the double taps.
  expect((await standIn.subscriber(number)).mainMoney).toBe(0.5);
});

test('a suspended tariff that was paid for is back, also while the operator’s list is old', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({
    mainMoney: 5,
    extraMoney: 0,
    cards: [savedCard],
    television: [{ ...formerly, state: 'SUSPENDED' }],
  });
  // Makes the operator's list of TV subscriptions lag behind, so it may still say SUSPENDED after
  // the payment. It has to be in force before the app starts.
  await standIn.change({ bookLags: { tv: 90 } });
  await openHome(await standIn.subscriber(number));
  const address = '/primary/main/addons/tarnello-tv';
  await page.goto(address);
  const notice = tv(page).locator('rk-notify-card');
  await notice.getByRole('button', { name: 'Поповнити' }).click();
  await pressInTopUp(page, 'Далі').click();
  await pressInTopUp(page, 'ОК').click();
  await expect(drawer(page).last()).toContainText('Тариф «Start» підключено');
  await answer(page, 'ОК').last().click();
  // Checked first on the page as it stands and then after opening it anew, when the app reads the
  // old list again.
  for (const isReopened of [false, true]) {
    if (isReopened) await page.goto(address);
    await expect(tariff(page, 'Start')).toContainText('Активний тариф');
    await expect(notice).toHaveCount(0);
  }
  // 5 + 94 − 99 = 0: the top-up offered exactly what was missing, and it was all spent on the
  // tariff.
  expect((await standIn.subscriber(number)).mainMoney).toBe(0);
});

test('a tariff that takes the place of one just switched on runs alone', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 900 }));
  await page.goto('/primary/main/addons/tarnello-tv');
  // The first round switches Start on, the second puts Pro in its place moments later.
  for (const name of ['Start', 'Pro']) {
    await activate(page, name).click();
    await answer(page, 'ОК').first().click();
    await expect(drawer(page)).toContainText(`Тариф «${name}» підключено`);
    await answer(page, 'ОК').last().click();
    // The next round takes the first «ОК» it finds, so the drawer of this one must be gone by
    // then.
    await expect(drawer(page)).toHaveCount(0);
  }
  await page.reload();
  await expect(tariff(page, 'Pro')).toContainText('Активний тариф');
  // A button to switch Start on again means that it no longer runs beside Pro, even after the
  // reload.
  await expect(activate(page, 'Start')).toBeVisible();
});

test('when the answer is lost, the operator is asked what became of the order', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber();
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/addons/tarnello-tv');
  const loseAnswer = async (name: string, orders: number) => {
    // The order is received and counted, but gets no answer and changes no subscription. What the
    // operator holds afterwards is set by the test with `changeSubscriber`.
    await standIn.trouble({ ...activation, isSilent: true });
    await activate(page, name).click();
    await answer(page, 'ОК').first().click();
    // `orders` is the total since the start of the test, not the number made by this call, hence 1
    // for Start and 2 for Pro.
    await expect.poll(async () => (await standIn.counts())[countOf(activation)]).toBe(orders);
  };
  await loseAnswer('Start', 1);
  // Jumps over the app's wait for an answer. The operator still has no subscription at this point,
  // so the app can say neither yes nor no.
  await page.clock.fastForward('00:20');
  // the question may still be sliding out behind it
  await expect(drawer(page).last()).toContainText('Ще не знаємо, чи все вийшло');
  await answer(page, 'ОК').last().click();
  await expect(drawer(page)).toHaveCount(0);

  // it was carried out after all: the next try finds that out, and orders nothing
  await standIn.changeSubscriber(number, { television: [{ ...running, state: 'TRIAL' }] });
  await activate(page, 'Start').click();
  await answer(page, 'ОК').first().click();
  await expect(drawer(page).last()).toContainText('Тариф «Start» підключено');
  await answer(page, 'ОК').last().click();
  await expect(drawer(page)).toHaveCount(0);
  await expect(tariff(page, 'Start')).toContainText('Активний тариф');
  // Still the one order from before: the app looked at the operator's list, found Start there and
  // sent nothing.
  expect((await standIn.counts())[countOf(activation)]).toBe(1);

  await loseAnswer('Pro', 2);
  // Unlike with Start, the subscription is there before the wait runs out, so the app finds Pro by
  // itself and reports success without a second try.
  await standIn.changeSubscriber(number, { television: [{ ...running, tariff: '30094' }] });
  await page.clock.fastForward('00:20');
  await expect(drawer(page).last()).toContainText('Тариф «Pro» підключено');
  await answer(page, 'ОК').last().click();
  await expect(tariff(page, 'Pro')).toContainText('Активний тариф');
});

test('a reload in the middle of an order ends on what the operator holds', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber();
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/addons/tarnello-tv');
  await tariff(page, 'Pro').getByRole('button', { name: 'Детальніше' }).click();
  await expect(details(page)).toContainText('Tarnello TV Pro');
  await standIn.trouble({ ...activation, isSilent: true });
  await details(page).getByRole('button', { name: 'Підключити' }).click();
  await answer(page, 'ОК').first().click();
  await expect.poll(async () => (await standIn.counts())[countOf(activation)]).toBe(1);
  // The operator holds Pro before the page loads again, though the page that ordered it heard
  // nothing.
  await standIn.changeSubscriber(number, { television: [{ ...running, tariff: '30094' }] });
  await page.reload();
  // after a reload the page with all tariffs opens, and shows the one that was ordered
  await expect(tariff(page, 'Pro')).toContainText('Активний тариф');
  // The reload must look up the outcome, not send the order a second time.
  expect((await standIn.counts())[countOf(activation)]).toBe(1);
});

test('tariffs that could not be loaded can be asked for again', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ television: [running] }));
  // Both failures have to be used up before the button is tapped, so that its request for the
  // tariffs is answered properly.
  await standIn.trouble({ method: 'GET', path: '/subscription/api/offerings', status: 500, times: 2 });
  await page.goto('/primary/main/addons/tarnello-tv');
  await tv(page).locator('app-content-tech-error button').click();
  await expect(tariff(page, 'Start')).toContainText('Активний тариф');
});
