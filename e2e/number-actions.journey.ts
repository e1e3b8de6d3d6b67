import type { Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { hold } from './hold.ts';
import { loseAnswers } from './lose-answers.ts';
import { expect, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';

const customers = '/customer/api/customerManagement/v3/customer';
const linkedNumbers = '/customer/api/customerManagement/v3.1/customer/self';
/**
 * Serves as a path for trouble, as a pattern for lost answers and as part of a key in the counts.
 */
const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';
const contract = '300000000017';
/** Three grey dots, one above the other: a portrait. */
const photo = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAADCAAAAAB3tjpeAAAADElEQVR42mNoYABCAASGAYEjZES7AAAAAElFTkSuQmCC',
  'base64',
);

const details = (page: Page) => page.locator('app-profile');
const question = (page: Page) => page.locator('app-confirmation');
/**
 * Matches only a toaster directly under body, not one nested in some other element.
 */
const toaster = (page: Page) => page.locator('body > rk-toaster');
/**
 * Strings must match the whole name, but Playwright ignores exact for a regular expression, so
 * /Водій/ also finds a button with more text in it.
 */
const press = (page: Page, name: string | RegExp) =>
  details(page).getByRole('button', { name, exact: true }).click();

/** Answers a question with a double tap, which must count as one yes. */
async function confirm(page: Page, name: string): Promise<void> {
  // The call to first picks one button when several questions offer the same name; a strict
  // locator would fail there.
  await question(page).getByRole('button', { name, exact: true }).first().dblclick();
}

/** The success shows when the operator has accepted the order, and goes with one more tap. */
async function acknowledge(page: Page, success: string): Promise<void> {
  // Runs the page's timers for three seconds ahead without a real wait, so that the success can
  // show.
  await page.clock.runFor(3000);
  await expect(question(page)).toContainText(success);
  // The question may still be there with an 'ОК' of its own; the last one belongs to the success.
  await question(page).getByRole('button', { name: 'ОК' }).last().click();
}

test.describe('a number of a personal account', () => {
  // Created anew before each test, so a block, a role or a name does not carry over to the next.
  let driver: Subscriber;

  test.beforeEach(async ({ page, standIn, openHome }) => {
    // Has to exist before the owner, whose account lists its number.
    driver = await standIn.addSubscriber({ schema: 'POP', name: 'Водій', role: 'User', mainMoney: 67.8 });
    const owner = await standIn.addSubscriber({
      plan: 'CONTRACT550',
      role: 'Contract Administrator',
      category: { key: '1080', name: 'Корпоративний' },
      accounts: [{ id: contract, numbers: [driver.number] }],
    });
    await openHome(owner);
    const panel = page.locator('app-navigation-panel');
    await panel.getByRole('button', { name: 'Мої номери' }).click();
    await panel.getByRole('button', { name: 'Особові рахунки' }).click();
    await page.locator('app-billing-numbers').getByText('Водій').click();
    // The details count as open once the activation date shows; a test that tapped earlier could
    // hit a page still loading.
    await expect(details(page)).toContainText('Дата активації');
  });

  const isBlocked = async (standIn: StandIn) =>
    (await standIn.subscriber(driver.number)).barrings.some(({ code }) => code === 'POPFRBLKUSER');

  test('is renamed, once the operator has taken the name', async ({ page, standIn }) => {
    const drawer = page.locator('app-edit-name');
    await press(page, /Водій/);
    await drawer.getByRole('textbox').fill('Нічна зміна');
    // Nothing lifts this trouble before the second try, which must succeed, so the test counts on
    // it to strike once.
    await standIn.trouble({
      method: 'PATCH',
      path: `${customers}/self`,
      profile: 'B2B-CHARACTERISTIC',
      status: 500,
    });
    await drawer.getByRole('button', { name: 'Далі' }).click();
    await expect(toaster(page)).toContainText('Сталася помилка');
    // After the failure the drawer keeps what was typed for another try, while the page behind it
    // still shows the old name.
    await expect(drawer.getByRole('textbox')).toHaveValue('Нічна зміна');
    await expect(details(page)).toContainText('Водій');

    await drawer.getByRole('button', { name: 'Далі' }).click();
    await expect(drawer).toContainText('Нову назву збережено');
    await drawer.getByRole('button', { name: 'ОК' }).click();
    await expect(details(page)).toContainText('Нічна зміна');
    await page.goBack();
    await expect(page.locator('app-billing-numbers')).toContainText('Нічна зміна');
    // The list was fetched once in all, so the new name got into it without a second request.
    expect((await standIn.counts())[`GET ${customers} GET-FILTERED-BILLING-ACCOUNT-TAGS`]).toBe(1);
  });

  test('gets another role', async ({ page, standIn }) => {
    const drawer = page.locator('app-roles');
    await press(page, 'Змінити');
    await drawer.getByText('Адміністратор номера').click();
    await drawer.getByRole('button', { name: 'Підтвердити' }).click();
    await expect(details(page)).toContainText('Адміністратор номера');
    expect((await standIn.subscriber(driver.number)).role).toBe('Number Administrator');
  });

  test('is taken into use, and home shows its money and its latest name', async ({ page }) => {
    const home = page.locator('app-home');
    // The button that opens the drawer bears the current name, so from has to match the name as it
    // is before this call.
    const rename = async (from: RegExp, to: string) => {
      const drawer = page.locator('app-edit-name');
      await press(page, from);
      await drawer.getByRole('textbox').fill(to);
      await drawer.getByRole('button', { name: 'Далі' }).click();
      await drawer.getByRole('button', { name: 'ОК' }).click();
      // Returns only when the details show the new name, so that the next step cannot meet the old
      // one.
      await expect(details(page)).toContainText(to);
    };
    await rename(/Водій/, 'Нічна зміна');
    await press(page, 'Керувати номером');
    await page.clock.runFor(3000);
    // The 67.8 given to the driver in the setup, shown with two decimals.
    await expect(home).toContainText('67.80');
    await expect(home.getByRole('button', { name: /^Нічна зміна/ })).toBeVisible();

    const panel = page.locator('app-navigation-panel');
    await panel.getByRole('button', { name: 'Ще' }).click();
    await panel.getByRole('button', { name: 'Деталі профілю' }).click();
    // Renames the number a second time, now that it is in use. Home already knows the first new
    // name and must not hold on to it.
    await rename(/Нічна зміна/, 'Склад');
    await details(page).getByRole('button', { name: 'Закрити' }).click();
    await expect(home.getByRole('button', { name: /^Склад/ })).toBeVisible();
  });

  // Both runs must end alike. In the lost one the orders are sent but their answers do not reach
  // the page, which has to find out for itself how they ended.
  for (const answer of ['heard', 'lost'] as const) {
    test(`is blocked and taken into use again, with every answer ${answer}`, async ({ page, standIn }) => {
      if (answer === 'lost') await loseAnswers(page, `**${orders}*`, { method: 'POST' });
      await press(page, 'Заблокувати номер');
      await confirm(page, 'ОК');
      await expect.poll(() => isBlocked(standIn)).toBe(true);
      await acknowledge(page, 'Блокуємо номер');
      await expect(details(page).locator('app-bio')).toContainText('Заблокований');

      await press(page, 'Розблокувати номер');
      await confirm(page, 'ОК');
      await expect.poll(() => isBlocked(standIn)).toBe(false);
      await acknowledge(page, 'Розблоковуємо номер');
      await expect(details(page).getByRole('button', { name: 'Заблокувати номер' })).toBeVisible();
      // One order for the block and one for the release. A double tap that counted twice, or an
      // order repeated after a lost answer, would raise the number.
      expect((await standIn.counts())[`POST ${orders} CHANGE-BARRING-SERVICE`]).toBe(2);
    });
  }

  test('has its new button as soon as a block shows whose answer got lost', async ({ page, standIn }) => {
    // The lag of 30 keeps the block from showing at first, so the page must admit its doubt. The
    // skip by 60 further down goes beyond that lag.
    await standIn.change({ bookLags: { 'product-based-data': 30 } });
    await loseAnswers(page, `**${orders}*`, { method: 'POST' });
    await press(page, 'Заблокувати номер');
    await confirm(page, 'ОК');
    // Questions can lie on top of each other; the last one is the newest.
    await expect(question(page).last()).toContainText('Ще не знаємо, чи все вийшло');
    await question(page).last().getByRole('button', { name: 'ОК' }).click();
    await standIn.skip([driver.number], 60);
    // Nobody taps anything here: as its clock moves on, the page has to notice the block by
    // itself.
    await page.clock.runFor(20_000);
    await expect(toaster(page)).toContainText('Готово');
    await expect(details(page).getByRole('button', { name: 'Розблокувати номер' })).toBeVisible();
  });

  // The two failures differ in what the page can know. After a status of 500 the outcome is open,
  // and the text says so; an order that was accepted and then failed is reported as an error.
  for (const failure of ['lost', 'accepted and then failed'] as const) {
    test(`stays as it is when the block is ${failure}`, async ({ page, standIn }) => {
      // Here 'lost' means an answer with status 500, not one kept back by loseAnswers as in the
      // loop above.
      if (failure === 'lost') await standIn.trouble({ method: 'POST', path: orders, status: 500 });
      else await standIn.change({ failingOrders: ['POPFRBLKUSER'] });
      await press(page, 'Заблокувати номер');
      await confirm(page, 'ОК');
      // a broken server may have done it all the same
      const text = failure === 'lost' ? 'Ще не знаємо, чи все вийшло' : 'Сталася помилка';
      await expect(question(page).last()).toContainText(text);
      await question(page).last().getByRole('button', { name: 'ОК' }).click();
      // Closing the last question must take the one beneath with it, so that the details can be
      // used again.
      await expect(question(page)).toHaveCount(0);
      // The offer to block is still there, which shows that the page has not taken the number for
      // blocked.
      await expect(details(page).getByRole('button', { name: 'Заблокувати номер' })).toBeVisible();
      await expect(details(page).locator('app-bio')).not.toContainText('Заблокований');
    });
  }
});

test.describe('a linked number', () => {
  let own: Subscriber;
  let mum: Subscriber;
  const home = (page: Page) => page.locator('app-home');
  const panel = (page: Page) => page.locator('app-navigation-panel');
  const entry = (page: Page) => panel(page).getByRole('button', { name: /^Мама/ });

  test.beforeEach(async ({ page, standIn, openHome }) => {
    // Mum comes first because the link needs her number. The two balances differ, so the money on
    // home tells whose number is in use.
    mum = await standIn.addSubscriber({ mainMoney: 42.1 });
    const link = { number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' } as const;
    own = await standIn.addSubscriber({ mainMoney: 184.5, linked: [link] });
    await openHome(own);
    // Waits for the own balance, so the tests begin from a home that has loaded.
    await expect(home(page)).toContainText('184.50');
    await panel(page).getByRole('button', { name: 'Мої номери' }).click();
    // The entry for Mum has to be held, since a plain tap would switch to her number. The last of
    // these buttons is taken as hers.
    const edit = panel(page).getByRole('button', { name: 'Деталі номера' }).last();
    await hold(entry(page), edit);
    await edit.click();
    await expect(details(page)).toContainText('Мама');
  });

  for (const answer of ['heard', 'lost'] as const) {
    test(`leaves the account with one yes, the answer is ${answer}`, async ({ page, standIn }) => {
      // The removal reaches the operator, but the page does not hear of it and still has to come
      // to the same end.
      if (answer === 'lost') await loseAnswers(page, `**${linkedNumbers}*`, { method: 'PATCH' });
      await press(page, 'Видалити номер');
      await confirm(page, 'Підтвердити');
      await expect.poll(async () => (await standIn.subscriber(own.number)).linked).toEqual([]);
      await acknowledge(page, 'видалено з вашого застосунку');
      await expect(home(page)).toContainText('184.50');
      await panel(page).getByRole('button', { name: 'Мої номери' }).click();
      await expect(panel(page).getByRole('button', { name: /^Мій номер/ })).toBeVisible();
      // Checked after the own entry is visible; in a list not yet drawn the absence would prove
      // nothing.
      await expect(entry(page)).toHaveCount(0);
      // A single removal, in spite of the double tap and the lost answer.
      expect((await standIn.counts())[`PATCH ${linkedNumbers} RELATED-PARTY`]).toBe(1);
    });
  }

  test('leaves once, also when the drawer is closed before the answer comes', async ({ page, standIn }) => {
    // Starts as an empty function for the compiler's sake. The promise below runs its callback at
    // once, so from then on a call to answer lets the held request go.
    let answer = () => {};
    const answered = new Promise<void>((resolve) => (answer = resolve));
    await page.route(`**${linkedNumbers}*`, async (route) => {
      // Only the removal is held back; other methods pass at once. The call to fallback leaves the
      // request to any other handlers before it goes to the network.
      if (route.request().method() === 'PATCH') await answered;
      await route.fallback();
    });
    await press(page, 'Видалити номер');
    await confirm(page, 'Підтвердити');
    await page.keyboard.press('Escape');
    await expect(question(page)).toHaveCount(0);
    // With the drawer gone, the progress bar on the details is what tells that the removal is
    // still under way.
    await expect(details(page).getByRole('progressbar')).toBeVisible();
    // Released only now, so the answer is sure to come after the drawer was closed.
    answer();
    await expect.poll(async () => (await standIn.subscriber(own.number)).linked).toEqual([]);
    await expect(home(page)).toContainText('184.50');
  });

  test('keeps what is done on its page to itself, when the way back leads there', async ({
    page,
    standIn,
  }) => {
    await details(page).getByRole('button', { name: 'Закрити' }).click();
    await expect(home(page)).toContainText('184.50');
    await expect(details(page)).toHaveCount(0);
    // The way back opens Mum's details again while home stands on the own number, so an action
    // here could end up with the wrong one of the two.
    await page.goBack();
    await expect(details(page)).toContainText('Дата активації');
    await details(page).locator('app-avatar').getByRole('button').click();
    // Listens before the tap, since the file chooser may open at once.
    const choice = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: 'Вибрати фото з галереї' }).click();
    await (await choice).setFiles({ name: 'mum.png', mimeType: 'image/png', buffer: photo });
    const pictures = async () => Object.keys((await standIn.subscriber(own.number)).pictures);
    // The path names the own number first and then Mum's: the picture is hers, but kept under the
    // account that is signed in.
    await expect.poll(pictures).toEqual([`subscribers/380${own.number}/380${mum.number}/avatar`]);
    const picture = details(page).locator('rk-avatar img');
    await expect(picture).toBeVisible();
    const { width, height } = (await picture.boundingBox())!;
    // The portrait is one dot wide and three high, so left to itself it would stand three times as
    // high as wide. Equal sides show that the page fits it into a square.
    expect(height).toBe(width);
  });

  test('stays in the account when the operator could not remove it', async ({ page, standIn }) => {
    // The server answers with an error and the link stays. The page cannot be sure of that, so it
    // speaks of doubt and not of failure.
    await standIn.trouble({ method: 'PATCH', path: linkedNumbers, status: 500 });
    await press(page, 'Видалити номер');
    await confirm(page, 'Підтвердити');
    await expect(question(page).last()).toContainText('Ще не знаємо, чи все вийшло');
    await question(page).last().getByRole('button', { name: 'ОК' }).click();
    await expect(question(page)).toHaveCount(0);
    await expect(details(page)).toContainText('Мама');
    await page.goBack();
    await panel(page).getByRole('button', { name: 'Мої номери' }).click();
    // The list on the panel must agree with the details: the number that could not be removed is
    // still in it.
    await expect(entry(page)).toBeVisible();
  });

  test('is taken into use, and home shows its money', async ({ page }) => {
    await press(page, 'Керувати номером');
    await page.clock.runFor(3000);
    // Mum's balance has to take the place of the own one, not stand beside it.
    await expect(home(page)).toContainText('42.10');
    await expect(home(page)).not.toContainText('184.50');
  });

  test('gets company from its own page, and the new number is looked at at once', async ({
    page,
    standIn,
  }) => {
    // Known to the operator but not linked to the own number, so the flow has to add him.
    const dad = await standIn.addSubscriber({ mainMoney: 77.3 });
    const flow = page.locator('app-add-account-drawer');
    // Looks inside the drawer only, as the details behind it have buttons too.
    const next = (name: string) => flow.getByRole('button', { name }).click();
    await press(page, 'Додати номер');
    await flow.getByLabel('Введіть номер телефону').fill(dad.number);
    await next('Далі');
    await expect(flow.getByLabel('Введіть код')).toBeVisible();
    // The code is the one sent to the new number, not to the number that is signed in.
    await flow.getByLabel('Введіть код').pressSequentially(await standIn.code(dad.number));
    await flow.getByLabel('Ім’я', { exact: true }).fill('Тато');
    await next('Далі');
    await next('Пропустити');
    await next('Так, перейти на цей номер');
    await expect(flow).toHaveCount(0);
    await expect(home(page)).toContainText('77.30');
  });
});
