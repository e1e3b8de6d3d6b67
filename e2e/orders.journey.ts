import type { Locator, Page, Request } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { expectToHear } from './hear.ts';
import { expect, test } from './signed-in.ts';

const interaction = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
const qualification =
  '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification';
const activation = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';

/** The one on top: another may still be on its way out. */
const drawer = (page: Page) => page.locator('rk-drawer').last();
const button = (place: Locator, name: string) => place.getByRole('button', { name, exact: true });

/** Something that is ordered once, whatever happens to the answer. */
interface Flow {
  readonly what: string;
  readonly start: Partial<Subscriber>;
  /** The page on which it is ordered. */
  readonly address: string;
  /** Where the order goes, and by what it is told from other calls. */
  readonly path: string;
  readonly sign: string;
  /** From that page to the last yes, which is left to the journey. */
  readonly ask: (page: Page) => Promise<Locator>;
  /** Shows that it is under way, where nothing is offered again until its end is known. */
  readonly underWay?: (page: Page) => Promise<void>;
  /** What the operator has carried out. */
  readonly count: (subscriber: Subscriber) => number;
}

const yeses = ({ offerAnswers }: Subscriber) =>
  offerAnswers.filter(({ result }) => ['AGREE_DETAIL', 'CONFIRMED'].includes(result)).length;

const openOffer = async (page: Page, title: string) => {
  const card = page.locator('app-offers rk-offer-card', { hasText: title });
  // who has asked before stands on the page of the offer
  if (page.url().endsWith('/offers')) await card.click();
};

const flows: readonly Flow[] = [
  {
    what: 'an add-on',
    start: { mainMoney: 184.5 },
    address: '/primary/main/addons/details?code=NET5GB',
    path: activation,
    sign: 'CHANGE-SERVICE',
    ask: async (page) => {
      await button(page.locator('app-addon-details'), 'Підключити').click();
      return button(drawer(page), 'ОК');
    },
    underWay: (page) => expect(page.locator('app-addon-details')).toContainText('Підключається'),
    count: ({ mainMoney }) => (184.5 - mainMoney) / 60,
  },
  {
    what: 'another plan',
    start: { mainMoney: 200 },
    address: '/primary/main/plans',
    path: activation,
    sign: 'TARIFF-PLAN-CHANGE',
    ask: async (page) => {
      await page.locator('app-plans rk-plan-card').filter({ hasText: 'Простір' }).click();
      await button(page.locator('app-plan-details'), 'Підключити').click();
      return button(drawer(page), 'ОК').first();
    },
    underWay: (page) =>
      expect(page.locator('app-plan-details')).toContainText('Попереднє замовлення ще виконується'),
    count: ({ mainMoney }) => (200 - mainMoney) / 50,
  },
  {
    what: 'the package',
    start: { plan: '4764', counters: [], package: 'available', mainMoney: 600 },
    address: '/primary/main/home',
    path: qualification,
    sign: 'ZUZUDUDURI-APP',
    ask: async (page) => {
      const yes = button(page.locator('app-diagnostics-card'), 'Підключити за 200 грн');
      await expect(yes).toBeVisible({ timeout: 60_000 });
      return yes;
    },
    underWay: (page) =>
      expect(button(page.locator('app-diagnostics-card'), 'Підключити за 200 грн')).toHaveCount(0),
    count: ({ mainMoney }) => (600 - mainMoney) / 200,
  },
  {
    what: 'a personal offer',
    start: { offers: ['WEEKEND'] },
    address: '/primary/main/offers',
    path: interaction,
    sign: 'AGREE_DETAIL',
    ask: async (page) => {
      await openOffer(page, 'Вихідні');
      return button(page.locator('app-offers-details'), 'Хочу');
    },
    count: yeses,
  },
  {
    what: 'a gift for a birthday',
    start: { offers: ['BIRTHDAY'] },
    address: '/primary/main/offers',
    path: interaction,
    sign: 'AGREE_DETAIL',
    ask: async (page) => {
      await openOffer(page, 'З днем народження');
      const birthday = page.locator('app-birthday');
      const gift = button(birthday, 'Забрати подарунок');
      const way = button(birthday, 'До подарунка');
      await expect(gift.or(way)).toBeVisible();
      if (await way.isVisible()) await way.click();
      return gift;
    },
    count: yeses,
  },
  {
    what: 'a gift for a friend',
    start: { offers: ['FRIENDGIFT'], mainMoney: 500 },
    address: '/primary/main/offers',
    path: interaction,
    sign: 'CONFIRMED',
    ask: async (page) => {
      await openOffer(page, '3 ГБ для друга');
      await button(page.locator('app-recommendation'), 'Обрати друга').click();
      await drawer(page).locator('input').fill('0631234567');
      await button(drawer(page), 'Обрати').click();
      return button(drawer(page), 'Відправити');
    },
    count: yeses,
  },
  {
    what: 'a gift for bonuses',
    start: { bonuses: 120 },
    address: '/primary/main/bonuses',
    path: activation,
    sign: 'ORDER-GIFT',
    ask: async (page) => {
      const gift = page.locator('app-bonuses rk-list-item', { hasText: '1 ГБ на 7 днів' });
      if (page.url().endsWith('/bonuses')) await gift.getByRole('button').first().click();
      await button(page.locator('app-bonuses-detail'), 'Обміняти').click();
      return button(drawer(page), 'ОК');
    },
    count: ({ bonuses }) => (120 - (bonuses ?? 0)) / 50,
  },
  {
    what: 'a TV tariff',
    start: {},
    address: '/primary/main/addons/tarnello-tv',
    path: '/subscription/api/subscriptions/activation',
    sign: 'serviceId',
    ask: async (page) => {
      const tariff = page.locator('app-tv-tariff', { has: page.getByRole('heading', { name: 'Start' }) });
      await button(tariff, 'Підключити').click();
      return button(drawer(page), 'ОК').first();
    },
    count: ({ television }) => television.filter(({ state }) => state !== 'DEACTIVATED').length,
  },
];

