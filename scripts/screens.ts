/** Pages of the app, side by side in one picture: `npm run screens -- ADDRESS…`. */
import { mkdirSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { chromium, type Browser, type Page, type Request, type Route } from '@playwright/test';
import { signIn } from '../e2e/signed-in.ts';
import { StandIn } from '../e2e/stand-in.ts';
import { profileOf } from '../middleware/contract.ts';
import { startingSubscribers } from '../middleware/state/starting-subscribers.ts';
import { provideChromium } from './chromium.ts';
import { serveBuild } from './served-build.ts';

const usage = `npm run screens -- ADDRESS…

  ADDRESS              a page ("home", "/primary/auth/sign-in") or a link within the app ("/my-tariff?…")
  --as NUMBER          the subscriber; "nobody" for a guest. Known are
                       ${startingSubscribers.map(({ number }) => number).join(' ')}
  --tap SELECTOR       taps this before the picture; several are tapped in their order.
                       A text in both languages: --tap 'text=/Ще|More/'; into a field: --tap 'app-otp input << 1234'
  --fail CALL          every call fails whose path has this in it, or whose profile this is
  --to FILE            where the picture goes
  --theme light|dark   --language ua|en   --width 360   --height 1600   narrow it down;
                       1440 is a window on a desk, with a mouse`;

/**
 * Values arrive as text, so width and height are converted where they are used. An option that is
 * not listed here makes parseArgs throw.
 */
const { values: chosen, positionals: addresses } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string', default: startingSubscribers[0].number },
    tap: { type: 'string', multiple: true, default: [] },
    fail: { type: 'string', multiple: true, default: [] },
    to: { type: 'string' },
    theme: { type: 'string' },
    language: { type: 'string' },
    width: { type: 'string' },
    height: { type: 'string', default: '740' },
    help: { type: 'boolean' },
  },
});
if (chosen.help || !addresses.length) {
  console.log(usage);
  process.exit(chosen.help ? 0 : 1);
}

interface Look {
  readonly theme: 'light' | 'dark';
  readonly language: 'ua' | 'en';
  readonly width: number;
}
interface Shot extends Look {
  readonly address: string;
  readonly picture: string;
}

/** Milliseconds that a link needs from the home page to its target. */
const linkDelay = 1500;
/** A page counts as loaded when nothing has happened for this many milliseconds. */
const quiet = 300;
const longestWait = 15_000;
const sideBySide = 4;
const widestTablet = 1200;

const site = await serveBuild();
process.env['MIDDLEWARE_URL'] = site.middleware;
const browser = await chromium.launch({ executablePath: provideChromium() });

/**
 * The photographers share this list. Taking a look from it happens without an await, so no two get
 * the same one.
 */
const waiting = looks();
const shots: Shot[] = [];
const photographer = async () => {
  for (let look = waiting.pop(); look; look = waiting.pop()) shots.push(...(await shoot(browser, look)));
};
try {
  // Without narrowing there are 2 themes × 2 languages × 2 widths = 8 looks, of which four are in
  // work at a time. Whoever finishes first takes the next.
  await Promise.all(Array.from({ length: sideBySide }, photographer));
  console.log(await compose(browser));
} finally {
  // Runs after a failure as well, since an open browser or server would keep the process alive.
  await Promise.all([browser.close(), site.stop()]);
}

function looks(): Look[] {
  // Without the option each value is compared with itself, so both stay. `--theme dark --width
  // 1440` leaves 1 × 2 × 1 = 2 looks.
  const themes = (['light', 'dark'] as const).filter((theme) => (chosen.theme ?? theme) === theme);
  const languages = (['ua', 'en'] as const).filter((language) => (chosen.language ?? language) === language);
  const widths = chosen.width ? [Number(chosen.width)] : [360, 430];
  return themes.flatMap((theme) =>
    languages.flatMap((language) => widths.map((width) => ({ theme, language, width }))),
  );
}

