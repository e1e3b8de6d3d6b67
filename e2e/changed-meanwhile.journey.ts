import type { Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { button, drawer } from './order-flows.ts';
import { expect, test } from './signed-in.ts';

interface Sale {
  readonly what: string;
  readonly start?: Partial<Subscriber>;
  readonly code: string;
  readonly address: string;
  /** The page that shows the new price before anybody asks. */
  readonly page?: string;
  /** Opens the last question. */
  readonly ask: (page: Page) => Promise<void>;
  readonly paid: (subscriber: Subscriber) => readonly number[];
}

const charges = (subscriber: Subscriber) => subscriber.charges.map(({ amount }) => amount);
const activate = (place: string) => (page: Page) => button(page.locator(place), 'Підключити').click();

const sales: readonly Sale[] = [
  {
    what: 'a plan',
    code: 'SPACE250',
    address: '/primary/main/plans/SPACE250',
    page: 'app-plan-details',
    ask: activate('app-plan-details'),
    paid: charges,
  },
  {
    what: 'an add-on',
    code: 'NET5GB',
    address: '/primary/main/addons/details?code=NET5GB',
    page: 'app-addon-details',
    ask: activate('app-addon-details'),
    paid: charges,
  },
  {
    what: 'a TV tariff',
    code: '30096',
    address: '/primary/main/addons/tarnello-tv',
    page: 'app-tarnello-tv',
    ask: async (page) => {
      const tariff = page.locator('app-tv-tariff', { has: page.getByRole('heading', { name: 'Max' }) });
      await button(tariff, 'Підключити').click();
    },
    paid: charges,
  },
  {
    what: 'a gift',
    start: { bonuses: 1000 },
    code: 'GIFT1GB',
    address: '/primary/main/bonuses',
    ask: async (page) => {
      const gift = page.locator('app-bonuses rk-list-item', { hasText: '1 ГБ на 7 днів' });
      await gift.getByRole('button').first().click();
      await button(page.locator('app-bonuses-detail'), 'Обміняти').click();
    },
    paid: ({ bonusChanges }) => bonusChanges.map(({ amount }) => -amount),
  },
];

const comeBack = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));

/** The app is put aside over night, and looked at again. */
async function sleep(page: Page): Promise<void> {
  await page.clock.fastForward('08:00:00');
  await comeBack(page);
}

for (const { what, start, code, address, page: place, ask, paid } of sales) {
  test(`${what} whose price rises over night is sold at the price that was read last`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber({ mainMoney: 2000, extraMoney: 0, ...start });
    const before = paid(await standIn.subscriber(number));
    await openHome(await standIn.subscriber(number));
    await page.goto(address);
    await expect(page.locator(place ?? 'ion-content')).toContainText(/\d/);
    await page.clock.runFor(3000);

    await standIn.change({ prices: { [code]: 411 } });
    await sleep(page);
    if (place) await expect(page.locator(place)).toContainText('411');

    await ask(page);
    const yes = () => button(drawer(page), 'ОК').first();
    await expect(drawer(page)).toContainText('411');
    // whose money it is stands there, too
    await expect(drawer(page)).toContainText(`0${number.slice(0, 2)} ${number.slice(2, 5)}`);

    await standIn.change({ prices: { [code]: 422 } });
    await sleep(page);
    await yes().click();
    await expect(drawer(page)).toContainText('422');
    expect(paid(await standIn.subscriber(number))).toEqual(before);
    await yes().click();
    await page.clock.runFor(4000);
    await standIn.skip([number], 30);
    await expect.poll(async () => paid(await standIn.subscriber(number))).toEqual([...before, 422]);
  });
}

for (const { what, start, address, ask } of sales) {
  test(`whoever orders ${what} that was read a moment ago waits for no second look`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await openHome(await standIn.addSubscriber({ mainMoney: 2000, ...start }));
    await page.goto(address);
    await expect(page.locator('ion-content').last()).toContainText(/\d/);
    await ask(page);
    await expect(button(drawer(page), 'ОК').first()).toBeVisible();
    await page.clock.runFor(3000);
    const reads = async () =>
      Object.entries(await standIn.counts()).filter(([name]) => name.startsWith('GET'));
    const before = await reads();
    await comeBack(page);
    const order = page.waitForRequest(
      (request) => /activation/.test(request.url()) && request.method() === 'POST',
    );
    await button(drawer(page), 'ОК').first().click();
    await order;
    expect(await reads()).toEqual(before);
  });
}
