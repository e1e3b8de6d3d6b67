import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { Page } from '@playwright/test';
import type { AxeResults, RunOptions } from 'axe-core';
import { expect, settle, test } from './gallery.ts';
import { cutOffTexts, paleTexts } from './legibility.ts';

declare const axe: { run(options: RunOptions): Promise<AxeResults> };

const rules = createRequire(import.meta.url).resolve('axe-core/axe.min.js');
const sections = readFileSync('gallery/sections.ts', 'utf8').matchAll(/path: '(.+?)'/g);
/** Pixels of a page that are photographed; longer ones repeat themselves. */
const TALLEST = 6000;

test.use({ deviceScaleFactor: 2, trace: 'off' });

for (const [, path] of sections) {
  test(`${path} can be read and used by everybody`, async ({ page }) => {
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.addInitScript(watch);
    for (const language of ['en', 'ua']) {
      await page.goto(`/${path}?bare&language=${language}`);
      await page.waitForLoadState('networkidle');
      for (const width of [430, 390, 360]) {
        await resize(page, width);
        expect.soft(await tooWide(page), `too wide for ${width} px, ${language}`).toEqual([]);
        expect.soft(await cutOffTexts(page), `cut off at ${width} px, ${language}`).toEqual([]);
      }
    }
    for (const theme of ['light', 'dark']) {
      await page.evaluate((theme) => document.body.classList.toggle('dark', theme === 'dark'), theme);
      await settle(page);
      expect.soft(await paleTexts(page), `hard to read in the ${theme} theme`).toEqual([]);
    }
    expect.soft(await brokenRules(page)).toEqual([]);
    expect.soft(await flickering(page), 'flickers for who asks for less motion').toEqual([]);
    expect.soft(await unreachable(page), 'not reached by the Tab key').toEqual([]);
  });
}

/** Makes the window as high as the page, so that all of it is seen at once. */
async function resize(page: Page, width: number): Promise<void> {
  const height = await page.evaluate(() => document.querySelector('gallery-root')?.scrollHeight ?? 0);
  await page.setViewportSize({ width, height: Math.min(Math.max(height, 740), TALLEST) });
  await settle(page);
}

async function brokenRules(page: Page): Promise<string[]> {
  await page.addScriptTag({ path: rules });
  const { violations } = await page.evaluate(() =>
    axe.run({
      runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
      rules: {
        // checked on pictures of the page, which also show what lies behind a text
        'color-contrast': { enabled: false },
        // the browser lets the Tab key stop at a scroller that has no controls
        'scrollable-region-focusable': { enabled: false },
      },
    }),
  );
  return violations.flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html}`));
}

/** Notes what listens to taps, and what has had the focus. */
function watch(): void {
  const listen = EventTarget.prototype.addEventListener;
  EventTarget.prototype.addEventListener = function (this: EventTarget, type, ...rest) {
    if (type === 'click' && this instanceof Element) this.setAttribute('data-tapped', '');
    listen.call(this, type, ...rest);
  };
  document.addEventListener('focusin', ({ target }) => {
    if (target instanceof Element) target.setAttribute('data-reached', '');
  });
}

/** What can be tapped, but not reached with the Tab key. */
async function unreachable(page: Page): Promise<string[]> {
  const stops = await page.evaluate(() => {
    const isStop = (element: HTMLElement) => element.tabIndex >= 0 && !element.matches(':disabled');
    return [...document.querySelectorAll<HTMLElement>('*')].filter(isStop).length;
  });
  for (let press = 0; press <= stops; press++) await page.keyboard.press('Tab');
  return page.evaluate(() => {
    /** Taps on a picture, such as the logo, are only counted. */
    const tapped = '[data-tapped]:not(img), button, a[href], input, select, textarea';
    const reached = '[data-reached]';
    const unused = ':disabled, [inert], [aria-hidden=true], [aria-busy=true]';
    /** Tab reaches one of them, the arrow keys the others. */
    const group = '[role=tablist], [role=listbox], [role=radiogroup]';
    return [...document.querySelectorAll(tapped)]
      .filter((element) => element.checkVisibility({ visibilityProperty: true }))
      .filter((element) => !element.closest(unused) && !element.querySelector(':disabled'))
      .filter((element) => !element.closest(reached) && !element.querySelector(reached))
      .filter((element) => !element.closest(group)?.querySelector(reached))
      .map((element) => element.outerHTML.slice(0, 150));
  });
}

function tooWide(page: Page): Promise<string[]> {
  return page.evaluate(() =>
    [...document.querySelectorAll('html, gallery-root, ion-content')]
      .filter((element) => element.scrollWidth > element.clientWidth)
      .map((element) => `${element.localName}: ${element.scrollWidth} px`),
  );
}

function flickering(page: Page): Promise<string[]> {
  return page.evaluate(() =>
    document
      .getAnimations()
      .map(({ effect }) => ({ effect, timing: effect?.getComputedTiming() }))
      .filter(({ timing }) => timing?.iterations === Infinity && Number(timing.duration) < 1000)
      .map(({ effect }) => (effect as KeyframeEffect).target?.outerHTML.slice(0, 150) ?? ''),
  );
}
