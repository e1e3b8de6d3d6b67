import type { Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { flow, submitContract, waitForAccount } from './migration.ts';
import { expectToHear, passTime } from './pass-time.ts';
import { button, orderNumber, pay, reopen, submit } from './sale.ts';
import { expect, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';
import { answerProvider, closePage, drawer, order, orderFor, press, provider } from './top-up.ts';

test.beforeEach(async ({ standIn }) => {
  // otherwise the app offers an automatic top-up after each payment
  await standIn.change({ settings: { AutopaymentSHOWAndroid: 'false' } });
});

/** Closes the bank's first page without an answer. */
async function closeUnanswered(page: Page): Promise<void> {
  // Seeing the button proves that the page has loaded and is still the first one. The app may then
  // say plainly that the payment was not confirmed, instead of warning that money may be on its
  // way.
  await expect(provider(page).locator('#yes')).toBeVisible();
  await closePage(page);
  await expect(drawer(page)).toContainText('Оплату не підтверджено');
}

/** Another app is in front for a moment. */
async function lookElsewhere(page: Page): Promise<void> {
  await page.evaluate(() => {
    for (const state of ['hidden', 'visible']) {
      // The property is defined once for each state, and without `configurable` the second
      // definition would throw. The loop ends on 'visible', so the app is in front again
      // afterwards.
      Object.defineProperty(document, 'visibilityState', { configurable: true, get: () => state });
      document.dispatchEvent(new Event('visibilitychange'));
    }
  });
}

interface Given {
  readonly page: Page;
  readonly standIn: StandIn;
  readonly openHome: (subscriber: Subscriber) => Promise<void>;
}

/**
 * How to pay, how to pay again while the end of the first payment is not known, and what shows at its end.
 */
interface Payee {
  readonly pay: () => Promise<void>;
  /**
   * Ends at the tap that should bring up the question. Where a screen warns about the first
   * payment, the warning is checked here too, before that tap.
   */
  readonly payAgain: () => Promise<void>;
  readonly seeEnd: () => Promise<void>;
}

const toFriend = async ({ page, standIn, openHome }: Given): Promise<Payee> => {
  const { number } = await standIn.addSubscriber();
  await openHome(await standIn.addSubscriber());
  // The same number and sum serve for both attempts, so the second is a true repetition of the
  // first.
  const payFriend = () => orderFor(page, number, '100');
  return {
    pay: payFriend,
    payAgain: payFriend,
    seeEnd: () => expectToHear(page, 'Готово: поповнення на 100'),
  };
};

const intoAccount = async ({ page, standIn, openHome }: Given): Promise<Payee> => {
  const me = await standIn.addSubscriber();
  await openHome(me);
  await submitContract(page, standIn, me);
  await waitForAccount(page);
  // the operator sees the money later
  await standIn.change({ orderQuestions: 1000 });
  const payAccount = async () => {
    await button(page, 'Поповнити').click();
    await press(page, 'Далі').click();
  };
  // `isVisible` answers at once instead of waiting, so the waiting is left to `passTime`.
  const seeEnd = () => passTime(page, () => flow(page).getByText('Вітаємо з контрактом!').isVisible());
  return {
    pay: payAccount,
    payAgain: async () => {
      await expect(flow(page)).toContainText('Гроші, можливо, вже в дорозі');
      await payAccount();
    },
    seeEnd,
  };
};

/**
 * Leaves out `openHome`: the number is only being ordered, so no subscriber is signed in.
 */
const forNumber = async ({ page, standIn }: Given): Promise<Payee> => {
  await orderNumber(page, 'Легко');
  const open = () => button(page, 'Поповнити').click();
  return {
    pay: async () => {
      await open();
      await press(page, 'Далі').click();
    },
    payAgain: async () => {
      await expect(page.locator('app-completion')).toContainText('Ми не знаємо, чи номер уже оплачено');
      await open();
    },
    // The end is the order itself. Its count is undefined until the first request, which `!!`
    // turns into false.
    seeEnd: () => passTime(page, async () => !!(await standIn.counts())[submit]),
  };
};

// The word is what the provider reports although the payer has said yes: 'init' while it still
// waits for an answer, 404 if it does not know the payment. Neither may be taken as proof that no
// money has left.
for (const [what, begin, word] of [
  ['for a friend, and the provider still waits for an answer', toFriend, 'init'],
  ['into a contract’s account, and the provider does not know the payment', intoAccount, 404],
  ['for a new number, and the provider still waits for an answer', forNumber, 'init'],
  ['for a new number, and the provider does not know the payment', forNumber, 404],
] as const) {
  test(`money has left ${what}: none follows without a question`, async ({ page, standIn, openHome }) => {
    const payee = await begin({ page, standIn, openHome });
    await standIn.change({ paymentWords: [[word]] });
    await payee.pay();
    await answerProvider(page, 'yes');
    await closePage(page);
    await expect(drawer(page)).toContainText('Гроші, можливо, вже в дорозі');
    await press(page, 'ОК').click();
    // The doubt has to outlast two minutes; the question must still come after that.
    await page.clock.fastForward('02:00');
    await payee.payAgain();
    await expect(page.locator('app-confirmation')).toContainText(/Сплатити ще раз\?|Гроші не списано\?/);
    await button(page, 'Скасувати').click();
    await expect(page.locator('app-confirmation')).toBeHidden();
    // Only now may the provider confirm the first payment. The question was declined before, so
    // the end that follows can come from that payment alone.
    await standIn.change({ paymentWords: [] });
    await payee.seeEnd();
    expect(await standIn.payments()).toHaveLength(1);
  });
}

test('the balance shows money for which the provider still waits', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 50 }));
  await expect(page.locator('app-home')).toContainText('50.00');
  await standIn.change({ paymentWords: [['init']] });
  await order(page, '100');
  await answerProvider(page, 'yes');
  await closePage(page);
  // 50 and the 100 under way make 150.00, although the provider has not confirmed the payment.
  await expect(drawer(page)).toContainText('Зараз на рахунку 150.00 грн');
});

