/*
 * Changes language, theme, PIN and the notification switch on the settings page, and checks that
 * what the page shows agrees with what holds afterwards. Rows, sections and titles are found by
 * their exact headings, and typePin taps digits on the keyboard of the PIN page. The first test
 * reaches the settings through the menu; the others sign in by signIn and go there by address. In
 * the PIN test the order of steps is fixed, since each part starts with the PIN that the part
 * before has left.
 */
import type { Page } from '@playwright/test';
import { unused } from '../middleware/state/barrings.ts';
import { expect, signIn, test } from './signed-in.ts';

const settings = (page: Page) => page.locator('app-settings');
const section = (page: Page, name: string) =>
  page.locator('app-section').filter({ has: page.getByRole('heading', { name, exact: true }) });
/**
 * Exact, because a loose match on "PIN-код" would also take in longer headings that contain it.
 */
const row = (page: Page, title: string) =>
  page.locator('app-preference').filter({ has: page.getByRole('heading', { name: title, exact: true }) });
const title = (page: Page, text: string) => page.getByRole('heading', { name: text, exact: true });

/**
 * Needs a page with the navigation panel, in Ukrainian: the buttons and the closing title are
 * looked up by their Ukrainian texts.
 */
async function openSettings(page: Page): Promise<void> {
  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Ще', exact: true }).click();
  await panel.getByRole('button', { name: 'Налаштування' }).click();
  await expect(title(page, 'Загальні налаштування')).toBeVisible();
}

async function typePin(page: Page, pin: string): Promise<void> {
  const keys = page.locator('app-pin-touch rk-virtual-keyboard');
  // Goes through the string one character at a time and waits for each click, so "2907" is tapped
  // as 2, 9, 0, 7.
  for (const digit of pin) await keys.getByRole('button', { name: digit, exact: true }).click();
}

test('another language and theme hold at once, on every page and after a restart', async ({
  page,
  standIn,
  openHome,
}) => {
  const home = page.locator('app-home');
  // what is wrong with a number paints the dashboard, and nothing else
  await openHome(await standIn.addSubscriber({ barrings: [unused] }));
  await expect(home).toContainText('Номер заблоковано');
  await openSettings(page);

  await page.getByText('Темна', { exact: true }).click();
  await expect(page.locator('body')).toHaveClass(/dark/);
  await expect(settings(page)).toContainText('Увімкнено темну тему');

  // Waits for a request that names the profile in its address and asks for English in its header;
  // one sent before the switch does not count.
  const inEnglish = (profile: string) =>
    page.waitForRequest(
      (request) => request.url().includes(profile) && request.headers()['accept-language'] === 'en',
    );
  // Both waits begin before the click, as the requests may go out along with it.
  const reloaded = Promise.all([inEnglish('MYTL-SETTINGS'), inEnglish('MYTL-LINKS')]);
  await page.getByText('ENG', { exact: true }).click();
  await expect(title(page, 'General settings')).toBeVisible();
  await reloaded;
  await expect(settings(page)).toContainText('This mode is using dark mode');
  await expect(settings(page)).toContainText('Version 4.4.8');

  await settings(page).getByRole('button', { name: 'Close' }).click();
  await expect(home).toBeVisible();
  // no text stays in the former language, neither the app's nor the operator's
  await expect(home).toContainText('12.4 GB');
  // The range а-я leaves out і, ї, є and ґ, so they are listed by themselves. Waiting for "12.4
  // GB" first makes sure that the text checked here is the reloaded one.
  await expect(home).not.toContainText(/[а-яіїєґ]/i);
  await expect(home).toContainText('The number is blocked');

  // Shows that both choices were stored, and not just applied to the open page.
  await page.reload();
  await expect(home).toContainText('Balance');
  await expect(page.locator('body')).toHaveClass(/dark/);
});

