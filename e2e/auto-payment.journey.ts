import type { Page, Route } from '@playwright/test';
import { expectToHear } from './pass-time.ts';
import { loseAnswers } from './lose-answers.ts';
import { expect, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';
import { card, turnTo } from './top-up.ts';
import type { AutoPayment, AutoPaymentRule } from '../middleware/tables/auto-payment.ts';

/**
 * Serves as part of the keys in the request counts and as the end of a URL pattern. As `**${path}`
 * has no wildcard behind it, it does not match the longer address by which a whole setup is
 * deleted.
 */
const path = '/autopayment/api/v1/autopayment';

/**
 * Names no sum, so tests recognise it by its kind, 'За тарифом'. Both sample rules are shared by
 * the tests: spread them into a new object for a variant rather than changing them.
 */
const byPlan: AutoPaymentRule = {
  id: 'by-plan',
  ruleType: 'REGULAR',
  cycle: { cycleType: 'DAY_BEFORE_PAYMENT' },
  amount: { amountType: 'RATE_PLAN' },
  activeFrom: 0,
};
/**
 * The 200 and the 15 matter: a test below enters exactly these two values to order the same rule
 * again.
 */
const fixed: AutoPaymentRule = {
  id: 'fixed',
  ruleType: 'REGULAR',
  cycle: { cycleType: 'DAY_OF_MONTH', dayOfTheMonth: 15 },
  amount: { amountType: 'FIXED', fixedValue: '200' },
  activeFrom: 0,
};

const list = (page: Page) => page.locator('app-auto-payment');
const details = (page: Page) => page.locator('app-auto-payment-details');
const drawer = (page: Page) => page.locator('app-auto-payment-drawer');
/**
 * Gives a locator, not a tap, so the caller still has to click or expect. Without `exact`, a short
 * name such as '15' or 'ОК' would match any button whose name contains it.
 */
const press = (page: Page, name: string) => drawer(page).getByRole('button', { name, exact: true });

/** Adds a subscriber whose number is topped up by these rules. */
async function addPayer(standIn: StandIn, ...rules: AutoPaymentRule[]) {
  // Takes two steps because a setup contains the number, which is known only once the subscriber
  // has been added.
  const me = await standIn.addSubscriber({ mainMoney: 50, cards: [card] });
  const setup = setupFor(me.number, rules);
  // Without rules no setup is stored at all, which is not the same as a setup with an empty list.
  if (rules.length) await standIn.changeSubscriber(me.number, { autoPayments: [setup] });
  return me;
}

function setupFor(number: string, rules: readonly AutoPaymentRule[]): AutoPayment {
  return {
    id: `setup-${number}`,
    receiverMsisdn: `380${number}`,
    paymentMethod: { id: card.token, name: card.name, paymentSystem: { id: 121, name: 'Visa' } },
    rules: [...rules],
  };
}

const rulesOf = async (standIn: StandIn, number: string) =>
  (await standIn.subscriber(number)).autoPayments.flatMap(({ rules }) => rules);

// Lets the page's time flow by itself, so timers fire without being advanced by hand. A test can
// still jump ahead with `fastForward`.
test.beforeEach(({ page }) => page.clock.resume());

test('a top-up leads to an automatic one for who has none, and one yes is one rule', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await addPayer(standIn);
  await openHome(me);
  await page.locator('app-home').getByRole('button', { name: 'Поповнити', exact: true }).click();
  await page.locator('app-refill rk-refill-input input').fill('150');
  // the automatic top-up is offered only if the rules were loaded before the payment
  await expect.poll(async () => (await standIn.counts())[`GET ${path} AUTO-PAYMENT`]).toBe(2);
  await page.locator('app-refill').getByRole('button', { name: 'Далі', exact: true }).click();

  await expect(drawer(page)).toContainText('Рахунок поповнено на 150 грн');
  await expect(page.locator('app-refill')).toHaveCount(0);
  // 50 at the start and 150 paid make 200.00.
  await expect(page.locator('app-home')).toContainText('200.00');
  await press(page, 'Увімкнути автопоповнення').click();
  await drawer(page).getByRole('button', { name: 'За тарифом' }).click();
  // The second tap falls on a request that may still be under way. The check at the end would fail
  // on a duplicate, since `toMatchObject` also compares the length of an array.
  await press(page, 'Увімкнути автопоповнення').dblclick();
  await expect(drawer(page)).toContainText('Заявку прийнято');
  await press(page, 'Оновити').click();

  await expect(list(page)).toContainText('За тарифом');
  await expect(list(page)).toContainText('В процесі');
  await expect(drawer(page)).toHaveCount(0);
  expect(await rulesOf(standIn, me.number)).toMatchObject([{ amount: { amountType: 'RATE_PLAN' } }]);
});

