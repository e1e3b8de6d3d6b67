import type { Page, Request } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { drawer, flows } from './order-flows.ts';
import { expect, test } from './signed-in.ts';

/** Holds back the answers to some requests until the returned function is called. */
async function holdBack(
  page: Page,
  url: string,
  isMeant: (request: Request) => boolean,
): Promise<() => void> {
  // The empty function only gives the variable its type. A promise runs its executor at once, so
  // the real `resolve` is in place before the route is set up.
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  // The route stays for the rest of the journey. Once the promise is resolved, further requests
  // that match are no longer delayed beyond their own fetch.
  await page.route(url, async (route) => {
    // Requests to the same address that are not meant go on to the handlers registered before, or
    // to the network, without any delay.
    if (!isMeant(route.request())) return route.fallback();
    // The request reaches the server at once, and only its response is kept back. So an order may
    // already be carried out there while the page still waits to hear of it.
    const response = await route.fetch();
    await isAnswered;
    await route.fulfill({ response });
  });
  // A second call does no harm, since a promise settles only once.
  return () => answer();
}

/** Holds back the balance, without which no question about money opens. */
const holdMoney = (page: Page) =>
  holdBack(page, '**/v4/bucket', (request) => request.headers()['profile'] === 'MMA-AND-AMA');

/** The number as it is written on a screen. */
const spaced = ({ number }: Subscriber) => number.replace(/^(..)(...)(..)(..)$/, '0$1 $2 $3 $4');

