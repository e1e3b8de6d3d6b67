import { randomInt } from 'node:crypto';
import type { Locator, Page, Route } from '@playwright/test';
import { expectToHear, passTime } from './pass-time.ts';
import { expect, test } from './signed-in.ts';

/**
 * Connecting and disconnecting the second card share this address; the profile tells them apart.
 */
const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';
const exchange = {
  method: 'POST',
  path: '/order/tmf-api/productOrderingManagement/v4/productOrder/autoSubmit',
} as const;
const codes = { method: 'POST', path: '/otp/api/one-time-password' } as const;
const countOf = ({ method, path }: typeof exchange | typeof codes) => `${method} ${path}`;

/** The twelve digits of a card that nobody has. */
const newCard = () => String(randomInt(1e11, 2e11));

const submit = (page: Page) => page.locator('app-addon-details rk-sticky-wrapper rk-button button').first();
const stepper = (page: Page) => page.locator('app-sim-serial-stepper');
/** The step on view. The last one may still be sliding out behind it. */
const step = (page: Page) => stepper(page).locator('app-sim-serial-step').first();
/**
 * Searches the step on view alone, as the one sliding out may have a button of the same name.
 */
const press = (page: Page, name: string) => step(page).getByRole('button', { name, exact: true });
const serial = (page: Page) => step(page).getByLabel('Серійний номер SIM-карти');
const code = (page: Page) => step(page).getByLabel('Введіть код');

/**
 * Needs the page of the add-on to be open and its button enabled. It ends with the tap and does
 * not wait for the next step, which differs from test to test.
 */
async function enterCard(page: Page, card: string): Promise<void> {
  await submit(page).click();
  await serial(page).pressSequentially(card);
  // Tapped twice on purpose, so whichever test comes this way also meets a hasty hand.
  await press(page, 'Далі').dblclick();
}

/**
 * Returns the locator of the offer, so that a test can check later that it has gone from the list.
 */
async function openSecondSim(page: Page): Promise<Locator> {
  await page.goto('/primary/main/addons');
  await page.getByRole('button', { name: 'SIM-карта', exact: true }).click();
  const offered = page.locator('app-addons rk-link-card').filter({ hasText: 'SIM для другого пристрою' });
  await offered.click();
  return offered;
}

// Sets the page's timers running by themselves; the tests below jump ahead only where a wait would
// be long.
test.beforeEach(({ page }) => page.clock.resume());

test('a new card takes over the number, once, however hastily it is tapped', async ({
  page,
  standIn,
  openHome,
}) => {
  // Twelve digits that begin with 1: randomInt draws from 100000000000 up to, but not including,
  // 200000000000.
  const card = newCard();
  const subscriber = await standIn.addSubscriber();
  const { number } = subscriber;
  await openHome(subscriber);
  await page.goto('/primary/main/addons/details?code=PRPWCHGSIM');
  await submit(page).dblclick();

  // the camera can be closed without a scan
  const camera = page.locator('app-barcode-scanner');
  // Listens before the tap, as the file chooser may open along with the camera.
  const choice = page.waitForEvent('filechooser');
  await press(page, 'Сканувати камерою').click();
  await choice;
  await camera.getByRole('button').first().click();
  await expect(camera).toHaveCount(0);

  // Eleven digits keep the button disabled; the twelfth enables it.
  await serial(page).pressSequentially(card.slice(0, 11));
  await expect(press(page, 'Далі')).toBeDisabled();
  await serial(page).pressSequentially(card.slice(11));
  await press(page, 'Далі').dblclick();
  await expect(code(page)).toBeVisible();
  // The double tap above has asked for one code, not two.
  expect((await standIn.counts())[countOf(codes)]).toBe(1);

  // A delay without an error: the exchange is carried out, but its answer takes 1.5 seconds, which
  // leaves room for a second order if the page would send one.
  await standIn.trouble({ ...exchange, delay: 1500 });
  await code(page).pressSequentially(await standIn.code(number));
  await expect(stepper(page)).toContainText('Вставте нову SIM-карту й перезавантажте телефон');
  expect((await standIn.counts())[countOf(exchange)]).toBe(1);
  expect((await standIn.subscriber(number)).iccid).toBe(`893800${card}`);
  await press(page, 'Зрозуміло').click();
  await expect(stepper(page)).toHaveCount(0);
});

