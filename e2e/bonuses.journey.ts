import type { Page } from '@playwright/test';
import { inDays } from '../middleware/state/dates.ts';
import { expect, signIn, test } from './signed-in.ts';

const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';
/**
 * A key of standIn.counts(), made of method, path and profile with spaces between them; it must
 * match the request exactly to find its count.
 */
const orderCount = `POST ${orders} ORDER-GIFT`;
const balanceCount = 'GET /prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket/self BONUS';

const list = (page: Page) => page.locator('app-bonuses');
const details = (page: Page) => page.locator('app-bonuses-detail');
const redeem = (page: Page) => details(page).getByRole('button', { name: 'Обміняти' });
/** The drawer on top, as the last one may still be sliding out. */
const drawer = (page: Page) => page.locator('rk-drawer').last();
/**
 * Without exact, Playwright accepts any part of a name in upper or lower case, so the two letters
 * of ОК would also match longer names that contain them.
 */
const answer = (page: Page, name: string) => drawer(page).getByRole('button', { name, exact: true });
/**
 * The name may be any part of the item's text, and first() hides a double match: a name that fits
 * two gifts would silently open the upper one.
 */
const openGift = (page: Page, name: string) =>
  list(page).locator('rk-list-item').filter({ hasText: name }).getByRole('button').first().click();

test.beforeEach(({ page }) => page.clock.resume());

test('bonuses become a gift once, and the new balance shows without another question', async ({
  page,
  standIn,
  openHome,
}) => {
  const subscriber = await standIn.addSubscriber({ bonuses: 120 });
  await openHome(subscriber);
  await page.goto('/primary/main/bonuses');
  await expect(list(page)).toContainText('У вас 120 бонусів');
  await expect(list(page)).not.toContainText('10 ГБ на 30 днів');
  await list(page).getByRole('button', { name: 'Див. усі' }).click();
  await expect(list(page)).toContainText('10 ГБ на 30 днів');
  await openGift(page, '1 ГБ на 7 днів');

  // The second click must not lead to a second order, and neither must the double click on the
  // answer below; the count of one order at the end proves both.
  await redeem(page).dblclick();
  await expect(drawer(page)).toContainText('обмін: 50 бонусів');
  // counted only now, as the question may have loaded the balance once more
  const balanceReads = (await standIn.counts())[balanceCount];
  await answer(page, 'ОК').dblclick();
  await expect(drawer(page)).toContainText('Бонуси списано');
  await answer(page, 'ОК').last().click();
  await expect(details(page)).toHaveCount(0);
  await expect(list(page)).toContainText('У вас 70 бонусів');
  expect((await standIn.counts())[orderCount]).toBe(1);
  // An equal count means that the 70 on the page (120 less the 50 for the gift) came without
  // another read of the balance.
  expect((await standIn.counts())[balanceCount]).toBe(balanceReads);
  expect((await standIn.subscriber(subscriber.number)).bonuses).toBe(70);
});

test('a gift that was got is offered no more, though its question was closed or its page loaded anew', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ bonuses: 120 }));
  // The reload before the exchange checks that the gift stays open when the app starts anew. The
  // test runs this twice, and 120 bonuses pay for both gifts at 50 each.
  const order = async () => {
    await page.goto('/primary/main/bonuses');
    await openGift(page, '1 ГБ на 7 днів');
    await expect(redeem(page)).toBeVisible();
    await page.reload();
    await redeem(page).click();
    await answer(page, 'ОК').click();
  };
  await order();
  await expect(drawer(page)).toContainText('Бонуси списано');
  await answer(page, 'ОК').last().click();
  await expect(details(page)).toHaveCount(0);

  // Set only after the first order, so that just the second one is slow. Escape then closes the
  // question while the answer is still on its way, and the outcome has to appear as a toast.
  await standIn.trouble({ method: 'POST', path: orders, profile: 'ORDER-GIFT', delay: 3000 });
  await order();
  await page.keyboard.press('Escape');
  await expect(page.locator('rk-toaster')).toContainText('обмін бонусів');
  await expect(details(page)).toHaveCount(0);
});

