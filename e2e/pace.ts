import type { Page } from '@playwright/test';

/** How much slower than this machine the page's processor is, and how long every answer takes; `npm test` sets both. */
export const pace = {
  processor: Number(process.env['JOURNEY_PROCESSOR'] ?? 1),
  answer: Number(process.env['JOURNEY_ANSWER'] ?? 0),
};

export async function slowDown(page: Page): Promise<void> {
  if (pace.processor === 1) return;
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setCPUThrottlingRate', { rate: pace.processor });
}