test.describe('on a device that knows its user', () => {
  test.use({ permissions: ['notifications'] });

  test('a PIN is set, changed and removed, and the next start asks accordingly', async ({
    page,
    standIn,
    subscriber,
  }) => {
    // three starts and four ways through the PIN page
    test.slow();
    const home = page.locator('app-home');
    const code = page.locator('app-pin-otp input');
    // A locator is looked up anew at each use, so this one serves across the PIN pages and both
    // reloads.
    const pin = row(page, 'PIN-код');
    await signIn(page, standIn, subscriber);
    await page.goto('/primary/main/settings');
    await expect(row(page, 'Сповіщення')).toBeVisible();
    // Biometrics are offered only along with a PIN: the row is hidden here, comes second among the
    // permissions once the PIN is on, and goes again when it is removed.
    await expect(row(page, 'Біометрія')).toBeHidden();

    await pin.getByRole('switch').click();
    await expect(title(page, 'Придумайте PIN-код для входу')).toBeVisible();
    await typePin(page, '2907');
    await expect(title(page, 'Введіть PIN-код ще раз')).toBeVisible();
    await typePin(page, '2907');
    await expect(code).toBeVisible();
    await code.fill(await standIn.code(subscriber.number));
    await expect(pin.getByRole('switch')).toBeChecked();
    await expect(page.locator('rk-toaster', { hasText: 'PIN-код увімкнено' })).toBeVisible();
    await expect(section(page, 'Дозволи').getByRole('heading').nth(1)).toHaveText('Біометрія');

    await pin.getByRole('button', { name: 'Змінити PIN-код' }).click();
    for (const [step, digits] of [
      ['Введіть PIN-код', '2907'],
      ['Введіть новий PIN-код', '4815'],
      ['Введіть PIN-код ще раз', '4815'],
    ]) {
      // The steps share one keyboard, so digits tapped before the title changes would land in the
      // former step.
      await expect(title(page, step)).toBeVisible();
      await typePin(page, digits);
    }
    await expect(page.locator('rk-toaster', { hasText: 'PIN-код змінено' })).toBeVisible();
    await expect(title(page, 'Загальні налаштування')).toBeVisible();

    await page.reload();
    await expect(title(page, 'Введіть PIN-код')).toBeVisible();
    // The start accepts 4815, the changed PIN, and no longer needs 2907.
    await typePin(page, '4815');
    await expect(home).toBeVisible();

    await openSettings(page);
    await pin.getByRole('switch').click();
    await expect(title(page, 'Введіть PIN-код')).toBeVisible();
    await typePin(page, '4815');
    await expect(pin.getByRole('switch')).not.toBeChecked();
    await expect(row(page, 'Біометрія')).toBeHidden();
    // With the PIN removed, the same reload leads straight to the settings.
    await page.reload();
    await expect(settings(page)).toBeVisible();
  });

  test('a switch tells what is so: after a change of mind as well', async ({ page, standIn, subscriber }) => {
    // a browser without a window knows no notifications
    await page.addInitScript(() =>
      Object.defineProperty(Notification, 'permission', { get: () => 'granted' }),
    );
    await signIn(page, standIn, subscriber);
    await page.goto('/primary/main/settings');
    const notifications = row(page, 'Сповіщення').getByRole('switch');
    await expect(notifications).toBeChecked();
    await notifications.click();
    await page.getByRole('button', { name: 'Скасувати' }).click();
    // The drawer must be gone first, so that the switch is read after the cancelling has taken
    // effect.
    await expect(page.locator('rk-drawer')).toBeHidden();
    await expect(notifications).toBeChecked();

    const pin = row(page, 'PIN-код').getByRole('switch');
    await pin.click();
    await expect(title(page, 'Придумайте PIN-код для входу')).toBeVisible();
    // Leaves the PIN page with nothing typed. The switch was tapped, but no PIN was set, so it
    // must be off again.
    await page.goBack();
    await expect(title(page, 'Загальні налаштування')).toBeVisible();
    await expect(pin).not.toBeChecked();
  });
});
