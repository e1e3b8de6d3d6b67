import type { Counter } from '../middleware/state/subscriber.ts';
import { expect, test } from './signed-in.ts';

const buckets = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket';

const counter = (
  kind: Counter['kind'],
  unit: Counter['unit'],
  left: Counter['left'],
  of: Counter['of'],
  zones: Counter['zones'] = ['HOME'],
): Counter => ({ kind, unit, left, of, zones, name: { ua: 'Пакет', en: 'Package' } });

const counters = [
  counter('INTERNET', 'GB', 12.4, 20),
  counter('MINUTE', 'MINUTE', 620, 1000),
  counter('SMS/MMS', 'SMS/MMS', 3, 50),
  counter('MINUTE', 'MINUTE', 25, 60, ['ABROAD']),
  counter('INTERNET', 'GB', 'Unlimited', 'Unlimited', ['ROAMING']),
];

for (const { language, theme, texts } of [
  { language: 'ua', theme: 'light', texts: ['184.50 грн', '12.4 ГБ', '620 хв', '3 SMS'] },
  { language: 'en', theme: 'dark', texts: ['184.50 UAH', '12.4 GB', '620 min', '3 SMS'] },
] as const) {
  test(`money and allowances at a glance, in "${language}" on the ${theme} theme`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await openHome(await standIn.addSubscriber({ mainMoney: 184.5, counters }), { language, theme });
    for (const text of texts) await expect(page.locator('app-home')).toContainText(text);
    expect(await page.locator('body.dark').count()).toBe(theme === 'dark' ? 1 : 0);
  });
}

test('counters that fail are asked for again, and fill their cards', async ({ page, standIn, openHome }) => {
  const profile = 'COUNTERS-DATA';
  await standIn.trouble({ method: 'GET', path: buckets, profile, status: 500, times: 2 });
  await openHome(await standIn.addSubscriber({ mainMoney: 184.5, counters }));

  await page.locator('app-counters').getByRole('button', { name: 'Оновити' }).click();
  await expect(page.locator('#available_GB_home')).toHaveText('12.4');
  await expect(page.locator('#available_balance')).toHaveText('184.50');
  expect((await standIn.counts())[`GET ${buckets} ${profile}`]).toBe(3);
});
