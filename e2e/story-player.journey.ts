/*
 * Opens stories from the cards on the home page and checks how the player responds to fingers,
 * mouse and keyboard, and how it copes with a lost network, a small screen and reduced motion.
 * Tests find a step by its words and follow its progress through `time`, which reads the state of
 * the bar's animation. That state changes a little after the input, so it is polled and not read
 * once. Waits for requests or responses begin before the action that causes them.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './signed-in.ts';

const cards = (page: Page) => page.locator('app-stories li button');
const card = (page: Page, title: string) => cards(page).filter({ hasText: title });
const player = (page: Page) => page.locator('app-story-window');
const step = (page: Page, words: string) =>
  player(page).locator('rk-story-window').filter({ hasText: words });
/** Whether the progress of the shown step runs or is paused. */
const time = (page: Page) =>
  player(page)
    .locator('.fill.full')
    .last()
    .evaluate((fill) => fill.getAnimations()[0]?.playState);

const roaming = 'Роумінг без сюрпризів';
const plan = 'Новий тариф «Простір»';
const firstStep = 'Їдете за кордон?';
const secondStep = 'Візьміть пакет до виїзду';

/**
 * Offsets from the player's top left corner. A tap at the first goes one step on, at the second
 * one step back.
 */
const onRight = { position: { x: 250, y: 130 } };
const onLeft = { position: { x: 40, y: 130 } };

/** A finger, not a mouse: the browser may take it for its own scrolling. */
async function finger(page: Page) {
  // A DevTools session, which Chromium alone offers. Its touches enter as browser input, unlike
  // events dispatched by a script in the page, and can therefore scroll.
  const session = await page.context().newCDPSession(page);
  // The rest parameter gives an empty list when no point is passed, which is what a touchEnd must
  // carry.
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: points });
  return {
    rest: () => send('touchStart', { x: 200, y: 300 }),
    lift: () => send('touchEnd'),
    // `x` and `y` are distances and `start` is the height at which the finger lands. `swipe(-120,
    // 10)` goes from (200, 300) through (164, 303) and (128, 306) to (80, 310).
    swipe: async (x: number, y: number, start = 300) => {
      await send('touchStart', { x: 200, y: start });
      for (const part of [0.3, 0.6, 1]) await send('touchMove', { x: 200 + x * part, y: start + y * part });
      await send('touchEnd');
    },
  };
}

// Lets the page's clock run by itself, since progress here has to pass without being pushed on.
test.beforeEach(({ page }) => page.clock.resume());

test('a story is told by taps, holds and swipes, and is read from then on', async ({
  page,
  standIn,
  subscriber,
  openHome,
}) => {
  const scripts: string[] = [];
  // Listens before the page opens, so that the scripts of the home page are counted and can be
  // told from those that the tap loads.
  page.on('request', (request) => {
    if (request.resourceType() === 'script') scripts.push(request.url());
  });
  await standIn.change({ settings: { setStoriesStatistics: 'Y' } });
  await openHome(subscriber);
  await card(page, roaming).waitFor();
  await expect(card(page, roaming)).toContainText('Нова');
  const scriptsOfHome = scripts.length;

  await card(page, roaming).tap();
  await expect(step(page, firstStep)).toBeVisible();
  // Fetches each script requested since the tap once more and searches its text for the player's
  // element name.
  const loaded = scripts.slice(scriptsOfHome).map(async (url) => (await page.request.get(url)).text());
  const isPlayer = (await Promise.all(loaded)).some((text) => text.includes('app-story-window'));
  expect(isPlayer, 'the player comes with the first tap on a story').toBe(true);
  await expect.poll(() => time(page)).toBe('running');

  const touch = await finger(page);
  await touch.rest();
  await expect.poll(() => time(page)).toBe('paused');
  await touch.lift();
  await expect.poll(() => time(page)).toBe('running');
  // Lifting the finger after a hold must not count as a tap, which would have led to another step.
  await expect(step(page, firstStep)).toBeVisible();

  await player(page).tap(onRight);
  await expect(step(page, secondStep)).toBeVisible();
  await player(page).tap(onLeft);
  await expect(step(page, firstStep)).toBeVisible();
  // `postData()` is null for requests without a body, hence the optional call.
  const liked = page.waitForRequest((request) => !!request.postData()?.includes('"operationId":"Like"'));
  await player(page).getByRole('button', { name: 'Подобається' }).tap();
  await liked;
  await expect(player(page).getByRole('button', { pressed: true })).toBeVisible();

  for (const words of [secondStep, 'Збережіть карти вдома', 'Перевірте ціни країни']) {
    await player(page).tap(onRight);
    await expect(step(page, words)).toBeVisible();
  }
  // From the last step a swipe to the left leads into the next story, and its progress starts
  // anew.
  await touch.swipe(-120, 10);
  await expect(step(page, 'Інтернету більше, ніж треба')).toBeVisible();
  await expect.poll(() => time(page)).toBe('running');
  // A swipe mostly downwards, from (200, 300) to (210, 500), closes the player.
  await touch.swipe(10, 200);
  await expect(player(page)).toHaveCount(0);

  // The same checks run twice: a read story moves to the end and loses its badge, first on the
  // spot and then after the reload at the end of the first pass. The unread one keeps its badge.
  for (const moment of ['at once', 'after a reload']) {
    await cards(page).last().waitFor();
    await expect(cards(page).last(), moment).toContainText(roaming);
    await expect(cards(page).last(), moment).not.toContainText('Нова');
    await expect(card(page, plan), moment).toContainText('Нова');
    if (moment === 'at once') await page.reload();
  }
  await card(page, roaming).tap();
  await expect(player(page).getByRole('button', { pressed: true })).toBeVisible();
});

