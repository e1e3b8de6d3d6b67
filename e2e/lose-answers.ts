import type { Page } from '@playwright/test';

/** What is asked arrives and is done, and the app never learns that: of every call, or of the first so many by a method. */
export async function loseAnswers(
  page: Page,
  url: string | RegExp,
  { method, times = Infinity }: { readonly method?: string; readonly times?: number } = {},
): Promise<void> {
  let left = times;
  await page.route(url, async (route) => {
    const isMeant = !method || route.request().method() === method;
    if (!isMeant || left <= 0) return route.fallback();
    left--;
    await route.fetch();
    await route.abort();
  });
}
