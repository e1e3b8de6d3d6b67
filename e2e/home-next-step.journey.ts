/*
 * Checks that home offers one clear next step for each state of a number, and that its parts load,
 * fail and arrive without holding up or moving one another. Two tables, `kinds` and `requests`,
 * feed tests made in loops; other tests set their troubles before openHome, so that the first
 * requests already meet them. watchPlaces and tryButton run inside the browser: as init scripts
 * they start afresh with every load and leave their findings on `window`, where the tests fetch
 * them once the page has settled.
 */
import type { Page } from '@playwright/test';
import { unused } from '../middleware/state/barrings.ts';
import { inDays } from '../middleware/state/dates.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { expect as expectSoon, test } from './signed-in.ts';

/** The checks take seven seconds by themselves, and more on a busy machine. */
const expect = expectSoon.configure({ timeout: 60_000 });

const product = '/product/api/product';
const orders = '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service';
const qualification = '/qualification/api';
/** What the page asks for after its figures, but for the plan. */
const requests = [
  [`${qualification}/promotionQualificationManagement/v1/promotionQualification`, 'DUA'],
  ['/customer/api/customerManagement/v3/customer/self', 'PRODUCT-BASED-DATA'],
  ['/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket/self', 'BONUS'],
  [
    `${qualification}/productOfferingQualificationManagement/v1/productOfferingQualification/self`,
    'SERVICES',
  ],
  [product, 'MARKETING-CATEGORY'],
  ['/entity/api/functions/MYTL-TEMPLATE', 'MYTL-TEMPLATE'],
] as const;

const balance = (page: Page) => page.locator('#available_balance');
const cards = (page: Page) => page.locator('rk-dynamic-card');
/** The buttons that stand out; those of an offer have its colours. */
const mainButtons = (page: Page) => page.locator('app-home rk-button.rk-primary:not(.rk-basic):visible');

/**
 * Maps a kind of number to the fields it starts with, the message home must show, and the label of
 * its button. The patterns hold both languages because the loop below chooses the language by
 * position. The \s also matches a no-break space between sum and currency.
 */
const kinds: Readonly<Record<string, [Partial<Subscriber>, RegExp | string, RegExp]>> = {
  'is healthy': [{}, /Усе гаразд|Everything is OK/, /Поповнити|Top up/],
  'has no money': [
    { plan: '4764', counters: [], package: 'available', mainMoney: 0 },
    /на 205\sгрн|by 205\sUAH/,
    /Поповнити|Top up/,
  ],
  'lacks money for tomorrow': [
    { mainMoney: 95.4, packageEnd: inDays(1.3) },
    /на 60\sгрн|by 60\sUAH/,
    /Поповнити|Top up/,
  ],
  'is blocked': [
    { barrings: [unused] },
    /Номер заблоковано|The number is blocked/,
    /Розблокувати номер|Activate number/,
  ],
  'gets its package tonight': [
    { plan: '4764', counters: [], package: 'unavailable' },
    /автоматично сьогодні вночі|automatically tonight/,
    /Зрозуміло|Got it|Understand/,
  ],
  'is postpaid': [{ schema: 'POP', plan: 'CONTRACT550' }, /Наступна оплата|Next payment/, /Поповнити|Top up/],
};

for (const [index, [kind, [start, message, button]]] of Object.entries(kinds).entries()) {
  // Odd positions run in English on the dark theme: 'has no money' at 1, 'is blocked' at 3 and 'is
  // postpaid' at 5. A kind put in between swaps the look of those after it.
  const look = index % 2 ? ({ language: 'en', theme: 'dark' } as const) : undefined;
  test(`a number that ${kind} has one clear next step`, async ({ page, standIn, openHome }) => {
    await openHome(await standIn.addSubscriber(start), look);
    await expect(page.locator('app-home')).toContainText(message);
    // Given a list, toHaveText checks the number of elements as well, so a second main button
    // fails the test even if its label is right.
    await expect(mainButtons(page)).toHaveText([button]);
  });
}

test('one tap at home unblocks a number, and the card goes', async ({ page, standIn, openHome }) => {
  const { number } = await standIn.addSubscriber({ barrings: [unused] });
  await openHome(await standIn.subscriber(number));
  const button = page.locator('app-home').getByRole('button', { name: 'Розблокувати номер' });
  await button.dblclick();
  await expect(page.locator('rk-toaster')).toContainText('Розблоковуємо номер');
  await expect(button).toHaveCount(0);
  // One order, though the button was clicked twice.
  expect((await standIn.counts())[`POST ${orders} CHANGE-BARRING-SERVICE`]).toBe(1);
  expect((await standIn.subscriber(number)).barrings).toEqual([]);
});

