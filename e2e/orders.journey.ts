/*
 * Checks that an order is carried out once, whatever happens to its request or to the answer. Each
 * entry of flows goes through three journeys: the answer is lost, the app is closed in between,
 * and there is no connection. Entries with a text in begun get a fourth, for orders that are
 * accepted without an id. A last journey takes the first entry and checks what is remembered for
 * each number and after a sign-out. Requests are stopped in the browser with page.route, while the
 * outcome is read from standIn by count.
 */
import type { Page, Request } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { expectToHear } from './pass-time.ts';
import { button, drawer, flows } from './order-flows.ts';
import { expect, keepFiles, signIn, signOut, test } from './signed-in.ts';
import type { StandIn } from './stand-in.ts';

/**
 * The texts keep two cases apart: here the order may have arrived, so it must not be sent again,
 * while with UNSENT it never left and can be repeated.
 */
const LOST = 'Ще не знаємо, чи все вийшло';
const EARLIER = 'Попереднє замовлення ще виконується';
const UNSENT = 'Замовлення не надіслано, гроші не списано';

/** Closes the drawer with this text. The one in which the order was put together may stay open behind it. */
async function close(page: Page, text: string): Promise<void> {
  const news = page.locator('rk-drawer', { hasText: text });
  // The drawers name the button differently, and the anchors keep longer names out.
  await news.getByRole('button', { name: /^(ОК|Зрозуміло)$/ }).click();
  await expect(news).toHaveCount(0);
}

test.beforeEach(({ page }) => page.clock.resume());

for (const { what, start, address, path, sign, ask, underWay, isOver, count } of flows) {
  // A request without a body gives null here and so is no order. Others to the same path have to
  // pass, or the page would fail before the yes.
  const isOrder = (request: Request) => request.method() === 'POST' && !!request.postData()?.includes(sign);

  /** Opens the page of the order, and answers the subscriber's number. */
  const begin = async (page: Page, standIn: StandIn, openHome: (subscriber: Subscriber) => Promise<void>) => {
    // With orderSeconds at 0 the operator finishes an order without delay, so the journeys need
    // not wait for its end.
    const me = await standIn.addSubscriber(start);
    await standIn.change({ orderSeconds: 0 });
    await openHome(me);
    await page.goto(address);
    return me.number;
  };

  test(`${what}: an order whose answer was lost does not leave again, and its end is told`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const number = await begin(page, standIn, openHome);
    const sent: Request[] = [];
    await page.route(`**${path}*`, async (route) => {
      // Opening an offer posts to this path as well, and that has to reach the operator.
      if (!isOrder(route.request())) return route.continue();
      sent.push(route.request());
      await route.abort();
    });
    // The second tap of the pair must not send anything, which the length of sent shows below.
    await (await ask(page, standIn, number)).dblclick();
    await close(page, LOST);
    // Some pages offer nothing while the order is open. The others let the subscriber ask again
    // and have to refuse then.
    if (underWay) {
      await underWay(page);
    } else {
      await (await ask(page, standIn, number)).click();
      await expect(drawer(page)).toContainText(EARLIER);
    }
    expect(sent).toHaveLength(1);

    // the order arrives, only late
    await page.request.fetch(sent[0]);
    // The request was sent from outside the page, where the route does not stop it, so the app has
    // to find out the end by asking.
    await expectToHear(page, 'Готово');
    await isOver?.(page);
    expect(count(await standIn.subscriber(number))).toBe(1);
  });

  test(`${what}: who closes the app in the middle hears at the next start how it has ended`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const number = await begin(page, standIn, openHome);
    const yes = await ask(page, standIn, number);
    // The promise runs its function at once, so arrive is the real one before a request can come.
    // The empty function only satisfies the compiler.
    let arrive = () => {};
    const arrived = new Promise<void>((resolve) => (arrive = resolve));
    await page.route(`**${path}*`, async (route) => {
      if (!isOrder(route.request())) return route.continue();
      // the operator has it, and the app never hears of that
      await route.fetch();
      // The route is neither fulfilled nor aborted, so for the page the request stays open until
      // the goto below ends it.
      arrive();
    });
    await yes.dblclick();
    // Leaving before the operator has the order would test an order that was never made.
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
    const number = await begin(page, standIn, openHome);
    const yes = await ask(page, standIn, number);
    // The yes has to be on the screen before the connection goes, as the way to it may need the
    // network.
    await yes.waitFor();
    await keepFiles(context);
    await context.setOffline(true);
    await yes.dblclick();
    await expect(page.locator('rk-drawer, rk-toaster').filter({ hasText: UNSENT })).toBeVisible();
    // A drawer covers the page and has to be closed before ordering again, a toaster does not.
    if (await page.locator('rk-drawer').filter({ hasText: UNSENT }).isVisible()) await close(page, UNSENT);
    expect(count(await standIn.subscriber(number))).toBe(0);
    await context.setOffline(false);
    await (await ask(page, standIn, number)).dblclick();
    await expect.poll(async () => count(await standIn.subscriber(number))).toBe(1);
  });
}

