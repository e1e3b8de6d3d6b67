/*
 * Checks which page a push leads to, whether it opens the app or is tapped while the app runs. The
 * phone has to be provided before the app is opened: a push that starts the app is handed over
 * with it, while a later one is sent by tapPush.
 */
import { providePhone, tapPush } from './phone.ts';
import { expect, test } from './signed-in.ts';

test('a push that opens the app leads to its page, also on a phone that can do little else', async ({
  page,
  subscriber,
  openHome,
}) => {
  await providePhone(page, { push: 'MobAppEndSession' });
  await openHome(subscriber);
  await expect(page).toHaveURL(/main\/end-sessions$/);
});

test('a push that is tapped during a story opens its page, not something under the story', async ({
  page,
  subscriber,
  openHome,
}) => {
  await providePhone(page, {});
  await openHome(subscriber);
  await page.locator('app-stories li button').first().click();
  await expect(page.locator('app-story-window')).toBeVisible();
  await tapPush(page, 'MobAppSettings');
  await expect(page.locator('app-settings')).toBeVisible();
  // The story has to be gone from the page, not merely covered by the settings.
  await expect(page.locator('app-story-window')).toHaveCount(0);
  await page.locator('app-settings').getByRole('button', { name: 'Закрити' }).click();
  await expect(page).toHaveURL(/home$/);
});

for (const { push, pushId, name } of [
  { push: 'MobAppTariffsList', pushId: 'SPACE250', name: 'Простір' },
  { push: 'MobAppBonuses', pushId: 'GIFT1GB', name: '1 ГБ на 7 днів' },
]) {
  test(`a push about one thing opens that thing: ${pushId}`, async ({ page, subscriber, openHome }) => {
    await providePhone(page, { push, pushId });
    await openHome(subscriber);
    // The address has to end with the id, so the list that holds the thing is not enough.
    await expect(page).toHaveURL(new RegExp(`${pushId}$`));
    await expect(page.getByRole('heading', { name }).first()).toBeVisible();
  });
}
