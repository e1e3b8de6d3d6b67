/**
 * Measures how fast and how large the app is, beside a blank page with the same libraries: `npm run bench`,
 * or some figures only: `npm run bench -- download "sign-in field"`. It never fails.
 */
import { chromium } from '@playwright/test';
import { type Measure, measures, type Sites } from './bench-measures.ts';
import { provideChromium } from './chromium.ts';
import { freshGallery } from './fresh-build.ts';
import { serveBuild } from './served-build.ts';
import { serveFolder } from './web-server.ts';

const build = await serveBuild({ delay: 50 });
await freshGallery();
await freshGallery('dist/blank', '--browser', 'gallery/blank.ts');
process.env['MIDDLEWARE_URL'] = build.middleware;
const gallery = await serveFolder('dist/gallery/browser');
const blankPage = await serveFolder('dist/blank/browser');
const sites: Sites = {
  app: build.app,
  gallery: gallery.address,
  blank: blankPage.address,
};
const browser = await chromium.launch({ executablePath: provideChromium(true) });

const lines: string[][] = [['', 'app', 'blank page', 'ratio', 'to reach']];
const wanted = process.argv.slice(2);
const isWanted = ({ name }: Measure) => !wanted.length || wanted.some((word) => name.includes(word));
for (const measure of measures.filter(isWanted)) {
  // if one figure cannot be measured, the others still are
  const line = await read(measure).catch((error: Error) => [
    measure.name,
    'failed',
    '',
    '',
    error.message.split('\n')[0],
  ]);
  console.log(line.filter(Boolean).join(' · '));
  lines.push(line);
}

await Promise.all([browser.close(), build.stop(), gallery.stop(), blankPage.stop()]);
const widths = lines[0].map((_, column) => Math.max(...lines.map((line) => line[column].length)));
for (const line of lines) console.log(line.map((cell, column) => cell.padEnd(widths[column])).join('   '));

async function read({ name, unit, goal, readings, app, blank }: Measure): Promise<string[]> {
  const appValues: number[] = [];
  const blankValues: number[] = [];
  // both take turns, so that a busy moment of the computer does not hit only one of them
  for (let reading = 0; reading < readings; reading++) {
    appValues.push(await app(browser, sites));
    if (blank) blankValues.push(await blank(browser, sites));
  }
  const own = median(appValues);
  const other = blank && median(blankValues);
  return [
    name,
    `${round(own)} ${unit}`,
    other === undefined ? '' : `${round(other)} ${unit}`,
    other ? (own / other).toFixed(2) : '',
    goal,
  ];
}

function median(values: number[]): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];
}

function round(value: number): string {
  return value < 10 ? value.toFixed(2) : String(Math.round(value));
}