/** Takes pictures of all pages in one theme, language and width. */
async function shoot(browser: Browser, look: Look): Promise<Shot[]> {
  const { width, language } = look;
  const isWindow = width > widestTablet;
  // Contexts share no storage, so looks that run at the same time cannot overwrite each other's
  // language or sign-in.
  const context = await browser.newContext({
    baseURL: site.app,
    viewport: { width, height: Number(chosen.height) },
    hasTouch: !isWindow,
    isMobile: !isWindow,
    locale: language === 'ua' ? 'uk-UA' : 'en-GB',
    timezoneId: 'Europe/Kyiv',
    colorScheme: look.theme, // guests see the theme of their phone
  });
  // Hides the outer list of the same name; the photographer adds these to that one.
  const shots: Shot[] = [];
  for (const address of addresses) {
    const page = await context.newPage();
    // Must come before the first navigation, as only requests that start after the listeners are
    // attached get counted.
    const rest = restOf(page);
    page.on('pageerror', (error) => console.error(`✗ ${address}: ${error.message}`));
    // fails only requests to the middleware; pictures have the same port, but another host
    if (chosen.fail.length)
      await page.route(({ port }) => port === new URL(site.middleware).port, failChosen);
    await open(page, address, look, rest);
    for (const step of chosen.tap) {
      // 'app-otp input << 1234' gives the selector 'app-otp input' and the text '1234'. Without
      // the arrows the text is undefined and the place is clicked; an empty text after them clears
      // the field.
      const [selector, text] = step.split(' << ');
      const place = page.locator(selector).filter({ visible: true }).first();
      await (
        text === undefined ? place.click({ timeout: 10_000 }) : place.fill(text, { timeout: 10_000 })
      ).catch(() => console.error(`✗ ${address}: nothing to tap at ${selector}`));
      await rest();
    }
    // Playwright puts endless animations back to their start here. The wait before lets those run
    // on, so they would otherwise be caught at a random moment.
    const picture = await page.screenshot({ animations: 'disabled' });
    shots.push({ ...look, address, picture: picture.toString('base64') });
    await page.close();
  }
  await context.close();
  return shots;
}

function failChosen(route: Route): Promise<void> {
  const request = route.request();
  const { pathname } = new URL(request.url());
  const profile = profileOf({ headers: request.headers(), url: request.url() });
  // The path must contain the call in the same case, while for a profile the call is put in lower
  // case and must match it whole.
  const isMeant = chosen.fail.some((call) => pathname.includes(call) || call.toLowerCase() === profile);
  // A preflight has to succeed, or the browser would never send the real request and the page
  // would see a network error instead of status 500.
  if (!isMeant || request.method() === 'OPTIONS') return route.continue();
  // The page has another origin than the middleware, so without this header it could not read the
  // status.
  return route.fulfill({ status: 500, headers: { 'access-control-allow-origin': '*' } });
}

async function open(page: Page, address: string, look: Look, rest: () => Promise<void>): Promise<void> {
  const standIn = new StandIn(page.request, 'everybody');
  if (chosen.as === 'nobody') {
    // Local storage belongs to an origin, so some page of the app must be open before the language
    // can be written. It is stored as JSON, with quotes.
    await page.goto('/static/webview-error.html');
    await page.evaluate(
      (language) => localStorage.setItem('language', JSON.stringify(language)),
      look.language,
    );
  } else {
    await signIn(page, standIn, await standIn.subscriber(chosen.as), look);
  }
  // "home" and "/primary/auth/sign-in" are pages, and the first is opened as /primary/main/home.
  // "/my-tariff?…" starts with a slash but with neither area, so it is a link.
  const isPage = !address.startsWith('/') || /^\/(primary|secondary)\//.test(address);
  if (isPage) {
    await page.goto(address.startsWith('/') ? address : `/primary/main/${address}`);
  } else {
    // The link has to be stored before the home page opens. The fixed delay after the first rest
    // bridges the quiet moment before the app moves on; the last rest then waits for the target.
    await page.evaluate((link) => localStorage.setItem('redirectUrl', JSON.stringify(link)), address);
    await page.goto('/primary/main/home');
    await rest();
    await page.waitForTimeout(linkDelay);
  }
  await rest();
}

