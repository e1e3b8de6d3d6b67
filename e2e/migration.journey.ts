import { noMoney } from '../middleware/state/barrings.ts';
import { MINUTE_MS } from '../src/app/core/common/times.ts';
import { loseAnswers } from './lose-answers.ts';
import {
  begin,
  card,
  choosePlan,
  drawer,
  enterCode,
  flow,
  newOrder,
  pay,
  plans,
  signContract,
  submit,
  submitContract,
  waitForAccount,
} from './migration.ts';
import { hearReminders, tapReminder } from './reminders.ts';
import { button, proveWithBank, proveWithDiia, sign } from './sale.ts';
import { expect, test } from './signed-in.ts';
import { amount, orderCount } from './top-up.ts';

/**
 * Long enough for a reminder of an unfinished contract to come due; the test that leaves a
 * signature waiting hears one after this time.
 */
const reminderTime = 11 * MINUTE_MS;

test('a prepaid number gets a contract, which begins with its first payment; nobody is reminded of that', async ({
  page,
  standIn,
  openHome,
}) => {
  const reminders = await hearReminders(page);
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  await waitForAccount(page);
  await pay(page, '280');
  await expect(flow(page)).toContainText('Вітаємо з контрактом!');
  // The jump is made after the payment, so a reminder set while the account was unpaid must have
  // been withdrawn to keep the list empty.
  await page.clock.fastForward(reminderTime);
  await button(page, 'ОК').click();
  await expect(plans(page)).toContainText('Ви переходите на контракт');
  expect(reminders).toEqual([]);
  await expect(plans(page)).not.toContainText('Доступні тарифи');
  // a link leads to another tariff all the same
  await page.goto('/primary/main/plans/UNLIMITED400');
  await expect(page.locator('app-plan-details rk-sticky-wrapper')).toContainText('Ви переходите на контракт');
  // The tariff can be looked at, but there is no button to order it while the move is under way.
  await expect(page.locator('app-plan-details rk-sticky-wrapper button')).toHaveCount(0);
  const counts = await standIn.counts();
  // One order, one submission and one payment for the whole way.
  expect([counts[newOrder], counts[submit], counts[orderCount]]).toEqual([1, 1, 1]);
});

test('a contract that was left on the way is found again, and its account is not mistaken for another', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  await page.locator('app-prp-to-pop-migration app-toolbar button').last().click();
  await button(page, 'Повернутися пізніше').click();
  await expect(card(page)).toContainText('Перехід на контракт не завершено');

  await page.reload();
  await button(page, 'Продовжити').click();
  await expect(flow(page)).toContainText('Створюємо ваш рахунок');
  await waitForAccount(page);
  // A second reload, now that the account exists, has to land on the payment and not on the wait
  // for the account.
  await page.reload();
  await expect(flow(page)).toContainText('Залишилося поповнити рахунок');

  await page.goto('/primary/main/plans');
  await expect(card(page)).toContainText('Контракт майже готовий');
  // An exact name is needed, because by default a part is enough and longer names that begin with
  // the same word would match too.
  const topUp = plans(page).getByRole('button', { name: 'Поповнити', exact: true });
  await topUp.click();
  await button(page, 'Поповнити поточний рахунок').click();
  // The empty field tells the present account from the contract's, for which the app fills in the
  // sum itself.
  await expect(amount(page)).toHaveValue('');
  await page.locator('app-refill rk-sheet-header button').click();
  await expect(page.locator('app-refill')).toBeHidden();
  // Gives the closed sheet a second of page time before the same button is pressed again.
  await page.clock.runFor(1000);
  await topUp.click();
  await button(page, 'Поповнити новий контрактний рахунок').click();
  await expect(flow(page)).toContainText('Залишилося поповнити рахунок');
  await pay(page, '280');
  await expect(flow(page)).toContainText('Вітаємо з контрактом!');
  expect((await standIn.counts())[submit]).toBe(1);
});

