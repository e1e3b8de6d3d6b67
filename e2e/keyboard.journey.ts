/*
 * Checks that an open on-screen keyboard, or the bar of the home page, covers nothing the user
 * needs. Where a phone is played, a fake Capacitor bridge must be planted before the first page
 * load, because the app meets it while starting. The test then opens the keyboard through a
 * function on the window and compares element positions with the space left above it. Positions
 * are measured again and again until they fit, since the layout moves after the event.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, signIn, test } from './signed-in.ts';

/**
 * Told to the app and also subtracted from the window height of 640, so the keyboard's top edge
 * lies at 350.
 */
const KEYBOARD_HEIGHT = 290;

interface Phone {
  Capacitor: object;
  openKeyboard(keyboardHeight: number): void;
}

/** A phone that tells the app of its on-screen keyboard. */
async function provideKeyboard(page: Page): Promise<void> {
  // The checks below compute with this 640, so both must change together.
  await page.setViewportSize({ width: 360, height: 640 });
  // Runs anew in each document before the app's own scripts, so listeners from an earlier page are
  // gone after a goto. The function is sent to the browser as text and cannot use constants of
  // this module.
  await page.addInitScript(() => {
    const phone = window as unknown as Phone;
    const listeners = new Map<string, (event: { keyboardHeight: number }) => void>();
    phone.openKeyboard = (keyboardHeight) => listeners.get('keyboardWillShow')?.({ keyboardHeight });
    const keyboard = {
      // Keeps one listener per event name; a second one replaces the first. The void makes the
      // promise yield undefined instead of the Map.
      addListener: async (event: string, listener: () => void) => void listeners.set(event, listener),
      hide: async () => {},
    };
    const eSim = { isEnabled: async () => ({ eSim: true }) };
    const plugins: Record<string, object> = { Keyboard: keyboard, EsimPlugin: eSim };
    let register: (name: string, ways: object) => object;
    phone.Capacitor = {
      getPlatform: () => 'web',
      PluginHeaders: Object.keys(plugins).map((name) => ({ name })),
      // The accessor pair survives an assignment: a function assigned to registerPlugin is only
      // stored, and readers still get this wrapper. It hands out the two fakes by name and passes
      // other names on, which works only once something was assigned.
      get registerPlugin() {
        return (name: string, ways: object) => plugins[name] ?? register(name, ways);
      },
      set registerPlugin(value) {
        register = value;
      },
    };
  });
}

async function boxOf(element: Locator) {
  // An invisible element has no box. NaN makes each comparison fail, so a retrying check tries
  // again.
  return (await element.boundingBox()) ?? { y: NaN, height: NaN };
}

/** From the field down to the keyboard nothing covers anything. */
async function expectRoomToType(page: Page): Promise<void> {
  const field = page.getByLabel(/^Enter e-mail$/);
  await field.click();
  await page.evaluate((height) => (window as unknown as Phone).openKeyboard(height), KEYBOARD_HEIGHT);
  // The address is incomplete on purpose: the message about it is one of the parts measured below.
  await field.fill('olena@mail');
  const parts = [field, page.getByText('Input valid e-mail'), page.getByRole('button', { name: 'Next' })];
  await expect(async () => {
    const boxes = await Promise.all(parts.map((part) => part.boundingBox()));
    const edges = boxes.flatMap((box) => (box ? [box.y, box.y + box.height] : [NaN]));
    const places = [...edges, 640 - KEYBOARD_HEIGHT];
    // The edges must not decrease from top to bottom. Boxes at 100, 150 and 290 with heights 40,
    // 20 and 50 give 100, 140, 150, 170, 290, 340 and then 350, which passes; a button ending at
    // 360 fails.
    expect(places.every((place, index) => index === 0 || place >= places[index - 1])).toBe(true);
  }).toPass();
}

test('an address, what is wrong with it and the button stand above the keyboard', async ({
  page,
  standIn,
}) => {
  await provideKeyboard(page);
  await signIn(page, standIn, await standIn.addSubscriber(), { language: 'en' });
  await page.goto('/primary/main/email');
  await page.getByRole('button', { name: 'Next' }).click();
  // Both steps have a button with the same name, so the second click has to wait for the new step.
  await expect(page.locator('app-select-file')).toBeVisible();
  await page.getByRole('button', { name: 'Next' }).click();
  await expectRoomToType(page);

  await page.goto('/primary/main/addons/details?code=PRPWAESIM');
  await page.locator('app-addon-details rk-sticky-wrapper rk-button[rk-primary] button').click();
  const warning = page.locator('rk-drawer').getByRole('button');
  const eSim = page.locator('app-addon-esim');
  // Either may come first. isVisible answers at once without waiting, so one of them must be on
  // view before it is asked.
  await expect(warning.or(eSim).first()).toBeVisible();
  if (await warning.isVisible()) await warning.click();
  await expect(eSim).toBeVisible();
  await expectRoomToType(page);
});

test('the same holds for who buys a number on an eSIM', async ({ page }) => {
  await provideKeyboard(page);
  await page.addInitScript(() => localStorage.setItem('language', '"en"'));
  await page.goto('/primary/connections/esim-sale');
  await expectRoomToType(page);
});

test('on a low screen nothing covers the links of the PUK page', async ({ page, subscriber }) => {
  await provideKeyboard(page);
  await page.addInitScript(() => localStorage.setItem('language', '"en"'));
  await page.goto('/');
  await page.locator('app-sign-in input').fill(subscriber.number);
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await page.getByRole('button', { name: 'Log in with PUK' }).click();
  const link = page.getByRole('button', { name: 'Log in with SMS' });
  await expect(link).toBeVisible();
  await page.evaluate((height) => (window as unknown as Phone).openKeyboard(height), KEYBOARD_HEIGHT);
  await expect(async () => {
    const [{ y, height }, button] = await Promise.all([boxOf(link), boxOf(page.locator('app-float-button'))]);
    // Math.min yields NaN while the button has no box, so the check cannot pass before it is
    // there.
    expect(y + height).toBeLessThanOrEqual(Math.min(button.y, 640 - KEYBOARD_HEIGHT));
  }).toPass();
});

test('what the keyboard moves to never lies under the bar of the home page', async ({ page, standIn }) => {
  await signIn(page, standIn, await standIn.addSubscriber());
  await page.goto('/');
  await expect(page.locator('app-home-feed button').first()).toBeVisible();
  // Measured once, before the focus scrolls the page; only the focused button is measured anew.
  const bar = await boxOf(page.locator('app-navigation-panel nav'));
  const last = page.locator('app-home-feed').getByRole('button').last();
  await last.focus();
  await expect(async () => {
    const { y, height } = await boxOf(last);
    expect(y + height).toBeLessThanOrEqual(bar.y + 1);
  }).toPass();
});
