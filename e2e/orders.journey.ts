import type { Locator, Page, Request } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { expectToHear } from './hear.ts';
import { expect, keepFiles, signIn, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';
import { card } from './top-up.ts';

const interaction = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
const qualification =
  '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification';
const activation = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';

/** The one on top: another may still be on its way out. */
const drawer = (page: Page) => page.locator('rk-drawer').last();
const button = (place: Locator, name: string) => place.getByRole('button', { name, exact: true });

const LOST = 'Ще не знаємо, чи все вийшло';
const EARLIER = 'Попереднє замовлення ще виконується';
const UNSENT = 'Замовлення не надіслано, гроші не списано';

/** The drawer that says so; what was put together for the order may stay open behind it. */
async function close(page: Page, text: string): Promise<void> {
  const news = page.locator('rk-drawer', { hasText: text });
  await news.getByRole('button', { name: /^(ОК|Зрозуміло)$/ }).click();
  await expect(news).toHaveCount(0);
}

/** Some are given by typing a code. */
type Yes = Pick<Locator, 'click' | 'dblclick' | 'waitFor'>;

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
  readonly ask: (page: Page, standIn: StandIn, number: string) => Promise<Yes>;
  /** Shows that it is under way, where nothing is offered again until its end is known. */
  readonly underWay?: (page: Page) => Promise<void>;
  /** What is said without a connection, where it is not the usual. */
  readonly unsent?: string;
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

const openPlan = async (page: Page) => {
  const card = page.locator('app-plans rk-plan-card').filter({ hasText: 'Простір' });
  if (page.url().endsWith('/plans')) await card.click();
  await button(page.locator('app-plan-details'), 'Підключити').click();
};

/** The code of the SMS is the last word. */
const typeCode = async (field: Locator, standIn: StandIn, number: string): Promise<Yes> => {
  await expect(field).toBeVisible();
  const type = async () => field.pressSequentially(await standIn.code(number));
  return { click: type, dblclick: type, waitFor: () => field.waitFor() };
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
      await openPlan(page);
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
    what: 'a plan that is offered to one number',
    start: { offeredPlan: 'SPACE250' },
    address: '/primary/main/plans',
    path: interaction,
    sign: 'AGREE_DETAIL',
    ask: async (page) => {
      await openPlan(page);
      return button(drawer(page), 'Погоджуюся');
    },
    underWay: (page) =>
      expect(page.locator('app-plan-details')).toContainText('Попереднє замовлення ще виконується'),
    count: ({ plan }) => (plan === 'SPACE250' ? 1 : 0),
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
  {
    what: 'an automatic top-up',
    start: { cards: [card] },
    address: '/primary/main/auto-payment',
    path: '/autopayment/api/v1/autopayment',
    sign: 'FIXED',
    ask: async (page) => {
      const wizard = page.locator('app-auto-payment-drawer');
      if (!(await wizard.isVisible())) await button(page.locator('body'), 'Додати автопоповнення').click();
      const yes = button(wizard, 'Увімкнути автопоповнення');
      const amount = wizard.getByRole('button', { name: 'Фіксована сума' });
      await expect(yes.or(amount)).toBeVisible();
      if (await yes.isVisible()) return yes;
      await amount.click();
      await wizard.locator('rk-refill-input input').fill('100');
      await button(wizard, 'Далі').click();
      return yes;
    },
    unsent: 'Сталася помилка',
    count: ({ autoPayments }) => autoPayments.flatMap(({ rules }) => rules).length,
  },
  {
    what: 'a new SIM card',
    start: { iccid: '8938001111111111111' },
    address: '/primary/main/addons/details?code=PRPWCHGSIM',
    path: '/order/tmf-api/productOrderingManagement/v4/productOrder/autoSubmit',
    sign: 'REPLACE-SIM-CARD',
    ask: async (page, standIn, number) => {
      const step = page.locator('app-sim-serial-step').first();
      const code = step.getByLabel('Введіть код');
      if (await code.isVisible()) return typeCode(code, standIn, number);
      await page.locator('app-addon-details rk-sticky-wrapper rk-button[rk-primary] button').click();
      await step.getByLabel('Серійний номер SIM-карти').pressSequentially(`222${number}`);
      await button(step, 'Далі').click();
      return typeCode(code, standIn, number);
    },
    count: ({ iccid, number }) => (iccid.endsWith(`222${number}`) ? 1 : 0),
  },
];

test.beforeEach(({ page }) => page.clock.resume());

for (const { what, start, address, path, sign, ask, underWay, count, unsent = UNSENT } of flows) {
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
    await (await ask(page, standIn, number)).dblclick();
    await close(page, LOST);
    if (underWay) {
      await underWay(page);
    } else {
      await (await ask(page, standIn, number)).click();
      await expect(drawer(page)).toContainText(EARLIER);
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
    const yes = await ask(page, standIn, number);
    let arrive = () => {};
    const arrived = new Promise<void>((resolve) => (arrive = resolve));
    await page.route(`**${path}*`, async (route) => {
      if (!isOrder(route.request())) return route.continue();
      // the operator has it, and the app never hears of that
      await route.fetch();
      arrive();
    });
    await yes.dblclick();
    await arrived;
    await page.goto('/primary/main/home');
    await expect.poll(async () => count(await standIn.subscriber(number))).toBe(1);
    await expectToHear(page, 'Готово');
  });

  test(`${what}: without a connection nothing leaves, and it can be ordered as soon as there is one`, async ({
    page,
    context,
    standIn,
    openHome,
  }) => {
    const { number } = await standIn.addSubscriber(start);
    await standIn.change({ orderSeconds: 0 });
    await openHome(await standIn.subscriber(number));
    await page.goto(address);
    const yes = await ask(page, standIn, number);
    await yes.waitFor();
    await keepFiles(context);
    await context.setOffline(true);
    await yes.dblclick();
    await expect(page.locator('rk-drawer, rk-toaster').filter({ hasText: unsent })).toBeVisible();
    if (await page.locator('rk-drawer').filter({ hasText: unsent }).isVisible()) await close(page, unsent);
    expect(count(await standIn.subscriber(number))).toBe(0);
    await context.setOffline(false);
    await (await ask(page, standIn, number)).dblclick();
    await expect.poll(async () => count(await standIn.subscriber(number))).toBe(1);
  });
}

