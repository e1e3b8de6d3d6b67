import { expect, test } from './journey.ts';

const functions = '/entity/api/functions/MYTL-';

test('the first screen shows what was fetched, also when the network no longer answers', async ({
  page,
  standIn,
}) => {
  const offer = page.getByText('Саме час обрати новий номер');
  await standIn.change({
    wordings: { newCustomerLoginScreenCardText: { name: 'Саме час обрати новий номер', link: 'Обрати' } },
  });
  await page.goto('/');
  await expect(offer).toBeVisible();
  // The answers are stored beside the screen, not before it.
  await page.waitForFunction(() => localStorage.getItem('isCacheFilled'));

  for (const content of ['SETTINGS', 'LINKS']) {
    await standIn.trouble({ method: 'GET', path: functions + content, isSilent: true, times: 10 });
  }
  // Past the time for which the stored answers count as fresh.
  await page.clock.fastForward('12:00');
  await page.reload();
  await expect(offer).toBeVisible();
});