test('a gift that can be had only later says when, and one that is too dear is not ordered', async ({
  page,
  standIn,
  openHome,
}) => {
  const name = { ua: '10 ГБ', en: '10 GB' };
  // The change of the day before belongs to the same gift, so ordering it again is refused for
  // now. The balance of 400 would cover the 300 it took then, so the price is not the obstacle.
  await openHome(
    await standIn.addSubscriber({
      bonuses: 400,
      bonusChanges: [{ at: inDays(-1), amount: -300, name, gift: 'GIFT10GB' }],
    }),
  );
  await page.goto('/primary/main/bonuses');
  await openGift(page, '10 ГБ на 30 днів');
  await redeem(page).click();
  await answer(page, 'ОК').click();
  await expect(drawer(page)).toContainText(/після \d\d\.\d\d\.\d{4} \d\d:\d\d/);
  await answer(page, 'ОК').click();
  await expect(details(page)).toHaveCount(0);
  await expect(list(page)).toContainText('У вас 400 бонусів');

  await list(page).getByRole('button', { name: 'Див. усі' }).click();
  await openGift(page, 'Знижка 20 %');
  await redeem(page).click();
  await expect(drawer(page).locator('img[src*="warning"]')).toBeVisible();
  // The one order is the refused one for 10 ГБ; the dear gift brought its warning without sending
  // any.
  expect((await standIn.counts())[orderCount]).toBe(1);
});

test('an exchange that was accepted and not carried out is no success; the balance is read anew before the next one', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ bonuses: 120 }));
  await page.goto('/primary/main/bonuses');
  await openGift(page, '1 ГБ на 7 днів');
  await expect(redeem(page)).toBeVisible();
  // Counted once the gift is ready, so that loading the page is not taken for the later read. A
  // missing count becomes 0, as toBeGreaterThan needs a number.
  const balanceReads = (await standIn.counts())[balanceCount] ?? 0;
  // The order is still accepted and fails only when it is carried out, so the app must not report
  // success on the first answer alone.
  await standIn.change({ failingOrders: ['GIFT1GB'] });
  await redeem(page).click();
  await answer(page, 'ОК').click();
  await expect(drawer(page).locator('img[src*="warning"]')).toBeVisible();
  await expect(drawer(page)).not.toContainText('Бонуси списано');
  await answer(page, 'ОК').click();

  await standIn.change({ failingOrders: [] });
  await redeem(page).click();
  await expect(drawer(page)).toContainText('обмін: 50 бонусів');
  expect((await standIn.counts())[balanceCount]).toBeGreaterThan(balanceReads);
  await answer(page, 'ОК').click();
  await expect(drawer(page)).toContainText('Бонуси списано');
});

test('promo codes and the history of the bonuses', async ({ page, standIn, openHome }) => {
  await openHome(
    await standIn.addSubscriber({
      promoCodes: [
        { gift: 'GIFTCOFFEE', code: 'KAVA-2', until: '2027-03-05T10:00:00Z' },
        { gift: 'GIFTBOOKS', code: 'KNYHA20' },
      ],
      bonusChanges: [
        { at: inDays(-9), amount: -50, name: { ua: 'Подарунок', en: 'Gift' } },
        { at: inDays(-2), amount: 25, name: { ua: 'За поповнення', en: 'For a top-up' } },
      ],
    }),
  );
  await page.goto('/primary/main/bonuses');
  await list(page).getByRole('button', { name: 'Мої промокоди' }).click();
  const cards = page.locator('app-bonuses-promo-code rk-list-card');
  await expect(cards.first()).toContainText('Діє до 05.03.2027');
  await expect(cards.last().locator('rk-badge')).toHaveCount(0);
  await cards.first().getByRole('button', { name: 'Докладніше' }).click();
  await expect(details(page)).toContainText('KAVA-2');
  await expect(details(page)).toContainText('Діє до 05.03.2027');
  await expect(redeem(page)).toHaveCount(0);

  await page.goto('/primary/main/bonuses/history');
  const events = page.locator('app-group-item');
  // The changes were given oldest first, and the page turns them round: +25 from two days ago is
  // on top, -50 from nine days ago at the bottom.
  await expect(events.first()).toContainText('+25');
  await expect(events.last()).toContainText('-50');
});