test('three wrong codes end the exchange, and the old card stays', async ({ page, standIn, openHome }) => {
  const subscriber = await standIn.addSubscriber();
  await openHome(subscriber);
  await page.goto('/primary/main/addons/details?code=PRPWCHGSIM');
  await enterCard(page, newCard());
  await expect(code(page)).toBeVisible();
  const sent = await standIn.code(subscriber.number);
  // Raises the first digit by one, and 9 becomes 0, so "9123" turns into "0123". The result
  // differs from the code that was sent, whatever that was.
  const wrong = sent.replace(/^./, (digit) => String((Number(digit) + 1) % 10));
  // Of three tries, the first leaves 2 and the second leaves 1; the third, after the loop, ends
  // the exchange.
  for (const left of [2, 1]) {
    await code(page).pressSequentially(wrong);
    await expect(page.locator('rk-toaster').last()).toContainText(`Залишилося спроб: ${left}`);
    // pressSequentially adds to what is in the field, so the app must have emptied it before the
    // next code is typed.
    await expect(code(page)).toHaveValue('');
  }
  await code(page).pressSequentially(wrong);
  await expect(stepper(page)).toContainText('спробуйте ще раз за 60 хв');
  expect((await standIn.subscriber(subscriber.number)).iccid).toBe(subscriber.iccid);
});

test('who asked for too many codes learns how long to wait', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber());
  await page.goto('/primary/main/addons/details?code=PRPWCHGSIM');
  // The wait is given in seconds: 600 are told as 10 minutes.
  const params = { mandatoryDiff: 600, generationDiff: 0 };
  await standIn.trouble({ ...codes, status: 403, body: { params } });
  const card = newCard();
  await enterCard(page, card);
  await expect(stepper(page)).toContainText('Спробуйте ще раз за 10 хв');
  // The field shows the digits in groups of four, "123456789012" as "1234 5678 9012". The
  // lookahead asks for one more character, so no space follows the last group.
  await expect(serial(page)).toHaveValue(card.replace(/(.{4})(?=.)/g, '$1 '));
  await expect(press(page, 'Далі')).toBeDisabled();
});

test('a code that could not be sent costs nobody the twelve digits', async ({ page, standIn, openHome }) => {
  const subscriber = await standIn.addSubscriber();
  await openHome(subscriber);
  await page.goto('/primary/main/addons/details?code=PRPWCHGSIM');
  await standIn.trouble({ ...codes, status: 500 });
  const card = newCard();
  await enterCard(page, card);
  await expect(stepper(page)).toContainText('Не вдалося надіслати код');
  await expect(serial(page)).toHaveValue(card.replace(/(.{4})(?=.)/g, '$1 '));
  // The failure met one call only, so the same digits can be sent again without being typed anew.
  await press(page, 'Далі').click();
  await expect(code(page)).toBeVisible();
});

test('an exchange whose answer is lost is told as unknown, and not ordered again', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber();
  await openHome(subscriber);
  await page.goto('/primary/main/addons/details?code=PRPWCHGSIM');
  await enterCard(page, newCard());
  await expect(code(page)).toBeVisible();
  await standIn.trouble({ ...exchange, isSilent: true });
  await code(page).pressSequentially(await standIn.code(subscriber.number));
  await expect.poll(async () => (await standIn.counts())[countOf(exchange)]).toBe(1);
  await passTime(page, () => stepper(page).getByText('Ще не знаємо, чи все вийшло').isVisible());
  await expect(stepper(page).locator('img[src*="warning"]')).toBeVisible();
  // Neither the silence nor the time that passed has made the page send the order again.
  expect((await standIn.counts())[countOf(exchange)]).toBe(1);
});

