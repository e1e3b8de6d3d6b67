/*
 * Opens the home page in a browser and checks which story cards it shows, when they come or go,
 * and what a quiz reports back. Tests prepare subscribers and cause delays or failures through
 * `standIn`, then act on the page by its visible captions. The outcome is read from the page and,
 * for quizzes, also from the `offerAnswers` kept for the subscriber. Trouble applies to the next
 * call of an operation, so it has to be set before the step that sends the request.
 */
import type { Page } from '@playwright/test';
import { providePhone } from './phone.ts';
import { expect, keepFiles, test } from './signed-in.ts';

/**
 * Spread into a trouble, so that it hits the request for the list and leaves the rest of the page
 * alone.
 */
const list = { method: 'GET', path: '/entity/api/functions/MYTL-STORIES' };

const cards = (page: Page) => page.locator('app-stories li button');
const card = (page: Page, title: string) => cards(page).filter({ hasText: title });
const player = (page: Page) => page.locator('app-story-window');
const quizCard = 'Вікторина на приз';

test('a quiz with a gift needs the gift; without stories the dashboard is whole', async ({
  page,
  standIn,
  subscriber,
  openHome,
}) => {
  await openHome(subscriber);
  await expect(cards(page).first()).toContainText('Роумінг без сюрпризів');
  // a quiz for a gift only shows while its gift is offered
  await expect(card(page, quizCard)).toHaveCount(0);

  const other = await standIn.addSubscriber();
  // Set before the page opens, as the list is asked for on the way. With two failures, a single
  // retry by the app fails too.
  await standIn.trouble({ ...list, status: 500, times: 2 });
  await openHome(other);
  // Comes first on purpose: a count of 0 would also hold on a page that has not been drawn yet.
  await expect(page.locator('app-quick-access').first()).toBeVisible();
  await expect(page.locator('app-stories')).toHaveCount(0);
});

test('a cover that a tunnel has kept back comes after it', async ({
  page,
  context,
  subscriber,
  openHome,
}) => {
  let isInTunnel = true;
  // The handler reads the variable at each request, so setting it to false later lets pictures
  // through without a new route.
  await page.route('**/pictures/**', (route) => (isInTunnel ? route.abort() : route.continue()));
  await openHome(subscriber);
  const cover = cards(page).first().locator('img');
  await expect(cards(page).first().locator('rk-icon')).toBeVisible();
  await expect(cover).toBeHidden();
  await keepFiles(context);
  await context.setOffline(true);
  // Pictures are allowed while the browser is still offline, so that a request made right when the
  // connection returns already succeeds.
  isInTunnel = false;
  await context.setOffline(false);
  await expect(cover).toBeVisible();
  await expect(cards(page).first().locator('rk-icon')).toHaveCount(0);
});

test('who switches to another number sees no story of the one before, however late it comes', async ({
  page,
  standIn,
  openHome,
}) => {
  const office = await standIn.addSubscriber({ schema: 'POP' });
  const link = { number: office.number, text: 'Офіс', imageUrl: '', access: 'MA' } as const;
  await openHome(await standIn.addSubscriber({ linked: [link] }));
  const prepaid = card(page, 'Новий тариф «Простір»');
  await expect(prepaid).toBeVisible();
  await prepaid.click();
  await expect(player(page)).toContainText('Інтернету більше, ніж треба');
  await page.keyboard.press('Escape');

  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await panel.getByRole('button', { name: /^Офіс/ }).click();
  await expect(card(page, 'Рахунки для бізнесу')).toBeVisible();
  // The office's card is visible by now, so this shows that the list was replaced and not just
  // added to.
  await expect(prepaid).toHaveCount(0);

  // Three seconds leave room to switch back to the first number while the office's list is still
  // on its way.
  await standIn.trouble({ ...list, delay: 3000 });
  await page.clock.fastForward('05:00');
  // The wait starts before the event that causes the request; started afterwards, it could miss
  // it.
  const asked = page.waitForRequest(/MYTL-STORIES/);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  const late = await asked;
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await panel.getByRole('button', { name: /^Мій номер/ }).click();
  await expect(prepaid).toBeVisible();
  // the late answer has come, or the app has cancelled the request
  await late.response();
  // Means something only after the late request is settled: until then the office's card would be
  // absent anyway.
  await expect(card(page, 'Рахунки для бізнесу')).toHaveCount(0);
});

test('a push opens its story once, also before the stories have come', async ({
  page,
  standIn,
  subscriber,
  openHome,
}) => {
  await providePhone(page, { push: 'MobAppNewStories', pushId: '103' });
  await standIn.trouble({ ...list, delay: 1500 });
  await openHome(subscriber);
  await expect(player(page)).toContainText('Чи впізнаєте ви шахрая?');
  await player(page).getByRole('button', { name: 'Закрити' }).click();
  await expect(player(page)).toHaveCount(0);
  await expect(card(page, 'Чи впізнаєте ви шахрая?')).toBeVisible();
  // Checked again once the card is visible: the same push must not open its story a second time.
  await expect(player(page)).toHaveCount(0);
});

