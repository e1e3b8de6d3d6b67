import type { BrowserContext, Page } from '@playwright/test';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { ThemeMode } from '../src/app/core/tables/appearance.ts';
import { expect, test as base } from './journey.ts';
import type { StandIn } from './stand-in.ts';

export { expect };

interface Look {
  readonly language?: 'ua' | 'en';
  readonly theme?: 'light' | 'dark';
}

/** A journey that begins on the home screen of somebody who signed in earlier. */
export const test = base.extend<{ openHome: (subscriber: Subscriber, look?: Look) => Promise<void> }>({
  openHome: ({ page, standIn }, use) =>
    use(async (subscriber, look) => {
      await signIn(page, standIn, subscriber, look);
      await page.goto('/primary/main/home');
    }),
});

/** The app's own files are on the phone, and need no connection. */
export async function keepFiles(context: BrowserContext): Promise<void> {
  await context.route(`${process.env['APP_URL']}/**`, async (route) => {
    await route.fulfill({ response: await route.fetch() });
  });
}

/** Leaves on the phone what a sign-in leaves there. */
export async function signIn(
  page: Page,
  standIn: StandIn,
  { number, puk }: Subscriber,
  { language = 'ua', theme = 'light' }: Look = {},
): Promise<void> {
  const { expires_in, refresh_token_expires_in, ...token } = await standIn.signIn(number, puk);
  // a page of the same origin that runs no app
  await page.goto('/static/webview-error.html');
  await page.evaluate(
    (entries) => {
      for (const [key, value] of Object.entries(entries)) localStorage.setItem(key, JSON.stringify(value));
    },
    {
      language,
      theme: theme === 'dark' ? ThemeMode.DARK : ThemeMode.LIGHT,
      DEVICE_INFO: { platform: 'web', operatingSystem: 'android', osVersion: '15', manufacturer: 'Maker' },
      parent_session: number,
      session: number,
      [`${number}.isPinUsed`]: false,
      [`${number}.mw_token`]: {
        ...token,
        expires_in: Date.now() + expires_in * 1000,
        refresh_token_expires_in: Date.now() + refresh_token_expires_in * 1000,
      },
    },
  );
}

/** Signs out by the menu of the home page, which must be open. */
export async function signOut(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Ще' }).click();
  await page.getByRole('button', { name: 'Вийти' }).click();
  await page.locator('#submit-button').click();
  await expect(page.locator('app-sign-in')).toBeVisible();
}