for (const [outcome, trouble] of [
  ['fails', { status: 500 }],
  ['never answers', { isSilent: true }],
] as const) {
  test(`when all but the plan ${outcome}, the rest of the page is there`, async ({
    page,
    standIn,
    openHome,
  }) => {
    for (const [path, profile] of requests) {
      // Profiles are named because the plan shares its path with MARKETING-CATEGORY and must still
      // get through. The 99 outlasts any repeated requests.
      await standIn.trouble({ method: 'GET', path, profile, times: 99, ...trouble });
    }
    await openHome(await standIn.addSubscriber({ mainMoney: 184.5 }));
    await expect(balance(page)).toHaveText('184.50');
    await expect(page.locator('#quick-access-menu-0')).toBeVisible();
    await expect(cards(page)).toHaveCount(2);
    await expect(page.locator('#end-date')).toContainText('Пакет оновиться');
  });
}

test('stories that come late stand below the shortcuts, which stay under the finger', async ({
  page,
  standIn,
  openHome,
}) => {
  // Twelve seconds keep the stories away until the shortcuts have been seen and measured.
  await standIn.trouble({ method: 'GET', path: '/entity/api/functions/MYTL-STORIES', delay: 12_000 });
  await openHome(await standIn.addSubscriber());
  const shortcuts = page.locator('#quick-access-menu-0');
  await expect(shortcuts).toBeVisible();
  // Taken between the two arrivals: an equal box afterwards shows that the stories pushed nothing
  // down.
  const before = await shortcuts.boundingBox();
  await expect(page.locator('app-stories button').first()).toBeVisible();
  expect(await shortcuts.boundingBox()).toEqual(before);
});

test('figures that never come keep nothing else away', async ({ page, standIn, openHome }) => {
  const path = '/prepaybalance/tmf-api/prepayBalanceManagement/v4/bucket';
  await standIn.trouble({ method: 'GET', path, isSilent: true, times: 99 });
  await openHome(await standIn.addSubscriber());
  await expect(cards(page)).toHaveCount(2);
  await expect(page.locator('#quick-access-menu-0')).toBeVisible();
  await expect(balance(page)).toHaveCount(0);
});

test('without the plan the figures are there, and one tap loads the rest', async ({
  page,
  standIn,
  openHome,
}) => {
  const profile = 'PRODUCT-INVENTORY.RATE-PLAN';
  // The profile limits the failure to the plan; other answers from the same path still arrive.
  await standIn.trouble({ method: 'GET', path: product, profile, status: 500, times: 99 });
  await openHome(await standIn.addSubscriber({ mainMoney: 184.5 }));
  await expect(balance(page)).toHaveText('184.50');
  const again = page.locator('app-home-cards').getByRole('button');
  await expect(again).toBeVisible();
  await expect(page.locator('#available_GB_home')).toBeVisible();

  // Most of the 99 failures are still waiting, so they have to be cleared before the tap can
  // succeed.
  await standIn.change({ troubles: [] });
  await again.click();
  await expect(cards(page)).toHaveCount(2);
  await expect(page.locator('#quick-access-menu-0')).toBeVisible();
});

