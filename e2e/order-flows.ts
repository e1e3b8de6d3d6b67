/*
 * Lists what can be ordered in the app, each entry with the way through the pages up to the final
 * yes, so that the same journeys can run over all of them. A journey adds a subscriber from start,
 * opens address and calls ask, which returns the yes without giving it. The request is recognised
 * by path and sign, and count reads from the subscriber's state how often the order was carried
 * out. As ask can be called again on a page that an earlier order has left half-way, several
 * entries look at what is open before they tap.
 */
import type { Locator, Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { expect } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';
import { card } from './top-up.ts';

const interaction = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
const qualification =
  '/qualification/api/productOfferingQualificationManagement/v1/productOfferingQualification';
const activation = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';

/** The drawer on top, as the last one may still be sliding out. */
export const drawer = (page: Page) => page.locator('rk-drawer').last();
/**
 * Playwright refuses to tap when a name fits several buttons, so the name is matched whole.
 */
export const button = (place: Locator, name: string) => place.getByRole('button', { name, exact: true });

/** The final yes: a button to tap, or the SMS code to type. */
type Yes = Pick<Locator, 'click' | 'dblclick' | 'waitFor'>;

/** Hryvnias that the operator has taken, in their order. */
export const charges = (subscriber: Subscriber) => subscriber.charges.map(({ amount }) => amount);

/** Something that is ordered once, whatever happens to the answer. */
export interface Flow {
  /**
   * Part of the titles of the tests, so it must differ from entry to entry: Playwright does not
   * accept two tests with one title in a file.
   */
  readonly what: string;
  /**
   * The sums in count start from these values, so the two have to be changed together.
   */
  readonly start: Partial<Subscriber>;
  /** The page on which it is ordered. */
  readonly address: string;
  /** The address of the order, and a text in it that tells it from other requests. */
  readonly path: string;
  /**
   * Looked for as plain text in the body of a POST. Several entries share a path, and merely
   * opening an offer posts GO_TO_DETAIL to the same one, which must not pass for an order.
   */
  readonly sign: string;
  /** Goes from the page to the final yes, which the journey gives itself. */
  readonly ask: (page: Page, standIn: StandIn, number: string) => Promise<Yes>;
  /** For pages that offer nothing again until the end of the order is known: checks that they say so. */
  readonly underWay?: (page: Page) => Promise<void>;
  /**
   * For a final yes that stays on the screen until the end of the order is known: checks that it has gone.
   */
  readonly isOver?: (page: Page) => Promise<void>;
  /** What shows after a yes if the operator goes on working on the order. */
  readonly begun?: string;
  /** Checks that the page shows the order as under way, if it does so in its own way. */
  readonly showBegun?: (page: Page) => Promise<void>;
  /** How many orders the operator has carried out. */
  readonly count: (subscriber: Subscriber) => number;
}

/**
 * Both words for a yes count, while GO_TO_DETAIL and LEAVE_DETAIL do not. A yes that was recorded
 * twice gives 2.
 */
const yeses = ({ offerAnswers }: Subscriber) =>
  offerAnswers.filter(({ result }) => ['AGREE_DETAIL', 'CONFIRMED'].includes(result)).length;

const openOffer = async (page: Page, title: string) => {
  // Within this function the name stands for the card in the inbox and hides the imported one.
  const card = page.locator('app-offers rk-offer-card', { hasText: title });
  // after an earlier question, the page of the offer is open already
  if (page.url().endsWith('/offers')) await card.click();
};

/**
 * Works from the list of plans and from a plan that is already open. Either way it ends with the
 * tap that brings up the question in the drawer.
 */
const openPlan = async (page: Page) => {
  const card = page.locator('app-plans rk-plan-card').filter({ hasText: 'Простір' });
  if (page.url().endsWith('/plans')) await card.click();
  await button(page.locator('app-plan-details'), 'Підключити').click();
};

/** Types the SMS code, which is the final yes of some orders. */
const typeCode = async (field: Locator, standIn: StandIn, number: string): Promise<Yes> => {
  await expect(field).toBeVisible();
  // The code is asked for when the yes is given and not when it is prepared, so it is the one that
  // is valid at that moment.
  const type = async () => field.pressSequentially(await standIn.code(number));
  // There is no button to tap after the code, so typing it sends the order. A double tap has no
  // counterpart here and types the code once, too.
  return { click: type, dblclick: type, waitFor: () => field.waitFor() };
};

export const flows: readonly Flow[] = [
  {
    what: 'an add-on',
    begun: 'Підключаємо послугу',
    start: { mainMoney: 184.5 },
    address: '/primary/main/addons/details?code=NET5GB',
    path: activation,
    sign: 'CHANGE-SERVICE',
    ask: async (page) => {
      await button(page.locator('app-addon-details'), 'Підключити').click();
      return button(drawer(page), 'ОК');
    },
    underWay: (page) => expect(page.locator('app-addon-details')).toContainText('Підключається'),
    // One order costs 60: from 184.5 to 124.5 gives 1, a second charge would give 2, and an
    // untouched balance gives 0.
    count: ({ mainMoney }) => (184.5 - mainMoney) / 60,
  },
  {
    what: 'another plan',
    begun: 'Змінюємо ваш тариф',
    start: { mainMoney: 200 },
    address: '/primary/main/plans',
    path: activation,
    sign: 'TARIFF-PLAN-CHANGE',
    ask: async (page) => {
      await openPlan(page);
      // The first is taken because a name that fits several buttons would make the tap fail.
      return button(drawer(page), 'ОК').first();
    },
    underWay: (page) =>
      expect(page.locator('app-plan-details')).toContainText('Попереднє замовлення ще виконується'),
    showBegun: (page) => expect(page.locator('app-plans')).toContainText('Ваш тариф саме змінюється'),
    // One change costs 50, so 150 left of 200 gives 1.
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
      // The card can take far longer to offer the package than a check usually waits, hence the
      // minute.
      await expect(yes).toBeVisible({ timeout: 60_000 });
      return yes;
    },
    // This card has no text of its own for an order under way. What tells is that the button has
    // gone.
    underWay: (page) =>
      expect(button(page.locator('app-diagnostics-card'), 'Підключити за 200 грн')).toHaveCount(0),
    // One package costs 200, so 400 left of 600 gives 1.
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
      // Either the gift or the way to it shows, depending on how far the page has got. The wait is
      // needed because isVisible answers at once and would say no to both on a page that is still
      // loading.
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
    // The yes is the last button of the second question. Choosing the number alone sends nothing
    // to the friend.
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
      // The list is left after the first time, so a repeated call goes straight to the exchange on
      // the page of the gift.
      if (page.url().endsWith('/bonuses')) await gift.getByRole('button').first().click();
      await button(page.locator('app-bonuses-detail'), 'Обміняти').click();
      return button(drawer(page), 'ОК');
    },
    // One gift costs 50 bonuses, so 70 left of 120 gives 1. Missing bonuses are taken as 0, which
    // gives 2.4 and so never passes for one order.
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
    // The plan is either the offered one or not, so this is 1 or 0, whatever the number of
    // requests.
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
    // A tariff that was switched off stays in the list, so its state decides whether it counts.
    count: ({ television }) => television.filter(({ state }) => state !== 'DEACTIVATED').length,
  },
  {
    what: 'an automatic top-up',
    start: { cards: [card] },
    address: '/primary/main/auto-payment',
    path: '/autopayment/api/v1/autopayment',
    sign: 'FIXED',
    ask: async (page) => {
      // The wizard may be closed, at its first step or, after an earlier try, at its last. Each
      // check below skips what is done already.
      const wizard = page.locator('app-auto-payment-drawer');
      if (!(await wizard.isVisible())) await button(page.locator('body'), 'Додати автопоповнення').click();
      const yes = button(wizard, 'Увімкнути автопоповнення');
      const amount = wizard.getByRole('button', { name: 'Фіксована сума' });
      // Waits until one of the two steps is there, as the next line looks just once and does not
      // wait.
      await expect(yes.or(amount)).toBeVisible();
      if (await yes.isVisible()) return yes;
      await amount.click();
      await wizard.locator('rk-refill-input input').fill('100');
      await button(wizard, 'Далі').click();
      return yes;
    },
    // Counts the rules and not the top-ups that hold them, so a second rule in the same top-up
    // shows as 2.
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
      // After an earlier try the field for the code is still open, and the serial number must not
      // be entered again.
      if (await code.isVisible()) return typeCode(code, standIn, number);
      await page.locator('app-addon-details rk-sticky-wrapper rk-button[rk-primary] button').click();
      // The number is part of the serial number, so each subscriber gets a card of their own, and
      // count can find it at the end of iccid: 631234567 makes 222631234567.
      await step.getByLabel('Серійний номер SIM-карти').pressSequentially(`222${number}`);
      await button(step, 'Далі').click();
      return typeCode(code, standIn, number);
    },
    count: ({ iccid, number }) => (iccid.endsWith(`222${number}`) ? 1 : 0),
  },
  {
    what: 'the gift of a quiz',
    start: { offers: ['QUIZ'] },
    address: '/primary/main/home',
    path: interaction,
    sign: 'AGREE_DETAIL',
    ask: async (page) => {
      const player = page.locator('app-story-window');
      const gift = button(player, 'Забрати подарунок');
      // A quiz that was played through still shows its gift, and the questions are not asked a
      // second time.
      if (await gift.isVisible()) return gift;
      await page.locator('app-stories li button', { hasText: 'Вікторина на приз' }).click();
      // The answers stand in the order of the questions, as each has to be on the screen to be
      // tapped.
      for (const answer of ['1024', '*161#', 'SIM-картка в пам’яті телефона']) {
        await player.getByRole('button', { name: answer }).click();
        // The button has one name between questions and another after the last, so the pattern
        // takes both.
        await player.getByRole('button', { name: /Наступне питання|Перейти до результатів/ }).click();
      }
      return gift;
    },
    isOver: (page) => expect(page.locator('app-story-window')).toHaveCount(0),
    count: yeses,
  },
  {
    what: 'the offer that Nubo brings',
    start: { offers: ['SAVING'], eventsADay: 0 },
    address: '/primary/main/products',
    path: interaction,
    sign: 'AGREE_DETAIL',
    ask: async (page) => {
      const yes = button(page.locator('rk-nubo-details'), 'Хочу');
      // After an earlier yes the offer may still be open, and then there is nothing to call up.
      if (await yes.isVisible()) return yes;
      await page.getByRole('tab', { name: 'Витрати' }).click();
      // the first tap calls the assistant, unless he has come by himself, the second opens the offer
      await expect(async () => {
        // The short limits make a try fail soon, so that toPass can begin anew. The look
        // beforehand keeps a further tap from hitting the button once the offer is open.
        if (!(await yes.isVisible())) await page.locator('rk-side-nubo button').click({ timeout: 1000 });
        await expect(yes).toBeVisible({ timeout: 500 });
      }).toPass();
      return yes;
    },
    // The offer stays on the screen while the end is unknown, so its closing is checked apart from
    // the news.
    isOver: (page) => expect(page.locator('rk-nubo-details')).toHaveCount(0),
    count: yeses,
  },
  {
    what: 'a second SIM card',
    begun: 'Ми вже підключаємо послугу',
    start: {},
    address: '/primary/main/addons/details?code=PRPDDSSERV',
    path: activation,
    sign: 'DDS-SYNC-ACTIVATION',
    ask: async (page, _, number) => {
      const step = page.locator('app-sim-serial-step').first();
      if (!(await step.isVisible())) {
        await page.locator('app-addon-details rk-sticky-wrapper rk-button[rk-primary] button').click();
        // Begins with 223 where the replaced card has 222, so the two serial numbers of one
        // subscriber cannot be mixed up.
        await step.getByLabel('Серійний номер SIM-карти').pressSequentially(`223${number}`);
      }
      // No code follows here: this button sends the order itself, unlike the one of the same name
      // for a new SIM card.
      return button(step, 'Далі');
    },
    underWay: (page) => expect(page.locator('app-addon-details')).toContainText('Підключається'),
    count: ({ secondSim, number }) => (secondSim === `223${number}` ? 1 : 0),
  },
];