test('who has topped up mum repeats that for her, not for the own number', async ({
  page,
  standIn,
  openHome,
}) => {
  const mum = await standIn.addSubscriber();
  // Linking makes mum's number selectable in the payer's own app, and its text is the label by
  // which the pickers are found.
  const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
  await openHome(await standIn.addSubscriber({ cards: [card], linked }));
  const form = page.locator('app-refill');
  await page.locator('app-home').getByRole('button', { name: 'Поповнити', exact: true }).click();
  await form.getByRole('button', { name: 'Мій номер' }).click();
  await form.locator('rk-user-picker', { hasText: 'Мама' }).click();
  await form.locator('rk-refill-input input').fill('150');
  // Paying before the second read has been counted could outrun the rules, and then nothing would
  // be offered.
  await expect.poll(async () => (await standIn.counts())[`GET ${path} AUTO-PAYMENT`]).toBe(2);
  await form.getByRole('button', { name: 'Далі', exact: true }).click();
  await press(page, 'Увімкнути автопоповнення').click();
  // With a linked number the drawer has a receiver step before the kinds of rule. The test above,
  // where the payer has no linked number, goes straight to the kinds.
  await press(page, 'Далі').click();
  await expect(drawer(page).locator('app-auto-payment-receiver')).toContainText('Мама');
});

// An offer depends on whether the number just paid for has a rule, not on whether the payer has
// any. In the first row mum has the rule and the own number is paid for, so it is offered; in the
// third both are mum, so it is not. The last two rows have no rule at all and still expect no
// offer, because of the number on view or because the friend is not linked.
for (const { who, isMumOnView, ruleFor, payFor, isOffered } of [
  { who: 'the own number, while mum has one', ruleFor: 'mum', payFor: 'me', isOffered: true },
  { who: 'mum, while the own number has one', ruleFor: 'me', payFor: 'mum', isOffered: true },
  { who: 'mum, who has one', ruleFor: 'mum', payFor: 'mum', isOffered: false },
  { who: 'the own number, from that of mum', isMumOnView: true, payFor: 'me', isOffered: false },
  { who: 'a friend', payFor: 'friend', isOffered: false },
] as const) {
  test(`after a top-up for ${who}, an automatic one is ${isOffered ? '' : 'not '}offered`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const mum = await standIn.addSubscriber();
    const friend = await standIn.addSubscriber();
    const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
    const me = await standIn.addSubscriber({ cards: [card], linked });
    const numbers = { me: me.number, mum: mum.number, friend: friend.number };
    if (ruleFor) {
      // Stored with the payer even if the receiver is mum; only `receiverMsisdn` differs between
      // the rows.
      const autoPayments = [setupFor(numbers[ruleFor], [byPlan])];
      await standIn.changeSubscriber(me.number, { autoPayments });
    }
    await openHome(me);
    if (isMumOnView) await turnTo(page, /^Мама/);
    const form = page.locator('app-refill');
    await page.locator('app-home').getByRole('button', { name: 'Поповнити', exact: true }).click();
    // Without this wait a row that expects no offer could pass merely because the rules had not
    // been asked for.
    await expect.poll(async () => (await standIn.counts())[`GET ${path} AUTO-PAYMENT`]).toBeGreaterThan(0);
    // The button that opens the picker bears the name of the number chosen at present, which
    // follows the number on view.
    await form.getByRole('button', { name: isMumOnView ? 'Мама' : 'Мій номер' }).click();
    if (payFor === 'friend') {
      await form.locator('rk-user-picker').last().click();
      await form.locator('app-other-number input').fill(friend.number);
      await form.locator('app-other-number').getByRole('button', { name: 'Далі', exact: true }).click();
    } else {
      await form.locator('rk-user-picker', { hasText: payFor === 'me' ? 'Мій номер' : 'Мама' }).click();
    }
    await form.locator('rk-refill-input input').fill('150');
    await form.getByRole('button', { name: 'Далі', exact: true }).click();
    // The result shows in the drawer if there is an offer and in the form if not. Waiting for it
    // first gives the count below its meaning: an absent drawer proves nothing while the payment
    // is still running.
    await expect(isOffered ? drawer(page) : form).toContainText('Рахунок поповнено на 150 грн');
    await expect(drawer(page)).toHaveCount(Number(isOffered));
    if (!isOffered) return;
    await press(page, 'Увімкнути автопоповнення').click();
    await press(page, 'Далі').click();
    await drawer(page).getByRole('button', { name: 'За тарифом' }).click();
    await press(page, 'Увімкнути автопоповнення').click();
    await expect(drawer(page)).toContainText('Заявку прийнято');
    const { autoPayments } = await standIn.subscriber(me.number);
    // `toContain` and not equality, because the first two rows end with two setups: in the first,
    // mum's from the start and the new one for the own number.
    expect(autoPayments.map(({ receiverMsisdn }) => receiverMsisdn)).toContain(`380${numbers[payFor]}`);
  });
}

