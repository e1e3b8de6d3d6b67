/*
 * Drives the wizard that mails a report or a bill, from the expenses page through period, format
 * and address up to the shown result. The locator helpers look the wizard up anew at each use, so
 * they survive reloads and a wizard that is opened again. `fillReport` stops short of sending,
 * because the journeys differ in what they expect of that last tap; `closeResult` leads back to
 * the expenses, where the next round begins. The journeys judge by the texts on the page and also
 * by `standIn.counts()`, which tells how many requests really went out.
 */
import type { Page } from '@playwright/test';
import { loseAnswers } from './lose-answers.ts';
import { pressBack } from './phone.ts';
import { expect, signIn, test } from './signed-in.ts';

const send = '/communication/api/communicationManagement/v2/communicationMessage/send';
const sendBill = '/customer/api/customerManagement/v3/customer';
/**
 * The counts are looked up by method, path and profile, joined by blanks. The paths stand apart
 * because they also serve to recognise requests and to set up trouble.
 */
const reports = `POST ${send} BalanceHistoryDetails`;
const bills = `POST ${sendBill} SEND-BILL`;

/**
 * If more than one `app-email` is in the document, the last one counts; Playwright's strict mode
 * would refuse a button that is found in two of them.
 */
const wizard = (page: Page) => page.locator('app-email').last();
const next = (page: Page) => wizard(page).getByRole('button', { name: 'Next' });
const result = (page: Page) => wizard(page).locator('.result');
const address = (page: Page) => wizard(page).getByLabel('Enter e-mail');
/** "01.12.2026", so many months ago on the clock of the browser. */
const monthOf = (page: Page, monthsAgo: number) =>
  page.evaluate((ago) => {
    // This runs in the browser, so a clock that a journey has moved forward counts here too.
    const now = new Date();
    // A negative month rolls back into the year before: in January, two months ago is month -2,
    // which is November. Day 1 avoids the overflow that the 31st would cause in a shorter month.
    const first = new Date(now.getFullYear(), now.getMonth() - ago, 1);
    const name = `${first.toLocaleString('en-US', { month: 'long' })} ${first.getFullYear()}`;
    // Day 0 is the day before the first of the month, so the next month's day 0 is this month's
    // last: for December it gives the 31st.
    const last = new Date(first.getFullYear(), first.getMonth() + 1, 0);
    // The Swedish format is YYYY-MM-DD in local time. `toISOString` would turn to UTC first and
    // could give the day before or after.
    const day = (date: Date) => date.toLocaleDateString('sv');
    return { name, start: day(first), end: day(last) };
  }, monthsAgo);

/** Opens the reports from the expenses, as subscribers do. */
async function openFromExpenses(page: Page): Promise<void> {
  await page.goto('/primary/main/products');
  await page.getByRole('tab', { name: 'Expenses' }).click();
  await page.locator('#expenses-mail button').click();
  await expect(page).toHaveURL(/\/primary\/main\/email$/);
}

/** Fills in the report up to the address. The journey sends it itself. */
async function fillReport(page: Page, email?: string): Promise<void> {
  // Expects the wizard at its first step and keeps the period and format that are preselected. The
  // wait between the taps makes sure that the second one meets the second step.
  await next(page).click();
  await expect(wizard(page).locator('app-select-file')).toBeVisible();
  await next(page).click();
  await expect(address(page)).toBeVisible();
  // Without an address the field stays as it is, so that a journey can look at what the wizard has
  // put there.
  if (email) await address(page).fill(email);
}

/**
 * Fits only a wizard that was opened from the expenses, since it waits for their button to come
 * back.
 */
async function closeResult(page: Page, text: string): Promise<void> {
  await expect(result(page)).toContainText(text);
  await wizard(page).getByRole('button', { name: 'OK' }).click();
  await expect(page.locator('#expenses-mail')).toBeVisible();
}

