/*
 * Records a browser trace of one page load and adds up the gaps in which the page's thread runs no
 * task and no request is open. `idleTime` sets a mark when the element shows; `idleSpans` finds
 * that mark and takes tasks and requests out of the time since the navigation. The trace counts in
 * microseconds, the result is in milliseconds.
 */
import type { Browser, Page } from '@playwright/test';

interface TraceEvent {
  readonly name: string;
  readonly ph: string;
  readonly pid: number;
  readonly tid: number;
  /** Microseconds. */
  readonly ts: number;
  readonly dur?: number;
  readonly args?: {
    readonly name?: string;
    readonly data?: { readonly requestId?: string; readonly documentLoaderURL?: string };
  };
}
type Span = readonly [from: number, to: number];

const categories = [
  'blink.user_timing',
  'devtools.timeline',
  'disabled-by-default-devtools.timeline',
  '__metadata',
];
const MARK = 'bench-shown';

/**
 * The time until the page has the element in which it neither works nor waits for an answer, in milliseconds.
 * No faster processor or network would shorten it.
 */
export async function idleTime(
  browser: Browser,
  page: Page,
  address: string,
  selector: string,
): Promise<number> {
  await browser.startTracing(page, { categories });
  await page.goto(address, { waitUntil: 'commit' });
  await page.waitForFunction(
    ([selector, mark]) => document.querySelector(selector) && performance.mark(mark),
    [selector, MARK],
  );
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as {
    traceEvents: TraceEvent[];
  };
  return idleSpans(traceEvents).reduce((sum, [from, to]) => sum + (to - from) / 1000, 0);
}

function idleSpans(events: readonly TraceEvent[]): Span[] {
  const shown = events.find(({ name }) => name === MARK);
  // The last matching navigation before the mark, in the process that set it, so earlier ones do
  // not stretch the time.
  const start = events.findLast(
    ({ name, pid, ts, args }) =>
      name === 'navigationStart' &&
      pid === shown?.pid &&
      ts < shown.ts &&
      args?.data?.documentLoaderURL !== '',
  );
  if (!shown || !start) throw new Error('The trace does not tell when the page has started');
  const work = events
    .filter(({ name, pid, tid }) => name === 'RunTask' && pid === shown.pid && tid === shown.tid)
    .map(({ ts, dur = 0 }): Span => [ts, ts + dur]);
  const ends = new Map(
    events.filter(({ name }) => name === 'ResourceFinish').map(({ ts, args }) => [args?.data?.requestId, ts]),
  );
  // A request without a recorded finish counts as open until the mark.
  const answers = events
    .filter(({ name }) => name === 'ResourceSendRequest')
    .map(({ ts, args }): Span => [ts, ends.get(args?.data?.requestId) ?? shown.ts]);
  const idle: Span[] = [];
  let reached = start.ts;
  for (const [from, to] of [...work, ...answers].sort(([one], [other]) => one - other)) {
    if (from >= shown.ts) break;
    if (from > reached) idle.push([reached, from]);
    // A short span may lie within a longer one, so the end must not move back. With spans 0–30,
    // 10–20 and 50–70 and the mark at 100, the gaps are 30–50 and 70–100.
    reached = Math.max(reached, to);
  }
  if (reached < shown.ts) idle.push([reached, shown.ts]);
  return idle;
}
