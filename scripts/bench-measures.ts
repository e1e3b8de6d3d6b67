/*
 * Holds the table of figures that the bench takes, and the functions that take them. Every reading
 * gets the browser and the addresses of the sites, opens a fresh browser context through `onPhone`
 * or `asOwner`, and resolves to one number. Calls that wait for one another are not observed
 * directly: `roundTrips` takes a time twice with different answer delays and works them out from
 * the difference. Functions handed to `page.evaluate` run in the browser, so they can use only
 * their arguments and what the page itself offers.
 */
import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import type { Browser, Page } from '@playwright/test';
import { signIn } from '../e2e/signed-in.ts';
import { StandIn } from '../e2e/stand-in.ts';
import { journeyHeader } from '../middleware/journeys.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { framesToFigure, framesUntil } from './bench-frames.ts';
import { growth } from './bench-memory.ts';
import { asOwner, onPhone, timeTo } from './bench-phone.ts';
import { idleTime } from './bench-waits.ts';
import { buildFolder } from './served-build.ts';

export interface Sites {
  /** The app. Its middleware answers after 50 ms. */
  readonly app: string;
  readonly gallery: string;
  readonly blank: string;
}

/**
 * Resolves to one value in the measure's unit. If it rejects, the bench prints this measure as
 * failed and goes on with the next.
 */
type Reading = (browser: Browser, sites: Sites) => Promise<number>;

export interface Measure {
  readonly name: string;
  readonly unit: string;
  /**
   * Text for the last column of the printed table; nothing compares the figure with it. A ratio is
   * the app's median divided by that of the blank page.
   */
  readonly goal: string;
  readonly app: Reading;
  /** How often the figure is measured. The median counts. */
  readonly readings: number;
  /** The same figure for a blank page with the same libraries, if there is one. */
  readonly blank?: Reading;
}

/**
 * Looked up on the app and on the blank page alike, so both have to show such an input, or
 * `timeTo` runs into its timeout.
 */
const field = '.ion-page input';

interface MeasuredPage {
  readonly name: string;
  /** The elements to tap on the home page, one after the other. */
  readonly tap: readonly string[];
  /** An element that only shows when the middleware has answered. */
  readonly content: string;
  /** A subscriber for whom the page has something to show. */
  readonly subscriber?: Partial<Subscriber>;
}

/** The pages that open from the home page. Add new ones here. */
const pages: readonly MeasuredPage[] = [
  {
    name: 'my tariff',
    tap: ['app-navigation-panel >> text=Мій тариф'],
    content: 'app-tariff app-plan-details-card h2',
  },
  {
    name: 'expenses',
    tap: ['app-navigation-panel >> text=Мій тариф', 'app-products >> text=Витрати'],
    content: 'app-expenses dd',
  },
  {
    name: 'top up',
    tap: ['app-home >> text=Поповнити'],
    content: 'app-refill .choice img[src*=visa]',
    subscriber: { cards: [{ token: 'card', name: 'Card', mask: '4149 **** **** 5512', isConfirmed: true }] },
  },
];