test('an order that came to nothing is told of once', async ({ page, standIn, openHome }) => {
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  // Set after the submission, so the order fails while the operator is working on it and not when
  // it is sent.
  await standIn.change({ failingOrders: ['PRP-TO-POP-MIGRATION'] });
  // runFor fires timers as often as they fall due, so the app can go on asking about the order;
  // fastForward would fire a due one once at most.
  await page.clock.runFor(30_000);
  await page.goto('/primary/main/plans');
  await expect(drawer(page)).toContainText('Перехід не вдався');
  await button(page, 'ОК').click();
  await expect(card(page)).toBeHidden();
  await page.reload();
  await expect(plans(page)).toContainText('Контракт Вільний');
  // Checked after the plans have appeared, since a page that is still loading has no drawer
  // either.
  await expect(drawer(page)).toBeHidden();
});

test('a number without money, or with a debt, and somebody too young get no contract', async ({
  page,
  standIn,
  openHome,
}) => {
  // set before the app loads its settings; the missing money is told first all the same
  await standIn.change({ settings: { migrationPrpToPopAllowedAge: '90' } });
  // the statistic always fails
  await page.route('**/partyInteraction?*', (route) => route.fulfill({ status: 500 }));
  // With both balances at 0 the way is closed before the list of what is needed, so the age limit
  // of 90 is not reached yet.
  const { number } = await standIn.addSubscriber({ mainMoney: 0, extraMoney: 0 });
  await openHome(await standIn.subscriber(number));
  await choosePlan(page);
  await expect(drawer(page)).toContainText('На рахунку нуль');
  await button(page, 'Продовжити пізніше').click();
  await expect(page.locator('app-what-u-need')).toBeHidden();

  // A debt is found later than an empty account: at -20 the list of what is needed opens, and the
  // refusal comes after the identity is proved.
  await standIn.changeSubscriber(number, { mainMoney: -20, barrings: [noMoney] });
  await page.reload();
  await button(page, 'Підключити').click();
  await button(page, 'Далі').click();
  await proveWithDiia(page, 'yes');
  await button(page, 'Далі').click();
  await expect(flow(page)).toContainText('Спершу погасіть борг');
  await button(page, 'ОК').click();
  await expect(page.locator('app-products')).toBeVisible();

  // Money and barrings no longer stand in the way, which leaves the age limit of 90 set at the
  // start as the reason for the refusal.
  await standIn.changeSubscriber(number, { mainMoney: 100, barrings: [] });
  await page.reload();
  await begin(page);
  await proveWithDiia(page, 'yes');
  await button(page, 'Далі').click();
  await expect(flow(page)).toContainText('Контракт доступний із');
  // None of the three attempts got as far as submitting, so the request has no entry in the
  // counts.
  expect((await standIn.counts())[submit]).toBeUndefined();
});

test('four wrong codes end the attempt, and close the way for an hour', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber();
  await openHome(me);
  await begin(page);
  await signContract(page);
  // The real code might happen to be 0000, and then 1111 is used, so the code entered is wrong in
  // either case.
  const wrong = (await standIn.code(me.number)) === '0000' ? '1111' : '0000';
  // The first three mistakes leave the flow open. Waiting for the emptied field keeps the next
  // code from being typed into the old one; the fourth mistake below ends the attempt.
  for (let attempt = 0; attempt < 3; attempt++) {
    await enterCode(page, wrong);
    await expect(page.locator('rk-toaster')).toContainText('Код не підійшов');
    await expect(flow(page).getByLabel('Введіть код')).toHaveValue('');
  }
  await enterCode(page, wrong);
  await expect(flow(page)).toContainText('Забагато спроб');
  await button(page, 'ОК').click();
  await choosePlan(page);
  await expect(drawer(page)).toContainText('Зробімо перерву');
  await button(page, 'ОК').click();
  // The pause is measured in page time, so moving the clock by an hour is enough to open the way
  // again.
  await page.clock.fastForward(3_600_000);
  await button(page, 'Підключити').click();
  await expect(page.locator('app-what-u-need')).toBeVisible();
});