test('what is open stays so for its number alone, also after a sign-out, which takes the amounts', async ({
  page,
  standIn,
  openHome,
}) => {
  const [{ what, path, address, ask }] = flows;
  expect(what).toBe('an add-on');
  const other = await standIn.addSubscriber({ mainMoney: 184.5 });
  const linked = [{ number: other.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
  const me = await standIn.addSubscriber({ mainMoney: 184.5, linked });
  await openHome(me);
  await page.goto(address);
  await standIn.trouble({ method: 'POST', path, status: 504 });
  await (await ask(page, standIn, me.number)).click();
  await close(page, LOST);
  const details = page.locator('app-addon-details');
  await expect(details).toContainText('Підключається');

  // mum may order it
  const look = async (number: string) => {
    await page.evaluate((id) => localStorage.setItem('session', JSON.stringify(id)), number);
    await page.goto(address);
  };
  await look(other.number);
  await expect(button(details, 'Підключити')).toBeEnabled();
  await look(me.number);
  await expect(details).toContainText('Підключається');

  await page.goto('/primary/main/home');
  await page.getByRole('button', { name: 'Ще' }).click();
  await page.getByRole('button', { name: 'Вийти' }).click();
  await page.locator('#submit-button').click();
  await expect(page.locator('app-home')).toHaveCount(0);
  const left = await page.evaluate(() => JSON.stringify(localStorage));
  expect(left).toContain('NET5GB');
  expect(left).not.toContain('+5 ГБ');

  await signIn(page, standIn, me);
  await page.goto(address);
  await (await ask(page, standIn, me.number)).click();
  await close(page, EARLIER);
  expect((await standIn.subscriber(me.number)).mainMoney).toBe(184.5);
});
