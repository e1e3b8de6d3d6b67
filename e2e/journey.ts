import { randomUUID } from 'node:crypto';
import { expect, test as base } from '@playwright/test';
import { journeyHeader } from '../middleware/journeys.ts';
import type { Subscriber } from '../middleware/state/subscriber.ts';
import { slowDown } from './pace.ts';
import { StandIn } from './stand-in.ts';

export { expect };

interface Journey {
  /** Under this name the stand-in middleware keeps apart what parallel journeys do. */
  readonly journey: string;
  readonly standIn: StandIn;
  readonly subscriber: Subscriber;
}

/**
 * The browser also reports handlers in markup that was never shown, because the sanitiser removes them from
 * it.
 */
const anyHandler = 'Executing inline event handler';

/** Runs in the browser: reports handlers that are part of the page itself. */
function tellOfHandlers(): void {
  addEventListener('securitypolicyviolation', ({ target, effectiveDirective }) => {
    if (effectiveDirective !== 'script-src-attr' || !(target instanceof Element)) return;
    console.error(`Content Security Policy: a handler in ${target.outerHTML}`);
  });
}

/**
 * A journey has a subscriber of its own and a clock that it can move: `page.clock.runFor(30_000)`.
 * It fails when the app asked the middleware for something that the contract does not have.
 */
export const test = base.extend<Journey>({
  journey: ({}, use) => use(randomUUID()),
  baseURL: ({}, use) => use(process.env['APP_URL']),
  extraHTTPHeaders: ({ journey }, use) => use({ [journeyHeader]: journey }),
  page: async ({ page, context }, use) => {
    const blocked: string[] = [];
    page.on('console', (message) => {
      const text = message.text();
      if (text.includes('Content Security Policy') && !text.startsWith(anyHandler)) blocked.push(text);
    });
    await page.addInitScript(tellOfHandlers);
    await page.clock.install();
    await slowDown(page);
    await use(page);
    // the journey may end before an answer has come that it wanted to change
    await Promise.all([page, context].map((place) => place.unrouteAll({ behavior: 'ignoreErrors' })));
    expect(blocked, 'what the start page does not admit').toEqual([]);
  },
  standIn: [
    async ({ request, journey }, use) => {
      const standIn = new StandIn(request, journey);
      await use(standIn);
      expect(await standIn.breaches(), 'requests outside the contract').toEqual([]);
    },
    { auto: true },
  ],
  subscriber: async ({ standIn }, use) => use(await standIn.addSubscriber()),
});