test('the card of a payment that was not answered hears of a yes in the bank’s own app, however late', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber());
  await order(page, '100');
  await closeUnanswered(page);
  await page.clock.fastForward('03:00');
  await standIn.answerPayment('yes');
  await passTime(page, () => drawer(page).getByText('Рахунок поповнено на 100 грн').isVisible());
  // The card is still open and tells the news itself, so a toast would repeat it.
  await expect(page.locator('rk-toaster')).toHaveCount(0);
});

test('whoever may have answered the bank gets back to its page by a tap, and not before', async ({
  page,
  standIn,
  openHome,
}) => {
  const friend = await standIn.addSubscriber();
  await openHome(await standIn.addSubscriber());
  await standIn.change({ paymentWords: [['init']] });
  await orderFor(page, friend.number, '100');
  await answerProvider(page, 'later');
  await closePage(page);
  await expect(drawer(page)).toContainText('Якщо ні, поверніться до банку');
  await press(page, 'ОК').click();
  // Ordering the same again leads to a way back to the bank rather than straight to a second
  // payment.
  await orderFor(page, friend.number, '100');
  await expect(press(page, 'Повернутися до банку')).toBeVisible();
  await page.clock.fastForward('02:00');
  await expect(drawer(page)).toContainText('можна сплатити ще раз');
  // Time alone changes the advice but must not open the bank's page; that takes the tap below.
  await expect(page.locator('app-payment')).toBeHidden();
  await press(page, 'Повернутися до банку').click();
  await standIn.change({ paymentWords: [] });
  await answerProvider(page, 'yes');
  await closePage(page);
  await expect(drawer(page)).toContainText('Рахунок поповнено на 100 грн');
  // Going back continued the payment already begun, so there is still one.
  expect(await standIn.payments()).toHaveLength(1);
});

test('who has looked into his bank’s own app may have paid, although the page of the bank is still the first one', async ({
  page,
  standIn,
  openHome,
}) => {
  const friend = await standIn.addSubscriber();
  await openHome(await standIn.addSubscriber());
  await standIn.change({ paymentWords: [['init']] });
  await orderFor(page, friend.number, '100');
  await expect(provider(page).locator('#yes')).toBeVisible();
  // Without this step the app would call the payment unconfirmed, as in `closeUnanswered`: the
  // page looks the same in both cases.
  await lookElsewhere(page);
  await standIn.answerPayment('yes');
  await closePage(page);
  await expect(drawer(page)).toContainText('не платіть ще раз');
});

test('of two payments that were left at the bank one is confirmed minutes later: its money is told of, and shows', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 50 }));
  // Different sums show which payment was confirmed, both in the message and in the balance.
  for (const sum of ['100', '20']) {
    await order(page, sum);
    await closeUnanswered(page);
    await press(page, 'ОК').click();
  }
  await page.clock.fastForward('05:00');
  await standIn.answerPayment('yes');
  await expectToHear(page, 'Готово: поповнення на 100 грн');
  // 50 and 100 make 150.00; the 20 that was left unanswered must not be counted.
  await expect(page.locator('app-home')).toContainText('150.00');
});

test('of two payments for a new number the first is confirmed minutes later: the number is ordered without a tap', async ({
  page,
  standIn,
}) => {
  await orderNumber(page, 'Легко');
  for (let count = 0; count < 2; count++) {
    await button(page, 'Поповнити').click();
    await press(page, 'Далі').click();
    await closeUnanswered(page);
    await press(page, 'ОК').click();
  }
  await page.clock.fastForward('05:00');
  await standIn.answerPayment('yes');
  // The index 1 means the second payment; the call above leaves it out and answers the first.
  await standIn.answerPayment('no', 1);
  await passTime(page, async () => !!(await standIn.counts())[submit]);
  // The order may already have moved on to the greeting, so either screen will do.
  await expect(page.locator('app-completion').or(page.locator('app-greeting'))).toContainText(
    /Вмикаємо|Вітаємо/,
  );
  // One charge of 150 and one order, although two payments were begun.
  expect([await standIn.charged(), (await standIn.counts())[submit]]).toEqual([[150], 1]);
});

test('a new number is ordered once the provider names the transaction of its money', async ({
  page,
  standIn,
}) => {
  // 'success' alone is not enough to order the number: the app goes on waiting, even after it is
  // reopened, until the words are emptied below.
  await standIn.change({ paymentWords: [['success']] });
  await orderNumber(page, 'Легко');
  await pay(page);
  await expect(page.locator('app-completion')).toContainText('Платіж іще обробляється');
  await reopen(page);
  await expect(page.locator('app-completion')).toContainText('Платіж іще обробляється');
  await standIn.change({ paymentWords: [] });
  await passTime(page, async () => !!(await standIn.counts())[submit]);
  expect(await standIn.payments()).toHaveLength(1);
});
