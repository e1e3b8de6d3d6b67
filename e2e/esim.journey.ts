import type { Page, Route } from '@playwright/test';
import { providePhone } from './esim-phone.ts';
import { expect, signIn, signOut, test } from './signed-in.ts';

const codes = '**/otp/api/one-time-password';
const order = '**/v4/productOrder/autoSubmit';
const lastWord = '**/e-sim-item-complete/complete';
/**
 * Matches the reading of one order: 36 letters, digits, underscores or hyphens must end the URL.
 * The address that submits an order ends in autoSubmit, only ten characters, so a route on this
 * pattern leaves it alone.
 */
const looks = /v4\/productOrder\/[\w-]{36}$/;

/**
 * Taking the last match keeps the locator unambiguous should more than one such element be in the
 * document.
 */
const eSim = (page: Page) => page.locator('app-addon-esim').last();
const press = (page: Page, name: string | RegExp) => eSim(page).getByRole('button', { name }).click();
/** A number as the app writes it, with spaces. */
const inGroups = (number: string) => `0${number}`.replace(/(...)(...)(..)(..)/, '$1 $2 $3 $4');
/** What the phone keeps for the number. */
const stored = (page: Page, key: string) =>
  page.evaluate(
    (name) => Object.entries(localStorage).find(([key]) => key.endsWith(`.${name}`))?.[1] ?? null,
    key,
  );

/** Opens the eSIM page from its add-on, in an app that has just started. */
async function openFromAddon(page: Page): Promise<void> {
  await page.goto('/primary/main/addons/details?code=PRPWAESIM');
  await page.locator('app-addon-details rk-sticky-wrapper rk-button[rk-primary] button').click();
  const warning = page.locator('rk-drawer').getByRole('button', { name: 'ОК', exact: true });
  // Either the warning or the page itself may come up. isVisible below does not wait, so one of
  // them has to be there before it is asked, and first() avoids an error when both are.
  await expect(warning.or(eSim(page)).first()).toBeVisible();
  if (await warning.isVisible()) await warning.click();
  await expect(eSim(page)).toBeVisible();
}

/** Goes on to the code, and waits until it was sent. */
async function enterAddress(page: Page): Promise<void> {
  // The wait begins before the click, or a quick answer could pass unnoticed. Any status ends it,
  // so this also works where the request is meant to fail.
  const answer = page.waitForResponse(codes);
  await eSim(page).getByLabel('Введіть e-mail').fill('olena@mail.example');
  await press(page, 'Далі');
  await answer;
}

async function enterCode(page: Page, code: string): Promise<void> {
  // Types digit by digit, as a user would. No button is pressed afterwards: the last digit is what
  // sends the code.
  await eSim(page).getByLabel('Введіть код').pressSequentially(code);
}

/** The order reaches the operator, and the app never learns it. */
async function loseAnswer(page: Page, url: string | RegExp): Promise<() => boolean> {
  let isLost = false;
  await page.route(
    url,
    async (route: Route) => {
      // The request is carried out, but its result is never handed to the page, which goes on
      // waiting. Only the first match is caught, so a repeated request later gets its answer.
      await route.fetch();
      isLost = true;
    },
    { times: 1 },
  );
  // A function is returned because the flag changes only later; a plain boolean would stay false
  // for the caller.
  return () => isLost;
}

// Lets time in the page run by itself, so that timers fire between the jumps the tests make with
// fastForward.
test.beforeEach(({ page }) => page.clock.resume());