/** All figures of the bench. Add new ones here. */
export const measures: readonly Measure[] = [
  {
    name: 'first download (scripts and styles)',
    unit: 'kB',
    readings: 1,
    goal: 'ratio 1.55',
    app: (browser, { app }) => firstDownload(browser, app),
    blank: (browser, { blank }) => firstDownload(browser, blank),
  },
  {
    name: 'sign-in field can be used',
    unit: 'ms',
    goal: 'ratio 1.45',
    readings: 7,
    app: (browser, { app }) => timeToField(browser, app),
    blank: (browser, { blank }) => timeToField(browser, blank),
  },
  {
    name: 'balance shows on the home screen, nothing cached',
    unit: 'ms',
    goal: 'ratio 2.2',
    readings: 3,
    app: (browser, { app }) => timeToBalance(browser, app),
    blank: (browser, { blank }) => timeToField(browser, blank),
  },
  {
    name: 'home is whole, nothing cached',
    unit: 'ms',
    goal: 'ratio 4',
    readings: 5,
    app: async (browser, { app }) => (await openHome(browser, app)).time,
    blank: (browser, { blank }) => timeToField(browser, blank),
  },
  {
    name: 'calls one after the other until then',
    unit: '',
    goal: '3',
    readings: 3,
    // "Until then" in the name refers to the entry before, so the order of these entries matters.
    app: (browser, { app }) => roundTrips(async (delay) => (await openHome(browser, app, delay)).time),
  },
  {
    name: 'script files that are fetched until then',
    unit: '',
    goal: '25',
    readings: 1,
    app: (browser, { app }) => countHomeFiles(browser, app),
  },
  {
    name: 'waits without work or answer until the balance shows',
    unit: 'ms',
    goal: '100 ms',
    readings: 5,
    app: (browser, { app }) => idleTimeToBalance(browser, app),
  },
  {
    name: 'calls one after the other until the balance shows',
    unit: '',
    goal: '2',
    readings: 3,
    app: (browser, { app }) => roundTrips((delay) => timeToBalance(browser, app, delay)),
  },
  {
    name: 'frames of the home page until the balance shows, with figures on the phone',
    unit: '',
    goal: '1',
    readings: 3,
    app: (browser, { app }) => framesToBalance(browser, app),
  },
  ...pages.flatMap((page): Measure[] => [
    {
      name: `from the tap to the first content of "${page.name}", nothing cached`,
      unit: 'ms',
      goal: '300 ms',
      readings: 3,
      app: (browser, { app }) => timeToPage(browser, app, page),
    },
    {
      name: 'calls one after the other until then',
      unit: '',
      goal: '3',
      readings: 1,
      app: (browser, { app }) => roundTrips((delay) => timeToPage(browser, app, page, delay)),
    },
  ]),
  {
    name: 'requests when a number with fresh figures is opened again',
    unit: '',
    goal: '0',
    readings: 1,
    app: async (browser, { app }) => (await reopenNumber(browser, app)).requests,
  },
  {
    name: 'frames from the end of the transition until they show',
    unit: '',
    goal: '2',
    readings: 3,
    app: async (browser, { app }) => (await reopenNumber(browser, app)).frames,
  },
  {
    name: 'slowest frames while a list of 200 rows scrolls',
    unit: 'ms',
    goal: '33 ms',
    readings: 3,
    app: (browser, { gallery }) => slowFrames(browser, `${gallery}/long-list?bare`),
  },
  {
    name: 'memory after 50 rounds through four pages, of that after 5',
    unit: '%',
    goal: '105 %',
    readings: 1,
    app: (browser, { gallery }) =>
      memoryGrowth(browser, gallery, ['tabs', 'inputs', 'drawers', 'list-items']),
  },
  {
    name: 'memory after 50 switches between two numbers, of that after 5',
    unit: '%',
    goal: '105 %',
    readings: 1,
    app: (browser, { app }) => memoryOfSwitches(browser, app),
  },
];

/** The size of all files that come before the field shows. Files that load later do not count. */
function firstDownload(browser: Browser, url: string): Promise<number> {
  return onPhone(browser, async (page) => {
    // Waiting only for the commit lets `timeTo` start looking while the page still loads.
    await page.goto(url, { waitUntil: 'commit' });
    const shown = await timeTo(page, field);
    // `startTime` and `shown` count from the same start of the page, so they can be compared.
    // Sizes are those before decompression, in units of 1000 bytes. The pattern is tied to the end
    // of the address, so a script with a query string would be left out.
    return page.evaluate((shown) => {
      const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      return files
        .filter(({ name, startTime }) => /\.(js|css)$/.test(name) && startTime < shown)
        .reduce((sum, { encodedBodySize }) => sum + encodedBodySize / 1000, 0);
    }, shown);
  });
}

/** The time until the field shows, even if the splash still lies over it. */
function timeToField(browser: Browser, url: string): Promise<number> {
  return onPhone(browser, async (page) => {
    await page.goto(url, { waitUntil: 'commit' });
    return timeTo(page, field);
  });
}

const home = '/primary/main/home';
const balance = '#available_balance';

function timeToBalance(browser: Browser, baseURL: string, delay?: number): Promise<number> {
  const read = async (page: Page) => {
    await page.goto(home, { waitUntil: 'commit' });
    return timeTo(page, balance);
  };
  // `asOwner` sets the delay after the sign-in and before `read` runs, so it affects the home page
  // but not the way there.
  return asOwner(browser, baseURL, read, delay);
}

/** The home page of a plain subscriber, fully loaded. */
const whole = '.home:has(app-home-cards):has(app-home-feed):not(:has(rk-skeleton))';

