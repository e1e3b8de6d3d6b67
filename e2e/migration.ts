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
/** The card that leads back to an unfinished contract. */
export const card = (page: Page) => plans(page).locator('rk-notify-card');
export const drawer = (page: Page) => page.locator('app-confirmation');

export async function choosePlan(page: Page): Promise<void> {
  await page.goto('/primary/main/plans');
  // Without exact, the name would also match a longer one that contains it, such as 'Контракт
  // Вільний'.
  await plans(page).getByRole('button', { name: 'Контракт', exact: true }).click();
  await plans(page).getByText('Контракт Вільний', { exact: true }).click();
  await button(page, 'Підключити').click();
}

/** Goes to the first step of the contract. */
export async function begin(page: Page): Promise<void> {
  await choosePlan(page);
  await expect(page.locator('app-what-u-need')).toContainText('умовами переходу на контракт');
  await button(page, 'Далі').click();
  await expect(flow(page)).toContainText('Підтвердьте, що це ви');
}

/** Goes on to the field for the code that confirms the signature. */
export async function signContract(page: Page): Promise<void> {
  await proveWithDiia(page, 'yes');
  await button(page, 'Далі').click();
  await flow(page).locator('app-email-step input').fill('olena@example.com');
  await button(page, 'Далі').click();
  await sign(page, 'Підписати');
  await expect(flow(page)).toContainText('Введіть код з SMS');
}

export async function enterCode(page: Page, code: string): Promise<void> {
  // Typed key by key, so that the page gets the key events of each digit, which fill would not
  // send.
  await flow(page).getByLabel('Введіть код').pressSequentially(code);
}

/** Goes through the whole contract, until the operator works on the order. */
export async function submitContract(page: Page, standIn: StandIn, { number }: Subscriber): Promise<void> {
  await begin(page);
  await signContract(page);
  // The code is asked for after signContract has seen its field, not before the signature.
  await enterCode(page, await standIn.code(number));
  await expect(flow(page)).toContainText('Створюємо ваш рахунок');
}

/** Waits until the operator has opened the account. */
export async function waitForAccount(page: Page): Promise<void> {
  await expect(async () => {
    // Each try moves the page's clock on by ten seconds and then looks for half a second, so the
    // timers of the page run on without a real wait until the text shows.
    await page.clock.runFor(10_000);
    await expect(flow(page)).toContainText('Залишилося поповнити рахунок', { timeout: 500 });
  }).toPass();
}

export async function pay(page: Page, sum: string): Promise<void> {
  await button(page, 'Поповнити').click();
  // The sum is not typed but compared: the page itself must propose it before anything is paid.
  await expect(amount(page)).toHaveValue(sum);
  await payInDrawer(page);
}
