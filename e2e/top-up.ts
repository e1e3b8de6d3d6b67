/*
 * Steers the top-up drawer `app-refill`, and the payment provider's page inside its iframe, for
 * the journeys that need money on an account. `order` and `orderFor` both begin with `openTopUp`
 * and stop once the sum is confirmed. They wait for no outcome, so a test goes on from there with
 * `answerProvider` or with checks of its own.
 */
import type { Page } from '@playwright/test';
import { expect } from './signed-in.ts';
import type { ProviderAnswer } from '../middleware/state/payments.ts';
import type { SavedCard } from '../middleware/tables/saved-card.ts';

export const payments = '/payment/tmf-api/paymentManagement/v4/payment';
export const orderCount = `POST ${payments}`;
/**
 * The key holds `:payment` literally in place of an id, so a test can look the count up without
 * knowing which payment was made.
 */
export const statusCount = `GET ${payments}/:payment`;

export const card: SavedCard = {
  token: 'card-1',
  name: 'Зарплатна',
  mask: '4149 **** **** 5512',
  isConfirmed: true,
};

/** "671112233" as people read it. */
export const inFull = (number: string) => `0${number}`.replace(/^(...)(...)(..)(..)$/, '$1 $2 $3 $4');

export const drawer = (page: Page) => page.locator('app-refill');
export const press = (page: Page, name: string) => drawer(page).getByRole('button', { name, exact: true });
export const amount = (page: Page) => drawer(page).locator('rk-refill-input input');
export const provider = (page: Page) => page.frameLocator('app-payment iframe');
/** The browser drops a tap into a frame that still moves, so it is made until the provider thanks for it. */
export async function answerProvider(page: Page, answer: ProviderAnswer): Promise<void> {
  const button = provider(page).locator(`#${answer}`);
  // `toPass` runs the whole block again after a failure. A later round skips the click if the
  // button has gone, because then the tap did land and just the thanks are slow. The 2000 ms limit
  // ends a round whose tap was lost.
  await expect(async () => {
    if (await button.isVisible()) await button.click();
    await expect(provider(page).getByText('Дякуємо')).toBeVisible({ timeout: 2000 });
  }).toPass();
}

/**
 * Finds the drawer by the `app-payment` inside it, so that the header button of another open
 * drawer is not hit.
 */
export const closePage = (page: Page) =>
  page
    .locator('rk-drawer', { has: page.locator('app-payment') })
    .locator('header button')
    .click();

export async function openTopUp(page: Page): Promise<void> {
  await page.locator('app-home').getByRole('button', { name: 'Поповнити', exact: true }).click();
  await expect(drawer(page)).toBeVisible();
}

/** Pays for somebody whose number is typed in. */
export async function orderFor(page: Page, number: string, sum: string): Promise<void> {
  await openTopUp(page);
  await drawer(page).getByRole('button', { name: 'Мій номер' }).click();
  await drawer(page).locator('rk-user-picker').last().click();
  await drawer(page).getByLabel('Введіть номер телефону').fill(number);
  // This press accepts the number; the same button, pressed again after the sum, confirms the
  // order.
  await press(page, 'Далі').click();
  await amount(page).fill(sum);
  await press(page, 'Далі').click();
}

export async function order(page: Page, sum: string): Promise<void> {
  await openTopUp(page);
  await amount(page).fill(sum);
  await press(page, 'Далі').click();
}

export async function turnTo(page: Page, name: RegExp): Promise<void> {
  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await panel.getByRole('button', { name }).click();
}