function openHome(browser: Browser, baseURL: string, delay?: number) {
  const read = async (page: Page) => {
    await page.goto(home, { waitUntil: 'commit' });
    const time = await timeTo(page, whole);
    const files = await page.evaluate((time) => {
      const loaded = performance.getEntriesByType('resource');
      return loaded
        .filter(({ name, startTime }) => name.endsWith('.js') && startTime < time)
        .map(({ name }) => name);
    }, time);
    return { time, files };
  };
  return asOwner(browser, baseURL, read, delay);
}

async function countHomeFiles(browser: Browser, baseURL: string): Promise<number> {
  const { files } = await openHome(browser, baseURL);
  const single: Record<string, string> = JSON.parse(readFileSync(`${buildFolder}/files.json`, 'utf8'));
  // The map's keys have no leading slash. Scripts that it does not list drop out of the printed
  // names, but still count in the result.
  const names = files.map((file) => single[new URL(file).pathname.slice(1)]).filter(Boolean);
  console.log(`Home fetches one by one: ${names.join(', ')}`);
  return files.length;
}

function idleTimeToBalance(browser: Browser, baseURL: string): Promise<number> {
  return asOwner(browser, baseURL, (page) => idleTime(browser, page, home, balance));
}

/** Measures the second start, when the phone has the balance of the first one. */
function framesToBalance(browser: Browser, baseURL: string): Promise<number> {
  return asOwner(browser, baseURL, async (page) => {
    // The first visit fills what the phone keeps. `framesToFigure` then reloads in the same
    // context, so the second start can find it.
    await page.goto(home);
    await page.locator(balance).waitFor();
    return framesToFigure(page, {
      page: '#home-page-content',
      figure: balance,
      cover: 'app-splash-screen .background',
    });
  });
}

/** The time from the last tap until the page shows its content. */
function timeToPage(
  browser: Browser,
  baseURL: string,
  { tap, content, subscriber }: MeasuredPage,
  delay = 50,
): Promise<number> {
  const journey = randomUUID();
  const read = async (page: Page) => {
    const standIn = new StandIn(page.request, journey);
    await signIn(page, standIn, await standIn.addSubscriber(subscriber));
    await page.goto('/primary/main/home');
    await page.locator('#available_balance').waitFor();
    // by then the app has loaded what it loads in the background, which would disturb the measurement
    await page.waitForTimeout(5000);
    // Set only now, so that a long delay slows the calls after the taps, but not the sign-in or
    // the home page.
    await standIn.change({ delay });
    // All taps but the last only lead the way: for the expenses, the first opens the tariff and
    // the clock starts at the second. With a single tap the slice is empty. The last element is
    // looked up beforehand, so that finding it costs no measured time.
    for (const selector of tap.slice(0, -1)) await page.locator(selector).click();
    const last = await page.locator(tap[tap.length - 1]).elementHandle();
    return page.evaluate(timeFromTap, [last, content] as const);
  };
  return onPhone(browser, read, { baseURL, extraHTTPHeaders: { [journeyHeader]: journey } });
}

/** How many requests wait for one another: each adds a second to the time if answers take a second longer. */
async function roundTrips(timeWith: (delay: number) => Promise<number>): Promise<number> {
  // With two calls in a row and 300 ms of other work, the times are 2400 and 400 ms, which gives
  // 2. Calls that run side by side share one delay and count once. The times come from separate
  // runs, so the result need not be a whole number.
  return ((await timeWith(1050)) - (await timeWith(50))) / 1000;
}

/** The time of a slow frame: only one in twenty takes longer. */
function slowFrames(browser: Browser, url: string): Promise<number> {
  return onPhone(browser, async (page) => {
    await page.goto(url);
    // Index 100 is the 101st row, so scrolling starts only when that much of the list is in the
    // document.
    await page.locator('rk-list-item').nth(100).waitFor({ state: 'attached' });
    return page.evaluate(async () => {
      const nextFrame = () => new Promise<number>(requestAnimationFrame);
      const list = document.querySelector('gallery-root');
      const frames: number[] = [];
      let last = await nextFrame();
      for (let count = 0; count < 120; count++) {
        list?.scrollBy(0, 40);
        const now = await nextFrame();
        frames.push(now - last);
        last = now;
      }
      // Of 120 sorted values this picks index 114, which leaves five above it. The comparison is
      // needed because `toSorted` would otherwise order numbers as text.
      return frames.toSorted((a, b) => a - b)[Math.floor(frames.length * 0.95)];
    });
  });
}