test('a number moves from its card to the phone itself', async ({ page, standIn, openHome }) => {
  const installed = await providePhone(page, [{ success: true }]);
  const subscriber = await standIn.addSubscriber();
  const { number, iccid } = subscriber;
  await openHome(subscriber);
  await openFromAddon(page);
  const field = eSim(page).getByLabel('Введіть e-mail');
  // An address without a dot after the @ is refused, and the button stays disabled until it is
  // mended.
  await field.fill('olena@mail');
  await expect(eSim(page)).toContainText('Введіть правильну адресу');
  await expect(eSim(page).getByRole('button', { name: 'Далі' })).toBeDisabled();
  await field.fill('olena@mail.example');
  const sent = page.waitForResponse(codes);
  // The second click must not send another request; the count of 1 further down covers this as
  // well as the way back and forth.
  await eSim(page).getByRole('button', { name: 'Далі' }).dblclick();
  await sent;

  // going back to the address and on again sends no second code
  await expect(eSim(page)).toContainText(inGroups(number));
  await press(page, 'Назад');
  await expect(field).toHaveValue('olena@mail.example');
  await press(page, 'Далі');
  await expect(eSim(page).getByLabel('Введіть код')).toBeVisible();
  expect((await standIn.counts())['POST /otp/api/one-time-password']).toBe(1);

  const code = await standIn.code(number);
  await enterCode(
    page,
    code.replace(/^./, (digit) => String((Number(digit) + 1) % 10)),
  );
  await expect(page.locator('rk-toaster').last()).toContainText('SMS');
  await expect(eSim(page).getByLabel('Введіть код')).toHaveValue('');
  await enterCode(page, code);

  await expect(eSim(page)).toContainText('Резервуємо eSIM');
  // While the countdown runs, the remaining time is part of the button's name. After the jump of
  // 30 seconds the name is the bare word, which the stricter pattern below requires.
  await expect(eSim(page).getByRole('button', { name: /^Оновити: 00:/ })).toBeDisabled();
  // The number is still on the old card at this point. It moves once the order is done, which is
  // before anything is installed on the phone, as the checks after the refresh show.
  expect((await standIn.subscriber(number)).iccid).toBe(iccid);
  await page.clock.fastForward('00:30');
  await eSim(page)
    .getByRole('button', { name: /^Оновити$/ })
    .dblclick();
  await expect(eSim(page)).toContainText('Майже готово');
  // Nothing reaches the phone until the user presses the button to activate.
  expect(installed).toEqual([]);
  expect((await standIn.subscriber(number)).iccid).not.toBe(iccid);
  await press(page, 'Активувати eSIM');
  await expect(eSim(page)).toContainText(inGroups(number));
  expect(installed).toEqual([expect.stringMatching(/^LPA:1\$/)]);
  // A finished change leaves no order behind that a later visit would take up again.
  expect(await stored(page, 'eSimReserveId')).toBeNull();
  await press(page, 'ОК');
  await expect(page).toHaveURL(/\/home$/);
});

