import type { Page } from '@playwright/test';

/**
 * Requests reach the middleware, but the app never gets the answers: none at all, or not the first few of one
 * method.
 */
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