test('quick switches between three numbers show nothing of another one', async ({
  page,
  standIn,
  openHome,
}) => {
  const link = ({ number }: Subscriber, text: string) =>
    ({ number, text, imageUrl: '', access: 'MA' }) as const;
  const mum = await standIn.addSubscriber({ mainMoney: 22.22, bonuses: 2222, offers: ['WEEKEND'] });
  const son = await standIn.addSubscriber({ mainMoney: 33.33, bonuses: 3333, offers: ['FILMS'] });
  const own = await standIn.addSubscriber({
    mainMoney: 11.11,
    bonuses: 1111,
    offers: ['BIRTHDAY'],
    linked: [link(mum, 'Мама'), link(son, 'Син')],
  });
  // Each number has a balance, bonuses and an offer that the other two lack, so any of these words
  // betrays its owner. The no-break spaces count, as the search in the page compares the text
  // literally.
  const marks = {
    [own.number]: ['11.11', '1\u00a0111', 'З днем народження'],
    [mum.number]: ['22.22', '2\u00a0222', 'Вихідні без лічильника'],
    [son.number]: ['33.33', '3\u00a0333', 'Кіно на вечір'],
  };
  await openHome(own);
  await expect(page.locator('app-home')).toContainText('1 111');

  // The function is sent to the browser and cannot reach the variables of the test, which is why
  // the marks go in as an argument.
  await page.evaluate((marksOf) => {
    const home = document.querySelector('app-home')!;
    const wrong: string[] = [];
    // The window holds the same array that `look` adds to, so later finds are there when the test
    // reads it.
    Object.assign(window, { wrong });
    const look = () => {
      // Keeps the last nine digits, the form in which the keys of the marks are written: '+380 00
      // 123 45 67' becomes '001234567'.
      const number = home.querySelector('#current_mobile_number')!.textContent.replace(/\D/g, '').slice(-9);
      const text = home.querySelector('#home-page-content')!.textContent;
      for (const [owner, words] of Object.entries(marksOf)) {
        // Words of the number in the heading are allowed; a word of either other number is noted
        // together with the heading it stood under.
        const shown = words.filter((word) => owner !== number && text.includes(word));
        if (shown.length) wrong.push(`${shown.join()} with ${number}`);
      }
    };
    // what is never drawn does not count
    new MutationObserver(() => requestAnimationFrame(look)).observe(home, {
      subtree: true,
      childList: true,
      characterData: true,
    });
  }, marks);

  // Slow answers are still on their way when the next number is tapped, which gives a late one the
  // chance to land on the wrong page.
  await standIn.change({ delay: 400 });
  const panel = page.locator('app-navigation-panel');
  for (const name of [/^Мама/, /^Син/, /^Мій номер/, /^Мама/, /^Син/]) {
    await panel.getByRole('button', { name: 'Мої номери' }).click();
    await panel.getByRole('button', { name }).click();
  }
  // The round ends with the son, so the notes are read only after all three of his marks have
  // appeared.
  for (const word of marks[son.number]) await expect(page.locator('app-home')).toContainText(word);
  expect(await page.evaluate(() => Reflect.get(window, 'wrong'))).toEqual([]);
});

/**
 * With this plan and no money 205 UAH are missing, as `kinds` shows; with 120 the warning has to
 * ask for 205 - 120 = 85.
 */
const withWarning: Partial<Subscriber> = {
  plan: '4764',
  counters: [],
  package: 'available',
  mainMoney: 120,
};

/** Runs in the browser: notes wherever the allowances have stood, below the place of a warning. */
function watchPlaces(): void {
  // A set keeps each height once, in the order of first sight. The first entry is where the
  // allowances stood at the start; a return to an earlier height leaves no trace.
  const places = new Set<number>();
  const look = () => {
    const below = document.querySelector<HTMLElement>('app-home app-counters');
    if (below) places.add(below.offsetTop);
    // Plays a finger that moves on the page in every frame. The flag lives in localStorage because
    // it has to outlast the reload that the test makes.
    if (localStorage.getItem('isReading')) document.dispatchEvent(new Event('pointermove'));
    requestAnimationFrame(look);
  };
  look();
  Object.assign(window, { places });
}

test('a warning of the last visit keeps its place, so that home moves neither when it comes nor under a finger', async ({
  page,
  standIn,
  openHome,
}) => {
  // Has to come before openHome, as an init script takes effect in documents loaded after it was
  // added.
  await page.addInitScript(watchPlaces);
  const warning = page.locator('app-diagnostics-card');
  // Spread into an array, as a set would not survive the way from the browser to the test.
  const places = () => page.evaluate(() => [...(Reflect.get(window, 'places') as Set<number>)]);
  const { number } = await standIn.addSubscriber(withWarning);
  await openHome(await standIn.subscriber(number));
  await expect(warning).toContainText('на 85 грн');
  // On the first visit no place was kept, so the warning pushes the allowances down. More than one
  // height also proves that the watcher notices a move.
  await expect.poll(async () => (await places()).length).toBeGreaterThan(1);

  await page.reload();
  await expect(warning).toContainText('на 85 грн');
  // The reload began a new set. One single height means that the place was there from the first
  // frame and the warning merely filled it.
  const [place, ...others] = await places();
  expect(others).toEqual([]);

  // on the next visit there is no warning, but its place does not close under a finger on the page
  await standIn.changeSubscriber(number, { package: 'active' });
  await page.clock.fastForward('20:00');
  // Set before the reload, so that the finger is on the page from its first frame.
  await page.evaluate(() => localStorage.setItem('isReading', 'yes'));
  await page.reload();
  const waiting = warning.locator('.waiting');
  await expect(waiting).toBeVisible();
  // The placeholder goes while the finger still moves, yet the height must stay the one from the
  // visit before.
  await expect(waiting).toHaveCount(0);
  expect(await places()).toEqual([place]);
  await page.evaluate(() => localStorage.removeItem('isReading'));
  // With the finger gone the gap may close. The newest height is then less than half the kept one,
  // which tells a real closing from a shift of a few pixels.
  await expect.poll(async () => (await places()).at(-1)).toBeLessThan(place / 2);
});