test('a reload in the middle orders nothing twice', async ({ page, standIn, openHome }) => {
  const card = newCard();
  const subscriber = await standIn.addSubscriber();
  await openHome(subscriber);
  await page.goto('/primary/main/addons/details?code=PRPWCHGSIM');
  await enterCard(page, card);
  await expect(code(page)).toBeVisible();
  // the operator gets to it when the app is there again, however long that takes
  const isSent = new Promise<Route>((send) => void page.route(`**${exchange.path}`, send));
  await code(page).pressSequentially(await standIn.code(subscriber.number));
  // The handler neither continues nor answers the request, so the order stays in the test's hands
  // while the page is reloaded.
  const order = await isSent;
  await page.reload();
  await expect(submit(page)).toBeEnabled();
  await expect(stepper(page)).toHaveCount(0);
  await page.unroute(`**${exchange.path}`);
  // The test sends the held order itself, after the page that made it has gone. The operator
  // carries it out, and the newly started app has to find that out.
  await order.fetch();
  expect((await standIn.subscriber(subscriber.number)).iccid).toBe(`893800${card}`);
  await expectToHear(page, 'Готово: заміна SIM-карти');

  // the card is taken by now
  await enterCard(page, card);
  await expect(code(page)).toBeVisible();
  await code(page).pressSequentially(await standIn.code(subscriber.number));
  // The app remembers the order that was just carried out and asks before it repeats it; the
  // operator then refuses the card that is in use.
  await expect(page.getByRole('dialog').last()).toContainText('Це вже виконано. Повторити?');
  await page.getByRole('button', { name: 'Замовити ще раз' }).click();
  await expect(stepper(page)).toContainText('Серійний номер SIM-карти введено неправильно');
});

test.describe('a number of a contract', () => {
  const office = { schema: 'POP' } as const;

  // The title of the test decides the data: with "without" in it the owner has no e-mail address,
  // otherwise one made from the journey's name. Renaming a test can therefore change what it
  // checks.
  test.beforeEach(async ({ page, standIn, openHome, journey }, { title }) => {
    const { number } = await standIn.addSubscriber(office);
    // The owner's account lists the other number, so the owner signs in while the card is
    // exchanged for that number.
    const owner = await standIn.addSubscriber({
      ...office,
      email: title.includes('without') ? '' : `${journey}@office.example`,
      accounts: [{ id: '300000000099', numbers: [number] }],
    });
    await standIn.change({ settings: { simChangeB2Bmk: owner.category.key } });
    await openHome(owner);
    // Done after openHome, which has written the owner as the session. The page load that follows
    // starts the app with the other number as the active one.
    await page.evaluate(
      (entries) => {
        for (const [key, value] of Object.entries(entries)) localStorage.setItem(key, JSON.stringify(value));
      },
      { session: number, accessType: 'PA', accountNumber: '300000000099' },
    );
    await page.goto('/primary/main/addons/details?code=POPWSMRPL');
  });

  // The number is created in beforeEach, out of the tests' reach, so they read it back from where
  // the app keeps it.
  const activeNumber = (page: Page) =>
    page.evaluate(() => JSON.parse(localStorage.getItem('session') ?? '""'));

  test('gets its card with a code from an e-mail', async ({ page, standIn, journey }) => {
    const number = await activeNumber(page);
    const used = await standIn.addSubscriber({ iccid: `893800${newCard()}` });
    await enterCard(page, used.iccid.slice(-12));
    await expect(stepper(page)).toContainText('Ця SIM-карта вже використовується');
    // A call that was never made has no entry, so its count is undefined and not 0. The used card
    // was refused before any code was sent.
    expect((await standIn.counts())[countOf(codes)]).toBeUndefined();
    await press(page, 'Зрозуміло').click();

    const card = newCard();
    await enterCard(page, card);
    await expect(stepper(page)).toContainText(`${journey}@office.example`);
    await code(page).pressSequentially(await standIn.code(`${journey}@office.example`));
    await expect(stepper(page)).toContainText('Вставте нову SIM-карту');
    expect((await standIn.subscriber(number)).iccid).toBe(`893800${card}`);
  });

  test('without an address for the code gets none', async ({ page }) => {
    await expect(page.locator('app-addon-details rk-toaster')).toContainText(
      'додайте адресу електронної пошти',
    );
    await expect(submit(page)).toBeDisabled();
  });
});

