import type { Page } from '@playwright/test';
import { MINUTE_MS } from '../src/app/core/common/times.ts';
import { expect, test as base } from './journey.ts';
import { loseAnswers } from './lose-answers.ts';
import { keepFiles, signIn, signOut } from './signed-in.ts';

/** The sign-in area, as the subscriber meets it. */
class Door {
  /**
   * These are locators, looked up anew at each use, so one Door stays valid through reloads and
   * from page to page. Their types come from the constructor.
   */
  readonly number;
  readonly code;
  readonly puk;
  readonly toaster;
  private readonly page: Page;

  constructor(page: Page) {
    this.page = page;
    this.number = page.locator('app-sign-in input');
    this.code = page.locator('app-otp input');
    this.puk = page.locator('app-puk input');
    this.toaster = page.locator('rk-toaster');
  }

  async askForCode(number: string): Promise<void> {
    await this.number.fill(number);
    await this.page.getByRole('button', { name: 'Далі', exact: true }).click();
    await expect(this.code).toBeVisible();
  }

  /** After a sign-in the app offers a PIN once. */
  async skipPin(): Promise<void> {
    await this.page.getByRole('button', { name: 'Пропустити' }).click();
    await expect(this.page.locator('app-home')).toBeVisible();
  }
}

/**
 * Playwright makes a Door only for a test that names door among its arguments, around the same
 * page that the test gets.
 */
const test = base.extend<{ door: Door }>({ door: ({ page }, use) => use(new Door(page)) });
test.use({ permissions: ['notifications'] });

/**
 * Searches the raw text of the body, so it depends on JSON without spaces after the colons. A
 * request without a body gives undefined, which the double negation turns into false.
 */
const isLoginReport = (kind: string) => (request: { postData(): string | null }) =>
  !!request.postData()?.includes(`"operationId":"Логин родителя"`) &&
  !!request.postData()?.includes(`"serviceCode":"${kind}"`);

test('the first start asks for the number, then for the code; a wrong one can be mended', async ({
  page,
  standIn,
  subscriber,
  door,
}) => {
  await page.goto('/');
  await door.askForCode(subscriber.number);
  // Asking for a code is itself a call to the token address, before any code has been typed.
  expect((await standIn.counts())['POST /uaa/oauth/token']).toBe(1);

  const right = await standIn.code(subscriber.number);
  // "0000" is wrong unless it happens to be the code that was sent; in that case "0001" is.
  const wrong = right === '0000' ? '0001' : '0000';
  await door.code.fill(wrong);
  await expect(door.toaster).toContainText('Код не підходить');
  await expect(door.code).toHaveValue(wrong);

  // Listens before the code is filled in, as the last digit sends it without a button.
  const report = page.waitForRequest(isLoginReport('otp'));
  await door.code.fill(right);
  await report;
  await door.skipPin();
});

test('a right code that meets an error page is said not to be checked, and can be typed again', async ({
  page,
  standIn,
  subscriber,
  door,
}) => {
  await page.goto('/');
  await door.askForCode(subscriber.number);
  const body = '<!doctype html><title>Bad gateway</title>';
  // Arranged after askForCode, which calls the same address and would otherwise meet the trouble
  // itself. The status is 200, so only the body shows that this is no answer to the code.
  await standIn.trouble({ method: 'POST', path: '/uaa/oauth/token', status: 200, body });
  const code = await standIn.code(subscriber.number);
  await door.code.fill(code);
  await expect(door.toaster).toContainText('Не вдалося перевірити код');
  // The field still holds the full code. Going back to three digits makes the next fill a change
  // that completes it again.
  await door.code.fill(code.slice(0, 3));
  await door.code.fill(code);
  await door.skipPin();
});

test('a code that was taken, but not answered, is not called wrong; another SMS can be asked for without a connection', async ({
  page,
  context,
  standIn,
  subscriber,
  door,
}) => {
  await page.goto('/');
  // the browser never asks again for a file that it has once missed
  await keepFiles(context);
  await door.askForCode(subscriber.number);
  const code = await standIn.code(subscriber.number);
  // The server takes the code, but the page never learns of it. That is why the second try is told
  // that the code is no longer valid, rather than wrong.
  await loseAnswers(page, '**/uaa/oauth/token*', { times: 1 });
  await door.code.fill(code);
  await expect(door.toaster).toContainText('Не вдалося перевірити код');
  await door.code.fill(code.slice(0, 3));
  await door.code.fill(code);
  await expect(door.toaster).toContainText('Цей код уже не діє');

  // The button for another SMS is used only after thirty seconds of page time.
  await page.clock.runFor(30_000);
  const again = page.getByRole('button', { name: 'Отримати SMS повторно' });
  await context.setOffline(true);
  await again.click();
  await expect(door.toaster).toContainText('Проблеми з інтернет-з’єднанням');
  await context.setOffline(false);
  // Works at once: an SMS that could not be asked for does not start the waiting time. The one
  // that goes out does, and the button is disabled below.
  await again.click();
  await expect(again).toBeDisabled();
  await expect(door.toaster).toContainText('Повідомлення відправлено');
  await door.code.fill(await standIn.code(subscriber.number));
  await door.skipPin();
});

