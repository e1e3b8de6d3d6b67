/*
 * Goes through orders, forms and pages as somebody does who hears the screen instead of seeing it.
 * Buttons are mainly pressed by focus and Enter, and after a step the test asks where the focus
 * has gone: to a dialog, a heading or the button it all began with. Texts that are read out
 * without taking the focus are looked for in the live regions of the drawer. A step that looks
 * right but leaves the focus elsewhere fails here.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './signed-in.ts';
import { answerProvider, card } from './top-up.ts';

/** Presses a button by keys alone. What is new on the screen can be reached only after a moment. */
async function press(page: Page, name: string | RegExp): Promise<void> {
  // The last one, as a page below or a closing drawer may have a button of the same name. For a
  // pattern, exact has no effect.
  const button = page.getByRole('button', { name, exact: true }).last();
  // Focusing is tried again until it holds, but Enter stays outside the loop: it goes to whatever
  // has the focus, and pressed twice it could order twice.
  await expect(async () => {
    await button.focus();
    await expect(button).toBeFocused({ timeout: 500 });
  }).toPass();
  await page.keyboard.press('Enter');
}

/**
 * The name must match in full: otherwise 'Готово' would also be found in 'Майже готово', and the
 * end of an order could not be told from its question.
 */
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true });
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
/** A text that appears in the open drawer, and is read out by itself. */
const news = (page: Page, text: string) =>
  page.locator('rk-drawer [aria-live]:not([inert])').filter({ hasText: text });

// The clock of the page runs by itself in these tests, as none of them moves it on by hand.
test.beforeEach(({ page }) => page.clock.resume());

test('an order is followed by ear, from the question to its end and back to where it began', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ bonuses: 120 }));
  await page.goto('/primary/main/bonuses');
  await press(page, '1 ГБ на 7 днів');
  await press(page, 'Обміняти');
  await expect(dialog(page, 'Майже готово')).toBeFocused();
  await press(page, 'Скасувати');
  // After a cancel the focus is back on the button that opened the question, so the listener can
  // go on from the same place.
  await expect(page.getByRole('button', { name: 'Обміняти' })).toBeFocused();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await press(page, 'Обміняти');
  await expect(dialog(page, 'Майже готово')).toBeFocused();
  await press(page, 'ОК');
  // The dialog takes the focus under each new name, while the news in between is read out without
  // moving it.
  await expect(dialog(page, 'Завантажуємо')).toBeFocused();
  await expect(news(page, 'Бонуси списано')).toBeVisible();
  await expect(dialog(page, 'Готово')).toBeFocused();
  await press(page, 'ОК');
  // This time the order went through, and the focus goes to the heading of the page instead of the
  // button.
  await expect(heading(page, 'Tarnello Бонус')).toBeFocused();
});

test('a form that goes on step by step is read on at each new one', async ({ page, standIn, openHome }) => {
  // Changed before the home page opens, so that the app starts with it. The value is a text, not a
  // boolean.
  await standIn.change({ settings: { autopaymentAppPayGpayTurnOn: 'false' } });
  await openHome(await standIn.addSubscriber({ cards: [card] }));
  await page.goto('/primary/main/auto-payment');
  await press(page, 'Додати автопоповнення');
  await press(page, /Фіксована сума/);
  await expect(heading(page, 'Фіксована сума')).toBeFocused();
  await page.getByRole('textbox', { name: 'Введіть суму, грн' }).pressSequentially('200');
  await press(page, 'Далі');
  await expect(heading(page, 'Коли поповнювати?')).toBeFocused();
  await press(page, 'Увімкнути автопоповнення');
  await expect(heading(page, 'Заявку прийнято')).toBeFocused();
  await press(page, 'Оновити');
  // The last step closes the form, and the focus returns to the button that opened it.
  await expect(page.getByRole('button', { name: 'Додати автопоповнення' })).toBeFocused();
});

test('a top-up is followed by ear, past the bank and back to where it began', async ({
  page,
  subscriber,
  openHome,
}) => {
  await openHome(subscriber);
  await expect(page.locator('app-quick-access').first()).toBeVisible();
  await press(page, 'Поповнити');
  await page.getByRole('textbox', { name: 'Введіть суму, грн' }).fill('100');
  await press(page, 'Далі');
  // Only visible, not focused: what matters next is the bank's page inside, which answerProvider
  // deals with.
  await expect(dialog(page, 'Сторінка банку')).toBeVisible();
  await answerProvider(page, 'yes');
  await press(page, 'Закрити');
  await expect(heading(page, 'Рахунок поповнено на 100 грн')).toBeFocused();
  await press(page, 'На головну');
  await expect(page.getByRole('button', { name: 'Поповнити', exact: true })).toBeFocused();
});

test('an order that leads on is followed by ear to the page that has come', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ mainMoney: 500 }));
  await page.goto('/primary/main/plans/SPACE250');
  await press(page, 'Підключити');
  await press(page, 'ОК');
  await expect(news(page, 'Заявку прийнято')).toBeVisible();
  await press(page, 'ОК');
  // The order leads to another page, so there is no button to return to; reading starts from the
  // heading of the new page.
  await expect(heading(page, 'Мої сервіси')).toBeFocused();
});

test('who has chosen a friend hears whom, and can choose again', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ offers: ['FRIENDGIFT'], mainMoney: 500 }));
  await page.goto('/primary/main/offers');
  await press(page, /3 ГБ для друга/);
  await press(page, 'Обрати друга');
  await page.getByRole('textbox').fill('0631234567');
  await press(page, 'Обрати');
  // The number typed as 0631234567 is read back in groups. The dialog keeps its name throughout,
  // so only this live text tells that a choice was made.
  await expect(news(page, 'Подарунок отримає 063 123 45 67')).toBeVisible();
  await expect(dialog(page, 'Оберіть номер')).toBeFocused();
  await press(page, 'Обрати інший номер');
  await expect(dialog(page, 'Оберіть номер')).toBeFocused();
});

test('who tries to load something again stays there, and hears that it has failed once more', async ({
  page,
  standIn,
  openHome,
}) => {
  const path = '/qualification/api/promotionQualificationManagement/v1/promotionQualification';
  await openHome(await standIn.addSubscriber());
  // Answers each request with an error, so both the first load and the one after the tap fail. The
  // star at the end lets a query follow the path.
  await page.route(`**${path}*`, (route) => route.fulfill({ status: 500, json: {} }));
  await page.goto('/primary/main/offers');
  await press(page, 'Оновити');
  await expect(page.locator('app-offers').getByRole('alert')).toHaveText('Не вдалося завантажити дані');
  // The listener stays on the same page, at its heading, while the alert tells of the second
  // failure.
  await expect(heading(page, 'Для вас')).toBeFocused();
});

test('a page that leads on by itself is read from the heading of the next one', async ({
  page,
  standIn,
  openHome,
}) => {
  // The number has to exist first, because the owner's account lists it.
  const { number } = await standIn.addSubscriber({ schema: 'POP' });
  const owner = await standIn.addSubscriber({
    plan: 'CONTRACT550',
    role: 'Contract Administrator',
    category: { key: '1080', name: 'Корпоративний' },
    accounts: [{ id: '300000000017', numbers: [number] }],
  });
  await openHome(owner);
  const panel = page.locator('app-navigation-panel');
  // Plain clicks will do here, since the test is about where the focus lands at the end.
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await panel.getByRole('button', { name: 'Особові рахунки' }).click();
  // The owner has a single account, so its list leads straight on to it. The id 300000000017 is
  // shown in groups of four.
  await expect(heading(page, '3000 0000 0017')).toBeFocused();
});
