import type { Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { button, charges, drawer, flows, type Flow } from './order-flows.ts';
import { comeBack, sleep } from './pass-time.ts';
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
  /**
   * Amounts paid so far, in order and as positive numbers, so that lists from before and after a
   * purchase can be compared.
   */
  readonly paid: (subscriber: Subscriber) => readonly number[];
}

/**
 * Takes the place first and the page later, so that the table can hold the finished step before
 * any page exists.
 */
const activate = (place: string) => (page: Page) => button(page.locator(place), 'Підключити').click();

/**
 * The code is the key under which the price is changed, which need not be the code in the address:
 * the early package opens as PPMRCNNCTN but is priced as EASY150. Two entries are also picked by
 * their position further down, so the order matters.
 */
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
    what: 'an early package',
    code: 'EASY150',
    address: '/primary/main/addons/details?code=PPMRCNNCTN',
    page: 'app-addon-details',
    ask: activate('app-addon-details'),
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
    // Bonuses spent are stored as negative changes, so a gift for 50 is -50 there and 50 here.
    paid: ({ bonusChanges }) => bonusChanges.map(({ amount }) => -amount),
  },
];

for (const { what, start, code, address, page: place, ask, paid } of sales) {
  test(`${what} whose price rises over night is sold at the price that was read last`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber({ mainMoney: 2000, extraMoney: 0, ...start });
    // A new subscriber may already have payments, so the later checks compare with this list and
    // not with an empty one.
    const before = paid(await standIn.subscriber(number));
    await openHome(await standIn.subscriber(number));
    await page.goto(address);
    await expect(page.locator(place ?? 'ion-content')).toContainText(/\d/);
    await page.clock.runFor(3000);

    // The first rise happens before anybody asks. After the sleep the page itself must show 411,
    // except for the gift, which names no page and shows the price only in its question.
    await standIn.change({ prices: { [code]: 411 } });
    await sleep(page);
    if (place) await expect(page.locator(place)).toContainText('411');

    await ask(page);
    const yes = () => button(drawer(page), 'ОК').first();
    await expect(drawer(page)).toContainText('411');
    // the question names the number that pays, too
    await expect(drawer(page)).toContainText(`0${number.slice(0, 2)} ${number.slice(2, 5)}`);

    // The second rise comes while the question for 411 is open. The first ОК may therefore only
    // bring the question back with 422 and must charge nothing; the second ОК buys.
    await standIn.change({ prices: { [code]: 422 } });
    await sleep(page);
    await yes().click();
    await expect(drawer(page)).toContainText('422');
    expect(paid(await standIn.subscriber(number))).toEqual(before);
    await yes().click();
    await page.clock.runFor(4000);
    const lastPaid = async () => {
      await standIn.skip([number], 30);
      return paid(await standIn.subscriber(number));
    };
    await expect.poll(lastPaid).toEqual([...before, 422]);
  });
}

/** The end of what a second phone has ordered meanwhile. */
const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString();
const net = { code: 'NET5GB', until: inDays(30) };
const spam = { code: 'ANTISPAM', nextPayment: inDays(30) };

// told is what the drawer says after the first ОК, which must not charge anything. again is the
// button that orders all the same, and paid the single charge that follows; the entry without them
// cannot be bought twice, so its test ends early.
for (const { what, code, change, told, again, paid } of [
  {
    what: 'an add-on that can be had twice',
    code: 'NET5GB',
    change: { addons: [net] },
    told: 'Уже підключено',
    again: 'Замовити ще раз',
    paid: 60,
  },
  {
    what: 'an early package',
    code: 'PPMRCNNCTN',
    change: { packageEnd: inDays(40) },
    told: 'Це вже виконано. Повторити?',
    again: 'ОК',
    paid: 150,
  },
  {
    what: 'an add-on that can be had once',
    code: 'ANTISPAM',
    change: { addons: [spam] },
    told: 'Нічого не замовлено',
  },
]) {
  test(`${what} is not paid unawares when a second phone has switched it on`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber({ mainMoney: 600 });
    await openHome(await standIn.subscriber(number));
    await page.goto(`/primary/main/addons/details?code=${code}`);
    await activate('app-addon-details')(page);
    await expect(button(drawer(page), 'ОК')).toBeVisible();
    await standIn.changeSubscriber(number, change);
    // The hour makes what the app has read too old to rely on, so the ОК has to find out about the
    // second phone's order first.
    await page.clock.fastForward('01:00:00');
    await button(drawer(page), 'ОК').click();
    await expect(drawer(page)).toContainText(told);
    expect(charges(await standIn.subscriber(number))).toEqual([]);
    if (!again) return;
    await button(drawer(page), again).first().click();
    await expect.poll(async () => charges(await standIn.subscriber(number))).toEqual([paid]);
  });
}