test.beforeEach(({ page }) => page.clock.resume());

for (const { what, start, address, path, sign, ask, underWay, count } of flows) {
  const isOrder = (request: Request) => request.method() === 'POST' && !!request.postData()?.includes(sign);

  test(`${what}: an order whose answer was lost does not leave again, and its end is told`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber(start);
    await standIn.change({ orderSeconds: 0 });
    await openHome(await standIn.subscriber(number));
    await page.goto(address);
    const sent: Request[] = [];
    await page.route(`**${path}*`, async (route) => {
      if (!isOrder(route.request())) return route.continue();
      sent.push(route.request());
      await route.abort();
    });
    await (await ask(page)).dblclick();
    await expect(drawer(page)).toContainText('Ще не знаємо, чи все вийшло');
    await button(drawer(page), 'ОК').click();
    await expect(page.locator('rk-drawer')).toHaveCount(0);
    if (underWay) {
      await underWay(page);
    } else {
      await (await ask(page)).click();
      await expect(drawer(page)).toContainText('Попереднє замовлення ще виконується');
    }
    expect(sent).toHaveLength(1);

    // it was only late
    await page.request.fetch(sent[0]);
    await expectToHear(page, 'Готово');
    expect(count(await standIn.subscriber(number))).toBe(1);
  });

  test(`${what}: who closes the app in the middle hears at the next start how it has ended`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber(start);
    await standIn.change({ orderSeconds: 0 });
    await openHome(await standIn.subscriber(number));
    await page.goto(address);
    const yes = await ask(page);
    await standIn.trouble({ method: 'POST', path, delay: 1500 });
    const left = page.waitForRequest(isOrder);
    await yes.dblclick();
    await left;
    await page.goto('/primary/main/home');
    await expect.poll(async () => count(await standIn.subscriber(number))).toBe(1);
    await expectToHear(page, 'Готово');
  });
}
