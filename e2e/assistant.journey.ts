import type { Page } from '@playwright/test';
import { pressBack, providePhone, tapPush } from './phone.ts';
import { expect, signIn, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';

const customer = '/customer/api/customerManagement/v3/customer';
const profile = 'MYTL-APP-RATING';
const faq = '/entity/api/functions/MYTL-FAQ';
const dashboard = (page: Page) => page.locator('app-nubo-dashboard');
const openAssistant = (page: Page) => page.locator('#navigation-panel-item-2').click();

test('the assistant answers where the money has gone', async ({ page, standIn, openHome }) => {
  let answer = () => {};
  const isAsked = new Promise<void>((resolve) => (answer = resolve));
  await page.route(`**${faq}`, async (route) => {
    await isAsked;
    await route.continue();
  });
  await openHome(await standIn.addSubscriber(), { language: 'en' });
  await openAssistant(page);
  const cards = dashboard(page).locator('rk-link-card');
  await expect(dashboard(page).getByRole('heading', { name: "Hello, I'm Nubo" })).toBeVisible();
  await expect(cards).toHaveCount(7);
  await expect(cards.first()).toHaveAttribute('aria-busy', 'true');

  answer();
  await expect(cards).toContainText([
    /widget/,
    /tariffs/,
    /extra GB/,
    /money/,
    /eSIM/,
    /new numbers/,
    /store/,
  ]);
  await cards.filter({ hasText: 'money' }).click();
  await expect(page.getByRole('tab', { name: 'Expenses' })).toHaveAttribute('aria-selected', 'true');

  await pressBack(page);
  await expect(page.locator('#navigation-panel-item-2')).toBeVisible();
  await expect(dashboard(page)).toHaveCount(0);
});

test('the assistant leads to the cards of a SIM and to the numbers, and goes with the back key', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber(), { language: 'en' });
  await openAssistant(page);
  await dashboard(page).getByRole('button', { name: 'eSIM' }).click();
  await expect(page.locator('app-addons')).toContainText('SIM');
  await pressBack(page);
  await expect(page.locator('app-addons')).toHaveCount(0);

  await dashboard(page).getByRole('button', { name: 'new numbers' }).click();
  await expect(page.locator('app-product-accounts')).toBeVisible();
  await expect(dashboard(page)).toHaveCount(0);
  await pressBack(page);

  const assistant = page.getByRole('button', { name: 'Assistant' });
  await assistant.press('Enter');
  await expect(dashboard(page)).toBeVisible();
  await pressBack(page);
  await expect(dashboard(page)).toHaveCount(0);
  await expect(assistant).toBeFocused();
  await expect(page).toHaveURL(/\/home$/);
});

test('a push to add a number sends the assistant away, and the back key leads home', async ({
  page,
  standIn,
  openHome,
}) => {
  await providePhone(page, {});
  await openHome(await standIn.addSubscriber());
  await openAssistant(page);
  await expect(dashboard(page)).toBeVisible();
  await tapPush(page, 'MobAppAddAcc');
  const form = page.locator('app-add-account');
  await expect(form).toBeVisible();
  await expect(dashboard(page)).toHaveCount(0);
  await pressBack(page);
  await expect(form).toHaveCount(0);
  await expect(page.locator('#navigation-panel-item-2')).toBeVisible();
});

test('an assistant who has lost his answers says so, lets go, and tries again', async ({
  page,
  standIn,
  openHome,
}) => {
  await standIn.trouble({ method: 'GET', path: faq, profile: 'MYTL-FAQ', status: 500, times: 4 });
  await openHome(await standIn.addSubscriber(), { language: 'en' });
  await openAssistant(page);
  const failed = dashboard(page).locator('app-content-tech-error');
  await expect(failed).toBeVisible();
  // the support chat opens all the same
  await dashboard(page).getByRole('button', { name: 'Support chat' }).click();
  await expect(page.locator('app-chat').getByRole('textbox')).toBeVisible();
  await page.locator('app-chat').getByRole('button', { name: 'Close' }).click();
  await expect(dashboard(page)).toHaveCount(0);

  await openAssistant(page);
  await failed.getByRole('button').click();
  await expect(dashboard(page).getByRole('button', { name: 'money' })).toBeVisible();
});

