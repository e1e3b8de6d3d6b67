import type { Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { button, payInDrawer, proveWithDiia, sign } from './sale.ts';
import { expect } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';
import { amount } from './top-up.ts';

export { submit } from './sale.ts';

export const newOrder = 'POST /order/tmf-api/productOrderingManagement/v4/productOrder';

export const flow = (page: Page) => page.locator('app-prp-to-pop-migration');
export const plans = (page: Page) => page.locator('app-plans');
/** What leads back to a contract that was left on the way. */
export const card = (page: Page) => plans(page).locator('rk-notify-card');
export const drawer = (page: Page) => page.locator('app-confirmation');

export async function choosePlan(page: Page): Promise<void> {
  await page.goto('/primary/main/plans');
  await plans(page).getByRole('button', { name: 'Контракт', exact: true }).click();
  await plans(page).getByText('Контракт Вільний', { exact: true }).click();
  await button(page, 'Підключити').click();
}

/** To the first step of the contract. */
export async function begin(page: Page): Promise<void> {
  await choosePlan(page);
  await expect(page.locator('app-what-u-need')).toContainText('умовами переходу на контракт');
  await button(page, 'Далі').click();
  await expect(flow(page)).toContainText('Підтвердьте, що це ви');
}

/** To the entry of the code that confirms the signature. */
export async function signContract(page: Page): Promise<void> {
  await proveWithDiia(page, 'yes');
  await button(page, 'Далі').click();
  await flow(page).locator('app-email-step input').fill('olena@example.com');
  await button(page, 'Далі').click();
  await sign(page, 'Підписати');
  await expect(flow(page)).toContainText('Введіть код з SMS');
}

export async function enterCode(page: Page, code: string): Promise<void> {
  await flow(page).getByLabel('Введіть код').pressSequentially(code);
}

/** To the order that the operator works on. */
export async function submitContract(page: Page, standIn: StandIn, { number }: Subscriber): Promise<void> {
  await begin(page);
  await signContract(page);
  await enterCode(page, await standIn.code(number));
  await expect(flow(page)).toContainText('Створюємо ваш рахунок');
}

/** The operator opens the account within some looks. */
export async function waitForAccount(page: Page): Promise<void> {
  await expect(async () => {
    await page.clock.runFor(10_000);
    await expect(flow(page)).toContainText('Залишилося поповнити рахунок', { timeout: 500 });
  }).toPass();
}

export async function pay(page: Page, sum: string): Promise<void> {
  await button(page, 'Поповнити').click();
  await expect(amount(page)).toHaveValue(sum);
  await payInDrawer(page);
}
