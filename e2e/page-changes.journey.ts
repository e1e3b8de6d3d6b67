/*
 * Watches from inside the page what lies on the screen in each frame, because a flash of one frame
 * is too short for checks made from outside. A script put in before the app loads fills a list or
 * a set on `window`, the journey moves between pages, and the collected values are read at the
 * end. Every full load starts the script again with nothing collected, so the values have to be
 * read before the next `goto`.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './signed-in.ts';

/** Notes, frame by frame, when two pages lie on the screen and neither moves: one of them should be gone by then. */
function watchPages(): void {
  // Playwright sends the source text of this function to the page, so it cannot use imports or
  // anything else declared outside it.
  const doubles: string[] = [];
  // A hidden page has a width of 0. One that is pushed aside by its full width is off the screen:
  // at a width of 400, a `left` of 400 does not count, but 399 does.
  const isOnScreen = (page: Element) => {
    const { width, left } = page.getBoundingClientRect();
    return width > 0 && Math.abs(left) < width && getComputedStyle(page).opacity !== '0';
  };
  // spinners and the like turn on a page at rest, too
  const isMotion = (animation: Animation) => !(animation instanceof CSSAnimation);
  // A page that contains a router outlet is skipped, since it always lies around the page inside
  // that outlet and would count as a second one.
  const look = () => {
    const pages = [...document.querySelectorAll('.ion-page:not(:has(ion-router-outlet))')].filter(isOnScreen);
    // Transitions and animations started by script count as motion, also those of elements inside
    // a page. While one runs, two pages may rightly be visible together.
    const isMoving = pages.flatMap((page) => page.getAnimations({ subtree: true })).some(isMotion);
    if (pages.length > 1 && !isMoving) doubles.push(pages.map(({ localName }) => localName).join(' + '));
    requestAnimationFrame(look);
  };
  // The first look happens before the list is put on `window`. That is fine, as both names refer
  // to the same array, and later entries show up in it.
  look();
  Object.assign(window, { doubles });
}

/**
 * Reads the list of the document that is loaded now. Each entry joins the tag names of the pages
 * seen together with ` + `.
 */
const seenTwice = (page: Page) => page.evaluate(() => Reflect.get(window, 'doubles') as string[]);

test('a page that was left does not come back for a frame, and is whole when one returns to it', async ({
  page,
  openHome,
  standIn,
}) => {
  // Has to come before `openHome`, because an init script works only in documents that are loaded
  // after it was added.
  await page.addInitScript(watchPages);
  await openHome(await standIn.addSubscriber({ mainMoney: 184.5 }));
  const home = page.locator('app-home');
  await expect(home).toContainText('184.50');

  await page.getByRole('button', { name: 'Ще' }).click();
  await page.getByRole('button', { name: 'Налаштування' }).click();
  // Home may stay in the document as long as it is hidden. The settings, once closed, have to be
  // gone from it altogether.
  await expect(home).toBeHidden();
  // the focus is on the new page, so that screen readers go on there
  await expect(page.getByRole('heading', { name: 'Налаштування', exact: true })).toBeFocused();
  await page.locator('app-settings').getByRole('button', { name: 'Закрити' }).click();
  await expect(page.locator('app-settings')).toHaveCount(0);
  await expect(home).toContainText('184.50');
  // Read here because the `goto` below loads a new document, and the list would be lost with the
  // old one.
  expect(await seenTwice(page)).toEqual([]);

  await page.goto('/primary/main/plans');
  const plan = page.locator('app-plans rk-plan-card').filter({ hasText: 'Простір' });
  await plan.click();
  await expect(page.locator('app-plans')).toBeHidden();
  // Going back must reveal the list of plans, with the details removed and not just covered.
  await page.goBack();
  await expect(page.locator('app-plan-details')).toHaveCount(0);
  await expect(plan).toBeVisible();
  // the ripple of the tap that has led away is not drawn again either
  await expect(plan.locator('.ink')).not.toHaveClass(/animate/);
  expect(await seenTwice(page)).toEqual([]);
});

test('between the number and the code of a sign-in no page flashes, either', async ({ page, subscriber }) => {
  await page.addInitScript(watchPages);
  await page.goto('/');
  await page.locator('app-sign-in input').fill(subscriber.number);
  await page.getByRole('button', { name: 'Далі', exact: true }).click();
  await expect(page.locator('app-sign-in')).toBeHidden();
  // The way back is watched too: the page for the code has to go, and the focus returns to the
  // heading above the number.
  await page.goBack();
  await expect(page.locator('app-otp')).toHaveCount(0);
  await expect(page.locator('app-sign-in input')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Номер телефону' })).toBeFocused();
  expect(await seenTwice(page)).toEqual([]);
});

test('home is seen behind the diagnostics until these are dark', async ({ page, openHome, standIn }) => {
  // Collects each different background colour that the diagnostics had before their issue content
  // appeared.
  await page.addInitScript(() => {
    const grounds = new Set<string>();
    const look = () => {
      // The selector stops matching as soon as `.content.issue` is there, so colours from then on
      // are not recorded.
      const area = document.querySelector('app-z-ez:not(:has(.content.issue)) ion-content');
      // The background is a part within the shadow root of `ion-content`. In early frames neither
      // may exist, hence the optional steps.
      const ground = area?.shadowRoot?.querySelector('[part=background]');
      if (ground) grounds.add(getComputedStyle(ground).backgroundColor);
      requestAnimationFrame(look);
    };
    look();
    Object.assign(window, { grounds });
  });
  await openHome(await standIn.addSubscriber({ counters: [], package: 'available', mainMoney: 0 }));
  const header = page.locator('app-z-ez-header');
  await expect(header).toContainText('Пакет послуг неактивний');
  await header.click();
  await expect(page.locator('app-z-ez .content.issue')).toBeVisible();
  // The set is spread into an array so that it can be handed out of the page.
  const grounds = await page.evaluate(() => [...(Reflect.get(window, 'grounds') as Set<string>)]);
  // Exactly one colour, fully transparent, is expected. An empty list fails as well, so the check
  // cannot pass without the diagnostics having been seen.
  expect(grounds).toEqual(['rgba(0, 0, 0, 0)']);
});
