/*
 * Browser tests check how the app finds what is wrong with a number, what it asks the subscriber
 * to do, and that the problem goes afterwards. Each test gives a subscriber of `standIn` a
 * balance, a package state or barrings, opens home, and reads the header and the card there, or
 * the page of issues behind the header. Balances and orders are then read from `standIn`, since
 * the page alone cannot show that something was paid once. Where a state changes behind the page's
 * back, the test moves the page's clock or loads again before it looks.
 */
import type { Page } from '@playwright/test';
import type { Barring, Subscriber } from '../middleware/state/subscriber.ts';
import { loseAnswers } from './lose-answers.ts';
import { expect as expectSoon, test } from './signed-in.ts';
import { amount, drawer, press, card as savedCard } from './top-up.ts';

/** The checks take seven seconds by themselves, and more on a busy machine. */
const expect = expectSoon.configure({ timeout: 60_000 });

/**
 * These paths serve to make a request fail and to find it in the counts, whose keys consist of the
 * method, the path and the profile.
 */
const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';
const packages = '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification';
const statistics = '/interaction/api/partyInteractionManagement/v1/partyInteraction';

/**
 * The package costs 200, and the app asks for 5 more than that, less the balance, rounded up to
 * whole hryvnias: 120 gives 85, 0 gives 205, and -62.4 gives 267.4 and so 268.
 */
const withoutPackage: Partial<Subscriber> = { plan: '4764', counters: [], package: 'available' };
/**
 * `{{cost}}` has to be filled in by the app: with a balance of -12.4 the issue reads 13. Sign-in
 * stays open, because the tests with a barring begin on the home page.
 */
const barring = (code: string): Barring => ({
  code,
  name: { ua: 'Номер заблоковано', en: 'The number is blocked' },
  description: { ua: 'Поповніть рахунок на {{cost}} грн.', en: 'Top up by {{cost}} UAH.' },
  isGrace: true,
  stopsSignIn: false,
  since: '2026-01-01T00:00:00.000Z',
});

const header = (page: Page) => page.locator('app-z-ez-header');
const card = (page: Page) => page.locator('app-diagnostics-card');
const toaster = (page: Page) => page.locator('rk-toaster');
/** Opens the diagnostics once the checks of the number have ended. */
async function openPage(page: Page, found: string): Promise<void> {
  await expect(header(page)).toContainText(found);
  await header(page).click();
  await expect(page.locator('app-z-ez')).toContainText('Ось що ми знайшли');
}

test('who lacks money for the package learns how much, and gets the package once it is there', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ ...withoutPackage, mainMoney: 120 });
  await openHome(await standIn.subscriber(number));
  await expect(header(page)).toContainText('Пакет послуг неактивний');
  await expect(card(page)).toContainText('на 85 грн');

  // Changed at the server only. The page learns of it after three minutes on its clock and a
  // reload, and 210 now covers the price, so the card offers the package and no longer a top-up.
  await standIn.changeSubscriber(number, { mainMoney: 210 });
  await page.clock.fastForward('03:00');
  await page.reload();
  await expect(card(page).getByRole('button')).toHaveText('Підключити за 200 грн');
  // The statistics fail from here on, as often as they are sent. The package must be activated all
  // the same, so its order may not depend on them.
  await standIn.trouble({ method: 'POST', path: statistics, status: 500, times: 99 });
  await card(page).getByRole('button').dblclick();
  await expect(toaster(page)).toContainText('підключимо пакет');
  await expect(card(page).getByRole('button')).toHaveCount(0);
  // The double click must lead to one order. The balance says the same: 210 - 200 = 10, where a
  // second payment would not have been covered.
  expect((await standIn.counts())[`POST ${packages} SERVICE-PACKAGE`]).toBe(1);
  expect(await standIn.subscriber(number)).toMatchObject({ package: 'active', mainMoney: 10 });
});