for (const { what, start, address, ask, begun, showBegun, underWay, count } of flows) {
  if (!begun) continue;
  test(`${what}: what was accepted without an id is not offered again before it shows`, async ({
    page,
    standIn,
    openHome,
  }) => {
    const me = await standIn.addSubscriber(start);
    // the operator carries it out long after the yes
    await standIn.change({ hasNamelessOrders: true, orderSeconds: 3600 });
    await openHome(me);
    await page.goto(address);
    await (await ask(page, standIn, me.number)).click();
    await expect(page.locator('rk-drawer, rk-toaster').filter({ hasText: begun })).toBeVisible();
    await page.goto(address);
    // The page's own way of showing the order goes first, and the general check serves where there
    // is none.
    await (showBegun ?? underWay)?.(page);
    // The yes was accepted but not carried out yet, so what the page shows cannot come from a
    // finished order.
    expect(count(await standIn.subscriber(me.number))).toBe(0);
  });
}

test('what is open stays so for its number alone, also after a sign-out, which takes the amounts', async ({
  page,
  standIn,
  openHome,
}) => {
  const [{ what, path, address, ask }] = flows;
  // The journey relies on the first entry, with its texts and its balance, so a new order of the
  // list is noticed here.
  expect(what).toBe('an add-on');
  const other = await standIn.addSubscriber({ mainMoney: 184.5 });
  const linked = [{ number: other.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
  const me = await standIn.addSubscriber({ mainMoney: 184.5, linked });
  await openHome(me);
  await page.goto(address);
  // The order ends in a 504, from which the app cannot tell whether it was carried out, so it has
  // to remain open.
  await standIn.trouble({ method: 'POST', path, status: 504 });
  await (await ask(page, standIn, me.number)).click();
  await close(page, LOST);
  const details = page.locator('app-addon-details');
  await expect(details).toContainText('Підключається');

  // another number can order the same add-on
  const look = async (number: string) => {
    // The app reads the chosen number from this entry at its start, so the goto has to follow.
    await page.evaluate((id) => localStorage.setItem('session', JSON.stringify(id)), number);
    await page.goto(address);
  };
  await look(other.number);
  await expect(button(details, 'Підключити')).toBeEnabled();
  await look(me.number);
  await expect(details).toContainText('Підключається');

  await page.goto('/primary/main/home');
  await signOut(page);
  await expect(page.locator('app-home')).toHaveCount(0);
  // What is open has to outlive the sign-out under its code, so that it is not ordered twice, but
  // without the amounts.
  const left = await page.evaluate(() => JSON.stringify(localStorage));
  expect(left).toContain('NET5GB');
  expect(left).not.toContain('+5 ГБ');

  await signIn(page, standIn, me);
  await page.goto(address);
  await expect(details).toContainText('Підключається');
  // Nothing was charged in all this: neither the change of numbers nor the new sign-in has sent
  // the order again.
  expect((await standIn.subscriber(me.number)).mainMoney).toBe(184.5);
});
