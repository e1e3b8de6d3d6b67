import { randomInt } from 'node:crypto';
import type { Page } from '@playwright/test';
import { expect, test } from './journey.ts';

/**
 * Kept without a method, as the counts are looked up for both POST and PATCH.
 */
const orders = '/order/tmf-api/productOrderingManagement/v4/productOrder';

const plans = (page: Page) => page.locator('app-available-plans');
const numbers = (page: Page) => page.locator('app-number-sale');
const summary = (page: Page) => page.locator('app-phone-config');
/**
 * Takes a part of the page, not the page itself, because names such as 'Далі' and 'Підтвердити'
 * occur on several steps.
 */
const within = (page: ReturnType<typeof plans>, name: string) =>
  page.getByRole('button', { name, exact: true });

async function choosePlan(page: Page, name: string): Promise<void> {
  await plans(page).locator('rk-plan-card', { hasText: name }).click();
  await within(page.locator('app-available-plan-details'), 'Обрати').click();
  // Waits until the label names the plan, so callers can go straight on to confirm it.
  await expect(plans(page).locator('rk-label')).toContainText(name);
}

test('a plan that was looked at can be chosen, taken back and confirmed', async ({ page }) => {
  await page.goto('/primary/connections/what-u-need');
  await page.getByRole('button', { name: /Дізнайтеся про тарифи/ }).click();
  await plans(page).locator('rk-plan-card', { hasText: 'Легко' }).click();
  // a second tap on the arrow leads no further back
  await page.locator('app-available-plan-details').getByRole('button', { name: 'Назад' }).dblclick();
  await choosePlan(page, 'Легко');
  // the chosen plan shows at the top only
  await expect(plans(page).locator('rk-plan-card', { hasText: 'Легко' })).toHaveCount(1);
  // Taking the choice back must remove both its label and the button to confirm it, so that no
  // empty choice can be confirmed.
  await within(plans(page), 'Скасувати вибір').click();
  await expect(plans(page).locator('rk-label')).toHaveCount(0);
  await expect(within(plans(page), 'Підтвердити')).toHaveCount(0);

  await choosePlan(page, 'Легко');
  await within(plans(page), 'Підтвердити').click();
  const needed = page.locator('app-what-u-need');
  await expect(needed).toContainText('150 грн');
  await within(needed, 'Змінити тариф').click();
  // Coming back to change the plan keeps the earlier choice marked.
  await expect(plans(page).locator('rk-label')).toContainText('Легко');
});

test('number and plan can be changed until the last look at them', async ({ page, standIn }) => {
  await page.goto('/primary/connections/new-sale');
  await page.getByRole('button', { name: 'Я вже маю нову SIM-карту' }).click();
  // The upper bound is excluded, so this gives 100000000000 to 199999999999: twelve digits at
  // every draw, and hardly ever the same ones in two runs.
  await page.getByLabel('Серійний номер SIM-карти').fill(String(randomInt(1e11, 2e11)));
  // The double tap must place a single order, which the count checks once a plan is chosen.
  await page.getByRole('button', { name: 'Далі' }).dblclick();
  await choosePlan(page, 'Контракт Вільний');
  expect((await standIn.counts())[`POST ${orders}`]).toBe(1);
  await within(plans(page), 'Підтвердити').click();

  const digits = page.getByLabel('Цифри вашого номера');
  const offered = numbers(page).getByRole('radio');
  // textContent below reads the list as it is, so the numbers have to be there first.
  await expect(offered).not.toHaveCount(0);
  // Keeps the digits and drops the first three: '099 123 45 67' would become '1234567'.
  const wanted = ((await offered.nth(4).textContent()) ?? '').replace(/\D/g, '').slice(3);
  await digits.click();
  await digits.pressSequentially(wanted);
  // what is typed is drawn over the field, its free places paler
  await expect(numbers(page).locator('.places')).toHaveText(wanted.replace(/(...)(..)(..)/, '$1 $2 $3'));
  await digits.press('Enter');
  await expect(offered).toHaveCount(1);
  await numbers(page).getByRole('button', { name: 'Очистити' }).click();
  // A cleared field is not empty but holds its pattern, with one X for each of the seven digits.
  await expect(digits).toHaveValue('XXX XX XX');
  // With the filter gone, the list has to grow beyond the single match again.
  await expect(offered).not.toHaveCount(1);
  await offered.first().click();
  const first = (await offered.first().textContent()) ?? '';
  await within(numbers(page), 'Далі').click();
  await expect(summary(page)).toContainText(first);
  await expect(summary(page)).toContainText('330 грн');

  await within(summary(page), 'Змінити номер').click();
  // The number picked before, the first in the list, is still selected after the way back from the
  // summary.
  await expect(offered.first()).toBeChecked();
  // Another entry than before, so the summary can only pass if it has taken over the change.
  await offered.nth(1).click();
  const second = (await offered.nth(1).textContent()) ?? '';
  await within(numbers(page), 'Далі').click();
  await expect(summary(page)).toContainText(second);

  await within(summary(page), 'Змінити тариф').click();
  await page.locator('rk-drawer').getByRole('button', { name: 'Змінити', exact: true }).click();
  await choosePlan(page, 'Легко');
  await within(plans(page), 'Підтвердити').click();
  // After a change of plan the way leads through the numbers again, and one has to be picked anew.
  await offered.first().click();
  await within(numbers(page), 'Далі').click();
  await expect(summary(page)).toContainText('Легко');
  await expect(summary(page)).toContainText('150 грн');
  await expect(summary(page)).not.toContainText('Проєкт договору');

  // the number is kept, and the plan ordered, once each
  await within(summary(page), 'Далі').dblclick();
  await expect(page.locator('app-completion')).toContainText('150 грн');
  // Two changes to the order, one for the number and one for the plan; a double tap that counted
  // twice would make it more. In the key, ':order' takes the place of the id.
  expect((await standIn.counts())[`PATCH ${orders}/:order`]).toBe(2);
});
