import type { Page, Request } from '@playwright/test';
import type { SavedCard } from '../middleware/state/payments.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { expect, test } from './signed-in.ts';

const autoPayments = '/autopayment/api/v1/autopayment';
const cards = '/paymentmethod/tmf-api/paymentMethod/v4/paymentMethod';

const card: SavedCard = {
  token: 'card-1',
  name: 'Зарплатна',
  mask: '4149 **** **** 5512',
  isConfirmed: true,
};

const wizard = (page: Page) => page.locator('app-auto-payment-drawer');
const press = (page: Page, name: string) => wizard(page).getByRole('button', { name, exact: true });
const choose = (page: Page, name: string) => wizard(page).getByRole('button', { name }).click();
const provider = (page: Page) => page.frameLocator('app-payment iframe');

async function openRules(page: Page): Promise<void> {
  await page.goto('/primary/main/auto-payment');
  await expect(page.getByRole('button', { name: 'Додати автопоповнення' })).toBeVisible();
}

async function begin(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Додати автопоповнення' }).click();
}

/** As far as the day of a fixed amount. */
async function chooseAmount(page: Page, amount: string): Promise<void> {
  await choose(page, 'Фіксована сума');
  await wizard(page).locator('rk-refill-input input').fill(amount);
  await press(page, 'Далі').click();
  await expect(wizard(page)).toContainText('Коли поповнювати?');
}

async function enterCard(page: Page, number: string): Promise<void> {
  await wizard(page).getByLabel('Номер картки').fill(number);
  await wizard(page).getByLabel('ММ/РР').fill('12/30');
  await wizard(page).getByLabel('CVV').fill('123');
  await press(page, 'Зберегти').click();
}

/** By the kind of every rule. */
function rulesOf({ autoPayments }: Subscriber): string[] {
  return autoPayments.flatMap(({ rules }) =>
    rules.map(({ amount, cycle }) =>
      [amount?.amountType, amount?.fixedValue, cycle.dayOfTheMonth].filter(Boolean).join(' '),
    ),
  );
}

test.beforeEach(async ({ page, standIn }) => {
  await page.clock.resume();
  await standIn.change({ settings: { autopaymentAppPayGpayTurnOn: 'false' } });
});