/** The twentieth opening of the home screen: the assistant asks, and is answered. */
async function answerRating(page: Page, standIn: StandIn, answer: string): Promise<string> {
  await standIn.change({ settings: { widgetReworkShowTutorial: 'false' } });
  const subscriber = await standIn.addSubscriber();
  await signIn(page, standIn, subscriber, { language: 'en' });
  const { number } = subscriber;
  await page.evaluate((key) => localStorage.setItem(key, '19'), `${number}.appOpeningsAmount`);
  await page.goto('/primary/main/home');
  await expect(page.locator('#available_balance')).toBeVisible();
  const bubble = page.getByRole('dialog', { name: 'Do you like My Tarnello?' });
  await bubble.getByRole('button', { name: answer }).click();
  return number;
}

const opinions = async (standIn: StandIn, number: string) =>
  (await standIn.subscriber(number)).appOpinions.map(({ name, value }) =>
    name === 'DESCRIPTION' ? value : name,
  );

test('who does not like the app says why, once, also when it fails at first', async ({ page, standIn }) => {
  const number = await answerRating(page, standIn, 'No');
  const drawer = page.locator('app-nubo-drawer');
  const send = drawer.getByRole('button', { name: 'Send' });
  await expect(send).toBeDisabled();
  await drawer.getByRole('button', { name: 'It is slow' }).click();
  await expect(send).toBeEnabled();
  await drawer.getByRole('button', { name: 'Something else' }).click();
  await expect(send).toBeDisabled();
  await drawer.getByRole('textbox').fill('Too many bubbles');

  await standIn.trouble({ method: 'PATCH', path: `${customer}/380${number}`, profile, status: 500 });
  await send.click();
  await expect(page.locator('rk-toaster')).toBeVisible();
  await expect(drawer.getByRole('textbox')).toHaveValue('Too many bubbles');

  await send.dblclick();
  await expect(drawer).toContainText('Thank you for being frank');
  await drawer.getByRole('button', { name: 'Close' }).click();
  await expect(drawer).toHaveCount(0);
  expect(await opinions(standIn, number)).toEqual(['DISLIKE', 'Too many bubbles']);
  expect((await standIn.counts())[`PATCH ${customer}/:id ${profile}`]).toBe(2);
});

test('who likes the app gets to the store', async ({ page, standIn }) => {
  const number = await answerRating(page, standIn, 'Yes');
  await page.context().route('https://play.google.com/**', (route) => route.fulfill({ body: 'The store' }));
  const store = page.waitForEvent('popup');
  await page.locator('app-nubo-drawer').getByRole('button', { name: 'Rate' }).click();
  await expect((await store).locator('body')).toHaveText('The store');
  await expect(page.locator('app-nubo-drawer')).toHaveCount(0);
  expect(await opinions(standIn, number)).toEqual(['LIKE']);
});

test('who does not want to be asked is heard', async ({ page, standIn }) => {
  const number = await answerRating(page, standIn, 'Don’t ask anymore');
  await expect(page.locator('rk-toaster')).toContainText('we won’t ask again');
  expect(await opinions(standIn, number)).toEqual(['NEVERASK']);
});

test('a push to the chat comes through an open rating, and opens no second chat later', async ({
  page,
  standIn,
}) => {
  await providePhone(page, {});
  await answerRating(page, standIn, 'No');
  await expect(page.locator('app-nubo-drawer')).toBeVisible();
  await tapPush(page, 'ChatPush');
  await expect(page.locator('app-chat').getByRole('textbox')).toBeVisible();
  await expect(page.locator('app-nubo-drawer')).toHaveCount(0);
});