test('who has an automatic top-up hears that the money has arrived, and nothing more', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await addPayer(standIn, byPlan));
  await page.locator('app-home').getByRole('button', { name: 'Поповнити', exact: true }).click();
  await page.locator('app-refill rk-refill-input input').fill('150');
  await page.locator('app-refill').getByRole('button', { name: 'Далі', exact: true }).click();
  await expect(page.locator('app-refill')).toContainText('Рахунок поповнено на 150 грн');
  await expect(drawer(page)).toHaveCount(0);
});

test('a rule is removed alone, the last one with all that belongs to it', async ({
  page,
  standIn,
  openHome,
}) => {
  // Both rules share one setup. Removing the first has to change that setup, and removing the last
  // has to delete it.
  const me = await addPayer(standIn, fixed, byPlan);
  await openHome(me);
  await page.goto('/primary/main/auto-payment');
  for (const [name, left] of [
    ['Фіксована сума', 1],
    ['За тарифом', 0],
  ] as const) {
    await list(page).getByRole('button', { name }).click();
    // Two quick taps must open one question, hence the count of one drawer before its text is
    // read.
    await details(page).getByRole('button', { name: 'Видалити' }).dblclick();
    await expect(drawer(page)).toHaveCount(1);
    await expect(drawer(page)).toContainText('Видалити автопоповнення?');
    await press(page, 'ОК').dblclick();
    await expect(page.locator('rk-toaster')).toContainText('видалено');
    await expect(drawer(page)).toHaveCount(0);
    await expect(list(page).getByRole('button', { name })).toHaveCount(0);
    // Goes from two rules to 1 and then to 0, so each confirmation takes away exactly one despite
    // the double tap.
    expect(await rulesOf(standIn, me.number)).toHaveLength(left);
  }
  await expect(list(page)).toContainText('Забудьте про поповнення вручну');
  const counts = await standIn.counts();
  // One change for the first rule and one deletion for the last. A double tap that got through
  // twice would show here even if the rules ended up right.
  expect([counts[`PUT ${path}`], counts[`DELETE ${path}/:setup`]]).toEqual([1, 1]);
});

test('a removal whose answer got lost shows in the list, and the next one does not undo it', async ({
  page,
  standIn,
  openHome,
}) => {
  // A second fixed rule needs another amount as well as another id: the kind would fit both, so
  // the buttons are found by '200 грн' and '300 грн'.
  const more = { ...fixed, id: 'more', amount: { amountType: 'FIXED', fixedValue: '300' } };
  const me = await addPayer(standIn, byPlan, fixed, more);
  await openHome(me);
  await page.goto('/primary/main/auto-payment');
  await list(page).getByRole('button', { name: '200 грн' }).click();
  await details(page).getByRole('button', { name: 'Видалити' }).click();
  // the operator removes the rule, and the phone never hears of it
  await loseAnswers(page, `**${path}`, { method: 'PUT', times: 1 });
  await press(page, 'ОК').click();
  // The app reports success although its request failed, so it has to find out from the operator's
  // rules that the removal took place.
  await expect(page.locator('rk-toaster')).toContainText('видалено');
  await expect(drawer(page)).toHaveCount(0);
  await expect(list(page)).not.toContainText('200 грн');
  await list(page).getByRole('button', { name: '300 грн' }).click();
  await details(page).getByRole('button', { name: 'Видалити' }).click();
  await press(page, 'ОК').click();
  await expect(list(page)).not.toContainText('300 грн');
  // A second change built on the rules as they were before the first removal would send 'fixed'
  // along and bring it back.
  expect(await rulesOf(standIn, me.number)).toMatchObject([{ id: 'by-plan' }]);
});

