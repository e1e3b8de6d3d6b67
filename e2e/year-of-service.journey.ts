import type { Page } from '@playwright/test';
import { inDays } from '../middleware/state/dates.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { loseAnswers } from './lose-answers.ts';
import { expectToHear } from './pass-time.ts';
import { expect as expectSoon, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';

/** The checks take seven seconds by themselves, and more on a busy machine. */
const expect = expectSoon.configure({ timeout: 60_000 });

const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';
const header = (page: Page) => page.locator('app-z-ez-header');

async function openIssues(page: Page): Promise<void> {
  await expect(header(page)).toContainText('Ми знайшли проблему');
  await header(page).click();
  await expect(page.locator('app-z-ez')).toContainText('Ось що ми знайшли');
}

/** Lets a year of service end, so that home offers it again. Answers the number. */
async function endYearOfService(
  page: Page,
  standIn: StandIn,
  openHome: (subscriber: Subscriber) => Promise<void>,
): Promise<string> {
  await page.clock.resume();
  // 0.01 of a day is 14.4 minutes: the add-on is still there when home opens and is over after the
  // leap below.
  const { number } = await standIn.addSubscriber({
    mainMoney: 500,
    addons: [{ code: 'YEARNUMBER', until: inDays(0.01) }],
  });
  await openHome(await standIn.subscriber(number));
  const planned = () => page.evaluate(() => localStorage.getItem('e_ok_scheduled_issues'));
  // The app has to write down the add-on while it still sees it. Only then is the add-on taken
  // away and the clock moved.
  await expect.poll(planned, { timeout: 60_000 }).toContain('YEARNUMBER');
  await standIn.changeSubscriber(number, { addons: [] });
  // 25 hours pass both the end of the add-on and a whole day. The reload makes the app look at the
  // subscriber afresh.
  await page.clock.fastForward('25:00:00');
  await page.reload();
  return number;
}

// The same offer stands on home and in the list of issues, and the list has to be opened through
// the header first.
for (const place of ['app-next-issue', 'app-issue']) {
  test(`a year of service is paid once, also when the answer is lost: ${place}`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const number = await endYearOfService(page, standIn, openHome);
    if (place === 'app-issue') await openIssues(page);
    const activate = page.locator(place).getByRole('button', { name: 'Підключити' });
    const question = page.locator('app-confirmation');
    await activate.click();
    // Set only now, and for POST alone, so that the order loses its answer while reading goes on
    // as before.
    await loseAnswers(page, `**${orders}`, { method: 'POST' });
    // The second click of the pair must not order again.
    await question.getByRole('button', { name: 'ОК' }).dblclick();
    await expect(question).toContainText('Підключаємо послугу');
    await expect(activate).toHaveCount(0);
    await page.reload();
    await expect(header(page)).toContainText('Усе гаразд');
    await expect(activate).toHaveCount(0);
    // 500 less one year at 200 is 300; a second order would leave 100.
    expect((await standIn.subscriber(number)).mainMoney).toBe(300);
  });
}

test('a year of service that was never ordered is offered again as soon as that is known', async ({
  page,
  standIn,
  openHome,
}) => {
  await endYearOfService(page, standIn, openHome);
  const activate = page.locator('app-next-issue').getByRole('button', { name: 'Підключити' });
  await activate.click();
  // The order is answered with 504, from which the app cannot tell whether it was carried out.
  await standIn.trouble({ method: 'POST', path: orders, status: 504 });
  const question = page.locator('app-confirmation');
  await question.getByRole('button', { name: 'ОК' }).click();
  // The filter waits for the second question. Without it the click could still meet the OK of the
  // first one.
  await question.filter({ hasText: 'Ще не знаємо' }).getByRole('button', { name: 'ОК' }).click();
  // While the outcome is open nothing is offered, as a second order might be paid twice. The offer
  // returns once the failure has been told.
  await expect(activate).toHaveCount(0);
  await expectToHear(page, 'Не виконано');
  await expect(activate).toBeVisible();
});

test('a year of service that has ended is ordered anew by the last yes alone', async ({
  page,
  standIn,
  openHome,
}) => {
  const number = await endYearOfService(page, standIn, openHome);
  await openIssues(page);
  const activate = page.locator('app-issue').getByRole('button', { name: 'Підключити' });
  const question = page.locator('app-confirmation');
  await activate.click();
  await question.getByRole('button', { name: 'Скасувати' }).click();
  // The first question has to be gone before the next is opened, or the clicks below could meet
  // the cancelled one.
  await expect(question).toHaveCount(0);
  await activate.click();
  await question.getByRole('button', { name: 'ОК' }).dblclick();
  await expect(question).toContainText('Підключаємо послугу');
  await expect(activate).toHaveCount(0);
  // One order after a cancelled question and a double click: neither the no nor the second click
  // may count.
  expect((await standIn.counts())[`POST ${orders} CHANGE-SERVICE`]).toBe(1);
  // Only the named fields are compared, but the list has to match in length, so there is exactly
  // one add-on.
  expect(await standIn.subscriber(number)).toMatchObject({
    addons: [{ code: 'YEARNUMBER' }],
    mainMoney: 300,
  });
});

test('who has just paid for a year of service is asked for no money for the package', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.clock.resume();
  // 260 less 200 for the year leaves the 60.00 expected below, while the package ends in little
  // more than a day.
  const me = await standIn.addSubscriber({ mainMoney: 260, packageEnd: inDays(1.3), eventsADay: 0 });
  await standIn.change({ orderSeconds: 0, bookLags: { services: 300 } });
  await openHome(me);
  await page.goto('/primary/main/addons/details?code=YEARNUMBER');
  await page.locator('app-addon-details rk-sticky-wrapper').getByRole('button').click();
  const question = page.locator('app-confirmation');
  await question.getByRole('button', { name: 'ОК' }).first().click();
  await expect(question).toContainText('Підключаємо послугу');
  await page.goto('/primary/main/home');
  await expect(page.locator('#available_balance')).toHaveText('60.00');
  await expect(header(page)).toContainText('Усе гаразд');
});