/** Runs in the browser: notes whether a tap would meet the button of the warning in the first frame that shows it. */
function tryButton(): void {
  // Looks once per frame until the button exists, then measures once and stops, so the result
  // belongs to the first frame that has it.
  const look = () => {
    const button = document.querySelector('app-diagnostics-card rk-dashboard-card button');
    if (!button) return requestAnimationFrame(look);
    // elementFromPoint finds nothing outside the visible part of the page, so the button is
    // brought into it first.
    button.scrollIntoView({ block: 'center' });
    const { left, top, width, height } = button.getBoundingClientRect();
    const hit = document.elementFromPoint(left + width / 2, top + height / 2);
    // The point may hit a label inside the button, hence `contains`; if something else lies there
    // or nothing is hit, the result is false.
    return Object.assign(window, { isHit: button.contains(hit) });
  };
  look();
}

test('a warning that comes into its kept place is deaf for a moment, and works then', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.addInitScript(tryButton);
  // 500 is enough for the package at 200, so the warning offers to connect it, and 300 must be
  // left after the tap.
  const { number } = await standIn.addSubscriber({ ...withWarning, mainMoney: 500 });
  await openHome(await standIn.subscriber(number));
  const button = page.locator('app-diagnostics-card').getByRole('button', { name: 'Підключити за 200 грн' });
  await expect(button).toBeVisible();
  await standIn.change({ delay: 500 });
  await page.reload();
  await expect(button).toBeVisible();
  // The reload made a new window, so this is the finding of the second visit, where the place had
  // been kept.
  expect(await page.evaluate(() => Reflect.get(window, 'isHit'))).toBe(false);
  // Playwright's click waits until the button receives the pointer, and so lasts through the deaf
  // moment by itself.
  await button.click();
  await expect(button).toHaveCount(0);
  expect((await standIn.subscriber(number)).mainMoney).toBe(300);
});

test('who turns to another number finds its warning in its place, and no gap where it has none', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.addInitScript(watchPlaces);
  const mum = await standIn.addSubscriber(withWarning);
  const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
  await openHome(await standIn.addSubscriber({ linked }));
  const warning = page.locator('app-diagnostics-card');
  const header = page.locator('app-z-ez-header');
  /** Opens a number; returns every height at which its allowances have stood since. */
  const turnTo = async (name: RegExp, money: string) => {
    const panel = page.locator('app-navigation-panel');
    await panel.getByRole('button', { name: 'Мої номери' }).click();
    // Emptied with the panel already open and right before the tap, so heights from earlier turns
    // do not count.
    await page.evaluate(() => (Reflect.get(window, 'places') as Set<number>).clear());
    await panel.getByRole('button', { name }).click();
    await expect(page.locator('#available_balance')).toHaveText(money);
    // The balance alone may come before the rest; the header shows that the page has turned to the
    // new number as well.
    await expect(header).toContainText(money === '120.00' ? 'Пакет послуг неактивний' : 'номер');
    if (money === '120.00') await expect(warning).toContainText('на 85 грн');
    return page.evaluate(() => [...(Reflect.get(window, 'places') as Set<number>)]);
  };
  // These two turns prepare the measured ones: each number has now been open once since the other.
  // Their heights are of no interest and are dropped.
  await turnTo(/^Мама/, '120.00');
  await turnTo(/^Мій номер/, '184.50');
  // the first frames are still those of the number before
  expect(await turnTo(/^Мама/, '120.00')).toHaveLength(2);
  // Two heights are the one left behind and the new one. A third would be a jump, such as a gap
  // that closes late.
  expect(await turnTo(/^Мій номер/, '184.50')).toHaveLength(2);
});
