/*
 * Drives a speech bubble by keyboard alone: Enter on its opener moves the focus to the bubble
 * itself, Tab then visits its three buttons in order, and Escape removes it and hands the focus
 * back.
 */
import { expect, test } from './gallery.ts';

test('a speech bubble takes the keyboard and gives it back', async ({ page }) => {
  await page.goto('/voice?bare');
  const opener = page.getByRole('button', { name: 'Три відповіді' });
  const bubble = page.getByRole('dialog', { name: 'Вам подобається «Мій Tarnello»?' });
  await opener.press('Enter');
  await expect(bubble).toBeFocused();
  for (const name of ['Так', 'Ні', 'Більше не запитувати']) {
    await page.keyboard.press('Tab');
    await expect(bubble.getByRole('button', { name })).toBeFocused();
  }
  await page.keyboard.press('Escape');
  await expect(bubble).toHaveCount(0);
  await expect(opener).toBeFocused();
});