test('a number that was mistyped is corrected, and the PUK opens without an SMS', async ({
  page,
  subscriber,
  door,
}) => {
  await page.goto('/');
  await door.askForCode('671112233');
  await page.getByRole('button', { name: 'Змінити номер' }).click();
  // The number comes back grouped for reading: "671112233" is shown as "67 111 22 33".
  await expect(door.number).toHaveValue('67 111 22 33');

  await page.clock.runFor(2000);
  await door.askForCode(subscriber.number);
  // a phone that is short of memory may load the page anew while the SMS is read
  await page.reload();
  // After the reload the PUK is still within reach, so the page remembers that it was waiting for
  // a code.
  await page.getByRole('button', { name: 'Увійти з PUK' }).click();
  const report = page.waitForRequest(isLoginReport('puk'));
  await door.puk.fill(subscriber.puk);
  await report;
  await door.skipPin();
});

test('another tab that opens with the sign-in page keeps nobody from signing in', async ({
  page,
  context,
  standIn,
  subscriber,
  door,
}) => {
  await page.goto('/');
  await door.askForCode(subscriber.number);
  const other = await context.newPage();
  await other.goto('/');
  // The other tab must have finished its start, or its effect on the first one might come too late
  // to be noticed.
  await expect(other.locator('app-sign-in input')).toBeVisible();
  await page.bringToFront();
  await door.code.fill(await standIn.code(subscriber.number));
  await door.skipPin();
});

test('who asks for too many codes has to wait', async ({ page, standIn, subscriber, door }) => {
  // With a limit of 1, a single code is enough: back at the number, the field is enabled at first
  // and disabled once four seconds have passed.
  await standIn.change({ settings: { LoginToOTP: '1' } });
  // a test could type a number before the settings are there, which nobody does
  const settings = page.waitForResponse(/MYTL-SETTINGS/);
  await page.goto('/');
  // The response is there as soon as its headers are; finished waits for the body as well.
  await (await settings).finished();
  await door.askForCode(subscriber.number);
  await page.getByRole('button', { name: 'Змінити номер' }).click();
  await expect(door.number).toBeEnabled();
  await page.clock.runFor(4000);
  await expect(door.toaster).toContainText('Ви надто часто запитували код');
  await expect(door.number).toBeDisabled();
});

test('a session that the server has ended leads to sign-in, with nothing left behind', async ({
  page,
  standIn,
  subscriber,
  door,
}) => {
  await signIn(page, standIn, subscriber);
  // localStorage still holds tokens that have not expired, so the app learns of the end only when
  // the server refuses them.
  await standIn.revokeTokens(subscriber.number);
  await page.goto('/');
  await expect(page.locator('app-end-session')).toContainText('Сеанс завершено');
  await page.getByRole('button', { name: 'ОК', exact: true }).click();
  await expect(door.number).toBeVisible();
  expect(await traces(page, subscriber.number)).toEqual([]);
});

for (const isReachable of [true, false]) {
  test(`logout ends on the sign-in page, the server ${isReachable ? 'answers' : 'is out of reach'}`, async ({
    page,
    standIn,
    subscriber,
    door,
  }) => {
    await signIn(page, standIn, subscriber);
    await page.goto('/');
    await page.getByRole('button', { name: 'Ще' }).click();
    await page.getByRole('button', { name: 'Вийти' }).click();
    await expect(page.getByText('Вийти із застосунку?')).toBeVisible();
    // The line is cut after the home page and the menu have opened, so that nothing but the
    // sign-out suffers from it.
    if (!isReachable) await page.route(`${process.env['MIDDLEWARE_URL']}/**`, (route) => route.abort());
    await page.locator('#submit-button').click();

    await expect(door.number).toBeVisible();
    expect(await traces(page, subscriber.number)).toEqual([]);
    // Values are stored as JSON, hence the inner quotes. The language belongs to the phone and not
    // to the subscriber, so it stays.
    expect(await page.evaluate(() => localStorage.getItem('language'))).toBe('"ua"');
    if (isReachable) expect((await standIn.counts())['POST /token/revoke/']).toBe(1);
  });
}