// In both cases the package is ordered and paid; they differ in whether the page gets the answer.
// The steps are the same, so a lost answer may not lead to a second payment.
for (const outcome of ['accepted', 'lost'] as const) {
  test(`the package for an add-on is paid once, also when the answer is ${outcome}`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber({ ...withoutPackage, mainMoney: 700 });
    await openHome(await standIn.subscriber(number));
    await page.goto('/primary/main/addons/details?code=NETNIGHT');
    const activate = page.locator('app-addon-details rk-sticky-wrapper').getByRole('button');
    const question = page.locator('app-confirmation');
    await activate.dblclick();
    await expect(question).toContainText('Підключити пакет для послуги «Безмежна ніч»?');
    // Set up just before the order, so that the package requests made on the way to this question
    // are still answered.
    if (outcome === 'lost') await loseAnswers(page, `**${packages}`);
    await question.getByRole('button', { name: 'Підключити' }).dblclick();
    // Asks the server and not the page, because with a lost answer only the balance proves that
    // the order went through: 700 - 200 = 500.
    await expect.poll(async () => (await standIn.subscriber(number)).mainMoney).toBe(500);
    await page.clock.runFor(4000);
    await question.getByRole('button', { name: 'ОК' }).last().click();
    await expect(question).toHaveCount(0);

    // The second attempt must go on with the add-on alone. Its question speaks of confirming, not
    // of the package, and the balance falls by 35 to 465.
    await activate.click();
    await expect(question).toContainText('Залишилося підтвердити');
    await question.getByRole('button', { name: 'ОК' }).first().click();
    await expect.poll(async () => (await standIn.subscriber(number)).mainMoney).toBe(465);
    expect((await standIn.counts())[`POST ${packages} SERVICE-PACKAGE`]).toBe(1);
  });
}

/**
 * Stops at the message that the package will take some minutes, without closing it. Both callers
 * have set a long `orderSeconds` before, so the order is still on its way when they go to another
 * page.
 */
async function orderPackageForAddon(page: Page): Promise<void> {
  await page.goto('/primary/main/addons/details?code=NETNIGHT');
  await page.locator('app-addon-details rk-sticky-wrapper').getByRole('button').click();
  const question = page.locator('app-confirmation');
  await question.getByRole('button', { name: 'Підключити' }).click();
  await expect(question).toContainText('Пакет підключиться за кілька хвилин');
}

test('home asks for no package that was ordered elsewhere and is still on its way', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ ...withoutPackage, mainMoney: 700 });
  // With 3600 seconds the order cannot finish during the test. The money is still untouched at the
  // end, so neither the balance nor an active package tells home of the order.
  await standIn.change({ hasNamelessOrders: true, orderSeconds: 3600 });
  await openHome(await standIn.subscriber(number));
  await orderPackageForAddon(page);
  // This loads the app anew, so what it knew in memory is gone, and the order has to be recognised
  // from something that outlives the page.
  await page.goto('/primary/main/home');
  await expect(header(page)).toContainText('Усе гаразд');
  await expect(card(page).getByRole('button')).toHaveCount(0);
  expect((await standIn.subscriber(number)).mainMoney).toBe(700);
});

test('a package that is on its way is no offer any more', async ({ page, standIn, openHome }) => {
  const offer = page.locator('app-offers').getByText('Пакет уже сьогодні');
  await standIn.change({ hasNamelessOrders: true, orderSeconds: 3600 });
  await openHome(await standIn.addSubscriber({ ...withoutPackage, mainMoney: 700, offers: ['PACKAGE'] }));
  await page.goto('/primary/main/offers');
  // Proves that the offer was there before the order. Otherwise the empty list at the end could
  // have another cause.
  await expect(offer).toBeVisible();
  await orderPackageForAddon(page);
  await page.goto('/primary/main/offers');
  await expect(page.locator('app-offers')).toContainText('немає нових пропозицій');
});

test('a debt is part of what the package needs, at home as among the issues', async ({
  page,
  standIn,
  openHome,
}) => {
  // The debt is added to the need: 200 + 5 + 62.4 = 267.4, rounded up to 268. The same sum has to
  // stand on the home card and among the issues, so that nobody pays 205 and is still short.
  await openHome(await standIn.addSubscriber({ ...withoutPackage, mainMoney: -62.4 }));
  await expect(card(page)).toContainText('на 268 грн');
  await openPage(page, 'Пакет послуг неактивний');
  await expect(page.locator('app-z-ez')).toContainText('268 грн');
});

test('a block that was lifted elsewhere is no longer asked for', async ({ page, standIn, openHome }) => {
  const { number } = await standIn.addSubscriber({ mainMoney: -12.4, barrings: [barring('FRBLKFIN')] });
  await openHome(await standIn.subscriber(number));
  await expect(card(page)).toContainText('13');
  await standIn.changeSubscriber(number, { mainMoney: 100, barrings: [] });
  // Leaves home inside the running app and comes back with `goBack`, not with a reload. Home
  // therefore has to check again by itself, once three minutes have passed on the clock.
  await page.getByRole('button', { name: 'Мій тариф' }).first().click();
  await expect(page.locator('app-products')).toBeVisible();
  await page.clock.fastForward('03:00');
  await page.goBack();
  await expect(card(page).getByRole('button')).toHaveCount(0);
  await expect(header(page)).not.toContainText('Знайшли');
});

