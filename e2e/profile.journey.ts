/*
 * Checks the page with the details of a number, above all for whom the app acts while that number
 * is not the signed-in one. The second subscriber comes from a contract's account or from a linked
 * number, and the bearer token of each request tells whose call it is. The watching has to start
 * before the app opens, because it learns the other number's tokens from the answers that hand
 * them out. The function it gives back is then run once for each way out of the page. Further
 * tests cover a barred number, an ended session and details that came only in part.
 */
import type { Page } from '@playwright/test';
import { noMoney } from '../middleware/state/barrings.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { hold } from './hold.ts';
import { providePhone, tapPush } from './phone.ts';
import { expect, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';

const account = '300000000017';
const customer = '/customer/api/customerManagement/v3/customer/self';
const details = (page: Page) => page.locator('app-profile');

/** A contract that pays for one more number. */
async function addContract(standIn: StandIn, driver: Partial<Subscriber>): Promise<[Subscriber, Subscriber]> {
  // Added first, because the account of the contract below lists its number. The driver values are
  // spread last and so override the ones set here.
  const other = await standIn.addSubscriber({ schema: 'POP', name: 'Водій', role: 'User', ...driver });
  const own = await standIn.addSubscriber({
    plan: 'CONTRACT550',
    role: 'Contract Administrator',
    category: { key: '1080', name: 'Корпоративний' },
    agreement: { name: 'Знижка на парк номерів', end: '2027-12-31' },
    accounts: [{ id: account, numbers: [other.number] }],
  });
  return [own, other];
}

/**
 * Works only for the contract made by addContract: it looks for the name given there to the other
 * number. The wait at the end ensures that the details have come.
 */
async function openFromAccount(page: Page): Promise<void> {
  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await panel.getByRole('button', { name: 'Особові рахунки' }).click();
  await page.locator('app-billing-numbers').getByText('Водій').click();
  await expect(details(page)).toContainText('Дата активації');
}

/**
 * Watches for which number calls act. The returned function leaves the page, opens the expenses, and checks
 * that no call acts for the other number any more.
 */
function watchCalls(page: Page, other: Subscriber): (road?: () => Promise<unknown>) => Promise<void> {
  // Grows with each token handed out for the other number, so calls with a renewed token are
  // recognised too.
  const othersTokens: string[] = [];
  page.on('response', async (response) => {
    if (!response.url().includes('/uaa/oauth/token')) return;
    const { user_key, access_token } = await response.json();
    if (user_key.includes(other.number)) othersTokens.push(`Bearer ${access_token}`);
  });
  let sent: string[] = [];
  let running = 0;
  let lastEnd = 0;
  // Runs for finished and failed requests alike. If failures were left out, running would stay
  // above zero and the wait for quiet would time out.
  const end = () => {
    running--;
    lastEnd = Date.now();
  };
  page.on('requestfinished', end);
  page.on('requestfailed', end);
  const isOthers = (bearer: string) => othersTokens.includes(bearer);
  // The count holds only if watching begins with no request under way: an end without a counted
  // start would take it below zero.
  page.on('request', (request) => {
    running++;
    const bearer = request.headers()['authorization'];
    // Requests with another kind of authorization, or none, act for no number and are left out.
    if (bearer?.startsWith('Bearer')) sent.push(bearer);
  });
  return async (road) => {
    // Proves first that calls did act for the other number. Without that, finding none afterwards
    // would mean nothing.
    await expect.poll(() => sent.some(isOthers)).toBe(true);
    // the page of the other number may still be loading, which does not count
    await expect.poll(() => !running && Date.now() - lastEnd > 500).toBe(true);
    // The listener reads the variable at each call, so it goes on with the new array, and only
    // calls from here on are judged.
    sent = [];
    await road?.();
    await tapPush(page, 'MobAppExpenses');
    await expect(page.locator('app-expenses')).toBeVisible();
    // Together with the vanished skeletons below, this makes sure that the expenses did load. An
    // empty list would pass the last check without any call.
    await expect.poll(() => sent.length).toBeGreaterThan(0);
    await expect(page.locator('app-expenses app-skeleton')).toHaveCount(0);
    expect(sent.filter(isOthers)).toEqual([]);
  };
}

test('by every road out of a number of an account, calls act for the own one again', async ({
  page,
  standIn,
  openHome,
}) => {
  const [own, other] = await addContract(standIn, {});
  await providePhone(page, {});
  const leave = watchCalls(page, other);
  await openHome(own);
  await openFromAccount(page);
  await expect(details(page)).toContainText('Контракт Вільний');

  // a tapped notification covers the page, which afterwards is back with its number
  await leave();
  await page.goBack();
  await details(page).getByRole('button', { name: 'Заблокувати номер' }).click();
  await page.locator('app-confirmation').getByRole('button', { name: 'ОК' }).first().click();
  await expect.poll(async () => (await standIn.subscriber(other.number)).barrings).toHaveLength(1);
  // Read after the barring has reached the other number, so an empty list here shows that it did
  // not land on the own one.
  expect((await standIn.subscriber(own.number)).barrings).toEqual([]);
  // Moves the page's clock on by three seconds and fires the timers due in that time, with no real
  // waiting.
  await page.clock.runFor(3000);
  await page.locator('app-confirmation app-action-card').last().getByRole('button', { name: 'ОК' }).click();

  // with the back key
  await leave(async () => {
    await page.goBack();
    await expect(page.locator('app-billing-numbers')).toBeVisible();
  });

  // the page of the owner's number, in the same place
  await page.goBack();
  await page.locator('app-billing-numbers').getByText('Водій').click();
  await expect(details(page)).toContainText('Заблокований');
  await leave(async () => {
    await tapPush(page, 'MobAppPD');
    await expect(details(page)).toContainText('Адміністратор договору');
  });
  // The first step back leaves the expenses, the second the details of the own number, and the
  // driver's details are shown again.
  await page.goBack();
  await page.goBack();
  await expect(details(page)).toContainText('Заблокований');

  // by the home page
  await leave(async () => {
    await details(page).getByRole('button', { name: 'Закрити' }).click();
    await expect(page.locator('app-home')).toBeVisible();
  });
});

test('a push leads from mum’s details to the own expenses, and the way back to hers', async ({
  page,
  standIn,
  openHome,
}) => {
  // The two balances differ, so that 184.50 on home at the end can only be the own one.
  const mum = await standIn.addSubscriber({ mainMoney: 42.1 });
  const link = { number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' } as const;
  const own = await standIn.addSubscriber({ mainMoney: 184.5, linked: [link] });
  const panel = page.locator('app-navigation-panel');
  await providePhone(page, {});
  const leave = watchCalls(page, mum);
  await openHome(own);
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  const edit = panel.getByRole('button', { name: 'Деталі номера' }).last();
  await hold(panel.getByRole('button', { name: /^Мама/ }), edit);
  await edit.click();
  await expect(details(page)).toContainText('Дата активації');

  await leave();
  await page.goBack();
  await expect(details(page)).toContainText('Мама');
  await details(page).getByRole('button', { name: 'Закрити' }).click();
  await expect(page.locator('app-home')).toContainText('184.50');
});

test('a barred number of an account sends nobody away; an ended session does', async ({
  page,
  standIn,
  openHome,
}) => {
  const [own] = await addContract(standIn, { mainMoney: -12.4, barrings: [noMoney] });
  await standIn.change({ settings: { mobAppBlocked: noMoney.code } });
  await openHome(own);
  await openFromAccount(page);
  await expect(details(page)).toContainText('Заблокований');
  // The debt of 12.4 is asked for in whole hryvnias and rounded up, hence 13.
  await expect(details(page)).toContainText('Поповніть рахунок на 13 грн');
  // after a reload the page is still about the same number
  await page.reload();
  await expect(details(page)).toContainText('Поповніть рахунок на 13 грн');

  // The tokens of the signed-in number are revoked, not those of the barred one. The reload makes
  // the app call again and find out.
  await standIn.revokeTokens(own.number);
  await page.reload();
  await expect(page.locator('app-end-session')).toContainText('Сеанс завершено');
});

test('what has not come of the details can be asked for again, and the rest is there', async ({
  page,
  standIn,
  openHome,
}) => {
  const [own] = await addContract(standIn, {});
  await standIn.trouble({ method: 'GET', path: customer, profile: 'PUK', status: 500 });
  await openHome(own);
  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Ще' }).click();
  await panel.getByRole('button', { name: 'Деталі профілю' }).click();
  await expect(details(page)).toContainText('31.12.2027');
  await expect(details(page)).toContainText('Адміністратор договору');
  // Asked after other details have come, because a page that is still empty would pass this check
  // as well.
  await expect(details(page)).not.toContainText('1234 5678');
  await details(page).locator('app-content-tech-error button').click();
  await expect(details(page)).toContainText('1234 5678');
  await expect(details(page).locator('app-content-tech-error')).toHaveCount(0);
});