test('whenever the app ends in the middle of the change, the next one goes on with it', async ({
  page,
  standIn,
  openHome,
}) => {
  // The first installation is never answered, which leaves the app in the middle of it; the second
  // succeeds.
  const installed = await providePhone(page, ['silence', { success: true }]);
  const subscriber = await standIn.addSubscriber();
  const { number } = subscriber;
  await openHome(subscriber);

  await test.step('while a code is awaited', async () => {
    await openFromAddon(page);
    await enterAddress(page);
    await expect(eSim(page).getByLabel('Введіть код')).toBeVisible();
  });
  await test.step('before the order is known', async () => {
    await openFromAddon(page);
    await enterAddress(page);
    await expect(eSim(page).getByLabel('Введіть код')).toBeVisible();
    // The route must be in place before the code is typed, since a complete code is what places
    // the order.
    const isLost = await loseAnswer(page, order);
    await enterCode(page, await standIn.code(number));
    // Leaving earlier could cut the request off before the operator has it, and then there would
    // be no lost answer to test.
    await expect.poll(isLost).toBe(true);
    expect(await stored(page, 'eSimReserveId')).toBeNull();
  });
  await test.step('before the last word', async () => {
    await openFromAddon(page);
    await enterAddress(page);
    let isAsked = false;
    // The handler neither continues nor answers the request, so it hangs. The app then knows its
    // order but has not completed it when the next step starts it anew.
    await page.route(lastWord, () => void (isAsked = true), { times: 1 });
    await enterCode(page, await standIn.code(number));
    await expect.poll(() => isAsked).toBe(true);
  });
  await test.step('while the order is under way', async () => {
    // Nothing is pressed in this step: opening the page alone has to send the completion again,
    // and this time it gets through.
    const answer = page.waitForResponse(lastWord);
    await openFromAddon(page);
    await expect(eSim(page)).toContainText('Резервуємо eSIM');
    expect((await answer).ok()).toBe(true);
  });
  await test.step('before the installation', async () => {
    await openFromAddon(page);
    await expect(eSim(page)).toContainText('Майже готово');
  });
  await test.step('while the phone installs it', async () => {
    await openFromAddon(page);
    await press(page, 'Активувати eSIM');
    await expect(eSim(page)).toContainText('Встановлюємо eSIM');
    // There is no button to leave or to start a second installation while the phone is busy.
    await expect(eSim(page).getByRole('button')).toHaveCount(0);
  });
  await openFromAddon(page);
  await press(page, 'Активувати eSIM');
  await expect(eSim(page)).toContainText('Готово');
  // The phone was asked twice, once in silence and once with success, and both times for the same
  // eSIM. A second order in between would have brought another activation code.
  expect(new Set(installed).size).toBe(1);
  expect(installed).toHaveLength(2);

  // nothing is left to go on with
  await openFromAddon(page);
  await expect(eSim(page).getByLabel('Введіть e-mail')).toBeVisible();
});

test('whoever leaves the last step comes back to it, until the eSIM is on the phone', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber();
  await openHome(subscriber);
  await openFromAddon(page);
  await enterAddress(page);
  await expect(eSim(page)).toContainText('Ваучер eSIM надійде на: olena@mail.example');
  await enterCode(page, await standIn.code(subscriber.number));
  await expect(eSim(page)).toContainText('Резервуємо eSIM');
  await page.clock.fastForward('00:30');
  await press(page, /^Оновити$/);
  await expect(eSim(page)).toContainText('Майже готово');
  // on the first visit "installed already" only leaves the page, on a later one it ends the change
  for (const leave of ['Встановити пізніше самостійно', 'Закрити', 'eSIM уже встановлено']) {
    await press(page, leave);
    await expect(page).toHaveURL(/\/home$/);
    await openFromAddon(page);
  }
  await expect(eSim(page).getByLabel('Введіть e-mail')).toBeVisible();
});

test('a sign-out costs nobody the eSIM; whoever signs in next hears nothing of it', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber();
  await openHome(subscriber);
  await openFromAddon(page);
  await enterAddress(page);
  await enterCode(page, await standIn.code(subscriber.number));
  await press(page, 'Продовжити пізніше');
  await expect(page).toHaveURL(/\/addons$/);
  // after a new start the assistant would ask to go on first
  await page.locator('app-addons app-toolbar button').last().click();
  await signOut(page);

  await signIn(page, standIn, await standIn.addSubscriber());
  await openFromAddon(page);
  // An empty start for the second subscriber shows that the order stored on this device is not
  // taken for theirs.
  await expect(eSim(page).getByLabel('Введіть e-mail')).toBeVisible();
  // no code would arrive for another change, as the old SIM does not work any more
  await signIn(page, standIn, subscriber);
  await openFromAddon(page);
  // Either text will do, because the test does not settle how far the order has come by now.
  await expect(eSim(page)).toContainText(/Резервуємо eSIM|Майже готово/);
});

