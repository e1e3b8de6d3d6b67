import {
  begin,
  card,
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
import { pressBack } from './phone.ts';
import { button, proveWithBank, sign } from './sale.ts';
import { expect, signIn, signOut, test } from './signed-in.ts';
import { amount } from './top-up.ts';

test('two owners sign contracts on one phone, and each finds theirs again', async ({
  page,
  standIn,
  openHome,
}) => {
  // the journey goes through two whole contracts
  test.slow();
  // Both contracts are submitted before either is paid, so the phone has to keep two unfinished
  // ones apart. The second loop starts with the first owner, whose contract is the older and could
  // have been replaced by the other.
  const owners = [await standIn.addSubscriber(), await standIn.addSubscriber()];
  for (const owner of owners) {
    await openHome(owner);
    await submitContract(page, standIn, owner);
    await page.goto('/primary/main/home');
    await signOut(page);
  }
  for (const owner of owners) {
    await signIn(page, standIn, owner);
    await page.goto('/primary/main/plans');
    await expect(card(page)).toContainText('Перехід на контракт не завершено');
    await button(page, 'Продовжити').click();
    await waitForAccount(page);
    await pay(page, '280');
    await expect(flow(page)).toContainText('Вітаємо з контрактом!');
    await page.goto('/primary/main/home');
    await signOut(page);
  }
  const counts = await standIn.counts();
  // One order and one submission for an owner: coming back went on with the old contract and did
  // not begin another.
  expect([counts[newOrder], counts[submit]]).toEqual([2, 2]);
});

test('who proved at the bank who they are can do so again after a restart', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber();
  await openHome(me);
  await begin(page);
  // The first pass ends with a reload at the email step, and the second has to prove the identity
  // at the bank anew and reach the same step.
  for (let start = 0; start < 2; start++) {
    await proveWithBank(page, 'yes');
    await button(page, 'Далі').click();
    await expect(flow(page).locator('app-email-step')).toBeVisible();
    if (!start) await page.reload();
  }
  await flow(page).locator('app-email-step input').fill('olena@example.com');
  await button(page, 'Далі').click();
  await sign(page, 'Підписати');
  await enterCode(page, await standIn.code(me.number));
  await expect(flow(page)).toContainText('Створюємо ваш рахунок');
  expect((await standIn.counts())[submit]).toBe(1);
});

test('a signature that is being confirmed cannot be taken back by the key; no SMS is waited for that was not sent', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber();
  await openHome(me);
  await begin(page);
  // Just the first request for a code is dropped; the one sent by the repeat button goes through.
  await page.route('**/otp/api/one-time-password', (route) => route.abort(), { times: 1 });
  await signContract(page);
  await expect(page.locator('rk-toaster')).toContainText('Сталася помилка');
  await expect(flow(page)).not.toContainText('SMS надіслано');
  // The code can be asked for again after a wait, so 30 seconds of page time pass before the
  // button is pressed.
  await page.clock.runFor(30_000);
  await button(page, 'Отримати SMS повторно').click();
  await expect(flow(page)).toContainText('SMS надіслано');

  let answer = () => {};
  // The promise runs its function at once, so from here on answer releases the held request.
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  // Listening begins before the code is entered, or a quick request could be missed.
  const sent = page.waitForRequest((request) => request.method() === 'PATCH');
  await page.route('**/productOrder/*', async (route) => {
    await isAnswered;
    await route.fallback();
  });
  await enterCode(page, await standIn.code(me.number));
  await sent;
  await pressBack(page);
  // A count of zero would pass at once, so a drawer opened by the back key is first given a second
  // to appear.
  await page.clock.runFor(1000);
  await expect(drawer(page)).toHaveCount(0);
  answer();
  await expect(flow(page)).toContainText('Створюємо ваш рахунок');
});

test('whoever has gone on to the contract is not asked which account to top up; works keep it from being paid', async ({
  page,
  standIn,
  openHome,
}) => {
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  await waitForAccount(page);
  await page.goto('/primary/main/plans');
  await expect(card(page)).toContainText('Контракт майже готовий');
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  // Reading the order is held back, so the payment page has to open from what the app already
  // knows.
  await page.route('**/productOrder/*', async (route) => {
    await isAnswered;
    await route.fallback();
  });
  await plans(page).getByRole('button', { name: 'Поповнити', exact: true }).click();
  await button(page, 'Поповнити рахунок').click();
  await expect(flow(page)).toContainText('Залишилося поповнити рахунок');
  // The wait is set up before the release, so that the answer cannot slip past it.
  const answers = page.waitForResponse('**/productOrder/*');
  answer();
  await answers;
  await button(page, 'Поповнити').click();
  // The sum of the contract is filled in, and no drawer asks which account is meant.
  await expect(amount(page)).toHaveValue('280');
  await expect(drawer(page)).toHaveCount(0);

  await standIn.change({ settings: { TopUp_techscreenRozetkaPay: 'true' } });
  // An hour goes by before the reload so that the settings are fetched again. The button is
  // pressed after their body has fully arrived, as the old settings would still let the payment
  // open.
  await page.clock.fastForward(3_600_000);
  const settings = page.waitForResponse(/MYTL-SETTINGS/);
  await page.reload();
  await (await settings).finished();
  await button(page, 'Поповнити').click();
  await expect(drawer(page)).toContainText('Поповнення тимчасово недоступне');
});
