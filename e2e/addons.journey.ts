import type { Page } from '@playwright/test';
import { noMoney } from '../middleware/state/barrings.ts';
import { inDays } from '../middleware/state/dates.ts';
import { expectToHear } from './pass-time.ts';
import { loseAnswers } from './lose-answers.ts';
import { expect, keepFiles, test } from './signed-in.ts';
import { amount, card as bankCard, payments, press } from './top-up.ts';

const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';
const order = { method: 'POST', path: orders, profile: 'CHANGE-SERVICE' } as const;
const orderCount = `POST ${orders} CHANGE-SERVICE`;

const packages = '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification';
const packageOrder = { method: 'POST', path: packages, profile: 'SERVICE-PACKAGE' } as const;
const packageCount = `POST ${packages} SERVICE-PACKAGE`;

const card = (page: Page, name: string) => page.locator('app-addons rk-link-card').filter({ hasText: name });
const submit = (page: Page) => page.locator('app-addon-details rk-sticky-wrapper rk-button button').first();
const drawer = (page: Page) => page.locator('rk-drawer');
const answer = (page: Page, name: string) => drawer(page).getByRole('button', { name, exact: true });

test.beforeEach(({ page }) => page.clock.resume());

test('an add-on is ordered once, however hastily it is tapped, and then under way', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber({ mainMoney: 184.5 });
  await openHome(subscriber);
  await page.goto('/primary/main/addons');
  await page.getByRole('button', { name: 'Інтернет', exact: true }).click();
  await expect(card(page, 'Переадресація')).toHaveCount(0);
  await card(page, '+5 ГБ').dblclick();
  await expect(submit(page)).toHaveText('Підключити');

  await standIn.trouble({ ...order, delay: 3000 });
  await submit(page).dblclick();
  await answer(page, 'ОК').dblclick();
  await expect(drawer(page)).toContainText('Підключаємо послугу');
  expect((await standIn.counts())[orderCount]).toBe(1);
  await answer(page, 'ОК').last().click();

  await expect(page.locator('app-addon-details')).toHaveCount(0);
  await expect(card(page, '+15 ГБ')).toBeVisible();
  await expect(card(page, '+5 ГБ')).toHaveCount(0);
  expect((await standIn.subscriber(subscriber.number)).mainMoney).toBe(124.5);
});

test('a suspended add-on says why, and can be switched off, also by who hesitated', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber({
    addons: [{ code: 'NETSOCIAL', nextPayment: inDays(-1), isSuspended: true }],
  });
  await openHome(subscriber);
  await page.goto('/primary/main/addons/details?code=NETSOCIAL');
  const notice = page.locator('rk-notify-card');
  await expect(notice).toContainText('призупинено');
  for (const button of [submit(page), notice.getByRole('button', { name: 'Підключити' })]) {
    await button.click();
    await answer(page, 'Скасувати').click();
    await expect(drawer(page)).toHaveCount(0);
  }
  await submit(page).click();
  await answer(page, 'ОК').click();
  await expect(drawer(page)).toContainText('Відключаємо послугу');
  expect((await standIn.subscriber(subscriber.number)).addons).toEqual([]);
});

test('what stands in the way is said before any order', async ({ page, standIn, openHome }) => {
  const subscriber = await standIn.addSubscriber({ mainMoney: 12, addons: [{ code: 'FORWARDING' }] });
  await openHome(subscriber);
  await page.goto('/primary/main/addons/details?code=VOICEMAIL');
  await submit(page).click();
  await expect(drawer(page)).toContainText('спершу відключіть');
  await answer(page, 'ОК').click();
  await page.goto('/primary/main/addons/details?code=NET5GB');
  await submit(page).click();
  await expect(drawer(page)).toContainText('Бракує коштів');
  expect((await standIn.counts())[orderCount]).toBeUndefined();
});

test('a barred number hears what lifts the barring, and can pay it at once', async ({
  page,
  standIn,
  openHome,
}) => {
  const barrings = [{ ...noMoney, code: 'FRGRACE' }];
  await openHome(await standIn.addSubscriber({ mainMoney: -12.4, barrings }));
  await expect(page.locator('#available_balance')).toContainText('12.40');
  await page.goto('/primary/main/addons/details?code=FORWARDING');
  await submit(page).dblclick();
  await expect(drawer(page)).toContainText('Упс, номер заблоковано');
  await expect(drawer(page)).toContainText('на 13 грн');
  await expect(drawer(page)).toHaveCount(1);
  await answer(page, 'Поповнити').click();
  await expect(amount(page)).toHaveValue('13');
  expect((await standIn.counts())[orderCount]).toBeUndefined();
});

test('a plain user of a contract hears who can order', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ schema: 'POP', plan: 'CONTRACT550', role: 'User' }));
  await page.goto('/primary/main/addons/details?code=FORWARDING');
  await submit(page).dblclick();
  await expect(drawer(page)).toContainText('лише адміністратор договору');
  await answer(page, 'ОК').click();
  await expect(drawer(page)).toHaveCount(0);
  expect((await standIn.counts())[orderCount]).toBeUndefined();
});