test('what fails on the way does not lose the order', async ({ page, standIn, openHome }) => {
  await providePhone(page, [{ code: 'NO_SPACE' }]);
  const subscriber = await standIn.addSubscriber();
  await openHome(subscriber);
  await openFromAddon(page);
  await standIn.trouble({ method: 'POST', path: '/otp/api/one-time-password', status: 500 });
  await enterAddress(page);
  await expect(page.locator('rk-toaster').last()).toContainText('Сталася помилка');
  await expect(eSim(page).getByLabel('Введіть e-mail')).toHaveValue('olena@mail.example');
  await enterAddress(page);

  // the request that completes the order fails, and so does the statistic
  let words = 0;
  // This route has no limit and stays for the rest of the test, so nothing after it may depend on
  // that request.
  await page.route('**/partyInteraction?*', (route) => route.abort());
  await page.route(
    lastWord,
    (route) => {
      // Counts the attempts. The first three are broken off and a fourth goes through, which the
      // next visit to the page needs.
      words += 1;
      return route.abort();
    },
    { times: 3 },
  );
  await enterCode(page, await standIn.code(subscriber.number));
  // The app tries again after five seconds: attempt 1 fails, the jump brings attempt 2, the next
  // jump attempt 3. Waiting for the count first makes sure that the timer of the next attempt is
  // not awaited before its request was made.
  for (const word of [1, 2]) {
    await expect.poll(() => words).toBe(word);
    await page.clock.fastForward('00:05');
  }
  await expect(eSim(page)).toContainText('Під час резервування eSIM сталася помилка');
  await press(page, 'ОК');
  await expect(page).toHaveURL(/\/addons$/);

  // if the order cannot be read, the subscriber is told so on the home page
  await page.route(looks, (route) => route.abort(), { times: 1 });
  await page.goto('/primary/main/addons/esim');
  await expect(page).toHaveURL(/\/home$/);
  await expect(page.locator('rk-toaster').last()).toContainText('Сталася помилка');

  // Registered before the page is opened, because the app completes the order without being asked
  // to.
  const heard = page.waitForResponse(lastWord);
  await openFromAddon(page);
  await heard;
  await page.clock.fastForward('00:30');
  // Only one reading fails, so the first press brings the error and the second the result. The
  // button has to remain usable in between.
  await page.route(looks, (route) => route.abort(), { times: 1 });
  await press(page, /^Оновити$/);
  await expect(page.locator('rk-toaster').last()).toContainText('Сталася помилка');
  await press(page, /^Оновити$/);
  await expect(eSim(page)).toContainText('Майже готово');
  await press(page, 'Активувати eSIM');
  await expect(eSim(page)).toContainText('Не вдалося встановити eSIM автоматично');
  await press(page, 'ОК');
  await expect(page).toHaveURL(/\/home$/);
});

test('a change can wait; one that the operator gave up begins anew', async ({ page, standIn, openHome }) => {
  const subscriber = await standIn.addSubscriber();
  await standIn.change({ failingOrders: ['PRPWAESIM'], orderQuestions: 1 });
  await openHome(subscriber);
  await openFromAddon(page);
  // the SMS is faster than the answer
  await page.route(codes, async (route) => {
    const response = await route.fetch();
    await enterCode(page, await standIn.code(subscriber.number));
    await route.fulfill({ response });
  });
  await enterAddress(page);
  await press(page, 'Продовжити пізніше');
  await expect(page).toHaveURL(/\/addons$/);
  // Putting the change off sets this flag; the reminders of the assistant are tested with it
  // further below.
  expect(await stored(page, 'eSimNotEndFlow')).toBe('true');

  await openFromAddon(page);
  await expect(eSim(page)).toContainText('Резервуємо eSIM');
  await page.clock.fastForward('00:30');
  await press(page, /^Оновити$/);
  await expect(eSim(page)).toContainText('Під час резервування eSIM сталася помилка');
  // The id of a failed order is dropped, otherwise every later visit would end at the same error.
  expect(await stored(page, 'eSimReserveId')).toBeNull();
  await press(page, 'ОК');

  // an order that the operator does not know does not prevent a new one
  await page.evaluate(() => localStorage.setItem('eSimReserveId', '"unknown"'));
  await openFromAddon(page);
  await expect(eSim(page).getByLabel('Введіть e-mail')).toBeVisible();
  const question = page.locator('rk-drawer');
  // Closing the form asks first. Going on takes away only the question and keeps the form, and the
  // second attempt confirms and leaves for the add-ons.
  await eSim(page).getByRole('button', { name: 'Закрити' }).click();
  await question.getByRole('button', { name: 'Продовжити' }).click();
  await expect(question).toHaveCount(0);
  await eSim(page).getByRole('button', { name: 'Закрити' }).click();
  await question.getByRole('button', { name: 'Так, скасувати' }).click();
  await expect(page).toHaveURL(/\/addons$/);
});

