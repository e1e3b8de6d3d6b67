import { expect, test } from './gallery.ts';

test('a phone number is typed, mended and pasted under its mask', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.goto('/inputs?bare');
  const field = page.getByRole('textbox', { name: 'Введіть номер телефону' }).first();
  await field.tap();
  await page.keyboard.type('6712345678');
  await expect(field).toHaveValue('67 123 45 67');

  await field.evaluate((input: HTMLInputElement) => input.setSelectionRange(2, 2));
  await page.keyboard.press('Backspace');
  await page.keyboard.type('8');
  await expect(field).toHaveValue('68 123 45 67');

  await page.evaluate(() => navigator.clipboard.writeText('+380 (50) 765-43-21'));
  await page.keyboard.press('Control+V');
  await expect(field).toHaveValue('50 765 43 21');

  await field.clear();
  // a keyboard's suggestion comes as one text
  await page.keyboard.insertText('+380671112233');
  await expect(field).toHaveValue('67 111 22 33');

  await page.getByRole('button', { name: 'Очистити' }).first().tap();
  await expect(field).toHaveValue('');
  await expect(field).toBeFocused();
});

test('the caret stays at its digit while the amount is grouped anew', async ({ page }) => {
  await page.goto('/inputs?bare');
  const field = page.locator('rk-refill-input input').first();
  await field.fill('12345');
  await expect(field).toHaveValue('12 345');
  await field.evaluate((input: HTMLInputElement) => input.setSelectionRange(2, 2));
  await page.keyboard.press('Backspace');
  await expect(field).toHaveValue('1 345');
  await page.keyboard.type('9');
  await expect(field).toHaveValue('19 345');
});

test('a wheel comes to rest on the option that was tapped', async ({ page }) => {
  await page.goto('/wheel-picker?bare');
  await page.getByRole('button', { name: 'In a drawer' }).tap();
  const picker = page.getByRole('dialog');
  await picker.getByRole('option', { name: 'червень' }).tap();
  await expect(picker.getByRole('option', { name: 'червень' })).toHaveAttribute('aria-selected', 'true');
  await picker.getByRole('listbox').last().press('ArrowDown');
  await expect(picker.getByRole('option', { name: '2026' })).toHaveAttribute('aria-selected', 'true');
  await picker.getByRole('button', { name: 'Готово' }).tap();
  await expect(page.locator('pre')).toContainText(/червень[^]*2026/);
});