for (const answered of ['accepted', 'lost'] as const) {
  test(`a new package before its time is ordered once, also when the answer is ${answered}`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber({ mainMoney: 400 });
    await openHome(await standIn.subscriber(number));
    await page.goto('/primary/main/products');
    await page.locator('app-tariff-boost rk-link-card').filter({ hasText: 'Новий пакет' }).click();
    await submit(page).dblclick();
    await expect(drawer(page)).toContainText('Поновити пакет зараз?');
    if (answered === 'lost') await loseAnswers(page, `**${packages}`);
    await answer(page, 'ОК').dblclick();
    await expect(drawer(page)).toContainText('підключимо пакет послуг');
    await answer(page, 'ОК').last().click();
    await expect(drawer(page)).toHaveCount(0);
    // the operator works on what he has accepted
    if (answered === 'accepted') {
      await expect(page.locator('app-addon-details')).toContainText('Підключається');
      await expect(submit(page)).toHaveCount(0);
    }
    expect((await standIn.counts())[packageCount]).toBe(1);
    expect((await standIn.subscriber(number)).mainMoney).toBe(250);
  });
}

test('who comes to a new package by a link reads how much is missing for it', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ mainMoney: 40.5 });
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/addons/details?code=PPMRCNNCTN');
  await submit(page).click();
  await expect(drawer(page)).toContainText('на 110 грн');
  await answer(page, 'Поповнити').click();
  await expect(amount(page)).toHaveValue('110');
  expect((await standIn.counts())[packageCount]).toBeUndefined();
});

for (const { lost, path } of [
  { lost: 'the answer', path: payments },
  { lost: 'the status', path: `${payments}/*` },
]) {
  test(`a new package is ordered with the money paid for it, also when ${lost} of the payment is lost`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber({ mainMoney: 40.5, cards: [bankCard] });
    await openHome(await standIn.subscriber(number));
    await page.goto('/primary/main/addons/details?code=PPMRCNNCTN');
    await submit(page).click();
    await loseAnswers(page, `**${path}`, { times: 1 });
    await answer(page, 'Поповнити').click();
    await expect(amount(page)).toHaveValue('110');
    await press(page, 'Далі').click();
    await expect(drawer(page)).toContainText('Поновлюємо ваш пакет');
    await press(page, 'ОК').click();
    await expect(drawer(page).last()).toContainText('підключимо пакет послуг');
    expect((await standIn.counts())[packageCount]).toBe(1);
    expect((await standIn.subscriber(number)).mainMoney).toBe(0.5);
  });
}

for (const { reply, money } of [
  { reply: 'Підключити', money: 250 },
  { reply: 'Не зараз', money: 400 },
]) {
  test(`a new package that was refused is offered again two minutes later: "${reply}"`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber({ mainMoney: 400 });
    await openHome(await standIn.subscriber(number));
    await page.goto('/primary/main/addons/details?code=PPMRCNNCTN');
    await standIn.trouble({ ...packageOrder, status: 400 });
    await submit(page).click();
    await expect(drawer(page)).toContainText('150 грн');
    await answer(page, 'ОК').click();

    const offer = page.locator('app-tariff-boost rk-dashboard-card');
    await expect(offer).toContainText('не вдалося поновити пакет');
    await expect(offer.getByRole('button')).toHaveText(/Оновити за 01:/);
    await expect(offer.getByRole('button')).toBeDisabled();
    await expect(drawer(page)).toHaveCount(0);
    await page.clock.fastForward('01:00');
    await page.reload();
    await expect(offer.getByRole('button')).toHaveText(/Оновити за 00:/);
    await page.clock.fastForward('01:00');
    await offer.getByRole('button', { name: 'Оновити', exact: true }).click();
    await offer.getByRole('button', { name: reply }).click();
    await expect(offer).toHaveCount(0);
    await expect.poll(async () => (await standIn.subscriber(number)).mainMoney).toBe(money);
    if (money < 400) await expect(drawer(page)).toContainText('підключимо пакет послуг');
    expect((await standIn.counts())[packageCount]).toBe(money < 400 ? 2 : 1);
  });
}

test('while the add-on that this one needs is on its way, the page says when to look again', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.route('**/productOfferingQualification/self*', async (route) => {
    const response = await route.fetch();
    const text = await response.text();
    const catalogue = text.includes('NETNIGHT') ? JSON.parse(text) : null;
    for (const { product } of catalogue?.productOfferingQualificationItem ?? []) {
      if (product.id === 'NETNIGHT') product.inclusions = [{ id: 'NET5GB', name: '+5 ГБ' }];
    }
    await route.fulfill(catalogue ? { response, json: catalogue } : { response });
  });
  // the operator takes his time
  await standIn.change({ orderQuestions: 99, orderSeconds: 3600 });
  await openHome(await standIn.addSubscriber({ mainMoney: 500 }));
  await page.goto('/primary/main/addons/details?code=NETNIGHT');
  const notice = page.locator('app-addon-details rk-notify-card');
  await notice.getByRole('button', { name: 'Детальніше' }).click();
  await submit(page).click();
  await answer(page, 'ОК').click();
  await expect(drawer(page)).toContainText('Підключаємо послугу');
  await answer(page, 'ОК').last().click();

  const again = notice.getByRole('button');
  await expect(notice).toContainText('«+5 ГБ» запрацює за кілька хвилин');
  await expect(again).toHaveText(/^Оновити за 0[12]:\d\d$/);
  await expect(again).toBeDisabled();
  await page.clock.fastForward('02:00');
  await expect(again).toHaveText('Оновити');
  await again.click();
  await expect(again).toHaveText(/^Оновити за 0[12]:\d\d$/);
  // the answer to that look may still be on its way
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});