const isOffer = ({ start }: Flow) => !!start.offers || !!start.offeredPlan;

for (const { what, start, address, ask, count } of flows.filter(isOffer)) {
  test(`${what} is not accepted once more when a second phone has done so`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber(start);
    await openHome(await standIn.subscriber(number));
    await page.goto(address);
    // ask() opens the question and returns the button that accepts it, without pressing it, so the
    // offer can still be withdrawn in between.
    const yes = await ask(page, standIn, number);
    await yes.waitFor();
    await standIn.changeSubscriber(number, { offers: [], offeredPlan: '' });
    await page.clock.fastForward('01:00:00');
    await yes.click();
    // Which text comes depends on the kind of offer, and either one tells the user that nothing
    // was bought.
    await expect(drawer(page)).toContainText(/Пропозиція вже не діє|Нічого не замовлено/);
    await button(drawer(page), 'ОК').click();
    await yes.waitFor({ state: 'hidden' });
    expect(count(await standIn.subscriber(number))).toBe(0);
  });
}

test('the plan that is offered to one number is asked about anew when it costs more by now', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ offeredPlan: 'SPACE250' });
  await openHome(await standIn.subscriber(number));
  await page.goto('/primary/main/plans/SPACE250');
  await activate('app-plan-details')(page);
  const yes = button(drawer(page), 'Погоджуюся');
  // The offer costs half the list price: with the price at 300 below, the question has to change
  // from 125 to 150 грн.
  await expect(drawer(page)).toContainText('125 грн');
  await standIn.change({ prices: { SPACE250: 300 } });
  await page.clock.fastForward('01:00:00');
  await yes.click();
  await expect(drawer(page)).toContainText('Ціна змінилася');
  await expect(drawer(page)).toContainText('150 грн');
  // The first yes only brought the new price, so the plan must still be the old one; the same
  // button then accepts it.
  expect((await standIn.subscriber(number)).plan).not.toBe('SPACE250');
  await yes.click();
  await expect.poll(async () => (await standIn.subscriber(number)).plan).toBe('SPACE250');
});

// Picks the plan and the TV tariff by position, so a new entry in front of them in sales would
// pair these changes with the wrong sale. Both have a page, which the last check needs.
for (const { sale, change, told } of [
  { sale: sales[0], change: { plan: 'SPACE250' }, told: 'Поточний тариф' },
  {
    sale: sales[2],
    change: { television: [{ tariff: '30096', state: 'ACTIVE' as const, end: inDays(20) }] },
    told: 'Активний тариф',
  },
]) {
  test(`${sale.what} that is refused because the number has it shows as its own`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber({ mainMoney: 600 });
    await openHome(await standIn.subscriber(number));
    await page.goto(sale.address);
    await sale.ask(page);
    const yes = button(drawer(page), 'ОК').first();
    await expect(yes).toBeVisible();
    await standIn.changeSubscriber(number, change);
    await yes.click();
    await expect(drawer(page)).toContainText('Це вже зроблено');
    await expect(page.locator(sale.page ?? '')).toContainText(told);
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
    // Gives late requests time to finish, so that they are in the count before the order and do
    // not look like a second read.
    await page.clock.runFor(3000);
    const reads = async () =>
      Object.entries(await standIn.counts()).filter(([name]) => name.startsWith('GET'));
    const before = await reads();
    await comeBack(page);
    // Listening starts before the click, or the request could be missed. Plans and add-ons may go
    // to different services, so a POST to either address counts as the order.
    const order = page.waitForRequest(
      (request) => /activation|OfferingQualification$/.test(request.url()) && request.method() === 'POST',
    );
    await button(drawer(page), 'ОК').first().click();
    await order;
    expect(await reads()).toEqual(before);
  });
}

for (const [address, place] of [
  ['/primary/main/products', 'app-products'],
  ['/primary/main/plans', 'app-plans'],
]) {
  test(`${place} shows the prices of today to whoever comes back to it`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await openHome(await standIn.addSubscriber());
    await page.goto(address);
    const sold = page.locator(place);
    // The old price has to be on the page before it changes; otherwise the first read could
    // already bring 177 and coming back would prove nothing.
    await expect(sold).toContainText('150');
    await standIn.change({ prices: { EASY150: 177 } });
    await sleep(page);
    await expect(sold).toContainText('177');
  });
}
