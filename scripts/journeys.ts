/** Journeys through the app in a real browser: `npm run journeys -- e2e/plans.journey.ts`. */
import { provideChromium } from './chromium.ts';
import './prepare.ts';
import { run } from './run.ts';

process.env['CHROMIUM'] = provideChromium();
await run(process.execPath, 'node_modules/@playwright/test/cli.js', 'test', ...process.argv.slice(2)).catch(
  // Playwright has said what went wrong
  () => (process.exitCode = 1),
);