test('what a sign-out deletes cannot be read from the file of the cache either', async ({
  page,
  standIn,
  door,
}) => {
  const subscriber = await standIn.addSubscriber({ name: 'Параска', mainMoney: 7654.32 });
  await signIn(page, standIn, subscriber);
  const secrets = ['Параска', '7654.32', subscriber.number];
  await page.goto('/');
  // Without this look the last one would prove nothing, as a cache that had never held the texts
  // would pass it too.
  await expectInCache(page, secrets, true);
  await signOut(page);
  await expect(door.number).toBeVisible();
  await expectInCache(page, secrets, false);
});

async function expectInCache(page: Page, texts: readonly string[], isThere: boolean): Promise<void> {
  // a file that is being written cannot be read
  await expect(async () => {
    // A read that throws counts as a failed try and is repeated, for up to 20 seconds. findInCache
    // runs inside the page, so it can use nothing but its argument and what the browser offers.
    for (const text of texts) expect(await page.evaluate(findInCache, text), text).toBe(isThere);
  }).toPass({ timeout: 20_000 });
}

/** Looks at the bytes: a deleted row may still be there. */
async function findInCache(text: string): Promise<boolean> {
  const root = await navigator.storage.getDirectory();
  // With create, a missing folder is made empty instead of causing an error, and the search then
  // ends with false.
  const own = await root.getDirectoryHandle('.tl', { create: true });
  const files = await own.getDirectoryHandle('.opaque', { create: true });
  for await (const file of files.values()) {
    // text() reads the bytes as UTF-8 and replaces those that do not fit, so binary parts around a
    // text do not stop the search.
    if (file instanceof FileSystemFileHandle && (await (await file.getFile()).text()).includes(text))
      return true;
  }
  return false;
}

test('the introduction leads to sign-in and is shown once', async ({ page, door }) => {
  await page.goto('/primary/on-boarding');
  await page.getByRole('button', { name: 'Гаразд, ходімо' }).click();
  const next = page.getByRole('button', { name: 'Далі', exact: true });
  // Three slides are left by the same button, with the dots 0, 1 and 2 active in turn; the fourth
  // is closed by another one.
  for (let slide = 1; slide < 4; slide++) {
    await expect(page.locator('app-slider-dots i').nth(slide - 1)).toHaveClass('active');
    await next.click();
  }
  await page.getByRole('button', { name: 'ОК', exact: true }).click();
  await expect(door.number).toBeVisible();
  await page.goto('/primary/on-boarding');
  await expect(door.number).toBeVisible();
});

test('the owner ends all other sessions; a failure is not called a success', async ({
  page,
  standIn,
  subscriber,
}) => {
  await signIn(page, standIn, subscriber);
  // The trouble meets the first call, so the second click on the same button succeeds with nothing
  // more arranged.
  await standIn.trouble({ method: 'POST', path: '/token/revoke/others', status: 500 });
  await page.goto('/primary/main/end-sessions');
  const end = page.getByRole('button', { name: 'Завершити сеанси' });
  await end.click();
  await expect(page.locator('rk-toaster')).toContainText('Не вдалося завершити сеанси');
  await end.click();
  await expect(page.getByText('Усі сеанси на інших пристроях завершено')).toBeInViewport();
});

test('an outdated version and technical works show their pages', async ({ page, standIn, door }) => {
  await standIn.change({ settings: { TeckhScreenMW: 'true' } });
  await page.goto('/');
  await expect(page.locator('app-tech-error')).toContainText('Ненадовго зупинилися');
  await standIn.change({ settings: { TeckhScreenMW: 'false' } });
  // Twenty minutes and a change of visibility make the open app look at its settings again,
  // without a reload.
  await page.clock.runFor(20 * MINUTE_MS);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(door.number).toBeVisible();

  await standIn.change({ settings: { actual_version: '9.9.9.9' } });
  // a page that runs no app, which could write late settings down again
  await page.goto('/static/webview-error.html');
  // Clears what earlier starts have stored, so that the next one has to fetch the changed
  // settings.
  await page.evaluate(() => localStorage.clear());
  await page.goto('/');
  await expect(page.locator('app-old-version')).toContainText('Час оновитися');
  await standIn.change({ settings: { actual_version: '4.4.8.0' } });
  await page.clock.runFor(20 * MINUTE_MS);
  await page.reload();
  await expect(door.number).toBeVisible();
});

/** What the phone's storage still knows of the number. */
function traces(page: Page, number: string): Promise<string[]> {
  // Searches keys and values alike and returns the keys: a token left under the number's own key
  // would be named here. The note whether a PIN is used may stay. The number is passed in, as the
  // function runs in the page and cannot see the test's variables.
  return page.evaluate(
    (number) =>
      Object.entries(localStorage)
        .filter(([key, value]) => (key + value).includes(number) && !key.endsWith('.isPinUsed'))
        .map(([key]) => key),
    number,
  );
}