/** Goes to another page of the app without a reload, as a tap does. */
async function walk(page: Page, address: string): Promise<void> {
  // The function runs inside the page, so the address has to be handed over as an argument.
  await page.evaluate((url) => {
    // `pushState` changes the address but fires no event by itself. Without the `popstate` on the
    // next line the app would not notice the new address.
    history.pushState(null, '', url);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);
}

/**
 * Each case sets its delay as late as it can, just before the tap that needs the answer, so that
 * the steps leading there run at full speed.
 */
const cases: readonly {
  readonly what: string;
  readonly start: Partial<Subscriber>;
  /** Taps something and returns to home. The question opens only after the returned function was called. */
  readonly tap: (page: Page) => Promise<() => void>;
}[] = [
  {
    what: 'the package before its time',
    start: { offers: ['PACKAGE'] },
    // The delay comes before the click. The other way round, the balance could arrive first, and
    // the question would open while the first number is still on view.
    tap: async (page) => {
      const banner = page.locator('app-home-feed rk-notify-card', { hasText: 'Пакет уже сьогодні' });
      const answer = await holdMoney(page);
      await banner.getByRole('button', { name: 'Докладніше' }).click();
      return answer;
    },
  },
  {
    what: 'a TV tariff',
    start: { television: [{ tariff: '30042', state: 'DEACTIVATED', end: '2026-01-01T00:00:00.000Z' }] },
    // The tariff lies two pages below home, and so two steps back follow the tap. The first one is
    // waited for, so that the second starts from the list of add-ons and ends at home.
    tap: async (page) => {
      await page.getByRole('button', { name: 'Доступні послуги' }).click();
      await page.getByRole('button', { name: 'Кіно, книжки, музика', exact: true }).click();
      await page.locator('app-addons rk-link-card').filter({ hasText: 'Tarnello TV' }).click();
      const start = page.locator('app-tv-tariff', { has: page.getByRole('heading', { name: 'Start' }) });
      await expect(start).toBeVisible();
      const answer = await holdMoney(page);
      await start.getByRole('button', { name: 'Підключити' }).click();
      await page.goBack();
      await expect(page.locator('app-addons')).toBeVisible();
      await page.goBack();
      return answer;
    },
  },
  {
    what: 'an add-on, when the files of the question are late',
    start: { addons: [{ code: 'NETSOCIAL' }] },
    // Here the balance is not delayed but the scripts that the question is loaded from.
    tap: async (page) => {
      await walk(page, '/primary/main/addons/details?code=NETSOCIAL');
      const button = page.locator('app-addon-details rk-sticky-wrapper').getByRole('button');
      await expect(button).toBeEnabled();
      // The filter looks at where the page is, not at the request. Scripts asked for on the
      // details page wait, while those that home needs after the walk pass freely.
      const answer = await holdBack(page, '**/chunk-*.js', () => page.url().includes('details'));
      // Listening starts before the click, else a quick request could be missed. It is awaited
      // before the walk, because afterwards the address no longer contains `details` and the
      // script would not be held.
      const isAsked = page.waitForRequest('**/chunk-*.js');
      await button.click();
      await isAsked;
      await walk(page, '/primary/main/home');
      return answer;
    },
  },
];

for (const { what, start, tap } of cases) {
  test(`${what}: who chooses another number before the question comes is not asked for that one`, async ({
    page,
    standIn,
    openHome,
  }) => {
    // Lets the page's time run on by itself, so that its timers fire without the journey moving
    // the clock.
    await page.clock.resume();
    const mum = await standIn.addSubscriber({ mainMoney: 500 });
    // Mum is added first, as her number is needed for the link. `as const` keeps the type of
    // `access` from widening to `string`, since the list is built apart from the call that takes
    // it.
    const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
    // The two balances differ so that home tells which number is on view: 600 is mine and 500 is
    // mum's.
    const me = await standIn.addSubscriber({ ...start, mainMoney: 600, linked });
    await openHome(me);
    await expect(page.locator('app-home')).toContainText('600');
    const answer = await tap(page);
    const panel = page.locator('app-navigation-panel');
    await panel.getByRole('button', { name: 'Мої номери' }).click();
    await panel.getByRole('button', { name: /^Мама/ }).click();
    await expect(page.locator('app-home')).toContainText('500');
    // Mum's 500 is on the screen by now, so the question falls due under a number it was not meant
    // for.
    answer();
    // The toaster is awaited before looking for a question. With the two checks swapped, the
    // absence of a question could merely mean that the answer had not been dealt with yet.
    await expect(page.locator('rk-toaster')).toContainText('нічого не замовлено');
    await expect(page.locator('app-confirmation')).toHaveCount(0);
    expect((await standIn.subscriber(mum.number)).mainMoney).toBe(500);
  });
}

// The opposite of the cases above: here the tap itself is the order, so it has to go through, and
// for the number it was made on.
test('a package that is ordered with one tap is paid by the number that was on view', async ({
  page,
  standIn,
  openHome,
}) => {
  await page.clock.resume();
  // Both numbers lack the package, so the same card shows on either home and can be looked for
  // again after the switch.
  const withoutPackage: Partial<Subscriber> = { plan: '4764', counters: [], package: 'available' };
  const mum = await standIn.addSubscriber({ ...withoutPackage, mainMoney: 500 });
  const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
  const me = await standIn.addSubscriber({ ...withoutPackage, mainMoney: 600, linked });
  await openHome(me);
  const card = page.locator('app-diagnostics-card').getByRole('button', { name: 'Підключити за 200 грн' });
  await expect(card).toBeVisible({ timeout: 60_000 });
  const answer = await holdBack(
    page,
    '**/productOfferingQualification',
    (request) => request.headers()['profile'] === 'SERVICE-PACKAGE',
  );
  // A double tap must still order one package. Two orders would leave 200 of the 600 instead of
  // 400.
  await card.dblclick();
  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await panel.getByRole('button', { name: /^Мама/ }).click();
  await expect(page.locator('app-home')).toContainText('500');
  answer();
  await expect(page.locator('rk-toaster')).toContainText('Заявку прийнято: пакет послуг');
  // the other number is still asked to pay for its own package
  await expect(card).toBeVisible({ timeout: 60_000 });
  // Asks the server for the balances, as the screen shows just the number on view.
  const money = async ({ number }: Subscriber) => (await standIn.subscriber(number)).mainMoney;
  // 600 − 200 = 400 for the number that tapped, while mum keeps her 500.
  expect([await money(me), await money(mum)]).toEqual([400, 500]);
});

for (const { what, start, address, path, sign, ask } of flows) {
  // Flows are picked by their exact `what`, so these two names have to match the ones in
  // `order-flows.ts`.
  if (!['a second SIM card', 'a gift for bonuses'].includes(what)) continue;
  test(`${what}: who has gone on to another number reads whose order it was`, async ({
    page,
    standIn,
    openHome,
  }) => {
    await page.clock.resume();
    // Both numbers start out alike, so the balance cannot tell them apart. The checks below go by
    // the number itself.
    const mum = await standIn.addSubscriber(start);
    const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
    const me = await standIn.addSubscriber({ ...start, linked });
    await openHome(me);
    await expect(page.locator('app-home')).toBeVisible();
    await walk(page, address);
    // `ask` leads up to the button that confirms the order and hands it back untapped, which
    // leaves room to set the delay first.
    const yes = await ask(page, standIn, me.number);
    await yes.waitFor();
    // The body of the request is looked at as well as its path. A request without a body gives
    // null and is let through.
    const answer = await holdBack(page, `**${path}`, (request) => !!request.postData()?.includes(sign));
    await yes.click();
    // The drawer is closed while the order is under way. It has to be gone before the walk home,
    // and must not come back when the answer arrives.
    await page.keyboard.press('Escape');
    await expect(drawer(page)).toHaveCount(0);
    await walk(page, '/primary/main/home');
    const panel = page.locator('app-navigation-panel');
    await panel.getByRole('button', { name: 'Мої номери' }).click();
    await panel.getByRole('button', { name: /^Мама/ }).click();
    await expect(page.locator('app-home')).toContainText(spaced(mum));
    answer();
    const own = spaced(me);
    // Each space becomes `\s`, which matches a no-break space too: `050 123 45 67` turns into
    // `050\s123\s45\s67`.
    await expect(page.locator('rk-toaster')).toContainText(new RegExp(own.replaceAll(' ', '\\s')));
    await expect(drawer(page)).toHaveCount(0);
    // The whole record is compared, not just the money, so anything ordered for mum by mistake
    // would show.
    expect(await standIn.subscriber(mum.number)).toEqual(mum);
  });
}

test('in a second tab the question names the number that was chosen in the first', async ({
  page,
  context,
  standIn,
  openHome,
}) => {
  const mum = await standIn.addSubscriber({ mainMoney: 500 });
  const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
  await openHome(await standIn.addSubscriber({ mainMoney: 600, linked }));
  await expect(page.locator('app-home')).toContainText('600');
  // Pages of one context share cookies and local storage, which is how a choice made in the first
  // tab can reach the second.
  const other = await context.newPage();
  await other.goto('/primary/main/addons/details?code=NET5GB');
  const activate = other.locator('app-addon-details').getByRole('button', { name: 'Підключити' });
  // The second tab has to be ready before the number changes, so that it was loaded under the
  // first number.
  await expect(activate).toBeVisible();
  const panel = page.locator('app-navigation-panel');
  await panel.getByRole('button', { name: 'Мої номери' }).click();
  await panel.getByRole('button', { name: /^Мама/ }).click();
  await expect(page.locator('app-home')).toContainText('500');
  // The second tab is not reloaded between the choice and this tap.
  await activate.click();
  await expect(drawer(other)).toContainText(spaced(mum));
});