test('a report goes out once, however often one taps', async ({ page, standIn }) => {
  await signIn(page, standIn, await standIn.addSubscriber(), { language: 'en' });
  await openFromExpenses(page);
  await expect(wizard(page).locator('rk-stepper')).toHaveText(/Period\s*Format\s*E-mail/);
  await next(page).dblclick();
  // the double tap has gone on by only one step
  await wizard(page).getByText('Excel').click();
  await next(page).click();
  await expect(next(page)).toBeDisabled();
  // An address whose domain has no dot is refused.
  await address(page).fill('olena@mail');
  await expect(wizard(page)).toContainText('Input valid e-mail');
  await address(page).fill('olena@mail.example');

  // The wait has to start before the tap, or a quick request would be missed. The double tap would
  // show up as a second request in the count at the end.
  const request = page.waitForRequest((request) => request.url().includes(send));
  await next(page).dblclick();
  // The preselected period is the whole current month, up to its last day, even if that is still
  // to come.
  const { start, end } = await monthOf(page, 0);
  expect((await request).url()).toContain(`startPeriodDate=${start}&endPeriodDate=${end}`);
  expect((await request).headers()['x-document-type']).toBe('application/octet-stream');
  await closeResult(page, 'Document has been sent');

  // the address is remembered, and gets the same month only once
  await page.locator('#expenses-mail button').click();
  await fillReport(page);
  await expect(address(page)).toHaveValue('olena@mail.example');
  await next(page).click();
  await expect(wizard(page)).toContainText('A shipment request was generated previously. Try again later');
  await expect(next(page)).toBeDisabled();
  await wizard(page).getByText('Back', { exact: true }).click();
  await expect(wizard(page).locator('app-select-file')).toBeVisible();
  // Once two minutes and a second have passed, the wizard no longer says to try later but that
  // this address already has the document. From the format step it takes two taps to get there:
  // one to the address, one to send.
  await page.clock.fastForward('02:01');
  await next(page).click();
  await next(page).click();
  await expect(wizard(page)).toContainText('Detailing have already sent to this e-mail');
  // Neither refused try has reached the server.
  expect((await standIn.counts())[reports]).toBe(1);
});

test('a postpaid owner gets the bill of an account', async ({ page, standIn }) => {
  const accounts = ['300000000917', '300000000925'].map((id) => ({ id, numbers: [] }));
  const owner = await standIn.addSubscriber({ schema: 'POP', role: 'Contract Administrator', accounts });
  // Two requests for the list of accounts fail and later ones succeed, so the button that asks
  // again can bring the accounts up.
  await standIn.trouble({
    method: 'GET',
    path: `${sendBill}/self`,
    profile: 'GET-BILLING-LIST',
    status: 500,
    times: 2,
  });
  await signIn(page, standIn, owner, { language: 'en' });
  await openFromExpenses(page);
  await expect(wizard(page).getByRole('radio', { name: 'Bill payment document' })).toBeChecked();
  await next(page).click();

  // what failed to load can be asked for again
  await wizard(page).locator('app-content-tech-error button').click();
  // The page shows account numbers in groups of four digits, unlike the plain ids above.
  await expect(wizard(page).getByRole('radio')).toHaveText([/3000 0000 0917/, /3000 0000 0925/]);
  await expect(next(page)).toBeDisabled();
  const search = wizard(page).getByLabel('Enter personal account');
  await search.fill('1234');
  await expect(wizard(page)).toContainText('The number you entered was not found');
  // The search also finds the end of a number. Only one account is left then, so the next line may
  // tap "the" radio button without naming it.
  await search.fill('0925');
  await wizard(page).getByRole('radio').click();
  await next(page).click();

  // Bills start with the month before the current one: `last` is preselected and stands first in
  // the drawer, `before` second.
  const [last, before] = [await monthOf(page, 1), await monthOf(page, 2)];
  await wizard(page).getByRole('button', { name: last.name }).click();
  const months = page.locator('rk-drawer').getByRole('option');
  await expect(months).toHaveCount(12);
  await expect(months.first()).toHaveText(last.name);
  await months.nth(1).click();
  await expect(months.nth(1)).toHaveAttribute('aria-selected', 'true');
  await page.locator('rk-drawer').getByRole('button', { name: 'Confirm' }).click();
  await expect(wizard(page).locator('app-select-month')).toContainText(before.name);
  await next(page).click();
  await address(page).fill('office@mail.example');

  const key = 'error.customer.send.bill.invalid.date.range';
  // No number of times is given, and the second bill below goes through: this refusal is used up
  // by one request.
  await standIn.trouble({
    method: 'POST',
    path: sendBill,
    profile: 'SEND-BILL',
    status: 400,
    body: { error: key },
  });
  await next(page).click();
  await closeResult(page, 'Choose another period');

  // The wizard starts afresh: both accounts are listed again, and the month is `last`, not the
  // `before` chosen earlier.
  await page.locator('#expenses-mail button').click();
  await next(page).click();
  await wizard(page).getByRole('radio').first().click();
  await next(page).click();
  await next(page).click();
  // an address that got nothing is not remembered
  await expect(address(page)).toHaveValue('');
  await address(page).fill('office@mail.example');
  // The list of accounts is asked for under the same path, so the profile tells the bill apart.
  const request = page.waitForRequest((request) => request.headers()['profile'] === 'SEND-BILL');
  await next(page).click();
  expect((await request).postDataJSON()).toMatchObject({
    accountNumber: accounts[0].id,
    startDate: `${last.start}T00:00:00Z`,
    endDate: `${last.end}T23:59:59Z`,
  });
  await closeResult(page, 'Document has been sent');
  // The refused bill counts as well as the one that was sent.
  expect((await standIn.counts())[bills]).toBe(2);
});

