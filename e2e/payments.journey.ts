import { noMoney } from '../middleware/state/barrings.ts';
import { MINUTE_MS } from '../src/app/core/common/times.ts';
import { pressBack, providePhone } from './phone.ts';
import { expect, test } from './signed-in.ts';
import {
  amount,
  answerProvider,
  card,
  closePage,
  drawer,
  inFull,
  openTopUp,
  order,
  orderCount,
  press,
  statusCount,
  turnTo,
} from './top-up.ts';

/**
 * Also serves as part of the key under which the server counts deletions.
 */
const cards = '/paymentmethod/tmf-api/paymentMethod/v4/paymentMethod';

test.beforeEach(async ({ page, standIn }) => {
  // Lets the page's time flow, as payments and the counting balance depend on timers.
  await page.clock.resume();
  // otherwise the app offers an automatic top-up after each payment
  await standIn.change({ settings: { AutopaymentSHOWAndroid: 'false' } });
});

test('a top-up by a new card is ordered once, and the balance counts up to it', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await openTopUp(page);
  await amount(page).fill('100');
  // A double tap stands for an impatient subscriber. The counts below show that it leads to one
  // order.
  await press(page, 'Далі').dblclick();
  await answerProvider(page, 'yes');
  // The result appears in the drawer after the provider's page is closed, so answering it is not
  // enough.
  await closePage(page);

  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  await drawer(page).locator('#decline-button').click();
  await expect(drawer(page)).toHaveCount(0);
  // 50 + 100 = 150.
  await expect(page.locator('app-home')).toContainText('150.00');
  const counts = await standIn.counts();
  // One order was sent, and its status was asked for once.
  expect([counts[orderCount], counts[statusCount]]).toEqual([1, 1]);
  // after a reload, the money is not counted twice
  await page.reload();
  await expect(page.locator('app-home')).toContainText('150.00');
});

test('a saved card pays without a detour; what follows cannot make the payment look failed', async ({
  page,
  standIn,
  openHome,
}) => {
  // The card is saved with the subscriber, so no provider's page has to be answered in this
  // journey.
  const me = await standIn.addSubscriber({ mainMoney: 50, cards: [card] });
  await standIn.change({ settings: { RTMonTopUpNewN: 'true' } });
  const gift = '/qualification/api/promotionQualificationManagement/v1/promotionQualification';
  // The lookup of a gift fails on purpose. The setting above switches gifts on, so that this
  // request is part of the journey.
  await standIn.trouble({ method: 'GET', path: gift, profile: 'RTM', status: 500 });
  await openHome(me);
  await order(page, '150');
  await expect(drawer(page)).toContainText('Рахунок поповнено на 150 грн');
  await press(page, 'ОК').click();
  // 50 + 150 = 200, although the request for the gift failed.
  await expect(page.locator('app-home')).toContainText('200.00');
});

test('a refused payment leads back to the form, with the amount', async ({ page, standIn, openHome }) => {
  const me = await standIn.addSubscriber({ mainMoney: 50 });
  await openHome(me);
  await order(page, '100');
  // a subscriber who closes the bank's page without an answer can open it again
  await closePage(page);
  await expect(drawer(page)).toContainText('Оплату не підтверджено');
  await press(page, 'Спробувати ще раз').click();
  // The round begins with the bank's page open, thanks to the second try above. Each answer has
  // its own reason, and both lead back.
  for (const [answer, reason] of [
    ['no', 'Банк відхилив оплату'],
    ['poor', 'На картці бракує грошей'],
  ] as const) {
    await answerProvider(page, answer);
    await closePage(page);
    await expect(drawer(page)).toContainText(reason);
    await press(page, 'Спробувати ще раз').click();
    // After a refusal the second try ends at the form, so the next round needs another tap to open
    // the bank's page. After the last round the journey stays at the form, to look at the amount.
    if (answer === 'no') await press(page, 'Далі').click();
  }
  await expect(press(page, 'Далі')).toBeEnabled();
  await expect(amount(page)).toHaveValue('100');
  // Three attempts without success have left the balance alone.
  expect((await standIn.subscriber(me.number)).mainMoney).toBe(50);
});