/** Answers a function that waits until the page sends no requests and only endless animations move. */
function restOf(page: Page): () => Promise<void> {
  // Requests under way. Failed ones must leave the set too, or a single one would hold up the
  // picture until the longest wait is over.
  const calls = new Set<Request>();
  page.on('request', (request) => calls.add(request));
  page.on('requestfinished', (request) => calls.delete(request));
  page.on('requestfailed', (request) => calls.delete(request));
  return async () => {
    const start = Date.now();
    // Each busy check moves `last` forward, so the loop ends after 300 ms in a row without
    // activity. After 15 seconds it ends anyway, without an error, and the picture shows whatever
    // is there.
    for (let last = start; Date.now() - last < quiet && Date.now() - start < longestWait;) {
      await page.waitForTimeout(50);
      if (calls.size || (await page.evaluate(isMoving))) last = Date.now();
    }
  };
}

/** Runs in the browser. Signs of loading count as moving, even if they stand still. */
function isMoving(): boolean {
  if (document.querySelector('app-splash-screen, rk-skeleton, app-skeleton, .checking')) return true;
  return document.getAnimations().some(({ effect, playState }) => {
    // An animation that repeats forever has an infinite end time and is ignored; waiting for it
    // would use up the longest wait.
    return playState === 'running' && effect?.getComputedTiming().endTime !== Infinity;
  });
}

/** Puts the pictures of an address into one block, a theme in a row, and the blocks beside each other. */
async function compose(browser: Browser): Promise<string> {
  const themes = new Set(shots.map(({ theme }) => theme)).size;
  // Pictures per theme of one address: with two addresses and all looks, 16 / 2 / 2 = 4 columns,
  // which are 360 and 430 in each language.
  const columns = shots.length / addresses.length / themes;
  // Asked for anew, as the photographers have emptied the first list. The shots lie in the order
  // in which they were finished, so they are sorted by this one; themes come first in it, which
  // gives each theme its own row.
  const order = looks();
  const placeOf = (shot: Shot) =>
    order.findIndex(
      ({ theme, language, width }) =>
        theme === shot.theme && language === shot.language && width === shot.width,
    );
  const blocks = addresses.map((address) => {
    const own = shots.filter((shot) => shot.address === address).sort((a, b) => placeOf(a) - placeOf(b));
    const figures = own.map(
      ({ picture, theme, language, width }) =>
        `<figure><img src="data:image/png;base64,${picture}" width="${width}">
        <figcaption>${language} · ${theme} · ${width}</figcaption></figure>`,
    );
    // The ampersand goes first, or the one in '&lt;' would be escaped again.
    const title = address.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
    return `<section><h1>${title}</h1><div>${figures.join('')}</div></section>`;
  });
  // Four columns leave room for one block in a row, two columns for 4 / 2 = 2 blocks, and a single
  // column for four.
  const perRow = columns > 2 ? 1 : Math.max(1, Math.floor(sideBySide / columns));
  const page = await browser.newPage({ viewport: { width: 800, height: 600 } });
  await page.setContent(`<style>
    body { display: grid; grid-template-columns: repeat(${Math.min(perRow, addresses.length)}, max-content);
      width: max-content; gap: 24px; margin: 0; padding: 16px; background: #8a8f98; font: 14px sans-serif; }
    section > div { display: grid; grid-template-columns: repeat(${columns}, max-content); gap: 12px; }
    h1 { font-size: 16px; margin: 0 0 8px } figure { margin: 0 } img { display: block } figcaption { padding: 4px 0 }
  </style>${blocks.join('')}`);
  // "/my-tariff?a=1" becomes "-my-tariff-a-1" and then "my-tariff-a-1". The plus between addresses
  // survives, and the cut keeps long lists usable as a file name.
  const name = addresses
    .join('+')
    .replace(/[^\w+-]+/g, '-')
    .replace(/^-/, '')
    .slice(0, 80);
  const path = resolve(chosen.to ?? `dist/screens/${name}.png`);
  mkdirSync(dirname(path), { recursive: true });
  // Takes the whole body, even where it is larger than the window of 800 × 600.
  await page.locator('body').screenshot({ path });
  return path;
}