test('nobody sends to ever more addresses', async ({ page, standIn }) => {
  // With a limit of 2, the third address is refused until five minutes have passed.
  await standIn.change({ settings: { emailAttempt: '2', emailAttemptBlockTime: '5' } });
  const { number, ...subscriber } = await standIn.addSubscriber();
  await signIn(page, standIn, { number, ...subscriber }, { language: 'en' });
  await openFromExpenses(page);
  // Each round ends with the wizard open again, which is where `fillReport` for the third address
  // begins.
  for (const name of ['one', 'two']) {
    await fillReport(page, `${name}@mail.example`);
    await next(page).click();
    await closeResult(page, 'Document has been sent');
    await page.locator('#expenses-mail button').click();
  }
  await fillReport(page, 'three@mail.example');
  await next(page).click();
  const refusal = wizard(page).getByText(`You have already sent detailing about phone number ${number}`);
  await expect(refusal).toBeVisible();
  // the limit also holds for another address, and after a restart
  await page.reload();
  await fillReport(page, 'four@mail.example');
  await next(page).click();
  await expect(refusal).toBeVisible();
  // The third and the fourth address have caused no request.
  expect((await standIn.counts())[reports]).toBe(2);

  await page.clock.fastForward('05:01');
  await address(page).fill('five@mail.example');
  await next(page).click();
  await expect(result(page)).toContainText('Document has been sent');
});

test('a lost answer is no success, and a reload no dead end', async ({ page, standIn }) => {
  await signIn(page, standIn, await standIn.addSubscriber(), { language: 'en' });
  await openFromExpenses(page);
  await fillReport(page, 'olena@mail.example');
  // Only the first answer gets lost; the report after the reload is answered as usual.
  await loseAnswers(page, `**${send}?*`, { times: 1 });
  await next(page).click();
  await closeResult(page, 'We don’t know whether your document has left');

  await page.locator('#expenses-mail button').click();
  await fillReport(page, 'olena@mail.example');
  await page.reload();
  // It is the same address and month as before, yet nothing is refused as already sent, because
  // the wizard never learnt that the first one arrived.
  await fillReport(page, 'olena@mail.example');
  await next(page).click();
  await expect(result(page)).toContainText('Document has been sent');
  // The request whose answer was lost had still arrived: it and the one after the reload make 2.
  expect((await standIn.counts())[reports]).toBe(2);
  // there is no page before
  await wizard(page).getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(/\/home$/);
});

test('the back key goes one step back, and home from the page that the app has started with', async ({
  page,
  standIn,
}) => {
  await signIn(page, standIn, await standIn.addSubscriber(), { language: 'en' });
  await page.goto('/primary/main/email');
  await next(page).click();
  await expect(wizard(page).locator('app-select-file')).toBeVisible();
  // The change of step has to be over before the back key is pressed.
  await expect(wizard(page).locator('.settling')).toHaveCount(0);
  await pressBack(page);
  await expect(wizard(page).locator('app-select-month')).toBeVisible();
  await pressBack(page);
  await expect(page).toHaveURL(/\/home$/);
});