test('an eSIM that is ordered is gone on with, although the number is blocked meanwhile', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber();
  const { number } = subscriber;
  await openHome(subscriber);
  await openFromAddon(page);
  await enterAddress(page);
  await enterCode(page, await standIn.code(number));
  await press(page, 'Продовжити пізніше');
  await expect(page).toHaveURL(/\/addons$/);

  const text = { ua: 'Номер заблоковано', en: 'The number is blocked' };
  const since = '2026-01-01T00:00:00.000Z';
  // The block comes after the order was placed, so it meets a change that is already under way.
  await standIn.changeSubscriber(number, {
    mainMoney: -12.4,
    barrings: [{ code: 'FRBLKFIN', name: text, description: text, isGrace: true, stopsSignIn: false, since }],
  });
  // after five minutes, the app asks again what blocks the number
  await page.clock.fastForward('05:00');
  await page.goto('/primary/main/addons/details?code=PRPWAESIM');
  // Found by its label and not through openFromAddon, which takes the main button whatever it
  // says. Here the text itself has to offer to go on.
  await page.getByRole('button', { name: 'Продовжити перехід на eSIM' }).click();
  const warning = page.locator('rk-drawer').getByRole('button', { name: 'ОК', exact: true });
  await expect(warning.or(eSim(page)).first()).toBeVisible();
  if (await warning.isVisible()) await warning.click();
  await expect(eSim(page)).toContainText(/Резервуємо eSIM|Майже готово/);
});

test('the assistant reminds of a change that was put off, until it is gone on with or given up', async ({
  page,
  standIn,
  openHome,
}) => {
  const bubble = page.locator('rk-voice');
  /** The bubble comes last, after everything else on the home page has loaded. */
  const afterAll = { timeout: 60_000 };
  const subscriber = await standIn.addSubscriber();
  await openHome(subscriber);
  await openFromAddon(page);
  await enterAddress(page);
  await enterCode(page, await standIn.code(subscriber.number));
  await press(page, 'Продовжити пізніше');
  await expect(page).toHaveURL(/\/addons$/);

  await page.goto('/primary/main/home');
  await expect(bubble).toContainText('Продовжіть активацію eSIM', afterAll);
  await bubble.getByRole('button', { name: 'Продовжити' }).click();
  await expect(eSim(page)).toContainText(/Резервуємо eSIM|Майже готово/);

  await page.goto('/primary/main/home');
  // Having gone on once does not silence the reminder: it is back on the next visit, as long as
  // the order is not finished.
  await expect(bubble).toBeVisible(afterAll);
  await bubble.getByRole('button', { name: 'Скасувати' }).click();
  await expect(page.locator('rk-toaster')).toContainText('скористайтеся інструкцією з ваучера');
  await expect(bubble).toHaveCount(0);
  // Giving up turns the flag to false and does not remove it, so null would be wrong here.
  expect(await stored(page, 'eSimNotEndFlow')).toBe('false');

  // only the reminders have stopped: the order stays, as the old SIM does not work any more
  await openFromAddon(page);
  await expect(eSim(page)).toContainText(/Резервуємо eSIM|Майже готово/);
});
