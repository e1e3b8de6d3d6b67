import { expect, test } from './journey.ts';

const settings = '/entity/api/functions/MYTL-SETTINGS';
const wordings = '/entity/api/functions/MYTL-LINKS';

test('the app fetches settings and wordings once, and opens although the network does not answer', async ({
  page,
  standIn,
}) => {
  const splash = page.locator('app-splash-screen');
  await page.goto('/');
  await expect(splash).toBeVisible();
  await expect(splash).toHaveCount(0);
  expect(await standIn.counts()).toEqual({
    'POST /uaa/oauth/token': 1,
    [`GET ${settings} MYTL-SETTINGS`]: 1,
    [`GET ${wordings} MYTL-LINKS`]: 1,
  });

  for (const path of [settings, wordings]) {
    await standIn.trouble({ method: 'GET', path, isSilent: true, times: 10 });
  }
  await page.clock.fastForward('12:00');
  await page.reload();
  await expect(splash).toBeVisible();
  await expect(async () => {
    await page.clock.runFor(2_000);
    expect(await splash.count()).toBe(0);
  }).toPass();
});