test('money for mum leaves my balance alone, and is on hers', async ({ page, standIn, openHome }) => {
  const mum = await standIn.addSubscriber({ mainMoney: 42.1 });
  const me = await standIn.addSubscriber({
    mainMoney: 50,
    cards: [card],
    linked: [{ number: mum.number, text: '<b>Мама</b>', imageUrl: '', access: 'MA' }],
  });
  await openHome(me);
  await openTopUp(page);
  await drawer(page).getByRole('button', { name: 'Мій номер' }).click();
  // The name holds tags on purpose. It is found by its visible text, so this works only if the
  // tags are shown as plain characters and not turned into bold type.
  await drawer(page).locator('rk-user-picker', { hasText: '<b>Мама</b>' }).click();
  await amount(page).fill('100');
  await press(page, 'Далі').click();
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  await press(page, 'ОК').click();
  await expect(drawer(page)).toHaveCount(0);
  // Gives a wrong count-up the time to show. Without it, 50.00 could be seen just before the
  // balance starts to move.
  await page.clock.runFor(4000);
  await expect(page.locator('app-home')).toContainText('50.00');

  // The pattern has no `^`, because this name begins with a tag and not with the word itself.
  await turnTo(page, /Мама/);
  // 42.1 + 100 = 142.1, and the second top-up below makes it 192.1.
  await expect(page.locator('app-home')).toContainText('142.10');

  // the money is for the number on view, unless another one is chosen
  await order(page, '50');
  await expect(drawer(page)).toContainText('Рахунок поповнено на 50 грн');
  expect((await standIn.subscriber(mum.number)).mainMoney).toBe(192.1);
});

