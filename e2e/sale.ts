import type { Locator, Page } from '@playwright/test';
import { expect } from './journey.ts';
import { answerProvider, closePage, press } from './top-up.ts';

export const reject = 'PUT /order/api/productOrderingManagement/v4.1/productOrder/:order/operations/reject';
export const submit = 'POST /order/api/productOrderingManagement/v4.1/productOrder/:order/operations/submit';

/** The button of the page on top: the pages below have some with the same name. */
export const button = (page: Page, name: string | RegExp) =>
  page
    .getByRole('button', { name, exact: typeof name === 'string' })
    .locator('visible=true')
    .last();

/** Goes from the sign-in page to the choice of a SIM. */
export async function begin(page: Page): Promise<void> {
  await page.context().grantPermissions(['notifications']);
  await page.goto('/primary/auth/sign-in');
  await button(page, 'Купити новий номер').click();
  await expect(page.locator('app-what-u-need')).toContainText('Угоду користувача');
  await button(page, 'Далі').click();
}

/** Orders a number for a card from the shop; answers its serial number. */
export async function enterCard(page: Page): Promise<string> {
  const card = String(Math.floor(1e11 + Math.random() * 8e11));
  await button(page, 'Я вже маю нову SIM-карту').click();
  await page.locator('app-sim-card-check input').fill(card);
  await button(page, 'Далі').click();
  await expect(page.locator('app-available-plans')).toBeVisible();
  return card;
}

export async function choosePlan(page: Page, plan: string): Promise<void> {
  await page.locator('app-available-plans').getByText(plan, { exact: true }).first().click();
  await button(page, 'Обрати').click();
  await button(page, 'Підтвердити').click();
}

/** Takes the first number of the list, and answers it. */
export async function chooseNumber(page: Page): Promise<string> {
  const first = page.locator('app-number-sale rk-radio').first();
  await first.click();
  const number = (await first.innerText()).replace(/\D/g, '').slice(1, 10);
  await button(page, 'Далі').click();
  await expect(page.locator('app-phone-config')).toBeVisible();
  return number;
}

/** Goes from the sign-in page to the payment, or with a contract to the proof of identity. */
export async function orderNumber(page: Page, plan: string): Promise<void> {
  await begin(page);
  await enterCard(page);
  await choosePlan(page, plan);
  await chooseNumber(page);
  await button(page, 'Далі').click();
}

type Answer = Parameters<typeof answerProvider>[1];

/** Pays on the completion page; the bank says yes, no, or nothing yet. */
export async function pay(page: Page, answer?: Answer): Promise<void> {
  await button(page, 'Поповнити').click();
  await payInDrawer(page, answer);
}

/** Pays in the drawer, where the amount and the receiver cannot be changed. */
export async function payInDrawer(page: Page, answer: Answer = 'yes'): Promise<void> {
  await press(page, 'Далі').click();
  await answerProvider(page, answer);
  await closePage(page);
  await press(page, 'ОК').click();
}

/** Closes the app, and opens it again as a guest. */
export async function reopen(page: Page): Promise<void> {
  await page.goto('/primary/auth/sign-in');
  await button(page, 'Продовжити покупку номера').click();
}

/** The operator needs a while for a number; its buyer looks again until it works, or has come to nothing. */
export async function awaitEnd(page: Page, end: Locator, open = () => reopen(page)): Promise<void> {
  await expect(async () => {
    await open();
    await expect(page.locator('app-completion').or(end).first()).toBeVisible();
    await expect(end).toBeVisible({ timeout: 1500 });
  }).toPass();
}

/** Orders a number for an eSIM; the operator sends a code to the address first. */
export async function enterAddress(page: Page, email: string): Promise<void> {
  const sent = page.waitForResponse('**/otp/api/one-time-password');
  await page.locator('app-esim-sale input').fill(email);
  await button(page, 'Далі').click();
  await sent;
  await expect(page.locator('app-esim-sale')).toContainText(email);
}

/** What the buyer answers on the pages of the state app and of the banks. */
type Proof = 'yes' | 'another' | 'child' | 'no';

export async function proveWithDiia(page: Page, answer: Proof): Promise<void> {
  await prove(page, answer, () => page.locator('app-person-verification').getByText('Через Дію').click());
  await expect(page.locator('app-person-verification')).toContainText('Чекаємо на підтвердження');
  if (answer !== 'no') await button(page, 'Оновити статус підтвердження').click();
}

export async function proveWithBank(page: Page, answer: Proof): Promise<void> {
  await page.locator('app-person-verification').getByText('Через BankID').click();
  await prove(page, answer, () => button(page, 'Далі').click());
}

/** Proves the identity on another page, which leads back to the app by a link. */
async function prove(page: Page, answer: Proof, open: () => Promise<void>): Promise<void> {
  const opened = page.context().waitForEvent('page');
  await open();
  const other = await opened;
  await other.locator(`#${answer}`).click();
  await other.locator('#back').click();
}

/** Signs with a line, and does so again if the page was still moving. */
export async function sign(page: Page, done = 'Далі'): Promise<void> {
  await expect(async () => {
    const { x, y } = (await page.locator('canvas').boundingBox()) ?? { x: 0, y: 0 };
    await page.mouse.move(x + 30, y + 60);
    await page.mouse.down();
    for (let step = 0; step < 40; step++) {
      await page.mouse.move(x + 30 + step * 5, y + 60 + 40 * Math.sin(step / 2));
    }
    await page.mouse.up();
    await expect(button(page, done)).toBeEnabled({ timeout: 1000 });
  }).toPass();
  await button(page, done).click();
}
