/*
 * Follows a traveller through the search for a country, the page of that country and the block
 * that switches roaming on. Each journey first opens the home page as a subscriber made for it,
 * whose add-ons, schema or start of contract decide what is shown, and then goes to the page in
 * question. Failures are caused either in the browser, by a route, or on the server, by
 * `standIn.trouble`.
 */
import { inDays } from '../middleware/state/dates.ts';
import { expect, test } from './signed-in.ts';

const destination = '/primary/main/addons/destination';

// Lets the page's time run by itself, so that its timers fire without a journey moving the clock.
test.beforeEach(({ page }) => page.clock.resume());

test('a traveller finds a country, what it costs there and an add-on for it; the country is remembered', async ({
  page,
  standIn,
  openHome,
}) => {
  // This add-on is the one card expected under the connected services further down.
  await openHome(await standIn.addSubscriber({ addons: [{ code: 'ROAMTALK60' }] }));
  await page.goto('/primary/main/addons?data=ROAMING');
  await page.getByRole('button', { name: 'Обрати країну' }).click();

  const search = page.locator('app-destination');
  const row = (name: string) => search.locator('rk-list-item').filter({ hasText: name });
  await search.getByRole('textbox').fill('хЗЗ');
  await expect(search.locator('rk-empty-page')).toContainText('Такої країни не знайшли');
  // The search ignores case: "нІ" finds both Нідерланди and Німеччина, hence two rows.
  await search.getByRole('textbox').fill('нІ');
  await expect(row('Нідерланди')).toBeVisible();
  await expect(search.locator('rk-list-item')).toHaveCount(2);
  await row('Німеччина').click();

  const country = page.locator('app-destination-country');
  const section = (title: string) => country.locator('section').filter({ hasText: title });
  await expect(section('Базові тарифи')).toContainText('3 грн');
  await expect(section('Підключені послуги').locator('rk-link-card')).toHaveCount(1);
  await expect(section('Радимо').locator('rk-link-card')).toHaveCount(2);
  await expect(section('Контакти').locator('a').first()).toHaveAttribute('href', 'tel:+49 30 288 87 128');
  await section('Радимо').locator('rk-link-card').first().click();
  await expect(page.locator('app-addon-details rk-sticky-wrapper')).toContainText('Підключити');

  // The first button of a page's toolbar leads back. The details lie over the country, so they
  // have to be left first.
  const back = (page_: string) => page.locator(page_).locator('app-toolbar').getByRole('button').first();
  await back('app-addon-details').click();
  await back('app-destination-country').click();
  // An empty search shows the whole list again, with the recent countries on top. Німеччина is
  // therefore there twice, once as recent and once in its usual place.
  await search.getByRole('textbox').fill('');
  await expect(search.locator('h2').first()).toHaveText('Нещодавні');
  await expect(row('Німеччина')).toHaveCount(2);
});

test('without the add-ons a country still tells its prices and whom to call', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber());
  await page.goto(destination);
  // The preflight has to pass, or the browser would never send the real request. The header lets
  // the page read the status 500; without it the answer would look like a broken connection.
  await page.route(/productOfferingQualification/, (route) =>
    route.request().method() === 'OPTIONS'
      ? route.continue()
      : route.fulfill({ status: 500, headers: { 'access-control-allow-origin': '*' } }),
  );
  await page.locator('app-destination rk-list-item').filter({ hasText: 'Польща' }).click();
  const country = page.locator('app-destination-country');
  await expect(country).toContainText('+48 22 622 47 97');
  await expect(country).toContainText('3 грн');
});

test('a country that nobody knows after a reload is chosen anew', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber());
  // The address does not say which country was chosen, so opening it directly leaves the page with
  // none, and the list appears instead.
  await page.goto(`${destination}/country`);
  await expect(page.locator('app-destination rk-list-item').first()).toBeVisible();
});

test('a young contract is told that roaming has to wait', async ({ page, standIn, openHome }) => {
  await openHome(await standIn.addSubscriber({ schema: 'POP', since: inDays(0) }));
  await page.goto('/primary/main/addons?data=ROAMING');
  const roaming = page.locator('app-roaming-block');
  await expect(roaming.locator('rk-toaster')).toBeVisible();
  // This proves something only after the toaster is visible, since a block that has not been drawn
  // yet has no card either.
  await expect(roaming.locator('rk-notify-card')).toHaveCount(0);
});

test('roaming is switched on by one order; a switch shows nothing that was not ordered', async ({
  page,
  standIn,
  openHome,
}) => {
  await openHome(await standIn.addSubscriber({ schema: 'POP' }));
  await page.goto('/primary/main/addons?data=ROAMING');
  const roaming = page.locator('app-roaming-block');
  const drawer = page.locator('rk-drawer');
  // Without `exact`, Playwright would also take buttons that merely contain the name.
  const answer = (name: string) => drawer.getByRole('button', { name, exact: true });
  // Both double taps try to order twice; the count below must still be 1.
  await roaming.locator('rk-notify-card').getByRole('button').dblclick();
  await answer('ОК').dblclick();
  await expect(drawer).toContainText('Підключаємо послугу');
  await answer('ОК').last().click();
  await expect(roaming.locator('rk-notify-card')).toHaveCount(0);
  // The values are joined in this order to the key of the count, so the properties must stay as
  // method, path, profile. The same object later tells `trouble` which request to refuse.
  const order = {
    method: 'POST',
    path: '/activation/tmf-api/ServiceActivationAndConfiguration/v4/service',
    profile: 'CHANGE-SERVICE',
  };
  expect((await standIn.counts())[Object.values(order).join(' ')]).toBe(1);

  const internet = roaming.getByRole('switch');
  // A tap on the switch only asks. Cancelling must leave it off, and so must an order that the
  // server refuses.
  await internet.click();
  await answer('Скасувати').click();
  await expect(internet).not.toBeChecked();
  await standIn.trouble({ ...order, status: 400 });
  await internet.click();
  await answer('ОК').click();
  await expect(drawer.locator('img[src*="warning"]')).toBeVisible();
  // The warning must not come on top of the question: a second drawer would fail here.
  await expect(drawer).toHaveCount(1);
  await answer('ОК').click();
  await expect(internet).not.toBeChecked();
});