function memoryGrowth(browser: Browser, url: string, paths: readonly string[]): Promise<number> {
  return onPhone(browser, async (page) => {
    await page.goto(url);
    await page.locator('nav a').first().waitFor();
    return growth(page, () => page.evaluate(visitAll, paths));
  });
}

function memoryOfSwitches(browser: Browser, baseURL: string): Promise<number> {
  return withTwoNumbers(browser, baseURL, (page, switchTo) =>
    growth(page, async () => {
      // A round ends on the number "Мій номер", so both memory readings are taken with the same
      // one open.
      await switchTo('Мама', '42.10');
      await switchTo('Мій номер', '184.50');
    }),
  );
}

function reopenNumber(browser: Browser, baseURL: string): Promise<{ requests: number; frames: number }> {
  return withTwoNumbers(browser, baseURL, async (page, switchTo) => {
    // by then both numbers have loaded everything, so that the requests that follow are new ones
    await switchTo('Мама', '42.10');
    await page.waitForTimeout(3000);
    await switchTo('Мій номер', '184.50');
    await page.waitForTimeout(3000);

    let requests = 0;
    // Attached only after both pauses, so that it counts what the last switch sets off.
    page.on('request', () => requests++);
    // Not awaited here: `framesUntil` first waits for the list of accounts to appear, and only the
    // switch below opens it. Awaiting it at once would never end.
    const frames = page.evaluate(framesUntil, ['#available_balance', '42.10']);
    await switchTo('Мама', '42.10');
    // `requests` is read before `frames` is awaited, so a request that starts during that wait is
    // not in the count.
    return { requests, frames: await frames };
  });
}

/**
 * `money` is the balance as the page writes it, such as 42.10 for 42.1.
 */
type SwitchNumber = (name: string, money: string) => Promise<void>;

/** Opens the home page of a subscriber who also manages the number "Мама". */
function withTwoNumbers<T>(
  browser: Browser,
  baseURL: string,
  read: (page: Page, switchTo: SwitchNumber) => Promise<T>,
): Promise<T> {
  const journey = randomUUID();
  const start = async (page: Page) => {
    const standIn = new StandIn(page.request, journey);
    // This subscriber comes first, because the link in the second one needs her number.
    const mum = await standIn.addSubscriber({ mainMoney: 42.1 });
    const linked = [{ number: mum.number, text: 'Мама', imageUrl: '', access: 'MA' as const }];
    await signIn(page, standIn, await standIn.addSubscriber({ mainMoney: 184.5, linked }));
    await page.goto('/primary/main/home');

    const panel = page.locator('app-navigation-panel');
    return read(page, async (name, money) => {
      await panel.getByRole('button', { name: 'Мої номери' }).click();
      await panel.getByRole('button', { name }).click();
      await page.locator('#available_balance', { hasText: money }).waitFor();
      // The list has to be gone before the next switch: `framesUntil` would take one that is still
      // leaving for the new one.
      await panel.locator('app-product-accounts').waitFor({ state: 'detached' });
    });
  };
  return onPhone(browser, start, { baseURL, extraHTTPHeaders: { [journeyHeader]: journey } });
}

/** Runs in the browser: opens one page after the other by its link. */
async function visitAll(paths: readonly string[]): Promise<void> {
  for (const path of paths) {
    // A path without a link is passed over silently, so the paths have to match the links in the
    // page's navigation.
    document.querySelector<HTMLElement>(`nav a[href="/${path}"]`)?.click();
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
}

/** Runs in the browser. */
async function timeFromTap([element, content]: readonly [Node | null, string]): Promise<number> {
  // Clock and click are both in the page, so the way between this script and the browser is not
  // measured.
  const start = performance.now();
  const isShown = () => {
    const shown = document.querySelector(content);
    // An image has no text, so it counts as soon as it is in the document, loaded or not. Any
    // other element needs text that is not blank.
    return shown instanceof HTMLImageElement || !!shown?.textContent.trim();
  };
  if (element instanceof HTMLElement) element.click();
  while (!isShown()) {
    if (performance.now() - start > 30_000) throw new Error(`"${content}" does not show`);
    await new Promise(requestAnimationFrame);
  }
  return performance.now() - start;
}
