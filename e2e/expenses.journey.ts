import type { Page } from '@playwright/test';
import { expectToHear } from './pass-time.ts';
import { expect, signIn, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';
import { amount, card, drawer, press } from './top-up.ts';
import type { HistoryItem } from '../middleware/tables/history-item.ts';

const history = '/interaction/api/partyInteractionManagement/v1/partyInteraction';

/** On the clock of Kyiv. */
const now = new Date().toLocaleString('sv', { timeZone: 'Europe/Kyiv' }).replace(' ', 'T');
const [year, month] = now.split('-').map(Number);
/**
 * The month is counted from 1 here but from 0 in Date.UTC, so month - 1 is the current one, and
 * day 0 is the last day before it. In March 2026 this gives 2026-02-28T12:00:00, in January the
 * 31st of December of the year before. The slice cuts off milliseconds and Z, to match the form of
 * now.
 */
const lastMonth = new Date(Date.UTC(year, month - 1, 0, 12)).toISOString().slice(0, 19);

const charge = (name: string, amount: number, at = now): HistoryItem => ({
  at,
  type: 'CALL',
  name: { ua: name, en: name },
  category: { ua: 'Дзвінки', en: 'Calls' },
  amount,
});

/**
 * One paid and one free charge for each month, so that either filter leaves exactly one name per
 * month to look for. An amount of 0 makes a charge free.
 */
const charges = [
  charge('Abroad', 27.5),
  charge('Home', 0),
  charge('December', 4, lastMonth),
  charge('Free', 0, lastMonth),
];

async function openExpenses(page: Page): Promise<void> {
  await page.goto('/primary/main/products');
  await page.getByRole('tab', { name: 'Expenses' }).click();
}

test('the expenses of both months, narrowed month by month', async ({ page, standIn }) => {
  await signIn(page, standIn, await standIn.addSubscriber({ eventsADay: 0, charges }), { language: 'en' });
  await openExpenses(page);
  const list = page.locator('app-expenses-details');
  const badge = page.locator('app-expenses rk-badge');
  await expect(page.locator('app-expenses')).toContainText('Expenses for period');
  await expect(list).toContainText('Abroad');
  await expect(list).not.toContainText('Home');
  // The filter for paid expenses is on from the start: the badge counts it, and the free charge is
  // hidden.
  await expect(badge).toHaveText('1');

  await page.locator('#expenses-filter').click();
  const drawer = page.locator('rk-drawer');
  // This press switches the paid ones off and the next switches the free ones on. Nothing changes
  // in the list before the choice is confirmed.
  await drawer.getByRole('button', { name: 'Paid' }).click();
  await drawer.getByRole('button', { name: 'Free' }).click();
  await drawer.getByRole('button', { name: 'Filter', exact: true }).click();
  await expect(list).toContainText('Home');
  await expect(list).not.toContainText('Abroad');

  const slider = page.locator('app-expenses app-slider');
  // The last month lies to the left of the current one. It still shows its paid charge and hides
  // its free one, so the filter just set belongs to the other month alone.
  await slider.evaluate((row) => row.scrollTo({ left: 0 }));
  await expect(list).toContainText('December');
  await expect(list).not.toContainText('Free');
  await page.mouse.move(300, 600);
  await page.mouse.down();
  // A swipe of 240 pixels to the left, which brings the current month back. The steps give
  // intermediate moves, and the 10 pixels downwards make it less than perfectly level, like a real
  // finger.
  await page.mouse.move(60, 610, { steps: 5 });
  await page.mouse.up();
  await expect(list).toContainText('Home');
  await expect(list).not.toContainText('Abroad');
  // A click needs exactly one match, so only one of the dots is a button: the one that leads to
  // the other month.
  await page.locator('app-expenses app-slider-dots button').click();
  await expect(list).toContainText('December');
});

test('of a thousand expenses only those near the screen are drawn, and the last one is reached', async ({
  page,
  standIn,
}) => {
  // The full stop ends the number. Without it, the text Call 1 would also be found in Call 10,
  // Call 100 and Call 1000.
  const many = Array.from({ length: 1000 }, (_, index) => charge(`Call ${index + 1}.`, 1));
  await signIn(page, standIn, await standIn.addSubscriber({ eventsADay: 0, charges: many }), {
    language: 'en',
  });
  await openExpenses(page);
  const [first, last] = ['Call 1.', 'Call 1000.'].map((text) =>
    page.locator('app-group-item', { hasText: text }),
  );
  await expect(first).toBeVisible();
  const scrollTo = (place: 'start' | 'end') =>
    page.locator('app-expenses-details').evaluate((list, block) => list.scrollIntoView({ block }), place);
  // Rows are drawn only when they come near, so a single scroll need not reach the real end. The
  // short timeout inside lets a failed attempt give way to another scroll.
  await expect(async () => {
    await scrollTo('end');
    await expect(last).toBeInViewport({ timeout: 500 });
  }).toPass();
  expect(await page.locator('app-group-item').count()).toBeLessThan(60);
  await scrollTo('start');
  await expect(first).toBeInViewport();
  // The last row is not merely out of sight but gone from the document, so rows are removed as
  // well as added.
  await expect(last).toHaveCount(0);
});

test('expenses that failed to load are asked for again', async ({ page, standIn }) => {
  const profile = 'BALANCE-HISTORY-DETAILS';
  // Two answers fail and the third succeeds, which makes the count of 3 at the end. As the button
  // is pressed only once, the app must have repeated one request by itself before it showed the
  // error.
  await standIn.trouble({ method: 'GET', path: history, profile, status: 500, times: 2 });
  await signIn(page, standIn, await standIn.addSubscriber({ eventsADay: 0, charges }), { language: 'en' });
  await openExpenses(page);
  const failed = page.locator('app-expenses app-content-tech-error');
  await expect(failed).toBeVisible();
  // With nothing loaded there is nothing to filter, so the button is missing altogether. In an
  // empty month it is there but disabled.
  await expect(page.locator('#expenses-filter')).toHaveCount(0);

  await failed.getByRole('button').click();
  await expect(page.locator('app-expenses-details')).toContainText('Abroad');
  await expect(failed).toHaveCount(0);
  expect((await standIn.counts())[`GET ${history} ${profile}`]).toBe(3);
});

test('who comes back within minutes sees the expenses without asking for them', async ({ page, standIn }) => {
  await signIn(page, standIn, await standIn.addSubscriber({ eventsADay: 0, charges }), { language: 'en' });
  await openExpenses(page);
  await expect(page.locator('app-expenses-details')).toContainText('Abroad');
  const asked = async () => (await standIn.counts())[`GET ${history} BALANCE-HISTORY-DETAILS`];
  // a busy machine takes its time to open the cache
  await expect(async () => {
    // Taken anew in each attempt. If one attempt does cause a request, only that attempt fails,
    // and the next compares with the higher count.
    const before = await asked();
    await page.getByRole('tab', { name: 'My tariff' }).click();
    await page.getByRole('tab', { name: 'Expenses' }).click();
    await expect(page.locator('app-expenses-details')).toContainText('Abroad');
    expect(await asked()).toBe(before);
  }).toPass();
});

test('who has spent nothing reads so, and goes on to what is left', async ({ page, standIn }) => {
  await signIn(page, standIn, await standIn.addSubscriber({ eventsADay: 0 }), { language: 'en' });
  await openExpenses(page);
  await expect(page.locator('app-expenses-details')).toContainText('There are no expenses for this month.');
  await expect(page.locator('#expenses-filter button')).toBeDisabled();
  await page.getByRole('button', { name: 'Show allowances' }).click();
  await expect(page.locator('app-allowances-details')).toBeVisible();
});

test('a month without expenses leads to the one that has some', async ({ page, standIn }) => {
  const december = [charge('December', 4, lastMonth)];
  await signIn(page, standIn, await standIn.addSubscriber({ eventsADay: 0, charges: december }), {
    language: 'en',
  });
  await openExpenses(page);
  // a report can be ordered for the last month, too
  await page.locator('#expenses-mail button').click();
  // A time without a zone is read as local and written as local again, so the month cannot shift:
  // 2026-02-28T12:00:00 gives February 2026.
  const reported = new Date(lastMonth).toLocaleString('en-US', { month: 'long', year: 'numeric' });
  await expect(page.locator('app-select-month')).toContainText(reported);
  await page.goBack();
  await page.getByRole('button', { name: 'Show last month' }).click();
  await expect(page.locator('app-expenses-details')).toContainText('December');
});

/**
 * The keys become the names of the elements in the offer, and the values are the texts the tests
 * look for on the screen.
 */
const offerTexts = {
  offerHeader: 'Ten gigabytes more',
  offerDescription: 'For the rest of the month',
  nuboHint: 'I have something for you',
  offerOkBtn: 'Yes, please',
  disagreeButton: 'Not now',
  agreeText: 'They are yours',
};

/** Puts an offer on the tab of expenses; one with an amount has to be paid by a top-up. */
async function provideOffer(standIn: StandIn, amount = ''): Promise<void> {
  const elements = Object.entries({ ...offerTexts, amount }).map(([name, value]) => ({
    name,
    value,
    response: { type: 'AGREE_DETAIL', isPropagated: true },
  }));
  const characteristic = {
    campaignId: 'campaign',
    offerId: 'offer',
    offerPriority: 1,
    duaContactPoints: [{ key: 'expenses', templates: [{ key: 'nubo', blocks: [{ elements }] }] }],
  };
  const body = {
    id: 'answer',
    promotionQualificationItem: [{ promotion: { id: 'promotion', characteristic } }],
  };
  const path = '/qualification/api/promotionQualificationManagement/v1/promotionQualification';
  // With status 200 this is no failure: the prepared body takes the place of the usual answer.
  // Nine times leaves room for the app to ask more than once.
  await standIn.trouble({ method: 'GET', path, profile: 'DUA', status: 200, body, times: 9 });
}

async function openOffer(page: Page): Promise<void> {
  const nubo = page.locator('rk-side-nubo button');
  await expect(nubo).toContainText(offerTexts.nuboHint);
  const drawer = page.locator('rk-drawer');
  // the first tap calls the assistant, unless he has come by himself, the second opens the offer
  await expect(async () => {
    // A tap is made only while the drawer is closed, so that a repeated attempt does not click
    // behind an open one. Both timeouts are short to let the attempts follow each other quickly.
    if (!(await drawer.isVisible())) await nubo.click({ timeout: 1000 });
    await expect(drawer).toBeVisible({ timeout: 500 });
  }).toPass();
  await expect(drawer).toContainText(offerTexts.offerDescription);
}

test('Nubo brings a personal offer, and one yes answers it', async ({ page, standIn }) => {
  await provideOffer(standIn);
  await signIn(page, standIn, await standIn.addSubscriber({ eventsADay: 0, charges }), { language: 'en' });
  await openExpenses(page);
  await openOffer(page);
  const drawer = page.locator('rk-drawer');
  await drawer.getByRole('button', { name: offerTexts.offerOkBtn }).click();
  await expect(page.locator('rk-toaster')).toContainText(offerTexts.agreeText);
  await expect(drawer).toHaveCount(0);
  await expect(page.locator('rk-side-nubo button')).toHaveCount(0);
});

test('an offer that needs money is taken up once that has come, however late a bank books it', async ({
  page,
  standIn,
}) => {
  await page.clock.resume();
  // The amount sends the yes to the top-up, where it is already filled in; in the test before, the
  // yes answered the offer at once.
  await provideOffer(standIn, '100');
  await standIn.change({ paymentQuestions: 2 });
  const me = await standIn.addSubscriber({ eventsADay: 0, charges, cards: [card] });
  await signIn(page, standIn, me, { language: 'en' });
  await openExpenses(page);
  await openOffer(page);
  await page.getByRole('button', { name: offerTexts.offerOkBtn }).click();
  await expect(amount(page)).toHaveValue('100');
  await press(page, 'Next').click();
  await expect(drawer(page)).toContainText('Your money may be on its way');
  // The payment is still open when the drawer is closed. The offer has to be taken up afterwards
  // without another tap.
  await press(page, 'OK').click();
  await expect(drawer(page)).toHaveCount(0);
  await expectToHear(page, offerTexts.agreeText);
  await expect(page.locator('rk-drawer')).toHaveCount(0);
  await expect(page.locator('rk-side-nubo button')).toHaveCount(0);
});

test('a link leads to the tab that it names, a later one to another', async ({ page, standIn }) => {
  await signIn(page, standIn, await standIn.addSubscriber({ eventsADay: 0, charges }), { language: 'en' });
  for (const [link, tab] of [
    ['/expenses', 'Expenses'],
    ['/my-services', 'My add-ons'],
  ]) {
    // a page of the same origin that runs no app
    await page.goto('/static/webview-error.html');
    // The link is stored as JSON, quotes included, and must be there before the app starts. The
    // second round shows that a new link replaces the first.
    await page.evaluate((link) => localStorage.setItem('redirectUrl', JSON.stringify(link)), link);
    await page.goto('/primary/main/home');
    await expect(page.getByRole('tab', { selected: true })).toHaveText(tab);
  }
});