test('hasty fingers open one player and miss no step; the button of a story leads to its page', async ({
  page,
  subscriber,
  openHome,
}) => {
  await openHome(subscriber);
  await card(page, roaming).dblclick();
  await expect.poll(() => time(page)).toBe('running');
  await expect(player(page)).toHaveCount(1);
  // No wait between the taps: three in a row must lead from the first step to the fourth.
  for (let taps = 0; taps < 3; taps++) await player(page).tap(onRight);
  await expect(step(page, 'Перевірте ціни країни')).toBeVisible();
  await player(page).getByRole('button', { name: 'Роумінг і ціни' }).tap();
  await expect(player(page)).toHaveCount(0);
  await expect(page).toHaveURL(/ROAMING/);
});

test('a story that was opened goes on without a network; one that cannot be opened says so', async ({
  page,
  context,
  subscriber,
  openHome,
}) => {
  // Started before the page opens, so that neither file can arrive unnoticed. They are awaited
  // below, once the story is open.
  const next = [/wifi-high/, /rocket-launch\.scene/].map((name) =>
    page.waitForResponse((response) => name.test(response.url())),
  );
  await openHome(subscriber);
  await card(page, roaming).waitFor();
  // a browser never asks again for a file that was on its way when the connection went; phones have them all
  await page.waitForLoadState('networkidle');
  // The player is loaded with the first tap, so without a network this tap can only end in a
  // message.
  await context.setOffline(true);
  await card(page, roaming).tap();
  await expect(page.locator('rk-toaster')).toContainText('Проблеми з інтернет');
  await context.setOffline(false);
  await card(page, roaming).tap();
  await expect(step(page, firstStep)).toBeVisible();

  // `finished()` waits for the whole body; a response alone may still be loading when the network
  // goes.
  await Promise.all(next.map(async (response) => (await response).finished()));
  await context.setOffline(true);
  await expect.poll(() => time(page)).toBe('running');
  await player(page).tap(onRight);
  await expect(step(page, secondStep)).toBeVisible();
  // A picture that failed to load has a natural width of 0. The check of the address rules out an
  // embedded substitute.
  const isThere = () =>
    step(page, secondStep)
      .getByRole('img')
      .evaluate((picture: HTMLImageElement) => picture.naturalWidth > 0 && picture.src.startsWith('http'));
  await expect.poll(isThere).toBe(true);
  await context.setOffline(false);
});