test('a contract goes on from where the app was closed; what was sent is not sent again', async ({
  page,
  standIn,
  openHome,
}) => {
  const reminders = await hearReminders(page);
  const me = await standIn.addSubscriber();
  await openHome(me);
  await begin(page);
  await proveWithDiia(page, 'yes');
  await expect(flow(page)).toContainText('Коваленко Олена Петрівна');
  await button(page, 'Далі').click();
  await expect(flow(page).locator('app-email-step')).toBeVisible();
  // After this reload the flow goes on at the email step, without proving the identity a second
  // time.
  await page.reload();
  await flow(page).locator('app-email-step input').fill('olena@example.com');
  await button(page, 'Далі').click();
  await expect(flow(page).locator('canvas')).toBeVisible();
  await page.reload();
  await expect(flow(page).locator('canvas')).toBeVisible();
  await page.clock.fastForward(reminderTime);
  // The reminder may arrive a little after the clock has moved, so the list is polled.
  await expect.poll(() => reminders).toEqual(['Контракт чекає на вас']);
  await sign(page, 'Підписати');
  await expect(flow(page)).toContainText('Введіть код з SMS');

  // the operator begins to work on the order, and the app never hears of it
  await loseAnswers(page, '**/operations/submit');
  // The submission reaches the operator but its answer is lost. The app has to find out from the
  // order itself that work has begun, and the single submission counted below shows that it did
  // not send again.
  await enterCode(page, await standIn.code(me.number));
  await expect(flow(page)).toContainText('Створюємо ваш рахунок');
  await page.reload();
  await waitForAccount(page);
  const counts = await standIn.counts();
  expect([counts[newOrder], counts[submit]]).toEqual([1, 1]);
});

test('on the days of billing a contract has to wait; the reminder leads back to it', async ({
  page,
  standIn,
  openHome,
}) => {
  const day = 86_400_000;
  // Looks at whether tomorrow is the 1st, by the clock of the test and not of the page.
  const isLastOfMonth = new Date(Date.now() + day).getDate() === 1;
  // On 15 June this gives '15,1', on 30 June just '1'. The contract has to be refused on both
  // days, so on the last day of a month the 1st alone must close the way.
  const days = isLastOfMonth ? '1' : `${new Date().getDate()},1`;
  await standIn.change({ settings: { migrationPrpToPopBillingPeriodDays: days } });
  await hearReminders(page);
  await openHome(await standIn.addSubscriber());
  await page.goto('/primary/main/plans');
  await plans(page).getByRole('button', { name: 'Контракт', exact: true }).click();
  await expect(card(page)).toContainText('Зараз перейти на контракт не можна');
  await button(page, 'Нагадати мені').click();
  await expect(plans(page)).toContainText('Ми повідомимо');
  // The plans are left so that the reminder has somewhere to lead back to.
  await page.locator('app-plans app-toolbar button').last().click();
  await standIn.change({ settings: { migrationPrpToPopBillingPeriodDays: '' } });
  // The reminder was asked for on a day of billing, so a whole day passes before it is tapped.
  await page.clock.fastForward(day);
  await tapReminder(page);
  // Opening the plans is not enough: the contract tab has to be the chosen one, as it was when the
  // reminder was set.
  await expect(plans(page).getByRole('button', { name: 'Контракт', exact: true })).toHaveAttribute(
    'aria-pressed',
    'true',
  );
});

test('who refuses at the bank can choose again; a link alone does not pay for a contract', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber());
  await begin(page);
  await proveWithBank(page, 'no');
  // The app learns of the refusal by asking for the status, and after the message the bank can be
  // chosen once more.
  await button(page, 'Оновити статус підтвердження').click();
  await button(page, 'ОК').click();
  await proveWithBank(page, 'yes');
  await expect(flow(page)).toContainText('Коваленко Олена Петрівна');
  await button(page, 'Далі').click();
  await expect(flow(page).locator('app-email-step')).toBeVisible();

  const other = await page.context().newPage();
  // The first link claims a payment that was not made and must leave the flow at the email step,
  // which the second pass checks. The second link does move the app, which shows that links opened
  // this way arrive.
  for (const link of ['top-up/pa?status=success', 'end-sessions']) {
    await expect(flow(page).locator('app-email-step')).toBeVisible();
    const address = encodeURIComponent(`https://my.tarnello.example/${link}`);
    // The length, 24 and then 12, makes the two addresses differ before the #. A change behind the
    // # alone would not load the page again, and the second link would not be opened.
    await other.goto(`${process.env['APP_URL']}/static/link.html?${link.length}#${address}`);
  }
  await expect(page).toHaveURL(/main\/end-sessions$/);
  await page.goto('/primary/main/plans');
  // Plans are still on offer, so the claimed payment did not pass for a contract.
  await expect(plans(page)).toContainText('Доступні тарифи');
});