/**
 * The caption differs before the results, so either one matches.
 */
const next = (page: Page) =>
  player(page).getByRole('button', { name: /Наступне питання|Перейти до результатів/ });

/**
 * Picks one answer per question and moves on after each. Three answers end on the results, two
 * stop at the third question, still open.
 */
async function answerQuiz(page: Page, chosen: readonly string[]): Promise<void> {
  await card(page, quizCard).click();
  for (const answer of chosen) {
    await player(page).getByRole('button', { name: answer }).click();
    await next(page).click();
  }
}

/**
 * Right answers in the order of the questions. The test compares `chosen` with this very array by
 * identity, so a copy in the table would take the branch without a gift.
 */
const answers = ['1024', '*161#', 'SIM-картка в пам’яті телефона'];

// `sent` lists result and detail of each expected answer in order. The first case opens the quiz
// twice and so has GO_TO_DETAIL twice; its refused attempt to take the gift leaves no entry. Two
// right answers and a wrong third give '110', three right ones '111'.
for (const { title, chosen, seen, sent } of [
  {
    title: 'all answers are right: the gift waits until it is taken',
    chosen: answers,
    seen: 'Усі відповіді правильні!',
    sent: [
      ['GO_TO_DETAIL', ''],
      ['GO_TO_DETAIL', ''],
      ['AGREE_DETAIL', '111'],
    ],
  },
  {
    title: 'one answer is wrong: there is no gift',
    chosen: [...answers.slice(0, 2), 'Друга батарея'],
    seen: 'Правильних відповідей: 2/3',
    sent: [
      ['GO_TO_DETAIL', ''],
      ['REFUSE_DETAIL', '110'],
    ],
  },
  {
    title: 'a question stays open: nothing is lost or won',
    chosen: answers.slice(0, 2),
    seen: 'Є запитання без відповіді',
    sent: [['GO_TO_DETAIL', '']],
  },
]) {
  test(`a quiz with a gift; ${title}`, async ({ page, standIn, openHome }) => {
    const { number } = await standIn.addSubscriber({ offers: ['QUIZ'] });
    await openHome(await standIn.subscriber(number));
    await answerQuiz(page, chosen);
    if (chosen.length < answers.length) {
      await expect(player(page)).toContainText('Що таке eSIM?');
      // A click on the right side moves on without an answer.
      await player(page).click({ position: { x: 300, y: 700 } });
    }
    await expect(player(page)).toContainText(seen);

    const agree = player(page).getByRole('button', { name: 'Забрати подарунок' });
    if (chosen === answers) {
      await standIn.trouble({
        method: 'POST',
        path: '/interaction/api/partyInteractionManagement/v1/partyInteraction',
        profile: 'DUA',
        status: 400,
      });
      await agree.click();
      await expect(page.locator('rk-toaster')).toBeVisible();
      await player(page).getByRole('button', { name: 'Закрити' }).click();
      await card(page, quizCard).click();
      // The answers given before must still be there: each question is passed with the button
      // alone, without choosing again.
      for (const place of ['1 з 4', '2 з 4', '3 з 4']) {
        await expect(player(page).locator('[aria-live]')).toContainText(place);
        await next(page).click();
      }
      // The second click must not take the gift twice; `sent` allows a single AGREE_DETAIL.
      await agree.dblclick();
      await expect(page.locator('rk-toaster').last()).toContainText('2 ГБ уже ваші.');
    } else {
      await expect(agree).toHaveCount(0);
      await player(page).getByRole('button', { name: 'Закрити' }).click();
    }
    await expect(player(page)).toHaveCount(0);
    await expect(card(page, 'Роумінг без сюрпризів')).toBeVisible();
    // a quiz with an answer missing stays, and can be finished
    await expect(card(page, quizCard)).toHaveCount(chosen.length < answers.length ? 1 : 0);
    const { offerAnswers } = await standIn.subscriber(number);
    expect(offerAnswers.map(({ result, about }) => [result, about])).toEqual(sent);
  });
}

test('a gift that was taken while another step is on view is not offered again', async ({
  page,
  standIn,
  openHome,
}) => {
  const { number } = await standIn.addSubscriber({ offers: ['QUIZ'] });
  await openHome(await standIn.subscriber(number));
  await answerQuiz(page, answers);
  const path = '/interaction/api/partyInteractionManagement/v1/partyInteraction';
  // The delay keeps the request open while the next click, on the left edge, goes back one step.
  // The toast then appears away from the results, and returning to them must show the gift as
  // taken.
  await standIn.trouble({ method: 'POST', path, profile: 'DUA', delay: 2000 });
  await player(page).getByRole('button', { name: 'Забрати подарунок' }).click();
  await player(page).click({ position: { x: 20, y: 700 } });
  await expect(page.locator('rk-toaster')).toBeVisible();
  await next(page).click();
  await expect(player(page)).toContainText('2 ГБ уже ваші.');
  await expect(player(page).getByRole('button', { name: 'Забрати подарунок' })).toHaveCount(0);
});