test('from the tap until the answer the form is deaf; the money counts once, and its number is named', async ({
  page,
  standIn,
  openHome,
}) => {
  const mum = await standIn.addSubscriber({ mainMoney: 42.1 });
  const me = await standIn.addSubscriber({
    mainMoney: 50,
    cards: [card],
    linked: [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' }],
  });
  // Becomes the function that ends the wait, as soon as the promise on the next line is created.
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  // what blocks the number is looked up before anything is paid
  await page.route('**/customer/self?*', async (route) => {
    // Here the request itself waits and is sent on only afterwards. The form is therefore caught
    // between the tap and the payment.
    if (route.request().headers()['profile'] === 'PRODUCT-BASED-DATA') await isAnswered;
    await route.fallback();
  });
  await openHome(me);
  await expect(page.locator('app-home')).toContainText('50.00');
  await openTopUp(page);
  await amount(page).fill('100');
  // The drawer has more than one slider. The first one holds the numbers.
  const numbers = drawer(page).locator('app-refill-slider').first();
  await numbers.getByRole('button', { name: 'Мій номер' }).click();
  await press(page, 'Далі').click();
  // Tries to change the number while the form waits. `force` skips Playwright's check that the
  // element can take the click, else the click would wait for a form that is deaf by design.
  for (const name of ['Мама', 'Мій номер']) {
    await numbers.locator('rk-user-picker', { hasText: name }).click({ force: true });
  }
  answer();
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  // The confirmation names my own number, so the tap on mum's had no effect.
  await expect(drawer(page).locator('dd')).toHaveText(inFull(me.number));
  await press(page, 'ОК').click();
  await expect(drawer(page)).toHaveCount(0);
  // Leaves time for a second count-up, which would bring the 150 to 250.
  await page.clock.runFor(4000);
  await expect(page.locator('app-home')).toContainText('150.00');
  expect((await standIn.subscriber(me.number)).mainMoney).toBe(150);
  expect((await standIn.subscriber(mum.number)).mainMoney).toBe(42.1);
});

test('whoever owes more than can be typed pays it at once', async ({ page, standIn, openHome }) => {
  // The debt of 19,999.5 is rounded up to 20,000, which lies above the limit of 14,999 for typed
  // amounts.
  const me = await standIn.addSubscriber({ mainMoney: -19_999.5, barrings: [noMoney], cards: [card] });
  await openHome(me);
  await page.locator('app-diagnostics-card').getByRole('button').first().click();
  await expect(amount(page)).toHaveValue('20 000');
  await expect(press(page, 'Далі')).toBeEnabled();
  // 19,000 is less than the debt but above the limit, so it is refused. The full 20,000 is
  // accepted again when typed, as it is the sum that was asked for.
  await amount(page).fill('19000');
  await expect(drawer(page)).toContainText('Максимальна сума поповнення – 14 999 грн');
  await amount(page).fill('20000');
  await press(page, 'Далі').click();
  // A card is saved, yet this payment goes by way of the provider's page, unlike the smaller ones
  // by saved card.
  await answerProvider(page, 'yes');
  await closePage(page);
  await expect(drawer(page)).toContainText('20 000 грн');
  // −19,999.5 + 20,000 = 0.5: the rounding stays on the account.
  expect((await standIn.subscriber(me.number)).mainMoney).toBe(0.5);
});

test('numbers that were typed stay side by side', async ({ page, standIn, openHome }) => {
  const friends = [await standIn.addSubscriber(), await standIn.addSubscriber({ mainMoney: 0 })];
  await openHome(await standIn.addSubscriber({ cards: [card] }));
  await openTopUp(page);
  const numbers = drawer(page).locator('app-refill-slider').first();
  // The first button opens the choice of numbers, and its last entry leads to the field for typing
  // a new one. Confirming a number returns to the form, where the next round starts.
  for (const { number } of friends) {
    await numbers.getByRole('button').first().click();
    await numbers.locator('rk-user-picker').last().click();
    await drawer(page).getByLabel('Введіть номер телефону').fill(number);
    await press(page, 'Далі').click();
  }
  await numbers.getByRole('button').first().click();
  // Both numbers have to be on offer, so the second did not take the place of the first.
  for (const { number } of friends) {
    await expect(numbers.locator('rk-user-picker', { hasText: inFull(number) })).toBeVisible();
  }
  // The number typed first is chosen again, to show that it can still be paid for and is the one
  // named at the end.
  await numbers.locator('rk-user-picker', { hasText: inFull(friends[0].number) }).click();
  await amount(page).fill('100');
  await press(page, 'Далі').click();
  await expect(drawer(page).locator('dd')).toHaveText(inFull(friends[0].number));
});

test('a blocked number that was paid for asks for no more money', async ({ page, standIn, openHome }) => {
  const mum = await standIn.addSubscriber({ mainMoney: -12.4, barrings: [noMoney] });
  const me = await standIn.addSubscriber({
    cards: [card],
    linked: [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' }],
  });
  await openHome(me);
  const warning = page.locator('app-diagnostics-card');
  await turnTo(page, /^Мама/);
  // The debt of 12.4 is shown rounded up to 13.
  await expect(warning).toContainText('13');
  await turnTo(page, /Мій номер/);
  // The warning belongs to the number on view, so it has to be empty on mine.
  await expect(warning).toHaveText('');

  // The payment for mum is made while my number is on view. Hers has to be up to date when one
  // turns to it later.
  await openTopUp(page);
  await drawer(page).getByRole('button', { name: 'Мій номер' }).click();
  await drawer(page).locator('rk-user-picker', { hasText: 'Мама' }).click();
  await amount(page).fill('50');
  await press(page, 'Далі').click();
  await press(page, 'ОК').click();
  await turnTo(page, /^Мама/);
  // −12.4 + 50 = 37.6.
  await expect(page.locator('app-home')).toContainText('37.60');
  // nothing is wrong with the number any more
  await expect(page.locator('app-home .content.issue')).toHaveCount(0, { timeout: 60_000 });
  // The warning has to be empty too, and not only the issue on home be gone.
  await expect(warning).toHaveText('');
});

test('too much is refused in the form, and a barred number before any order', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber({ mainMoney: 50, isTopUpBarred: true, cards: [card] });
  const friend = await standIn.addSubscriber({ mainMoney: 0 });
  await openHome(me);
  await openTopUp(page);
  // One more than the highest amount allowed.
  await amount(page).fill('15000');
  await expect(drawer(page)).toContainText('Максимальна сума поповнення – 14 999 грн');
  await expect(press(page, 'Далі')).toBeDisabled();
  await amount(page).fill('100');
  // The amount is fine this time. That the number is barred comes out only after this tap.
  await press(page, 'Далі').click();
  await expect(drawer(page)).toContainText('можливість поповнення рахунку заблоковано');
  await expect(press(page, 'Далі')).toBeDisabled();
  // A request that was never made has no entry in the counts, so the value is undefined and not 0.
  expect((await standIn.counts())[orderCount]).toBeUndefined();

  await drawer(page).getByRole('button', { name: 'Мій номер' }).click();
  await drawer(page).locator('rk-user-picker').last().click();
  await drawer(page).getByLabel('Введіть номер телефону').fill(friend.number);
  await press(page, 'Далі').click();
  // The first tap confirmed the typed number, and this one pays. The amount of 100 is still in the
  // form from before and is not typed again.
  await press(page, 'Далі').click();
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  expect((await standIn.subscriber(friend.number)).mainMoney).toBe(100);
});

test('the back key goes one step back, and Enter on', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 50, cards: [card] }));
  await openTopUp(page);
  await drawer(page).getByRole('button', { name: 'Мій номер' }).click();
  await drawer(page).locator('rk-user-picker').last().click();
  await expect(drawer(page)).toContainText('Номер для поповнення');
  // Back from the field for a number leads to the form, and the next press closes the drawer. A
  // single press must not do both.
  await pressBack(page);
  await expect(amount(page)).toBeVisible();
  await pressBack(page);
  await expect(drawer(page)).toHaveCount(0);
  await openTopUp(page);
  await amount(page).fill('100');
  // Enter is pressed only when the form is ready to go on, as the button shows.
  await expect(press(page, 'Далі')).toBeEnabled();
  await amount(page).press('Enter');
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
});