test('the keyboard tells a story at the pace of who reads', async ({ page, subscriber, openHome }) => {
  await openHome(subscriber);
  await card(page, roaming).focus();
  await page.keyboard.press('Enter');
  await expect(step(page, firstStep)).toBeVisible();
  // Opened by the keyboard, a story stands still until Space starts it, so steps change by key
  // alone.
  await expect.poll(() => time(page)).toBe('paused');
  const said = player(page).locator('[aria-live]');
  await expect(said).toContainText(`${roaming}. Крок 1 з 4. ${firstStep}`);

  await page.keyboard.press('ArrowRight');
  await expect(said).toContainText(`Крок 2 з 4`);
  await page.keyboard.press('ArrowLeft');
  await expect(said).toContainText('Крок 1 з 4');
  await page.keyboard.press('Space');
  await expect.poll(() => time(page)).toBe('running');
  await page.keyboard.press('Space');
  await expect.poll(() => time(page)).toBe('paused');

  await player(page).getByRole('button', { name: 'Далі' }).focus();
  await page.keyboard.press('Enter');
  await expect(said).toContainText('Крок 2 з 4');
  await page.keyboard.press('Escape');
  await expect(player(page)).toHaveCount(0);
  // Closing must return the focus to the card that opened the player, or keyboard users lose their
  // place.
  await expect(card(page, roaming)).toBeFocused();
});

test('the keyboard answers one question after the other', async ({ page, subscriber, openHome }) => {
  await openHome(subscriber);
  await card(page, 'Чи впізнаєте ви шахрая?').focus();
  await page.keyboard.press('Enter');
  await expect.poll(() => time(page)).toBe('paused');
  await page.keyboard.press('ArrowRight');
  const said = player(page).locator('[aria-live]');
  await expect(said).toContainText('Крок 2 з 4. Вас просять назвати код');
  await player(page).getByRole('button', { name: 'Кладу слухавку' }).focus();
  await page.keyboard.press('Enter');
  // The focus moves to the reply, so that one Tab from there reaches the button that leads on.
  await expect(step(page, 'Саме так!')).toBeFocused();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(said).toContainText('Крок 3 з 4');
  await expect(step(page, 'Що можна сказати незнайомцю?')).toBeFocused();
});

test('words without room are scrolled to, in peace; the button stays', async ({
  page,
  subscriber,
  openHome,
}) => {
  await openHome(subscriber);
  await card(page, plan).tap();
  await expect.poll(() => time(page)).toBe('running');
  // Shrunk only after the story is open, so that the words of the next step no longer fit.
  await page.setViewportSize({ width: 360, height: 230 });
  await player(page).tap(onRight);
  await expect(step(page, 'Перехід займає хвилину')).toBeVisible();
  // A ratio of 1 asks for the whole button to be in view, not just an edge of it.
  await expect(player(page).getByRole('button', { name: 'Порівняти тарифи' })).toBeInViewport({ ratio: 1 });
  const touch = await finger(page);
  // Starts at 130 because the default of 300 lies below a screen 230 high. The finger goes up to
  // 80 and scrolls the words, which also pauses the story.
  await touch.swipe(0, -50, 130);
  await expect.poll(() => time(page)).toBe('paused');
  // From 90 down to 180: with words scrolled, this must scroll them back and not close the player
  // as a downward swipe does elsewhere.
  await touch.swipe(0, 90, 90);
  await expect(step(page, 'Перехід займає хвилину')).toBeVisible();
});

test('nothing moves for who wants less motion', async ({ page, subscriber, openHome }) => {
  // Set before the page opens, so that the preference holds from the first drawing on.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await openHome(subscriber);
  await card(page, plan).tap();
  await expect(step(page, 'Інтернету більше')).toBeVisible();
  await expect.poll(() => time(page)).toBe('paused');
  // Looks at the player and all its descendants. Animations that are paused or last 0 ms do not
  // count, and a missing duration becomes NaN, which is not above 0.
  const isMoving = () =>
    player(page).evaluate((element) =>
      element
        .getAnimations({ subtree: true })
        .some(
          ({ playState, effect }) =>
            playState === 'running' && Number(effect?.getComputedTiming().duration) > 0,
        ),
    );
  await player(page).tap(onRight);
  await expect(step(page, 'Перехід займає хвилину')).toBeVisible();
  expect(await isMoving()).toBe(false);
});