test('home asks for what the package needs, and never for less before that is known', async ({
  page,
  standIn,
  openHome,
}) => {
  const path =
    '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification/self';
  // No status is given, only a delay, so the answer about the services comes late but is good.
  // This stretches the time in which home knows the barring but not yet what the package needs.
  await standIn.trouble({ method: 'GET', path, profile: 'SERVICES', delay: 2500 });
  // Has to be registered before `openHome`, since it runs ahead of the app's own scripts. It
  // collects each text that the card has had, and so catches a wrong sum that stands there only
  // for a moment and that a later look would miss.
  await page.addInitScript(() => {
    const asked = new Set<string>();
    const card = () => document.querySelector('app-diagnostics-card')?.textContent ?? '';
    const look = () => asked.add(card().replace(/\s+/g, ' '));
    // Watches the document itself, because the app's elements do not exist yet when this runs.
    new MutationObserver(look).observe(document, { childList: true, characterData: true, subtree: true });
    Object.assign(window, { asked });
  });
  const barrings = [barring('FRBLKFIN')];
  await openHome(await standIn.addSubscriber({ ...withoutPackage, mainMoney: 0, barrings }));
  await expect(card(page)).toContainText('на 205 грн');
  const asked = await page.evaluate(() => [...(window as unknown as { asked: Set<string> }).asked].join());
  // Shows that the recording has worked; with an empty record the next line would pass for
  // nothing. That line cannot trip over the right sum, as 'на 5 грн' is not contained in 'на 205
  // грн'.
  expect(asked).toContain('на 205 грн');
  expect(asked).not.toContain('на 5 грн');
});

test('who has paid for the package sees when a look is worth it, and then activates it', async ({
  page,
  standIn,
  openHome,
}) => {
  // Lets the page's time flow, so that the payment and the countdown after it move on without a
  // push from the test.
  await page.clock.resume();
  const { number } = await standIn.addSubscriber({ ...withoutPackage, mainMoney: 120, cards: [savedCard] });
  await openHome(await standIn.subscriber(number));
  // One locator follows the button through its states: top up, wait, refresh, activate. Being
  // looked up at each use, it stays valid when the card is drawn anew.
  const button = card(page).getByRole('button');
  await expect(button).toHaveText('Поповнити');
  await button.click();
  await expect(amount(page)).toHaveValue('85');
  await press(page, 'Далі').click();
  await press(page, 'ОК').click();
  await expect(drawer(page)).toHaveCount(0);
  // Accepts what is left of a wait of less than two minutes, from 01:59 down, since the exact
  // second depends on how fast the test runs. Moving the clock by two minutes therefore ends it
  // wherever it stands.
  await expect(button).toHaveText(/^Оновити за 0[01]:\d\d$/);
  await expect(button).toBeDisabled();

  await page.clock.fastForward('02:00');
  await expect(button).toHaveText('Оновити');
  await button.click();
  await expect(button).toHaveText('Підключити за 200 грн');
  await button.click();
  await expect(button).toHaveCount(0);
  // The sum asked for was enough and leaves its reserve: 120 + 85 - 200 = 5.
  expect(await standIn.subscriber(number)).toMatchObject({ package: 'active', mainMoney: 5 });
});

test('a barring that was paid for at home asks for no more money anywhere', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.clock.resume();
  // The debt of 12.4 is rounded up to 13, and this sum must already stand in the amount field when
  // the top-up opens from the card.
  const { number } = await standIn.addSubscriber({
    mainMoney: -12.4,
    barrings: [barring('BLKPAY')],
    cards: [savedCard],
  });
  await openHome(await standIn.subscriber(number));
  const button = card(page).getByRole('button');
  await button.click();
  await expect(amount(page)).toHaveValue('13');
  await press(page, 'Далі').click();
  await press(page, 'ОК').click();
  await expect(drawer(page)).toHaveCount(0);
  await expect(button).toHaveText(/^Оновити за 0[01]:\d\d$/);
  // The header still names the barring, although the money is paid. The issue must then explain
  // that the number opens by itself, and offer no button that would ask for a second payment.
  await openPage(page, 'Дзвінки призупинено');
  await expect(page.locator('app-issue')).toContainText('Номер розблокується автоматично');
  await expect(page.locator('app-issue').getByRole('button')).toHaveCount(0);
});