test('a held card can be deleted, once that is confirmed', async ({ page, standIn, openHome }) => {
  const me = await standIn.addSubscriber({ cards: [card] });
  await openHome(me);
  await openTopUp(page);
  await drawer(page)
    .getByRole('button', { name: /Банківська картка/ })
    .click();
  const tile = drawer(page).locator('rk-payment-picker', { hasText: '5512' });
  // The form for the top-up is a drawer as well, so the question is told from it by what it
  // contains.
  const confirmation = page.locator('rk-drawer', { has: page.locator('app-confirmation') });
  // Cancelling comes first and has to leave the card where it is. The second round then deletes
  // it.
  for (const [answer, left] of [
    ['Скасувати', 1],
    ['Видалити', 0],
  ] as const) {
    // The mouse button stays down for 900 ms, which makes this a long press. It brings up the
    // button for deleting.
    await tile.click({ delay: 900 });
    await tile.getByRole('button', { name: 'Видалити' }).click();
    await confirmation.getByRole('button', { name: answer }).click();
    await expect(tile).toHaveCount(left);
  }
  // One request in two rounds: the cancelled one has sent nothing.
  expect((await standIn.counts())[`DELETE ${cards}/:token`]).toBe(1);
});

test('a gift for another top-up is accepted, paid for and confirmed', async ({ page, standIn, openHome }) => {
  // The gift is tied to a top-up of 150, which is why the offer below names that sum after 100 was
  // paid.
  const me = await standIn.addSubscriber({ mainMoney: 50, cards: [card], topUpGift: 150 });
  await standIn.change({ settings: { RTMonTopUpNewN: 'true' } });
  await openHome(me);
  await order(page, '100');
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  await press(page, 'Поповнити на 150 грн').click();
  // Accepting the offer opens the form with its amount filled in, but it still takes a tap to pay.
  await expect(amount(page)).toHaveValue('150');
  await press(page, 'Далі').click();
  await expect(drawer(page)).toContainText('5 ГБ уже ваші.');
  await press(page, 'ОК').click();
  // 50 + 100 + 150 = 300.
  await expect(page.locator('app-home')).toContainText('300.00');
});