test('a new package that was refused, and ordered by another road, is not offered again', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ mainMoney: 400 });
  await openHome(await standIn.subscriber(number));
  const order = async () => {
    await page.goto('/primary/main/addons/details?code=PPMRCNNCTN');
    await submit(page).click();
    await answer(page, 'ОК').click();
  };
  await standIn.trouble({ ...packageOrder, status: 400 });
  await order();
  const offer = page.locator('app-tariff-boost rk-dashboard-card');
  await expect(offer).toContainText('не вдалося поновити пакет');
  await order();
  await expect(drawer(page)).toContainText('підключимо пакет послуг');
  await page.goto('/primary/main/products');
  await expect(page.locator('app-tariff-boost')).toContainText('Новий пакет');
  await expect(offer).toHaveCount(0);
  expect((await standIn.subscriber(number)).mainMoney).toBe(250);
});

for (const { how, trouble, isOffline = false } of [
  { how: 'refused', trouble: { status: 400, body: { error: 'error.activation.product.excluded' } } },
  { how: 'not sent for want of a connection', trouble: null, isOffline: true },
  { how: 'accepted and not carried out', trouble: null },
]) {
  test(`an order that is ${how} is explained, and nothing looks done`, async ({
    page,
    context,
    standIn,
    openHome,
  }) => {
    await openHome(await standIn.addSubscriber({ mainMoney: 184.5 }));
    await page.goto('/primary/main/addons/details?code=NET5GB');
    if (trouble) await standIn.trouble({ ...order, ...trouble });
    else if (!isOffline) await standIn.change({ failingOrders: ['NET5GB'] });
    await submit(page).click();
    await expect(answer(page, 'ОК')).toBeVisible();
    if (isOffline) await keepFiles(context);
    await context.setOffline(isOffline);
    await answer(page, 'ОК').click();
    await expect(drawer(page).locator('img[src*="warning"]')).toBeVisible();
    // the question has gone
    await expect(drawer(page)).toHaveCount(1);
    await expect(drawer(page)).not.toContainText('Підключаємо послугу');
    await context.setOffline(false);
    await answer(page, 'ОК').click();
    await expect(submit(page)).toHaveText('Підключити');
    await expect(submit(page)).toBeEnabled();
  });
}

for (const { code, state, name, ordered } of [
  { code: 'NET5GB', state: 'Підключається', name: 'Підключити', ordered: 'послуга «+5 ГБ»' },
  {
    code: 'NETSOCIAL',
    state: 'Відключається',
    name: 'Відключити',
    ordered: 'відключення послуги «Соцмережі',
  },
]) {
  test(`an order that is lost on its way shows as under way until it is known that it never arrived: ${code}`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const addons = [{ code: 'NETSOCIAL', nextPayment: inDays(9) }];
    await openHome(await standIn.addSubscriber({ mainMoney: 184.5, addons }));
    await page.goto(`/primary/main/addons/details?code=${code}`);
    await standIn.trouble({ ...order, status: 504 });
    await expect(submit(page)).toHaveText(name);
    await submit(page).click();
    await answer(page, 'ОК').click();
    await expect(drawer(page).last()).toContainText('Ще не знаємо, чи все вийшло');
    await answer(page, 'ОК').last().click();
    await expect(page.locator('app-addon-details')).toContainText(state);
    await expect(submit(page).and(page.locator(':enabled'))).toHaveCount(0);
    await expectToHear(page, `Не виконано: ${ordered}`);
    await expect(submit(page)).toHaveText(name);
    await expect(submit(page)).toBeEnabled();
  });
}

test('a reload while an order is under way ends on what the operator holds', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ mainMoney: 184.5 });
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/addons/details?code=NET5GB');
  await standIn.trouble({ ...order, delay: 2000 });
  await submit(page).click();
  await answer(page, 'ОК').click();
  await expect.poll(async () => (await standIn.counts())[orderCount]).toBe(1);
  await page.reload();
  await expect.poll(async () => (await standIn.subscriber(number)).mainMoney).toBe(124.5);
  await page.clock.fastForward('03:00');
  await page.reload();
  await expect(submit(page)).toHaveText('Відключити');
  expect((await standIn.counts())[orderCount]).toBe(1);
});
