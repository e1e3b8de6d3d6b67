/*
 * Sets, uses, mistypes and forgets the PIN that guards the app, with a new subscriber state
 * prepared through `standIn`. The journeys sign in first, then take the `isPinUsed` mark out of
 * the browser's storage and load the app again, which brings up the screen for a PIN. From there
 * `typePin` taps the keys on the screen, and a reload stands for a restart of the app. Waits are
 * passed with the page's clock, not in real time.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, signIn, test } from './signed-in.ts';

test.use({ permissions: ['notifications'] });

/**
 * The match has to be exact, because the title that asks for the PIN is also the beginning of the
 * one that asks for it once more.
 */
const title = (page: Page, text: string) => page.getByRole('heading', { name: text, exact: true });

async function typePin(page: Page, pin: string): Promise<void> {
  const keys = page.locator('app-pin-touch rk-virtual-keyboard');
  for (const digit of pin) await keys.getByRole('button', { name: digit, exact: true }).click();
}

/**
 * Compares heights alone, as if both went across the whole screen. Something from 100 to 140 and a
 * notice from 140 to 190 just touch, which is not covered; a notice from 130 would cover it. If
 * either has no box, the answer is false.
 */
async function isCovered(needed: Locator, notice: Locator): Promise<boolean> {
  const [one, other] = [await needed.boundingBox(), await notice.boundingBox()];
  return !!one && !!other && one.y < other.y + other.height && other.y < one.y + one.height;
}

test('who accepts the offer of a PIN gets home although no SMS comes', async ({
  page,
  standIn,
  subscriber,
}) => {
  await signIn(page, standIn, subscriber);
  await page.evaluate((number) => localStorage.removeItem(`${number}.isPinUsed`), subscriber.number);
  // Set after the sign-in, so that this is not disturbed; the next five requests for a code fail.
  await standIn.trouble({ method: 'POST', path: '/otp/api/one-time-password', status: 500, times: 5 });
  await page.goto('/');
  await page.getByRole('button', { name: 'Додати', exact: true }).click();
  await typePin(page, '2907');
  await expect(title(page, 'Введіть PIN-код ще раз')).toBeVisible();
  await typePin(page, '2907');
  await page.locator('app-pin-otp').getByRole('button', { name: 'Пропустити' }).click();
  await expect(page.locator('app-home')).toBeVisible();
});

test('a PIN is set, opens the app after a restart, and can be forgotten', async ({
  page,
  standIn,
  subscriber,
}) => {
  const home = page.locator('app-home');
  const code = page.locator('app-pin-otp input');
  const enterCode = async () => {
    // the field is there before the SMS
    await expect(page.locator('app-pin-otp').getByText('Ми надіслали його')).toBeVisible();
    // Read after the app has said that the code was sent; asked earlier, the operator might not
    // have made it yet.
    await code.fill(await standIn.code(subscriber.number));
  };

  // the gate offers a PIN, and warns of an easy one
  await signIn(page, standIn, subscriber);
  await page.evaluate((number) => localStorage.removeItem(`${number}.isPinUsed`), subscriber.number);
  await page.goto('/');
  await page.getByRole('button', { name: 'Додати', exact: true }).click();
  await expect(title(page, 'Придумайте PIN-код для входу')).toBeVisible();
  // Four equal digits bring up the warning, and its button leads back to an empty entry.
  await typePin(page, '1111');
  await page.getByRole('button', { name: 'Ввести надійний PIN-код' }).click();
  await typePin(page, '2907');
  await expect(title(page, 'Введіть PIN-код ще раз')).toBeVisible();
  await typePin(page, '2907');
  await expect(code).toBeVisible();
  await enterCode();
  await expect(home).toBeVisible();

  // the PIN opens the app after a restart, a wrong one does not
  await page.reload();
  await expect(title(page, 'Введіть PIN-код')).toBeVisible();
  // One digit off the right PIN, so a comparison of the first digits alone would not pass here.
  await typePin(page, '2908');
  await expect(page.locator('rk-toaster')).toContainText('PIN-код не збігається');
  // the toaster covers neither the title nor the keys nor the dots of the PIN
  for (const needed of ['h1', 'rk-virtual-keyboard', 'rk-code-dots']) {
    const below = page.locator('app-pin-touch').locator(needed);
    // Asked repeatedly, because the boxes can still move while the toaster comes in.
    await expect.poll(() => isCovered(below, page.locator('rk-toaster'))).toBe(false);
  }
  await typePin(page, '2907');
  await expect(home).toBeVisible();

  // going back from the SMS code, or a reload, leads to the PIN again
  await page.reload();
  // Both turns begin and end at the question for the PIN, so the second can start where the first
  // stopped.
  for (const turn of ['reload', 'goBack'] as const) {
    await page.getByRole('button', { name: 'Забули PIN-код?' }).click();
    await expect(code).toBeVisible();
    await page[turn]();
    await expect(title(page, 'Введіть PIN-код')).toBeVisible();
  }
  // The title could show while the field for the code is still there, so its absence is checked as
  // well.
  await expect(code).toBeHidden();
  await typePin(page, '2907');
  await expect(home).toBeVisible();

  // a forgotten PIN is removed by an SMS code, and a new one needs no other code
  await page.reload();
  await page.getByRole('button', { name: 'Забули PIN-код?' }).click();
  await expect(code).toBeVisible();
  await enterCode();
  await expect(title(page, 'Придумайте PIN-код для входу')).toBeVisible();
  // Differs from the old PIN, and after its repetition home follows with no code asked for in
  // between.
  await typePin(page, '4815');
  await expect(title(page, 'Введіть PIN-код ще раз')).toBeVisible();
  await typePin(page, '4815');
  await expect(home).toBeVisible();
});

test('whoever guesses the PIN has to wait, also after a restart; its owner needs no more than an SMS', async ({
  page,
  standIn,
  subscriber,
}) => {
  await signIn(page, standIn, subscriber);
  await page.evaluate((number) => localStorage.removeItem(`${number}.isPinUsed`), subscriber.number);
  // No PIN that is typed can fit this text, so 2907 is wrong here each time.
  await standIn.changeSubscriber(subscriber.number, { pin: 'the digest of another PIN' });
  await page.goto('/');
  const wait = page.locator('app-pin-touch').getByText('Забагато спроб');
  for (let attempt = 0; attempt < 5; attempt++) {
    // Checked before each of the five attempts, which shows that four wrong ones do not yet start
    // the wait.
    await expect(wait).toBeHidden();
    await typePin(page, '2907');
    // The next PIN is typed after the error has come, or its digits could run into the entry
    // before.
    await expect(page.locator('app-pin-touch h1.error')).toBeVisible();
  }
  await expect(wait).toBeVisible();
  const key = page.locator('app-pin-touch').getByRole('button', { name: '1', exact: true });
  await expect(key).toBeDisabled();
  await page.reload();
  await expect(key).toBeDisabled();
  // putting the phone's clock back does not end the wait
  await page.clock.setSystemTime(Date.now() - 3_600_000);
  await page.reload();
  await expect(key).toBeDisabled();
  // The way by SMS stays open during the wait, though the keys are locked.
  await page.getByRole('button', { name: 'Забули PIN-код?' }).click();
  await expect(page.locator('app-pin-otp input')).toBeVisible();
  await page.goBack();
  // Lets the page's timers run for 31 seconds, after which the keys have to work again.
  await page.clock.runFor(31_000);
  await expect(key).toBeEnabled();
});