test('a check that begins anew comes to its end while the package can be reconnected', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber();
  const son = await standIn.addSubscriber();
  const link = { number: son.number, text: 'Син', imageUrl: '', access: 'MA' } as const;
  // Both subscribers must exist before they can be linked, so the link is added afterwards.
  await standIn.changeSubscriber(subscriber.number, { linked: [link] });
  await openHome(subscriber);
  // Runs in the page, where `Date.now()` follows the page's own clock, so the ten minutes are
  // measured by the time the app sees. The number comes in as an argument because variables of the
  // test do not exist there.
  await page.evaluate((number) => {
    const state = { validFor: Date.now() + 600_000, step: 1 };
    localStorage.setItem(`${number}.additionalPPMCardState`, JSON.stringify(state));
  }, subscriber.number);
  // The entry is written while the app is running; the reload makes it start with the entry in
  // place.
  await page.reload();
  await expect(card(page)).toContainText('Поновіть пакет достроково');
  await expect(header(page)).toContainText('Ми знайшли проблему');

  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  // Choosing the son starts the check for another number. The stored entry carries the first
  // number in its key, so the son's check must end with nothing found and not hang on the state of
  // the one before.
  await panel.getByRole('button', { name: /^Син/ }).click();
  await expect(header(page)).toContainText('Усе гаразд');
});

test('a package that was refused stays an issue', async ({ page, standIn, openHome }) => {
  const { number } = await standIn.addSubscriber({ ...withoutPackage, mainMoney: 210 });
  await openHome(await standIn.subscriber(number));
  await openPage(page, 'Пакет послуг неактивний');
  // The money goes after the page has offered the activation, so the button is still there at 3
  // hryvnias and the refusal comes from the server. The issue may not vanish just because the
  // button was pressed.
  await standIn.changeSubscriber(number, { mainMoney: 3 });
  await page.locator('app-issue').getByRole('button', { name: 'Підключити за 200 грн' }).click();
  await expect(toaster(page)).toContainText('замало грошей');
  await expect(page.locator('app-issue')).toHaveCount(1);
});

test('a block for want of money names the sum, and goes once it is paid', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ mainMoney: -12.4, barrings: [barring('FRBLKFIN')] });
  await openHome(await standIn.subscriber(number));
  await expect(card(page)).toContainText('13');
  await openPage(page, 'Дзвінки призупинено');
  await page.getByRole('button', { name: 'Блокування' }).click();
  await expect(page.locator('app-issue')).toContainText(['Поповніть рахунок на 13 грн.']);

  // This is the balance after paying exactly what was asked: -12.4 + 13 = 0.6.
  await standIn.changeSubscriber(number, { mainMoney: 0.6 });
  await page.clock.fastForward('03:00');
  await page.goto('/primary/main/home');
  await page.clock.runFor(10_000);
  // The new balance has to be on the page first. Before that, a card that is still empty would
  // also contain no 13.
  await expect(page.locator('#available_balance')).toHaveText('0.60');
  await expect(card(page)).not.toContainText('13');
});

// Both cases press the same button twice and must place one order. They part in what the
// subscriber is told and in whether the button and the barring remain.
for (const [outcome, isFailing] of [
  ['lifts the block', false],
  ['says so when the block stays', true],
] as const) {
  test(`one tap unblocks a number that was not used: it ${outcome}`, async ({ page, standIn, openHome }) => {
    const { number } = await standIn.addSubscriber({ barrings: [barring('FRPGRACE')] });
    // Names the barring's code as an order that fails, so the request is taken and counted, but
    // the block stays.
    if (isFailing) await standIn.change({ failingOrders: ['FRPGRACE'] });
    await openHome(await standIn.subscriber(number));
    await openPage(page, 'Ми знайшли проблему');
    const button = page.locator('app-z-ez').getByRole('button', { name: 'Розблокувати номер' });
    await button.dblclick();
    if (isFailing) await expect(page.locator('app-confirmation')).toContainText('Не вдалося розблокувати');
    else await expect(toaster(page)).toContainText('Розблоковуємо номер');
    // The button has to stay after a failure, so that another try is possible, and go after a
    // success. The same choice is then checked at the server, where one barring or none is left.
    await expect(button).toHaveCount(isFailing ? 1 : 0);
    expect((await standIn.counts())[`POST ${orders} CHANGE-BARRING-SERVICE`]).toBe(1);
    expect((await standIn.subscriber(number)).barrings).toHaveLength(isFailing ? 1 : 0);
  });
}

test('a healthy number shows whose it is, and its issues page leads home', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ name: 'Оленка' }));
  await expect(header(page)).toContainText('Мій номер');
  await expect(page.locator('app-home .content.issue')).toHaveCount(0);
  // Goes to the page of issues by its address, past the header. With nothing to show there, the
  // app has to lead on to home and not leave an empty page.
  await page.goto('/primary/main/z-ez');
  await expect(page.locator('app-home')).toBeVisible();
});