test('who sets up the same twice has it once, and it wakes up with the new card', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await addPayer(standIn, { ...fixed, isSuspended: true });
  const newCard = { ...card, token: 'card-2', mask: '5375 **** **** 1234' };
  // Replaces the cards, so the payer has only 'card-2' while the setup still names the old token.
  await standIn.changeSubscriber(me.number, { cards: [newCard] });
  await openHome(me);
  await page.goto('/primary/main/auto-payment');
  // The first pass moves the setup to the new card, which the app asks to confirm. In the second
  // pass the setup already pays with 'card-2', so no question comes and an extra 'ОК' would wait
  // in vain.
  for (const isCardNew of [true, false]) {
    await page.getByRole('button', { name: 'Додати автопоповнення' }).click();
    await drawer(page).getByRole('button', { name: 'Фіксована сума' }).click();
    await drawer(page).locator('rk-refill-input input').fill('200');
    await press(page, 'Далі').click();
    await press(page, '15').click();
    await press(page, 'Увімкнути автопоповнення').click();
    if (isCardNew) await press(page, 'ОК').click();
    await expect(drawer(page)).toContainText('Заявку прийнято');
    await press(page, 'Оновити').click();
    await expect(drawer(page)).toHaveCount(0);
    await expect(list(page)).toContainText('В процесі');
    const { autoPayments } = await standIn.subscriber(me.number);
    // One setup with one rule after both passes, and the rule keeps the id 'fixed': the existing
    // rule is taken up again instead of a second one being added.
    expect(autoPayments).toMatchObject([{ paymentMethod: { id: 'card-2' }, rules: [{ id: 'fixed' }] }]);
  }
});

test('a rule that has stopped is asked for again; a start in the middle leads to the list', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await addPayer(standIn, { ...fixed, isSuspended: true });
  await openHome(me);
  await page.goto('/primary/main/auto-payment');
  await list(page).getByRole('button', { name: 'Фіксована сума' }).click();
  await expect(details(page)).toContainText('Не вдалося списати кошти з картки');
  // The reload happens on the details, and the next line expects the list, from which the rule has
  // to be opened again.
  await page.reload();
  await expect(list(page)).toContainText('Неактивне');
  await list(page).getByRole('button', { name: 'Фіксована сума' }).click();
  await details(page).getByRole('button', { name: 'Надіслати запит повторно' }).click();
  await expect(list(page)).toContainText('В процесі');
  await expect(drawer(page)).toHaveCount(0);
  // The id and the amount are unchanged, so the repeated request concerns the same rule and leaves
  // no copy.
  expect(await rulesOf(standIn, me.number)).toMatchObject([{ id: 'fixed', amount: { fixedValue: '200' } }]);
});

test('the rule itself tells what became of a change whose answer got lost', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await addPayer(standIn, fixed);
  const newCard = { ...card, token: 'card-2', mask: '5375 **** **** 1234' };
  await standIn.changeSubscriber(me.number, { cards: [card, newCard] });
  await openHome(me);
  await page.goto('/primary/main/auto-payment');
  await list(page).getByRole('button', { name: 'Фіксована сума' }).click();
  const begin = async () => {
    await details(page).getByRole('button', { name: 'Змінити налаштування' }).click();
    // Waiting for the present amount makes sure the rule has been filled in before the test
    // changes anything in the form.
    await expect(drawer(page).locator('rk-refill-input input')).toHaveValue('200');
  };
  const finish = async () => {
    await press(page, 'Далі').click();
    await press(page, 'Увімкнути автопоповнення').click();
  };
  // another card, of which the operator never hears
  await begin();
  await drawer(page).locator('app-refill-slider').getByRole('button').first().click();
  await drawer(page).locator('rk-payment-picker', { hasText: '1234' }).click();
  const isChange = (route: Route) => route.request().method() === 'PUT';
  // Only the change is cut off. Reads pass through, so the app can still fetch the rule, find the
  // old card on it and conclude that the change was not made.
  await page.route(`**${path}`, (route) => (isChange(route) ? route.abort() : route.fallback()));
  await finish();
  await press(page, 'ОК').click();
  // Found by its text because the drawer of the rule is still open beneath it.
  const news = page.locator('rk-drawer', { hasText: 'Ще не знаємо, чи все вийшло' });
  await news.getByRole('button', { name: 'ОК', exact: true }).click();
  await press(page, 'Закрити').click();
  await expectToHear(page, 'Не виконано: зміна автопоповнення');
  // Must come before the second half, or its change would be cut off as well and never reach the
  // operator.
  await page.unroute(`**${path}`);

  // another amount, which the operator accepts
  await loseAnswers(page, `**${path}`, { method: 'PUT', times: 1 });
  await begin();
  await drawer(page).locator('rk-refill-input input').fill('300');
  await finish();
  await expect(drawer(page)).toContainText('Заявку прийнято');
  // The answer is lost again, but this time the rule read back has the new amount. The same id
  // shows that it was changed in place.
  expect(await rulesOf(standIn, me.number)).toMatchObject([{ id: 'fixed', amount: { fixedValue: '300' } }]);
});

