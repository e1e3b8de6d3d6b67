import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium.ts';

/** Journeys through the production build, in a browser of the size of a small phone. */
export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.journey.ts',
  outputDir: 'test-results',
  globalSetup: './e2e/set-up.ts',
  fullyParallel: true,
  // a journey waits more than it works
  workers: '150%',
  forbidOnly: !!process.env['CI'],
  timeout: 120_000,
  expect: { timeout: 30_000 },
  reporter: 'list',
  use: {
    viewport: { width: 360, height: 740 },
    hasTouch: true,
    isMobile: true,
    locale: 'uk-UA',
    timezoneId: 'Europe/Kyiv',
    screenshot: 'only-on-failure',
    // recording costs as much as the journeys themselves; `--trace on` asks for it
    trace: 'on-first-retry',
    launchOptions: { executablePath: findChromium() },
  },
});