test('a small phone keeps the amount and the button above its keyboard', async ({
  page,
  standIn,
  openHome,
}) => {
  // 640 pixels of height less the 300 of the keyboard leave the 340 that are set below.
  await page.setViewportSize({ width: 360, height: 640 });
  await openHome(await standIn.addSubscriber({ cards: [card] }));
  await openTopUp(page);
  await amount(page).click();
  // the keyboard takes the lower 300 pixels
  await page.setViewportSize({ width: 360, height: 340 });
  // Types key by key into the field that already has the focus, as a keyboard would.
  await amount(page).pressSequentially('100');
  // A ratio of 1 asks for the whole element to be in view, not just an edge of it.
  await expect(amount(page)).toBeInViewport({ ratio: 1 });
  await expect(press(page, 'Далі')).toBeInViewport({ ratio: 1 });
  await press(page, 'Далі').click();
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
});

test('a wallet whose sheet answers too late keeps nobody from paying, and pays nothing', async ({
  page,
  standIn,
  openHome,
}) => {
  // The sheet answers after six minutes, which is longer than the form waits for it.
  await providePhone(page, { walletDelay: 6 * MINUTE_MS });
  await openHome(await standIn.addSubscriber({ mainMoney: 50, cards: [card] }));
  await openTopUp(page);
  await amount(page).fill('100');
  await press(page, 'G-pay').last().click();
  const form = drawer(page).locator('.form');
  // While the wallet is asked, the form takes no input.
  await expect(form).toHaveAttribute('inert');
  // the sheet opens once it is known that the number may be topped up
  await expect(async () => {
    // Moves the clock by five minutes in each try. A jump made before the sheet has opened does
    // not count towards its wait, so one may not be enough.
    await page.clock.fastForward('05:00');
    await expect(form).not.toHaveAttribute('inert', { timeout: 2000 });
  }).toPass();
  // With two more minutes at least seven have passed, so the wallet's answer of six minutes
  // arrives before the card is used.
  await page.clock.fastForward('02:00');
  await drawer(page).locator('.choice').last().click();
  await drawer(page).locator('rk-payment-picker', { hasText: '5512' }).click();
  await press(page, 'Далі').click();
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  // The one order is that of the card. The late answer of the wallet has led to none.
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('a link fills in who gets how much, and is paid only by a tap', async ({ page, standIn, openHome }) => {
  const friend = await standIn.addSubscriber({ mainMoney: 0 });
  // The amount is odd on purpose: 99.01 is rounded up, and the form shows 100.
  const link = `/top-up?amount=99.01&msisdn=380${friend.number}`;
  // The script runs on every load. The mark in `sessionStorage` makes it store the link only the
  // first time, so a later load in this tab does not bring the link back.
  await page.addInitScript((link) => {
    if (!sessionStorage.getItem('came')) localStorage.setItem('redirectUrl', JSON.stringify(link));
    sessionStorage.setItem('came', 'yes');
  }, link);
  await openHome(await standIn.addSubscriber({ cards: [card] }));
  await expect(amount(page)).toHaveValue('100');
  // Opening the link fills in the form and orders nothing.
  expect((await standIn.counts())[orderCount]).toBeUndefined();
  // anybody can write a link: the number and the amount are asked about once
  const question = page.locator('app-confirmation');
  // The first round declines and the second agrees. Each taps twice, and even so there is one
  // question to answer.
  for (const answer of ['Скасувати', 'Сплатити 100 грн']) {
    await press(page, 'Далі').dblclick();
    await expect(question).toContainText('на 100 грн?');
    // In both rounds nothing is ordered while the question is still open.
    expect((await standIn.counts())[orderCount]).toBeUndefined();
    await question.getByRole('button', { name: answer }).click();
    // The old question has to be gone before the next round, or it could be taken for the new one.
    await expect(question).toHaveCount(0);
  }
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  expect((await standIn.subscriber(friend.number)).mainMoney).toBe(100);
});
