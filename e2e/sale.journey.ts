import { HOUR_MS, MINUTE_MS } from '../src/app/core/common/times.ts';
import { expect, test } from './journey.ts';
import { passTime } from './pass-time.ts';
import { pressBack } from './phone.ts';
import {
  awaitEnd,
  begin,
  button,
  chooseNumber,
  choosePlan,
  enterCard,
  orderNumber,
  pay,
  reject,
  reopen,
  submit,
} from './sale.ts';
import { amount, orderCount, press } from './top-up.ts';

test('a guest buys a prepaid number for a card from the shop: it is paid once and works', async ({
  page,
  standIn,
}) => {
  await begin(page);
  const card = await enterCard(page);
  await choosePlan(page, 'Легко');
  const number = await chooseNumber(page);
  await expect(page.locator('app-phone-config')).toContainText('150');
  await button(page, 'Далі').click();
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
  // Leaves while the number is still being made. The purchase goes on without the page, and
  // awaitEnd comes back to it from the sign-in page.
  await button(page, 'ОК').click();
  await expect(page).toHaveURL(/auth\/sign-in/);

  await awaitEnd(page, page.locator('app-greeting'));
  await expect(page.locator('app-greeting')).toContainText('Вітаємо в Tarnello');
  await button(page, 'ОК').click();
  await expect(page).toHaveURL(/auth\/sign-in/);
  await expect(button(page, 'Купити новий номер')).toBeVisible();
  const { iccid, plan } = await standIn.subscriber(number);
  // The shop's card shows only the end of the serial number: card 123456789012 belongs to iccid
  // 893800123456789012.
  expect({ iccid, plan }).toEqual({ iccid: `893800${card}`, plan: 'EASY150' });
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('who takes time to choose pays what the plan costs by then', async ({ page }) => {
  await begin(page);
  await enterCard(page);
  await choosePlan(page, 'Легко');
  // Set after the plan was chosen at 150, so the app already holds the old price and has to ask
  // again to learn the new one.
  await page.route('**/productOfferingQualification/self**', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replaceAll('"value":150', '"value":170') });
  });
  // One hour. The new price must then show in all three places: beside the chosen number, on the
  // completion page and in the amount to pay.
  await page.clock.fastForward(3_600_000);
  await chooseNumber(page);
  await expect(page.locator('app-phone-config')).toContainText('170');
  await button(page, 'Далі').click();
  await expect(page.locator('app-completion')).toContainText('170');
  await button(page, 'Поповнити').click();
  await expect(amount(page)).toHaveValue('170');
});

test('a purchase that was left at any step goes on there after a restart', async ({ page }) => {
  await begin(page);
  await enterCard(page);
  await reopen(page);
  // The steps of choosePlan are written out, because the reload has to fall between opening the
  // plan and choosing it.
  await page.locator('app-available-plans').getByText('Легко', { exact: true }).first().click();
  await expect(button(page, 'Обрати')).toBeVisible();
  // phones may reload the page while somebody reads
  await page.reload();
  await button(page, 'Обрати').click();
  await button(page, 'Підтвердити').click();
  await expect(page.locator('app-number-sale')).toBeVisible();
  await reopen(page);
  // Needs the list of numbers to be open, so it also proves that the restart led back to this step
  // and not to the plans.
  await chooseNumber(page);
  await reopen(page);
  await expect(page.locator('app-phone-config')).toContainText('Легко');
  await button(page, 'Далі').click();
  await expect(page.locator('app-completion')).toContainText('150');
  // the focus is on the title of the new step, so that screen readers read it out
  await expect(page.getByRole('heading', { name: 'Майже готово' })).toBeFocused();
  await reopen(page);
  await expect(page.locator('app-completion')).toContainText('150');
  await expect(button(page, 'Поповнити')).toBeVisible();
});

test('a second tap leads no further back, and the back key closes a question, not the page behind it', async ({
  page,
}) => {
  await begin(page);
  await enterCard(page);
  await page.locator('app-available-plans').getByText('Легко', { exact: true }).first().click();
  // The second tap of the pair may land on whatever has come up in the meantime. The confirmation
  // must still be there to be tapped next.
  await button(page, 'Обрати').dblclick();
  await button(page, 'Підтвердити').click();
  await chooseNumber(page);
  await button(page, 'Змінити тариф').click();
  await expect(page.locator('rk-drawer')).toContainText('Змінити тариф?');
  await pressBack(page);
  await expect(page.locator('rk-drawer')).toBeHidden();
  // Works only if the back key closed nothing but the question: had it left the page too, the
  // payment would not come next.
  await button(page, 'Далі').click();
  await button(page, 'Поповнити').click();
  await expect(press(page, 'Далі')).toBeVisible();
  await pressBack(page);
  await expect(page.locator('rk-drawer')).toBeHidden();
  await expect(page.locator('app-completion')).toContainText('150');
});