test('a code that was got for bonuses is there at once, also for who has just looked', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ bonuses: 120, promoCodes: [] }));
  await page.goto('/primary/main/bonuses');
  await list(page).getByRole('button', { name: 'Мої промокоди' }).click();
  const codes = page.locator('app-bonuses-promo-code');
  // The empty page has to be seen first: the app then holds an answer without codes, which it must
  // not show again after the exchange.
  await expect(codes.locator('rk-empty-page')).toBeVisible();
  await codes.locator('app-toolbar').getByRole('button').first().click();
  await openGift(page, 'Друга кава безкоштовно');
  await redeem(page).click();
  await answer(page, 'ОК').click();
  await expect(drawer(page)).toContainText('Бонуси списано');
  await answer(page, 'ОК').last().click();
  await expect(details(page)).toHaveCount(0);
  await list(page).getByRole('button', { name: 'Мої промокоди' }).click();
  await expect(codes).toContainText('KAVA-2');
});

test('a link to a gift asks at once; one that nobody knows leads to the gifts', async ({ page, standIn }) => {
  await signIn(page, standIn, await standIn.addSubscriber({ bonuses: 120 }));
  const follow = async (link: string) => {
    // a page without the app, which would take the link while it is still starting
    await page.goto('/static/webview-error.html');
    // localStorage belongs to the origin, so a page of the same site must already be open here.
    // The link is stored as JSON, with quotes around it, and takes effect when home is loaded.
    await page.evaluate((url) => localStorage.setItem('redirectUrl', JSON.stringify(url)), link);
    await page.goto('/primary/main/home');
  };
  await follow('/bonus/details?code=GIFT1GB');
  // home, the gift and its state load one after the other, which takes long on a busy machine
  await expect(drawer(page)).toContainText('обмін: 50 бонусів', { timeout: 60_000 });
  await answer(page, 'Скасувати').click();
  await follow('/bonus/details?code=NOSUCH');
  await expect(page.locator('rk-toaster')).toContainText('недоступний', { timeout: 60_000 });
  await expect(list(page)).toBeVisible();
});

test('who is no member yet can become one where a gift is wanted', async ({ page, standIn, openHome }) => {
  // null means no membership, while 0 is a member without bonuses. After joining the balance is 0
  // and not 200, as the toast only announces the 200.
  const subscriber = await standIn.addSubscriber({ bonuses: null });
  await openHome(subscriber);
  await page.goto('/primary/main/bonuses');
  await openGift(page, '1 ГБ на 7 днів');
  await redeem(page).click();
  await answer(page, 'Підключити').click();
  await expect(page.locator('rk-toaster')).toContainText('200 бонусів нараховуються');
  expect((await standIn.subscriber(subscriber.number)).bonuses).toBe(0);
});

test('gifts that could not be loaded are there after another try', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ bonuses: 120 }));
  const path =
    '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification/self';
  // Two requests fail and the third succeeds, so both failures must be used up before the button
  // in the error is pressed, or the new try would meet the second one.
  await standIn.trouble({ method: 'GET', path, profile: 'GIFTS', status: 500, times: 2 });
  await page.goto('/primary/main/bonuses');
  await expect(list(page)).toContainText('У вас 120 бонусів');
  await list(page).locator('app-content-tech-error').getByRole('button').click();
  await expect(list(page)).toContainText('1 ГБ на 7 днів');
  await expect(list(page).locator('app-content-tech-error')).toHaveCount(0);
});