test('a second device gets a card, and loses it only when the operator says so', async ({
  page,
  standIn,
  openHome,
}) => {
  const card = newCard();
  const subscriber = await standIn.addSubscriber();
  const activation = { method: 'POST', path: orders, profile: 'DDS-SYNC-ACTIVATION' } as const;
  // Differs from the activation in its profile alone, so each trouble meets one direction and
  // leaves the other working.
  const deactivation = { ...activation, profile: 'DDS-SYNC-DEACTIVATION' } as const;
  await openHome(subscriber);
  const offered = await openSecondSim(page);
  // Meets the first attempt only; the second, with the same card, goes through.
  await standIn.trouble({
    ...activation,
    status: 400,
    body: { error: 'error.ddsact.service.already.act' },
  });
  await enterCard(page, card);
  await expect(stepper(page)).toContainText('вже підключено');
  await press(page, 'Зрозуміло').click();

  await enterCard(page, card);
  await expect(stepper(page)).toContainText('Ми вже підключаємо послугу');
  // The second card is kept as the bare twelve digits, without the prefix that the main card has.
  expect((await standIn.subscriber(subscriber.number)).secondSim).toBe(card);
  // the page under the drawer goes by itself
  await expect(page.locator('app-addon-details')).toHaveCount(0);
  await expect(offered).toHaveCount(0);
  await press(page, 'Зрозуміло').click();

  // Three minutes on the page's clock, so that the page is opened again well after the order.
  await page.clock.fastForward('03:00');
  await page.goto('/primary/main/addons/details?code=PRPDDSSERV');
  const drawer = page.locator('rk-drawer');
  // The question and the error that follows it both have this button. first() is the one in the
  // question, last() the one in the drawer on top.
  const yes = drawer.getByRole('button', { name: 'ОК', exact: true });
  await standIn.trouble({ ...deactivation, status: 400 });
  await submit(page).click();
  await yes.first().click();
  await expect(drawer.last()).toContainText('Сталася помилка');
  await yes.last().click();
  await expect(drawer).toHaveCount(0);
  // The refused order has left the card in place, which is why the same steps can be repeated
  // below.
  expect((await standIn.subscriber(subscriber.number)).secondSim).toBe(card);

  await submit(page).click();
  await yes.first().click();
  await expect(drawer).toContainText('Ми вже відключаємо послугу');
  expect((await standIn.subscriber(subscriber.number)).secondSim).toBeUndefined();
});

test('who has left the page of the second card by himself loses no other page', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber());
  await openSecondSim(page);
  await enterCard(page, newCard());
  await expect(stepper(page)).toContainText('Ми вже підключаємо послугу');
  await press(page, 'Зрозуміло').click();
  // Leaves by hand before the page goes by itself, as it does in the test above.
  await page.locator('app-addon-details').getByRole('button', { name: 'Назад' }).click();
  await expect(page.locator('app-addon-details')).toHaveCount(0);
  // Five seconds give that automatic step time to come. If it still went back, it would take away
  // the list of add-ons, which has to remain.
  await page.clock.fastForward('00:05');
  await expect(page.locator('app-addons rk-link-card').first()).toBeVisible();
  await expect(page).toHaveURL(/\/addons$/);
});