test('a payment that the bank still looks at is waited for, and not asked for again', async ({
  page,
  standIn,
}) => {
  await orderNumber(page, 'Легко');
  await pay(page, 'later');
  await expect(page.locator('app-completion')).toContainText('Платіж іще обробляється');
  // A countdown below ten minutes, such as 04:59. The pattern further down wants ten to nineteen
  // minutes, such as 14:59, and so proves that the wait has grown.
  await expect(button(page, /Оновити за 0\d:\d\d/)).toBeDisabled();
  await expect(button(page, 'Поповнити')).toBeHidden();
  await reopen(page);
  await expect(page.locator('app-completion')).toContainText('Платіж іще обробляється');
  // Six minutes outlast the first countdown, after which the button bears its plain name and can
  // be tapped.
  await page.clock.runFor(6 * MINUTE_MS);
  await button(page, 'Оновити').click();
  // each wait is longer than the one before
  await expect(button(page, /Оновити за 1\d:\d\d/)).toBeDisabled();
  await standIn.answerPayment('yes');
  // the app asks again without a tap
  await passTime(page, async () => !!(await standIn.counts())[submit]);
  // The number may already work by now, so either page will do; last() settles on one if both are
  // in the document.
  await expect(page.locator('app-completion, app-greeting').last()).toContainText(/Вмикаємо номер|Вітаємо/);
  const counts = await standIn.counts();
  expect([counts[orderCount], counts[submit]]).toEqual([1, 1]);
});

test('a payment that the bank refuses can be made again; the number is welcomed as soon as it works', async ({
  page,
  standIn,
}) => {
  await orderNumber(page, 'Легко');
  await pay(page, 'no');
  // A promise runs its function at once, so handOver already holds the real resolve before the
  // route is set. Until it is called, the submit hangs, and the moment between payment and order
  // lasts long enough to be looked at.
  let handOver = (): void => undefined;
  const handedOver = new Promise<void>((resolve) => (handOver = resolve));
  await page.route(/operations\/submit/, async (route) => {
    await handedOver;
    await route.fallback();
  });
  await pay(page);
  // what is paid is not asked for while the order is on its way
  await expect(button(page, 'Поповнити')).toBeHidden();
  handOver();
  await expect(page.locator('app-completion')).toContainText('Вмикаємо номер');
  // Unlike awaitEnd, this never reopens the app: the welcome has to appear on the page that is
  // already open, while its clock moves on by 30 seconds a round.
  await expect(async () => {
    await page.clock.runFor(30_000);
    await expect(page.locator('app-greeting')).toContainText('Вітаємо в Tarnello', { timeout: 500 });
  }).toPass();
  expect((await standIn.counts())[submit]).toBe(1);
});

test('a purchase is given up by a yes alone', async ({ page, standIn }) => {
  await begin(page);
  await enterCard(page);
  await choosePlan(page, 'Легко');
  await chooseNumber(page);
  // A locator is looked up anew at each use, so the same one serves both taps, before and after
  // the question.
  const close = page.locator('app-new-sale app-toolbar button').last();
  await close.click();
  await expect(page.locator('rk-drawer')).toContainText('Скасувати підключення?');
  await button(page, 'Ні').click();
  await expect(page.locator('rk-drawer')).toBeHidden();
  await expect(page.locator('app-phone-config')).toBeVisible();
  await close.click();
  await button(page, 'Так').click();
  await expect(page).toHaveURL(/auth\/sign-in/);
  await expect(button(page, 'Купити новий номер')).toBeVisible();
  // Covers both answers: one reject in all means that the no sent nothing and the yes sent it
  // once.
  expect((await standIn.counts())[reject]).toBe(1);
});

test('a number that was kept long enough is told of once, and given back', async ({ page, standIn }) => {
  await begin(page);
  await enterCard(page);
  await choosePlan(page, 'Легко');
  await chooseNumber(page);
  // Has to come before the restart, which is when the app finds that the time is over.
  await page.clock.fastForward(25 * HOUR_MS);
  await reopen(page);
  await expect(page.locator('rk-drawer')).toContainText('Час вийшов');
  await button(page, 'ОК').click();
  await expect(page).toHaveURL(/auth\/sign-in/);
  await expect(button(page, 'Купити новий номер')).toBeVisible();
  expect((await standIn.counts())[reject]).toBe(1);
  // Nothing of the purchase may stay in the browser, or a later start could tell of it again.
  const left = await page.evaluate(() =>
    Object.keys(localStorage).filter((key) => key.startsWith('newSale')),
  );
  expect(left).toEqual([]);
});