test('a list that cannot be read can be asked for again; during technical works a notice leads home', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await addPayer(standIn, byPlan));
  // Arranged once home is open, so that the failures meet the page opened next. They end after
  // two, which is why the tap on the button can succeed.
  await standIn.trouble({ method: 'GET', path, status: 500, times: 2 });
  await page.goto('/primary/main/auto-payment');
  await list(page).locator('app-content-tech-error button').click();
  await expect(list(page)).toContainText('За тарифом');

  await standIn.change({ settings: { TeckhScreenAutopayment: 'true' } });
  // the app keeps settings for ten minutes
  await page.clock.fastForward('11:00');
  // '11:00' means eleven minutes, one more than the settings are kept, so the reloaded app has to
  // fetch the new value.
  await page.reload();
  await expect(list(page)).toContainText('Автопоповнення тимчасово недоступне');
  await expect(list(page).getByRole('button', { name: 'Додати автопоповнення' })).toHaveCount(0);
  await list(page).getByRole('button', { name: 'ОК' }).click();
  await expect(page.locator('app-home')).toBeVisible();
});

test('who deletes a card that pays automatically is told so', async ({ page, standIn, openHome }) => {
  await openHome(await addPayer(standIn, byPlan));
  await page.locator('app-home').getByRole('button', { name: 'Поповнити', exact: true }).click();
  const topUp = page.locator('app-refill');
  await topUp.getByRole('button', { name: /Банківська картка/ }).click();
  const tile = topUp.locator('rk-payment-picker', { hasText: '5512' });
  // the rules are read while the payer looks at the form
  await expect.poll(async () => (await standIn.counts())[`GET ${path} AUTO-PAYMENT`]).toBeGreaterThan(1);
  // Holding the button down for 900 ms makes this a long press, which brings up the delete button
  // instead of choosing the card.
  await tile.click({ delay: 900 });
  await tile.getByRole('button', { name: 'Видалити' }).dblclick();
  await expect(page.locator('app-confirmation')).toHaveCount(1);
  await expect(page.locator('app-confirmation')).toContainText('Ця картка платить за автопоповнення');
});

test('who closes the app while a rule is ordered hears at the next start that it is on', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await addPayer(standIn);
  await openHome(me);
  await page.goto('/primary/main/auto-payment');
  await page.getByRole('button', { name: 'Додати автопоповнення' }).click();
  await drawer(page).getByRole('button', { name: 'Фіксована сума' }).click();
  await drawer(page).locator('rk-refill-input input').fill('100');
  await press(page, 'Далі').click();
  await standIn.trouble({ method: 'POST', path, delay: 1500 });
  // Starts listening before the tap, since a request sent earlier than the listener would be
  // missed.
  const left = page.waitForRequest((request) => request.method() === 'POST' && request.url().endsWith(path));
  await press(page, 'Увімкнути автопоповнення').dblclick();
  // From here on the order has left the page, while its answer is held back for 1500 ms. Leaving
  // sooner could mean that nothing was ordered at all.
  await left;
  await page.goto('/primary/main/home');
  await expectToHear(page, 'Готово: увімкнення автопоповнення');
  // Neither the double tap nor the new start may order the rule a second time.
  expect(await rulesOf(standIn, me.number)).toHaveLength(1);
});
