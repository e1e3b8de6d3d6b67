/*
 * Checks when the assistant's bubbles on the home page appear, wait for one another and stay away.
 * Each test brings a subscriber to the home page, calls passChecks so that the bubbles can come,
 * and then answers them or taps beside them. Some of what decides about a bubble lies in
 * localStorage, so remember() has to run before home is loaded.
 */
import type { Page } from '@playwright/test';
import { providePhone } from './phone.ts';
import { expect, signIn, test } from './signed-in.ts';

const bubble = (page: Page) => page.locator('rk-voice');
const answer = (page: Page, name: string) => bubble(page).getByRole('button', { name }).click();
/**
 * Playwright clicks the middle of an element by default, which the bubble may cover, so a point
 * near the upper edge is given.
 */
const tapBeside = (page: Page) =>
  bubble(page)
    .locator('.backdrop')
    .click({ position: { x: 180, y: 60 } });
/** The bubbles come last, after everything else on the home page has loaded. */
const afterAll = { timeout: 60_000 };

const remember = (page: Page, entries: Readonly<Record<string, unknown>>) =>
  page.evaluate((values) => {
    for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value));
  }, entries);

/** Lets the checks of the number come to their end. */
async function passChecks(page: Page): Promise<void> {
  // The balance has to be there before the time jumps, as timers that are set after the jump would
  // not be moved on by it.
  await expect(page.locator('app-balance')).toContainText('грн');
  await page.clock.fastForward(7000);
}

test.beforeEach(({ page }) => page.clock.resume());

test('the assistant speaks of one thing at a time, and a tap beside it is no answer', async ({
  page,
  standIn,
}) => {
  const subscriber = await standIn.addSubscriber();
  const asked = await providePhone(page, { update: { updateAvailability: 2 } });
  await signIn(page, standIn, subscriber);
  await remember(page, { eSimNotEndFlow: true });
  await page.goto('/primary/main/home');
  await passChecks(page);
  // whichever comes first, the other one waits for its end
  const [eSim, update] = ['Продовжіть активацію eSIM', 'Час оновитися'];
  const first = bubble(page).getByText(eSim).or(bubble(page).getByText(update));
  await expect(first).toBeVisible(afterAll);
  // Either bubble may come first, so the one on show is noted before the tap, and the other one is
  // expected after it.
  const isESimFirst = await bubble(page).getByText(eSim).isVisible();
  await tapBeside(page);
  await expect(bubble(page).getByText(isESimFirst ? update : eSim)).toBeVisible(afterAll);
  await expect(bubble(page)).toHaveCount(1);
  await tapBeside(page);
  await expect(bubble(page)).toHaveCount(0);
  await expect(page).toHaveURL(/\/home$/);
  expect(asked).toEqual([]);

  // the next day
  await signIn(page, standIn, subscriber);
  // The date is stored as the ISO text of the start of 1970, so the last question about the update
  // lies far back, and the eSIM flow no longer counts as unfinished.
  await remember(page, { updateTime: new Date(0), eSimNotEndFlow: false });
  await page.goto('/primary/main/home');
  await passChecks(page);
  await expect(bubble(page)).toContainText('Час оновитися', afterAll);
  await answer(page, 'Оновити');
  await expect(bubble(page)).toHaveCount(0);
  await expect.poll(() => asked).toEqual(['openAppStore']);
});

test('who learns how to add a widget is not asked again', async ({ page, standIn, openHome }) => {
  await standIn.change({ settings: { widgetReworkShowTutorial: 'true' } });
  await openHome(await standIn.addSubscriber());
  await passChecks(page);
  await expect(bubble(page)).toContainText('Рахунок на головному екрані', afterAll);
  await answer(page, 'Деталі');
  const tutorial = page.locator('app-widgets-onboarding');
  for (const step of [1, 2, 3]) {
    await expect(tutorial.locator(`img[src$="/android/step_${step}.webp"]`)).toBeVisible();
    await tutorial.getByRole('button', { name: 'Далі', exact: true }).click();
  }
  await tutorial.getByRole('button', { name: 'Зрозуміло' }).click();
  await expect(page).toHaveURL(/\/home$/);

  // The tutorial comes when the answer about the last rating is there, which is asked for again after 5
  // minutes.
  await page.clock.fastForward('05:00');
  // The wait is set up before the reload, or a quick answer could slip past it. Only once this
  // answer is there does a missing bubble prove anything.
  const opinion = page.waitForResponse(
    (response) => response.request().headers()['profile'] === 'MYTL-APP-RATING',
  );
  await page.reload();
  await passChecks(page);
  await opinion;
  await expect(bubble(page)).toHaveCount(0);
});
